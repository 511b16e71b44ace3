/*
 * Hands the player what two things become. When a combination is announced, the items held so far
 * are noted, and the next onFrame selects one that wasn't among them. Apart from that, it measures
 * how long the workbench's offer has been looked at undisturbed and then creates the recipe, if no
 * other is possible. Both need the surrounding menu to be enabled and not fading out.
 */
#include "game/finds/MadeThings.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using Vek::InvInstance, Vek::KickStarter;

namespace {

constexpr double untilItLies = 0.28, look = 1.5, glance = 0.24;  // seconds
// As a start time this makes the time seen minus infinity, which reaches no limit.
constexpr double never = INFINITY;

std::set<int> itemsIn(const Vek::InvCollection* collection) {
    std::set<int> items;
    if (!collection) return items;
    for (const auto& stack : collection->InvInstances())
        if (InvInstance::IsValid(stack.get())) items.insert(stack->ItemID());
    return items;
}

}

void MadeThings::onEnabled() {
    heldBefore.reset();
    hear(Vek::EventManager::OnInventoryCombine_Alt, &MadeThings::OnCombine);
}

void MadeThings::OnCombine(InvInstance* used, InvInstance* other) {
    if (used->ItemID() == other->ItemID() || !used->FitsWith(*other)) return;
    const Vek::RuntimeInventory& inventory = KickStarter::runtimeInventory();
    heldBefore = itemsIn(inventory.PlayerInvCollection());
    // The workbench counts as held too, so an item that only comes back from it isn't taken for a
    // new one.
    heldBefore->merge(itemsIn(inventory.CraftingInvCollection()));
}

void MadeThings::onFrame() {
    const Vek::Menu* menu = KickStarter::playerMenus().GetMenuWithCanvas(Engine::Canvas::around(&object()));
    if (menu && menu->IsEnabled() && !menu->IsFadingOut()) {
        if (heldBefore) TakeInHand();
        TakeAlong(*menu);
    }
    // Dropped even while the menu is off, so that an old note is never compared with what is held
    // later.
    heldBefore.reset();
}

void MadeThings::TakeInHand() const {
    Vek::RuntimeInventory& inventory = KickStarter::runtimeInventory();
    // The set is in ascending order: of the new items 7 and 12, 7 is selected, and 12 then finds
    // the hand full.
    for (const int item : itemsIn(inventory.PlayerInvCollection()))
        if (!heldBefore->contains(item) && !inventory.SelectedItem()) inventory.SelectItemByID(item);
}

double MadeThings::SeenFor(const Vek::Recipe* recipe, const Vek::Menu& menu) {
    const int stacks = KickStarter::runtimeInventory().CraftingInvCollection()->GetCount(false);
    const int made = recipe ? recipe->resultID : -1;
    const bool isChanged = stacks > onBench || made != offered;
    onBench = stacks;
    offered = made;
    const double now = Engine::Time::real();
    if (isChanged)
        seenSince = now + untilItLies;
    else if (!recipe)
        seenSince = now;
    else if (Engine::Input::isAnyHeld() || !menu.IsClickable())
        seenSince = std::max(seenSince, now);
    return now - seenSince;
}

/// It is taken earlier if another thing is chosen, and stays if it could still become something else. What is left on
/// the workbench isn't used without being asked for.
void MadeThings::TakeAlong(const Vek::Menu& menu) {
    Vek::RuntimeInventory& inventory = KickStarter::runtimeInventory();
    const Vek::Recipe* recipe = inventory.CalculateRecipe();
    const double seenFor = SeenFor(recipe, menu);
    InvInstance* chosen = Vek::Present::inHand();
    if (!recipe || seenFor < (chosen ? glance : look)) return;
    // Set before the recipes are counted, so an offer that is left lying isn't tried again until
    // something changes.
    seenSince = never;
    const auto isPossible = [&](const Vek::Recipe& one) {
        return !one.HasInvalidItems(*inventory.CraftingInvCollection());
    };
    if (std::ranges::count_if(KickStarter::inventoryManager().recipes, isPossible) != 1) return;
    // Keeps the chosen thing alive while the recipe is created, so that it can be selected again
    // afterwards.
    const auto kept = chosen ? chosen->shared_from_this() : nullptr;
    Vek::PlayerMenus::CreateRecipe();
    if (kept) inventory.SelectItem(kept.get());
}
