/*
 * Remembers from frame to frame where each thing on a menu lies, so that one found elsewhere can
 * glide there from its old place. Follow swaps in a fresh map and compares it with the last. In
 * between, LetGo can overwrite an entry with the place where a finger released the thing, and the
 * next Follow starts from there. CarryOut consults the same map.
 */
#include "game/ui/GlidingThings.h"

#include <utility>

#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

const GlidingThings::Look* GlidingThings::LookOf(int itemID) const {
    if (!lying) return nullptr;
    const auto known = lying->find(itemID);
    return known == lying->end() ? nullptr : &known->second.look;
}

void GlidingThings::LetGo(int itemID, Vector3 place) {
    const auto known = lying->find(itemID);
    if (known == lying->end() || !known->second.slot) return;
    Lying& thing = known->second;
    // Without slot and row, and with index -1, the entry matches no place on the menu, so the next
    // Follow glides the thing even back into the slot it came from.
    thing = {.look = {place, thing.look.height}, .isOnly = thing.isOnly};
}

void GlidingThings::LetGo(const RectTransform& slot, Vector3 place) {
    if (!lying) return;
    // LetGo assigns to an entry that exists and adds or removes none, so the loop can go on.
    for (const auto& [itemID, known] : *lying)
        if (known.slot == &slot) LetGo(itemID, place);
}

std::map<int, GlidingThings::Lying> GlidingThings::WhatLies(const ThingSlots& slots) {
    std::map<int, Lying> things;
    for (const ThingSlots::Slot& slot : slots) {
        const auto look = slot.thing && !slot.isLarge ? ThingPictures::Of(*slot.rect) : std::nullopt;
        if (!look) continue;
        const Lying here{*look, slot.rect, slot.rect->object().parent(), slot.index};
        const auto [known, isFirst] = things.try_emplace(slot.thing->ItemID(), here);
        // A second stack of the same item leaves the first one's place in the map, but clears
        // isOnly.
        known->second.isOnly = isFirst;
    }
    return things;
}

bool GlidingThings::Follow(const ThingSlots& slots, const std::set<int>& flying) {
    // After Forget there is no map to compare with, so the first call records the places and moves
    // nothing.
    const auto before = std::exchange(lying, WhatLies(slots)).value_or(std::map<int, Lying>());
    bool hasMoved = false;
    for (const auto& [itemID, now] : *lying) {
        const auto known = before.find(itemID);
        if (known == before.end() || !known->second.isOnly || !now.isOnly || flying.contains(itemID)) continue;
        // Row and index decide, not the look: a slot that has merely shifted on the screen starts
        // no glide.
        if (known->second.row == now.row && known->second.index == now.index) continue;
        pictures.Glide(*Vek::InventoryManager::FindItem(itemID), known->second.look, *now.slot, glide);
        hasMoved = true;
    }
    return hasMoved;
}

bool GlidingThings::CarryOut(const Vek::Menu& menu, const ThingSlots& slots) const {
    constexpr float leaving = 0.4f;  // seconds
    const Vek::InvInstance* thing = Vek::Present::inHand();
    if (!thing) return true;
    const ThingSlots::Rects here = slots.Of(thing->ItemID(), true);
    const auto look = here.empty() ? std::nullopt : ThingPictures::Of(*here.front());
    if (!look) return false;
    const auto known = lying->find(thing->ItemID());
    // An entry without a slot was released by a finger, so its glide starts at that place and not
    // at the slot.
    const bool isDropped = known != lying->end() && !known->second.slot;
    for (const Vek::Menu* other : Vek::PlayerMenus::GetMenus()) {
        if (other == &menu || !other->IsEnabled() || other->transitionProgress <= 0) continue;  // not laid out yet
        const ThingSlots::Rects there = ThingSlots(*other, nullptr).Of(thing->ItemID(), true);
        if (there.empty()) continue;
        pictures.Glide(*thing->InvItem(), isDropped ? known->second.look : *look, *there.front(), leaving);
        ThingPictures::HideIcon(*here.front(), leaving);
        return true;
    }
    return false;
}
