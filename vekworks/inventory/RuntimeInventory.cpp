/*
 * Keeps the active player's items, the crafting grid and the stacks that are selected, hovered
 * over or last clicked. OnInitPersistentEngine creates both collections, and later calls use them
 * without a null check. Changes to the active player's items go straight to their collection,
 * while those to another player's go through the save system. SelectItem and SetNull change the
 * selection, raise its events and refresh the menus. Crafting uses up stacks in the grid and can
 * place the result among the carried ones.
 */
#include "vekworks/inventory/RuntimeInventory.h"

#include <algorithm>

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

using Stack = std::shared_ptr<InvInstance>;

namespace {

InvItem* itemOf(const InvInstance* stack) {
    return InvInstance::IsValid(stack) ? stack->InvItem() : nullptr;
}

bool canStart() {
    if (!KickStarter::hasInventoryManager())
        VekDebug::LogError("No Inventory Manager found - please use the Vek Works window to create one.");
    return KickStarter::hasInventoryManager();
}

}

// Turns a plain pointer into shared ownership, so that a remembered stack outlives its removal
// from a collection. The stack must already be owned by a shared pointer, or shared_from_this
// throws.
Stack RuntimeInventory::Kept(InvInstance* stack) {
    return stack ? stack->shared_from_this() : nullptr;
}

// ---- Starting items

void RuntimeInventory::OnInitPersistentEngine() {
    SetNull();
    hoverInstance = nullptr;
    showHoverLabel = true;
    craftingInvCollection = std::make_shared<InvCollection>();
    AssignStartingItems();
}

void RuntimeInventory::AssignStartingItems() {
    if (!canStart()) {
        // An empty collection stands in, since the other methods use playerInvCollection without
        // checking it.
        playerInvCollection = std::make_shared<InvCollection>();
        return;
    }
    playerInvCollection = GetItemsOnStart();
    if (!SettingsManager::InventoryIsPerPlayer()) return;
    for (const PlayerPrefab& player : KickStarter::settingsManager().players)
        KickStarter::saveSystem().AssignItemsToPlayer(*GetItemsOnStart(player.ID), player.ID);
}

std::shared_ptr<InvCollection> RuntimeInventory::GetItemsOnStart(int playerID) const {
    if (!canStart()) return nullptr;
    const int defaultID = KickStarter::settingsManager().GetDefaultPlayerID();
    // A negative id means the default player.
    if (playerID < 0) playerID = defaultID;
    std::vector<InvItem*> taken;
    for (InvItem& item : KickStarter::inventoryManager().items) {
        if (!item.carryOnStart || item.count < 1) continue;
        // If the default player is 0 and the list holds only 2, both start with the item; with
        // carryOnStartNotDefault, only player 2 does.
        const bool isDefaults = playerID == defaultID && !item.carryOnStartNotDefault;
        if (isDefaults || std::ranges::count(item.carryOnStartIDs, playerID)) taken.push_back(&item);
    }
    return std::make_shared<InvCollection>(taken);
}

// ---- Adding and removing

namespace {

/// The active player's items, or a copy of those in another player's record. Never null.
std::shared_ptr<InvCollection> itemsOf(int playerID) {
    return KickStarter::saveSystem().GetItemsFromPlayer(playerID);
}

bool isOtherPlayer(int playerID) {
    return playerID >= 0 && playerID != KickStarter::saveSystem().CurrentPlayerID();
}

/// What comes to a stack that is in hand stays there: selecting that again would put it away.
void takeInHand(InvInstance* stack) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (InvInstance::IsValid(stack) && stack != inventory.SelectedInstance()) inventory.SelectItem(stack);
}

template <class CountIn>
int sumOverPlayers(const CountIn& countIn) {
    const SettingsManager& settings = KickStarter::settingsManager();
    int sum = 0;
    for (const PlayerPrefab& player : settings.players) {
        sum += countIn(*itemsOf(player.ID));
        // Shared items are the same for each player, so the first one's count is the total. Two
        // players sharing 3 coins would otherwise give 6.
        if (settings.shareInventory) break;
    }
    return sum;
}

}

void RuntimeInventory::Add(int itemID, int amount, bool selectAfter, int playerID, bool addToFront) {
    InvItem* item = InventoryManager::FindItem(itemID);
    if (!item) return;
    const std::vector<int> sizes = item->StackSizes(amount);
    // Only the last stack is taken in hand. With at most 10 in a stack, 25 items arrive as 10, 10
    // and 5, and the selection waits for the 5.
    for (size_t i = 0; i < sizes.size(); ++i)
        Add(std::make_shared<InvInstance>(item, sizes[i]).get(), selectAfter && i + 1 == sizes.size(), playerID,
            addToFront);
}

void RuntimeInventory::Add(InvInstance* newInstance, bool selectAfter, int playerID, bool addToFront) {
    if (!InvInstance::IsValid(newInstance)) return;
    if (isOtherPlayer(playerID)) return AddToOtherPlayer(newInstance, playerID, addToFront);
    InvInstance* placed = addToFront ? playerInvCollection->InsertAllAtFront(newInstance)
                                     : playerInvCollection->AddToEnd(newInstance);
    // The collection returns the stack that now holds the items, which needn't be newInstance.
    if (selectAfter) takeInHand(placed);
}

void RuntimeInventory::AddToOtherPlayer(InvInstance* stack, int playerID, bool addToFront) {
    const auto items = itemsOf(playerID);
    if (addToFront)
        items->InsertAllAtFront(stack);
    else
        items->AddToEnd(stack);
    // The items changed above are only a copy of the record, so without this the change would be
    // lost.
    KickStarter::saveSystem().AssignItemsToPlayer(*items, playerID);
}

void RuntimeInventory::Replace(int _addID, int _removeID, int addAmount) {
    InvItem* item = InventoryManager::FindItem(_addID);
    if (!item || IsCarryingItem(_addID)) return;
    int slot = playerInvCollection->IndexOf(GetInstance(_removeID));
    // Only the first stack goes to the old item's slot, as exchange then leaves -1. If that slot
    // is 2 and the sizes are 10, 10 and 5, the insertions ask for slots 2, -1 and -1.
    for (const int count : item->StackSizes(addAmount))
        playerInvCollection->Insert(std::make_shared<InvInstance>(item, count).get(), std::exchange(slot, -1),
                                    OccupiedSlotBehaviour::Overwrite);
}

void RuntimeInventory::Remove(const std::string& _name, int amount) {
    const InvItem* item = InventoryManager::FindItem(_name);
    if (!item) return;
    if (amount > 0)
        Remove(item->id, amount);
    else
        Remove(item->id);
}

void RuntimeInventory::RemoveFromOtherPlayer(int invID, int amount, bool setAmount, int playerID) {
    if (!isOtherPlayer(playerID)) return setAmount ? Remove(invID, amount) : Remove(invID);
    const auto items = itemsOf(playerID);
    if (setAmount)
        items->Delete(invID, amount);
    else
        items->DeleteAllOfType(invID);
    KickStarter::saveSystem().AssignItemsToPlayer(*items, playerID);
}

void RuntimeInventory::AssignPlayerInventory(std::shared_ptr<InvCollection> invCollection) {
    // The collection must not be null, as later calls use it unchecked. The menus are refreshed
    // because the items behind them are now others.
    playerInvCollection = std::move(invCollection);
    PlayerMenus::ResetInventoryBoxes();
}

// ---- Counting and lookup

int RuntimeInventory::GetCount(int _invID, int _playerID) const {
    return itemsOf(_playerID)->GetCount(_invID, true);
}
int RuntimeInventory::GetCountFromAllPlayers(int _invID) const {
    return sumOverPlayers([&](const InvCollection& items) { return items.GetCount(_invID, true); });
}
int RuntimeInventory::GetNumberOfItemsCarried(int _playerID, bool includeMultipleInSameSlot) const {
    return itemsOf(_playerID)->GetCount(includeMultipleInSameSlot);
}
int RuntimeInventory::GetNumberOfItemsCarriedByAllPlayers(bool includeMultipleInSameSlot) const {
    return sumOverPlayers([&](const InvCollection& items) { return items.GetCount(includeMultipleInSameSlot); });
}
int RuntimeInventory::GetNumberOfItemsCarriedInCategory(int categoryID, int _playerID,
                                                        bool includeMultipleInSameSlot) const {
    return itemsOf(_playerID)->GetCountInCategory(categoryID, includeMultipleInSameSlot);
}
int RuntimeInventory::GetNumberOfItemsCarriedInCategoryByAllPlayers(int categoryID,
                                                                    bool includeMultipleInSameSlot) const {
    return sumOverPlayers([&](const InvCollection& items) {
        return items.GetCountInCategory(categoryID, includeMultipleInSameSlot);
    });
}

InvItem* RuntimeInventory::GetItem(int _id) const {
    return itemOf(GetInstance(_id));
}
InvItem* RuntimeInventory::GetItem(const std::string& _name) const {
    return itemOf(GetInstance(_name));
}
bool RuntimeInventory::IsCarryingItem(const InvItem* invItem) const {
    return invItem && IsCarryingItem(invItem->id);
}

InvItem* RuntimeInventory::SelectedItem() const {
    return itemOf(selectedInstance.get());
}
InvItem* RuntimeInventory::LastSelectedItem() const {
    return itemOf(lastSelectedInstance.get());
}
InvItem* RuntimeInventory::hoverItem() const {
    return itemOf(hoverInstance.get());
}
InvItem* RuntimeInventory::LastClickedItem() const {
    return itemOf(lastClickedInstance.get());
}
void RuntimeInventory::setLastClickedInstance(InvInstance* value) {
    lastClickedInstance = Kept(value);
}

// ---- Selection

void RuntimeInventory::SelectItem(InvInstance* stack, SelectItemMode _mode) {
    if (!InvInstance::IsValid(stack)) return SetNull();
    // Selecting the stack in hand again picks out more of it while CanStack allows, and otherwise
    // puts it away and resets the cursor.
    if (stack == SelectedInstance()) {
        if (stack->CanStack()) return stack->AddStack();
        SetNull();
        if (PlayerCursor* cursor = KickStarter::playerCursor()) cursor->ResetSelectedCursor();
        return;
    }
    // This must come before selectedInstance changes, as it works on the old selection.
    PutBack();
    stack->setSelectItemMode(_mode);
    // The local pointer keeps the stack alive during the event, even if a listener clears the
    // selection.
    const Stack selected = selectedInstance = lastSelectedInstance = Kept(stack);
    // In the All mode 0 stands for the whole stack, while the other modes start with one item.
    stack->setTransferCount(stack->ItemStackingMode() == ItemStackingMode::All ? 0 : 1);
    EventManager::Call_OnChangeInventory(nullptr, selected.get(), InventoryEventType::Select);
    PlayerMenus::ResetInventoryBoxes();
    if (PlayerInput* input = KickStarter::playerInput()) input->EnforcePreInventoryDragState();
}

void RuntimeInventory::SelectItemByID(int _id, SelectItemMode _mode, bool ignoreInventory) {
    if (_id == -1) return SetNull();
    // A new stack of one is owned by this variable alone until SelectItem keeps it, so a plain
    // pointer wouldn't do.
    const Stack stack = ignoreInventory ? std::make_shared<InvInstance>(_id, 1) : Kept(GetInstance(_id));
    if (InvInstance::IsValid(stack.get())) return SelectItem(stack.get(), _mode);
    // A failed request also drops the previous selection.
    SetNull();
    VekDebug::LogWarning("Want to select inventory item " + KickStarter::inventoryManager().GetLabel(_id) +
                         " but player is not carrying it.");
}

/// Returns the picked-out items to the selected stack.
void RuntimeInventory::PutBack() {
    if (selectedInstance) selectedInstance->setTransferCount(0);
}

void RuntimeInventory::SetNull() {
    PutBack();
    // PutBack has to run before this, while the stack is still known. The selection is empty when
    // the event is raised, so listeners already see nothing selected, and the local pointer keeps
    // the stack alive for them.
    const Stack before = std::exchange(selectedInstance, nullptr);
    if (!before) return;
    // A stack that is no longer valid raises no event, but the menus are still refreshed.
    if (InvInstance::IsValid(before.get()))
        EventManager::Call_OnChangeInventory(nullptr, before.get(), InventoryEventType::Deselect);
    highlightInstance = nullptr;
    PlayerMenus::ResetInventoryBoxes();
}

void RuntimeInventory::ReselectLastItem() {
    if (IsCarryingItem(LastSelectedInstance()))
        SelectItem(LastSelectedInstance(), lastSelectedInstance->SelectItemMode());
}

// ---- Crafting

Recipe* RuntimeInventory::CalculateRecipe() const {
    // The first match in the manager's order wins, so the order of recipes matters if several fit.
    for (Recipe& recipe : KickStarter::inventoryManager().recipes)
        if (recipe.CanBeCrafted(*craftingInvCollection)) return &recipe;
    return nullptr;
}

Stack RuntimeInventory::PerformCrafting(const Recipe& recipe, InvCollection* collection) {
    const auto result = std::make_shared<InvInstance>(recipe.resultID, 1);
    if (!InvInstance::IsValid(result.get())) return nullptr;
    // Room for the result is checked before the ingredients are deleted, so a refusal leaves the
    // grid as it was.
    if (collection && !collection->CanAccept(result.get(), -1, OccupiedSlotBehaviour::ShiftItems)) {
        EventManager::Call_OnInventoryRefuse(collection, result.get());
        return nullptr;
    }
    craftingInvCollection->DeleteRecipeIngredients(recipe);
    orderBeforeCrafting.clear();
    // Without a collection the result is returned unplaced, and the caller has to keep it.
    const Stack placed = collection ? Kept(collection->Add(result.get())) : nullptr;
    return placed ? placed : result;
}

Stack RuntimeInventory::PerformCrafting(const Recipe& recipe, bool selectAfter) {
    Stack made = PerformCrafting(recipe, playerInvCollection.get());
    if (selectAfter) takeInHand(made.get());
    return made;
}

void RuntimeInventory::RemoveRecipes() {
    playerInvCollection->TransferAll(craftingInvCollection.get());
}

void RuntimeInventory::RememberOrder() {
    // Has to be called while the items are still carried, before they go to the grid;
    // PlaceBeforeCrafting needs this record.
    orderBeforeCrafting.clear();
    for (const InvItem* item : localItems()) orderBeforeCrafting.push_back(item->id);
}

// Finds the slot that returns a stack from the grid to its old place: that of the first held stack
// that didn't precede it. With the remembered order 4, 7, 9 and only 4 and 9 still held, item 7
// gets slot 1, where 9 lies. The result is -1 if the item wasn't remembered, the stack isn't in
// the grid or all held stacks belong before it.
int RuntimeInventory::PlaceBeforeCrafting(const InvInstance& stack) const {
    const auto own = std::ranges::find(orderBeforeCrafting, stack.ItemID());
    if (own == orderBeforeCrafting.end() || !craftingInvCollection->Contains(&stack)) return -1;
    const auto& held = playerInvCollection->InvInstances();
    const auto next = std::ranges::find_if(held, [&](const Stack& other) {
        // Empty slots are passed over. Items that weren't remembered, such as newly found ones,
        // count as later.
        return InvCollection::IsFilled(other) &&
               std::find(orderBeforeCrafting.begin(), own, other->ItemID()) == own;
    });
    return next == held.end() ? -1 : int(next - held.begin());
}

// ---- Saving

MainData& RuntimeInventory::SaveMainData(MainData& mainData) const {
    const bool hasSelection = InvInstance::IsValid(SelectedInstance());
    // Only the item is saved, not which of its stacks was selected. With -1 for no selection,
    // isGivingItem keeps its old value, which LoadMainData doesn't read in that case.
    mainData.selectedInventoryID = hasSelection ? selectedInstance->ItemID() : -1;
    if (hasSelection) mainData.isGivingItem = selectedInstance->SelectItemMode() == SelectItemMode::Give;
    return mainData;
}

void RuntimeInventory::LoadMainData(const MainData& mainData) {
    if (mainData.selectedInventoryID >= 0)
        SelectItemByID(mainData.selectedInventoryID,
                       mainData.isGivingItem ? SelectItemMode::Give : SelectItemMode::Use);
    else
        SetNull();
    RemoveRecipes();
}

// Only trailing empty slots go, as gaps further in keep later stacks in their slots: A, empty, B,
// empty becomes A, empty, B.
InvCollection::Stacks RuntimeInventory::RemoveEmptySlots(InvCollection::Stacks itemsList) {
    while (!itemsList.empty() && !InvInstance::IsValid(itemsList.back().get())) itemsList.pop_back();
    return itemsList;
}

// ---- Events

void RuntimeInventory::onEnabled() {
    hear(EventManager::OnInitialiseScene, &RuntimeInventory::OnInitialiseScene);
    hear(EventManager::OnInventoryInteract, &RuntimeInventory::OnInventoryInteract);
    hear(EventManager::OnInventoryCombine, &RuntimeInventory::OnInventoryCombine);
    hear(EventManager::OnUpdatePlayableScreenArea, &RuntimeInventory::OnUpdatePlayableScreenArea);
}

void RuntimeInventory::OnInitialiseScene() {
    if (KickStarter::settingsManager().IsInLoadingScene() || !KickStarter::sceneSettings()) return;
    SetNull();
    // SetNull doesn't touch this one, so ReselectLastItem could otherwise bring the item back in
    // the new scene.
    lastSelectedInstance = nullptr;
}

/// If the player has to choose an interaction before its target, resets the choice after it has run.
void RuntimeInventory::OnInventoryInteract(InvItem* /*invItem*/, int /*iconID*/) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerCursor* cursor = KickStarter::playerCursor();
    if (cursor && settings.autoCycleWhenInteract &&
        settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
        settings.InventoryInteractions() == InventoryInteractions::Multiple && !SelectedItem())
        cursor->ResetSelectedCursor();
}

void RuntimeInventory::OnInventoryCombine(InvItem* invItem, InvItem* /*invItem2*/) {
    OnInventoryInteract(invItem, 0);
}

void RuntimeInventory::OnUpdatePlayableScreenArea() {
    const CursorManager& cursors = KickStarter::cursorManager();
    // These are copies, so this handler passes on changes in the cursor manager only when the
    // screen area is updated.
    countStyle = cursors.GetDisplayCountStyle();
    countTextEffects = cursors.displayCountTextEffects;
}

}
