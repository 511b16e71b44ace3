/*
 * Adds, removes, selects and checks carried items, switches their interactions, and handles
 * crafting recipes. The actions hold only settings: the items themselves live in the shared
 * RuntimeInventory, which each of them fetches when it runs. Where a player can be chosen, the
 * choice counts only if inventories are kept per player. An item that is about to be removed or
 * replaced is deselected first, so that the selection doesn't refer to something that is gone.
 * Checks compute their answer anew each time and change nothing.
 */
#include "vekworks/actions/InventoryActions.h"

#include <algorithm>

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

namespace {

// SelectedItem is tested first, so that nothing is read from the instance when there is no
// selection.
bool isSelected(const RuntimeInventory& inventory, int itemID) {
    return inventory.SelectedItem() && inventory.SelectedInstance()->ItemID() == itemID;
}

}

// ---- Add or remove

std::shared_ptr<ActionInventorySet> ActionInventorySet::CreateNew_Add(int itemID, bool addToFront, int amountToAdd,
                                                                      int playerID) {
    auto made = std::make_shared<ActionInventorySet>();
    made->invID = itemID;
    made->addToFront = addToFront;
    made->setAmount = true;
    made->amount = amountToAdd;
    // A negative ID, such as the default of -1, means the active player. 0 is a valid player ID.
    made->setPlayer = playerID >= 0;
    made->playerID = playerID;
    return made;
}

std::shared_ptr<ActionInventorySet> ActionInventorySet::CreateNew_Remove(int itemID, bool removeAllInstances,
                                                                         int amountToRemove, int playerID) {
    // Reuses the add factory for the item, amount and player, then turns the action into a
    // removal.
    auto made = CreateNew_Add(itemID, false, amountToRemove, playerID);
    made->invAction = InvAction::Remove;
    // For a removal, a cleared setAmount means all. amountToRemove is still stored, but counts
    // only if removeAllInstances is false.
    made->setAmount = !removeAllInstances;
    return made;
}

std::shared_ptr<ActionInventorySet> ActionInventorySet::CreateNew_Replace(int itemIDToAdd, int itemIDToRemove,
                                                                          int amountToAdd) {
    // Passes no player, so setPlayer stays false. Run wouldn't read it for a replacement anyway.
    auto made = CreateNew_Add(itemIDToAdd, false, amountToAdd);
    made->invAction = InvAction::Replace;
    made->invIDReplace = itemIDToRemove;
    return made;
}

float ActionInventorySet::Run() {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    // Used for adding and replacing only. Without setAmount that means one item, whatever amount
    // holds. The removal methods read setAmount themselves, because there its absence means all.
    const int count = setAmount ? amount : 1;
    switch (invAction) {
        case InvAction::Add:
            inventory.Add(invID, count, false, ChosenPlayer(), addToFront);
            break;
        case InvAction::Remove:
            if (removeLast)
                RemoveLast(inventory);
            else
                Remove(inventory);
            break;
        case InvAction::Replace:
            // Deselects only if the item being replaced is the selected one. Another selected item
            // stays selected.
            if (isSelected(inventory, invIDReplace)) inventory.SetNull();
            inventory.Replace(invID, invIDReplace, count);
            break;
    }
    return 0;
}

// Both conditions matter: with a shared inventory, a playerID left over in the settings must not
// redirect the change, so the result is -1.
int ActionInventorySet::ChosenPlayer() const {
    return setPlayer && SettingsManager::InventoryIsPerPlayer() ? playerID : -1;
}

void ActionInventorySet::Remove(RuntimeInventory& inventory) {
    const int player = ChosenPlayer();
    // -1 and the current player's own ID both mean the active player. The selection belongs to
    // that player, so removing the same item from someone else must leave it alone.
    const bool isActive = player < 0 || player == KickStarter::saveSystem().CurrentPlayerID();
    if (isActive && isSelected(inventory, invID)) inventory.SetNull();
    // amount is passed even when it doesn't count, and setAmount tells the inventory whether to
    // use it.
    inventory.RemoveFromOtherPlayer(invID, amount, setAmount, player);
}

// Works on the exact stack that was selected last, so invID and the chosen player play no part. It
// does nothing if there is no valid stack.
void ActionInventorySet::RemoveLast(RuntimeInventory& inventory) {
    InvInstance* last = inventory.LastSelectedInstance();
    if (!InvInstance::IsValid(last)) return;
    // Only a stack that would have something left is reduced. With an amount of 2, a stack of 5
    // goes this way, while a stack of 2 is removed as a whole below, so no empty stack stays in
    // the inventory.
    if (setAmount && last->InvItem()->canCarryMultiple && last->Count() > amount) {
        // The stack is changed directly and not through the inventory, so the menus' inventory
        // boxes have to be reset here.
        last->Clear(amount);
        return PlayerMenus::ResetInventoryBoxes();
    }
    // The selection is cleared before the removal, so that it doesn't point to a removed stack.
    inventory.SetNull();
    inventory.Remove(last);
}

// ---- Check

std::shared_ptr<ActionInventoryCheck> ActionInventoryCheck::CreateNew_CarryingSpecificItem(int itemID) {
    auto made = std::make_shared<ActionInventoryCheck>();
    made->invID = itemID;
    return made;
}

std::shared_ptr<ActionInventoryCheck> ActionInventoryCheck::CreateNew_NumberOfItemsCarrying(
    int numItems, IntCondition condition) {
    auto made = std::make_shared<ActionInventoryCheck>();
    made->invCheckType = InvCheckType::NumberOfItemsCarrying;
    made->intValue = numItems;
    made->intCondition = condition;
    return made;
}

void ActionInventoryCheck::Upgrade() {
    // The old flag is cleared as it is read, so a second call can't override a playerToCheck that
    // was changed in the meantime.
    if (std::exchange(setPlayer, false)) playerToCheck = PlayerToCheck::Specific;
    ActionCheck::Upgrade();
}

// Chooses the number to compare along two lines: whose inventory counts, and whether one item, one
// category or everything is counted. checkNumberInCategory has no effect when a specific item is
// checked.
int ActionInventoryCheck::Count(const RuntimeInventory& inventory) const {
    const bool ofOneItem = invCheckType == InvCheckType::CarryingSpecificItem;
    // With a shared inventory there is only one to look at, so Specific and Any are treated like
    // Active and playerID is ignored.
    switch (SettingsManager::InventoryIsPerPlayer() ? playerToCheck : PlayerToCheck::Active) {
        case PlayerToCheck::Any:
            if (ofOneItem) return inventory.GetCountFromAllPlayers(invID);
            if (checkNumberInCategory)
                return inventory.GetNumberOfItemsCarriedInCategoryByAllPlayers(categoryIDToCheck);
            return inventory.GetNumberOfItemsCarriedByAllPlayers();
        case PlayerToCheck::Specific:
            if (ofOneItem) return inventory.GetCount(invID, playerID);
            if (checkNumberInCategory)
                return inventory.GetNumberOfItemsCarriedInCategory(categoryIDToCheck, playerID, false);
            return inventory.GetNumberOfItemsCarried(playerID, false);
        case PlayerToCheck::Active:
            // Leaves the switch for the calls below, which name no player.
            break;
    }
    if (ofOneItem) return inventory.GetCount(invID);
    if (checkNumberInCategory) return inventory.GetNumberOfItemsCarriedInCategory(categoryIDToCheck);
    return inventory.GetNumberOfItemsCarried();
}

bool ActionInventoryCheck::CheckCondition() {
    const int count = Count(KickStarter::runtimeInventory());
    // Without doCount, carrying one is enough: a count of 3 passes even if intValue is 1 and the
    // condition is EqualTo. With doCount the same numbers fail. NumberOfItemsCarrying is compared
    // regardless of doCount.
    if (invCheckType == InvCheckType::CarryingSpecificItem && !doCount) return count > 0;
    return holds(count, intCondition, intValue);
}

// ---- Selection

std::shared_ptr<ActionInventorySelect> ActionInventorySelect::CreateNew_Select(int itemID, bool addIfNotCarrying,
                                                                               SelectItemMode selectItemMode) {
    auto made = std::make_shared<ActionInventorySelect>();
    made->invID = itemID;
    made->giveToPlayer = addIfNotCarrying;
    made->selectItemMode = selectItemMode;
    return made;
}

std::shared_ptr<ActionInventorySelect> ActionInventorySelect::CreateNew_DeselectActive() {
    auto made = std::make_shared<ActionInventorySelect>();
    // The other fields keep their defaults, since Run returns for this type before it reads them.
    made->selectType = InventorySelectType::DeselectActive;
    return made;
}

void ActionInventorySelect::Upgrade() {
    // SelectOne and SelectAmount read only carryCondition, so the old flag takes effect through
    // this translation. Clearing it makes repeated calls harmless to later changes.
    if (std::exchange(giveToPlayer, false)) carryCondition = CarryCondition::AddIfNotCarrying;
    Action::Upgrade();
}

float ActionInventorySelect::Run() {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    // Handled before the item is looked up, because deselecting needs no valid invID.
    if (selectType == InventorySelectType::DeselectActive) {
        inventory.SetNull();
        return 0;
    }
    const InvItem* item = InventoryManager::FindItem(invID);
    // An unknown item, or settings that don't allow selecting, end the action without a warning or
    // a change.
    if (!item || !KickStarter::settingsManager().CanSelectItems(true)) return 0;
    // An amount makes sense only for items that can be carried in numbers. It is capped at the
    // item's maximum: with a maxCount of 5, an amount of 8 selects 5. For other items the amount
    // is ignored and SelectOne is used.
    if (setAmount && item->canCarryMultiple)
        SelectAmount(inventory, std::min(item->maxCount, amount));
    else
        SelectOne(inventory);
    return 0;
}

// Finds, tops up or creates a stack that holds at least count items, then selects it and sets how
// many of them are to be transferred. carryCondition decides how far this may go when no carried
// stack is large enough.
void ActionInventorySelect::SelectAmount(RuntimeInventory& inventory, int count) {
    std::shared_ptr<InvInstance> made;  // a stack that isn't carried only exists while selected
    InvInstance* chosen = nullptr;
    if (carryCondition != CarryCondition::IgnoreCurrentInventory) {
        const std::vector<InvInstance*> carried = inventory.GetInstances(invID);
        // Stacks are judged one by one and not added up. For a count of 5, carried stacks of 2 and
        // 3 aren't enough, and OnlyIfCarrying then returns without selecting.
        const auto enough =
            std::ranges::find_if(carried, [&](const InvInstance* stack) { return stack->Count() >= count; });
        if (enough != carried.end()) {
            chosen = *enough;
        } else if (carryCondition == CarryCondition::OnlyIfCarrying) {
            return;
        } else if (!carried.empty()) {
            // Reached only with AddIfNotCarrying and no stack that is large enough, so missing is
            // above 0. With stacks of 2 and 3 and a count of 5, the first is raised from 2 to 5.
            chosen = carried.front();
            // Taken before setCount, since the difference would be 0 afterwards. The event needs
            // the number added, 3 in the example, and not the new total.
            const int missing = count - chosen->Count();
            chosen->setCount(count);
            EventManager::Call_OnChangeInventory(inventory.PlayerInvCollection(), chosen, InventoryEventType::Add,
                                                 missing);
        }
    }
    // Nothing is chosen yet in two cases: the inventory was ignored on purpose, or
    // AddIfNotCarrying found no stack at all. Only the second puts the new stack into the
    // inventory. What AddToEnd returns is used from then on, as it may differ from the stack
    // passed in.
    if (!chosen) {
        made = std::make_shared<InvInstance>(invID, count);
        chosen = carryCondition == CarryCondition::AddIfNotCarrying
                     ? inventory.PlayerInvCollection()->AddToEnd(made.get())
                     : made.get();
    }
    // Adding may not have given a usable stack, so this is checked before it is selected.
    if (!InvInstance::IsValid(chosen)) return;
    chosen->Select(selectItemMode);  // this deselects it if it was already selected
    // Because Select can also deselect, the transfer count is set only if the stack is the
    // selected one now.
    if (inventory.SelectedInstance() == chosen) chosen->setTransferCount(count);
}

// Selects by ID without regard to amounts. If the item isn't carried, OnlyIfCarrying matches none
// of the branches and nothing happens.
void ActionInventorySelect::SelectOne(RuntimeInventory& inventory) {
    if (carryCondition == CarryCondition::IgnoreCurrentInventory)
        inventory.SelectItemByID(invID, selectItemMode, true);
    else if (inventory.IsCarryingItem(invID))
        inventory.SelectItemByID(invID, selectItemMode);
    else if (carryCondition == CarryCondition::AddIfNotCarrying)
        inventory.Add(invID, 1, true);
}

std::shared_ptr<ActionInventoryCheckSelected> ActionInventoryCheckSelected::CreateNew_SpecificItem(
    int itemID, bool includeLast) {
    auto made = std::make_shared<ActionInventoryCheckSelected>();
    made->invID = itemID;
    made->includeLast = includeLast;
    return made;
}

std::shared_ptr<ActionInventoryCheckSelected> ActionInventoryCheckSelected::CreateNew_InSpecificCategory(
    int categoryID, bool includeLast) {
    auto made = std::make_shared<ActionInventoryCheckSelected>();
    made->selectedCheckMethod = SelectedCheckMethod::InSpecificCategory;
    made->binID = categoryID;
    made->includeLast = includeLast;
    return made;
}

std::shared_ptr<ActionInventoryCheckSelected> ActionInventoryCheckSelected::CreateNew_NoneSelected() {
    auto made = std::make_shared<ActionInventoryCheckSelected>();
    made->selectedCheckMethod = SelectedCheckMethod::NoneSelected;
    return made;
}

void ActionInventoryCheckSelected::Upgrade() {
    // Replaces whatever method was stored, because the old flag took the place of the choice
    // between item and category.
    if (std::exchange(checkNothing, false)) selectedCheckMethod = SelectedCheckMethod::NoneSelected;
    ActionCheck::Upgrade();
}

bool ActionInventoryCheckSelected::CheckCondition() {
    const RuntimeInventory& inventory = KickStarter::runtimeInventory();
    // With includeLast, the item selected last is tested in place of the current selection.
    const InvItem* item = includeLast ? inventory.LastSelectedItem() : inventory.SelectedItem();
    switch (selectedCheckMethod) {
        case SelectedCheckMethod::SpecificItem:
            // Without an item the answer is false, so an empty selection never matches an ID or a
            // category.
            return item && item->id == invID;
        case SelectedCheckMethod::InSpecificCategory:
            return item && item->binID == binID;
        case SelectedCheckMethod::NoneSelected:
            // Asks for the current selection directly, so includeLast has no influence: an item
            // that was selected earlier doesn't keep this from being true.
            return !inventory.SelectedItem();
    }
    return false;
}

// ---- Interactions

std::shared_ptr<ActionInventoryInteraction> ActionInventoryInteraction::CreateNew_StandardInteraction(
    int itemID, int interactionID, ChangeType changeType) {
    auto made = std::make_shared<ActionInventoryInteraction>();
    made->invID = itemID;
    made->interactionID = interactionID;
    made->changeType = changeType;
    return made;
}

std::shared_ptr<ActionInventoryInteraction> ActionInventoryInteraction::CreateNew_CombineInteraction(
    int itemID, int interactionID, ChangeType changeType) {
    // Differs from the standard factory only in the type, which makes Run address the combine
    // interactions instead.
    auto made = CreateNew_StandardInteraction(itemID, interactionID, changeType);
    made->invInteractionType = InvInteractionType::Combine;
    return made;
}

float ActionInventoryInteraction::Run() {
    const bool isStandard = invInteractionType == InvInteractionType::Standard;
    // The setting restricts standard interactions only. Combine interactions can be switched in
    // either mode.
    if (isStandard && KickStarter::settingsManager().InventoryInteractions() == InventoryInteractions::Single) {
        LogWarning(
            "Cannot change the state of Standard Inventory interactions unless 'Inventory interactions' is set to "
            "'Multiple'.");
        return 0;
    }
    // The state is kept per stack, so each carried stack of the item has to be changed. Stacks
    // that are picked up later aren't affected by this run.
    const std::vector<InvInstance*> carried = KickStarter::runtimeInventory().GetInstances(invID);
    // Only warns: the loop below then has nothing to go through.
    if (carried.empty())
        LogWarning("Cannot change the Interaction state of the Inventory Item " + std::to_string(invID) +
                   " because no instances of the item are currently held by the Player!");
    const bool state = changeType == ChangeType::Enable;
    for (InvInstance* stack : carried) {
        if (isStandard)
            stack->SetInteractionState(interactionID, state, false);
        else
            stack->SetCombineInteractionState(interactionID, state, false);
    }
    return 0;
}

// ---- Crafting

float ActionInventoryCrafting::Run() {
    // Creating goes through the menus, while clearing is done by the inventory itself.
    if (craftingMethod == ActionCraftingMethod::CreateRecipe)
        PlayerMenus::CreateRecipe();
    else
        KickStarter::runtimeInventory().RemoveRecipes();
    return 0;
}

}
