/*
 * Lets the player lay things into a crafting grid or take the result, depending on craftingType. A
 * click on a grid slot makes room, exchanges what is in hand, and passes a newly laid thing to
 * Answer. That tries recipes first, then the return of surplus, then a combination of two things,
 * and only then refuses. A refusal sets lastInput, which PreDisplay watches until the player has
 * paused for a second. The output shows a preview that RecalculateSize renews from the current
 * grid.
 */
#include "vekworks/menu/elements/MenuCrafting.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

// The slot counts from the first visible one: with an offset of 4, slot 1 reads index 5 of the
// grid. The output has slot 0 alone.
InvInstance* MenuCrafting::GetInstance(int slot) const {
    if (craftingType == CraftingElementType::Output) return slot == 0 ? result.get() : nullptr;
    return KickStarter::runtimeInventory().CraftingInvCollection()->GetInstanceAtIndex(slot + offset);
}

int MenuCrafting::MaxSlotsForOffset() const {
    return craftingType == CraftingElementType::Output ? 1 : SlotsInSight();
}

void MenuCrafting::RecalculateSize(MenuSource source) {
    const Recipe* recipe =
        craftingType == CraftingElementType::Output ? KickStarter::runtimeInventory().CalculateRecipe() : nullptr;
    // This makes a new preview each time, so a raw pointer from GetInstance shouldn't be kept
    // across a recalculation.
    result = recipe ? std::make_shared<InvInstance>(recipe->resultID, 1) : nullptr;
    MenuItems::RecalculateSize(source);
}

namespace {

bool isForRecipe(const InvCollection& grid) {
    return std::ranges::any_of(KickStarter::inventoryManager().recipes,
                               [&](const Recipe& recipe) { return !recipe.HasInvalidItems(grid); });
}

/// Another thing there that it can be combined with. Among several, words alone don't count.
InvInstance* partnerOf(const InvInstance& thing, const InvCollection& grid) {
    // With exactly two, a combination of just words is enough. Otherwise FitsWith decides, and
    // Answer relies on it to imply that CombinationWith gives a list.
    const bool areTwo = grid.GetCount(false) == 2;
    for (const auto& stack : grid.InvInstances()) {
        // Compared by address, so a second stack of the same item can still be a partner.
        if (!InvInstance::IsValid(stack.get()) || stack.get() == &thing) continue;
        if (areTwo ? thing.CombinationWith(*stack) != nullptr : thing.FitsWith(*stack)) return stack.get();
    }
    return nullptr;
}

}

// One matching pair is enough to make the grid fitting, even if a third thing beside it matches
// nothing.
bool MenuCrafting::IsUnfitting(const InvCollection& grid) {
    return grid.GetCount(false) > 1 && !isForRecipe(grid) &&
           std::ranges::none_of(grid.InvInstances(), [&](const auto& stack) {
               return InvInstance::IsValid(stack.get()) && partnerOf(*stack, grid);
           });
}

/// For another thing: what lies in the slot moves on to the next free one. If there is none, the two will change places,
/// or it returns to the player, if only a part of a stack comes.
void MenuCrafting::MakeRoom(int slot, const InvInstance& coming) const {
    InvCollection& grid = *KickStarter::runtimeInventory().CraftingInvCollection();
    InvInstance* there = GetInstance(slot);
    // A thing that is already in the grid needs no room, as its own slot becomes free or takes the
    // other one.
    if (!InvInstance::IsValid(there) || there->HasRoomFor(coming) || grid.Contains(&coming)) return;
    const int slots = SlotsInSight();
    for (int i = 1; i < slots; ++i) {
        // Starts behind the slot and wraps around: with four slots, slot 2 tries 3, 0 and 1.
        const int next = (slot + i) % slots;
        if (InvInstance::IsValid(GetInstance(next))) continue;
        grid.Insert(there, next + offset, OccupiedSlotBehaviour::SwapItems);
        return;
    }
    // A whole stack is left for Exchange to swap. A part can't swap, because the rest of its stack
    // still occupies the place it came from.
    if (coming.IsPartialTransfer())
        KickStarter::runtimeInventory().PlayerInvCollection()->AddAll(there, there->Count());
}

namespace {

bool isSurplus(const InvInstance& stack, const Recipe& recipe, const InvCollection& grid) {
    return std::ranges::count(recipe.Surplus(grid), &stack);
}

/// A recipe that can be made once the rest is gone; if possible, one with what was just laid there. Null if there is none.
const Recipe* recipeAmong(const InvCollection& grid, const InvInstance& laid) {
    const Recipe* found = nullptr;
    for (const Recipe& recipe : KickStarter::inventoryManager().recipes) {
        if (!recipe.HasIngredients(grid)) continue;
        if (!isSurplus(laid, recipe, grid)) return &recipe;
        // Kept only as a fallback: if the first match has no use for the laid thing but a later
        // one does, the later one is returned.
        if (!found) found = &recipe;
    }
    return found;
}

}

/// What a recipe doesn't need beside its ingredients returns to the player. False if nothing does.
bool MenuCrafting::ReturnSurplus(InvInstance& laid) const {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    InvCollection& grid = *inventory.CraftingInvCollection();
    const Recipe* recipe = recipeAmong(grid, laid);
    if (!recipe) return false;
    // Must be known before anything moves, since the laid thing can't be found as surplus once it
    // has left the grid.
    const bool isLaidSurplus = isSurplus(laid, *recipe, grid);
    if (isLaidSurplus) EventManager::Call_OnInventoryRefuse(&grid, &laid);
    InvCollection::Stacks surplus;
    // Collected first, because moving stacks changes the grid that Surplus looks at. The shared
    // pointers keep each stack alive meanwhile.
    for (InvInstance* stack : recipe->Surplus(grid)) surplus.push_back(stack->shared_from_this());
    for (const auto& stack : surplus) inventory.PlayerInvCollection()->AddAll(stack.get(), stack->Count());
    if (isLaidSurplus) AdvGame::RunActionListAsset(surplusActionList);
    return !surplus.empty();
}

/// To what was just laid there: two things that no recipe needs are combined as in the bag. A list that does something
/// with them expects them there.
void MenuCrafting::Answer(int slot) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    const InvCollection& grid = *inventory.CraftingInvCollection();
    InvInstance* laid = GetInstance(slot);
    // ReturnSurplus changes the inventory, so it comes last, after the checks that only read.
    if (!InvInstance::IsValid(laid) || isForRecipe(grid) || ReturnSurplus(*laid)) return;
    if (InvInstance* partner = partnerOf(*laid, grid)) {
        // Held by its own reference, since the event and RemoveRecipes come before the list is
        // run.
        const Engine::Ref<ActionListAsset> list = laid->CombinationWith(*partner);
        EventManager::Call_OnCombineInventory(laid, partner);
        if (!list->OnlySpeaks()) inventory.RemoveRecipes();
        AdvGame::RunActionListAsset(list);
    } else if (IsUnfitting(grid)) {
        lastInput = Engine::Time::real();
        // Walks over a copy, so that a listener that changes the grid doesn't disturb the loop.
        for (const auto& stack : InvCollection::Stacks(grid.InvInstances()))
            if (InvInstance::IsValid(stack.get()))
                EventManager::Call_OnInventoryRefuse(inventory.CraftingInvCollection(), stack.get());
    }
}

void MenuCrafting::OnMenuTurnOn(Menu* menu) {
    MenuItems::OnMenuTurnOn(menu);
    // Drops a wait left from the last time the menu was on.
    lastInput = -1;
}

void MenuCrafting::PreDisplay(int slot, int languageNumber, bool isActive) {
    MenuItems::PreDisplay(slot, languageNumber, isActive);
    // One slot keeps the time for the whole grid.
    if (slot != 0 || lastInput < 0) return;
    const double now = Engine::Time::real();
    // Starts the second anew: if a button is held until 10.4, the list is due at 11.4.
    if (Engine::Input::isAnyHeld() || Present::inHand() || !parentMenu->IsClickable()) lastInput = now;
    if (now - lastInput < 1) return;
    lastInput = -1;
    // Checked again, because the grid may have changed since the refusal.
    if (IsUnfitting(*KickStarter::runtimeInventory().CraftingInvCollection()))
        AdvGame::RunActionListAsset(unfittingActionList);
}

bool MenuCrafting::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (!menu || !menu->IsClickable() || mouseState == MouseState::Normal) return false;
    // What the click sets off may destroy this element. The reference is then null, and no member
    // may be used.
    const Engine::Ref<MenuCrafting> self = this;
    inventory.setLastClickedInstance(GetInstance(slot));
    if (craftingType == CraftingElementType::Ingredients) {
        InvCollection& grid = *inventory.CraftingInvCollection();
        if (grid.GetCount(false) == 0) inventory.RememberOrder();
        const InvInstance* inHand = Present::inHand();
        // Asked before Exchange, after which the thing may lie in the grid and no longer look new.
        const bool isNew = inHand && !grid.Contains(inHand);
        if (inHand && mouseState != MouseState::RightClick) MakeRoom(slot, *inHand);
        const InvInstance* there = GetInstance(slot);
        if (!Exchange(grid, slot + offset, OccupiedSlotBehaviour::SwapItems, mouseState)) return false;
        if (inHand) inventory.SetNull();  // also if the two have changed places
        // If the thing only joined the stack that was there, the slot still holds the same
        // instance and nothing is answered.
        if (self && isNew && GetInstance(slot) != there) Answer(slot);
    } else if (!InvInstance::IsValid(result.get()) || mouseState == MouseState::LetGo) {
        return false;
    } else if (mouseState == MouseState::RightClick) {
        result->Examine();
    } else {
        PlayerMenus::CreateRecipe();
    }
    return self ? MenuItems::ProcessClick(menu, slot, mouseState) : true;
}

}
