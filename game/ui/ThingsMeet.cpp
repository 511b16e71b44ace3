#include "game/ui/ThingsMeet.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/input/Focus.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;
using Vek::InvInstance, Vek::KickStarter;

namespace {

constexpr float flight = 0.24f, glide = 0.28f, leaving = 0.4f;  // seconds

}

void ThingsMeet::onEnabled() {
    lying.reset();
    hear(Vek::EventManager::OnInventoryAdd_Alt, &ThingsMeet::OnAdd);
    hear(Vek::EventManager::OnInventoryRemove_Alt, &ThingsMeet::OnRemove);
    hear(Vek::EventManager::OnInventoryCombine_Alt, &ThingsMeet::OnCombine);
    hear(Vek::EventManager::OnInventoryRefuse, &ThingsMeet::OnRefuse);
}

void ThingsMeet::onFrame() {
    const Vek::Menu* menu = KickStarter::playerMenus().GetMenuWithCanvas(Canvas::around(&object()));
    if (!menu || !menu->IsEnabled()) return lying.reset();
    if (menu->IsFadingOut()) {
        if (lying && CarryOut(*menu)) lying.reset();
        return;
    }
    if (!lying) {  // nothing is new that is there when it opens
        told = {};
        workbench.Open();
    }
    const ThingSlots slots = SlotsOn(*menu);
    const float start = Glide(slots) ? glide : 0;
    ShowNewThings(slots);
    if (workbench.Update(slots, start)) Meet(slots, workbench.Offered(), PartsOn(slots), start);
    Refuse(slots, start);
    told = {};
}

ThingSlots ThingsMeet::SlotsOn(const Vek::Menu& menu) const {
    return {menu, words ? words->object().parent() : nullptr};
}

// ---- What the inventory tells

void ThingsMeet::OnAdd(Vek::InvCollection* /*collection*/, InvInstance* thing, int amount) {
    if (thing->GetSource()) told.more[thing->ItemID()] += amount;  // otherwise it is in a copy of somebody's things
}

void ThingsMeet::OnRemove(Vek::InvCollection* /*collection*/, InvInstance* thing, int amount) {
    told.more[thing->ItemID()] -= amount;
}

/// What has been in hand glides back from the place that doesn't take it. A finger that drags it has let go of it there.
void ThingsMeet::OnRefuse(Vek::InvCollection* /*collection*/, InvInstance* thing) {
    if (!lying || !InvInstance::IsValid(thing)) return;
    told.refused.insert(thing->ItemID());
    const SceneObject* place = FocusedObject();
    const auto known = lying->find(thing->ItemID());
    if (thing != Vek::Present::inHand() || !place || known == lying->end() || !known->second.slot) return;
    const auto& rect = *place->get<RectTransform>();
    known->second.LetGo(rect.toWorld({rect.rect().centre(), 0}));
}

void ThingsMeet::OnCombine(InvInstance* used, InvInstance* other) {
    if (!lying || used->ItemID() == other->ItemID()) return;
    if (!used->CombinationWith(*other)) told.refused = {used->ItemID(), other->ItemID()};
    if (!used->FitsWith(*other)) return;
    told.fitting.clear();
    for (const InvInstance* one : {used, other})
        if (const auto known = lying->find(one->ItemID()); known != lying->end())
            told.fitting.push_back({one->InvItem(), known->second.look});
}

// ---- Things that move

void ThingsMeet::LetGo(const SceneObject& slot, Vector3 place) {
    const Canvas* canvas = Canvas::around(&slot);
    auto* meeting = canvas ? canvas->object().getBelow<ThingsMeet>() : nullptr;
    if (!meeting || !meeting->lying) return;
    for (auto& [itemID, known] : *meeting->lying)
        if (known.slot == slot.get<RectTransform>()) known.LetGo(place);
}

bool ThingsMeet::Glide(const ThingSlots& slots) {
    const auto before = std::exchange(lying, std::map<int, Lying>()).value_or(std::map<int, Lying>());
    for (const ThingSlots::Slot& slot : slots) {
        const auto look = slot.thing && !slot.isLarge ? ThingPictures::Of(*slot.rect) : std::nullopt;
        if (!look) continue;
        const Lying here{*look, slot.rect, slot.rect->object().parent(), slot.index};
        const auto [known, isFirst] = lying->try_emplace(slot.thing->ItemID(), here);
        known->second.isOnly = isFirst;
    }
    bool hasMoved = false;
    for (const auto& [itemID, now] : *lying) {
        const auto known = before.find(itemID);
        if (known == before.end() || !known->second.isOnly || !now.isOnly) continue;
        if (known->second.row == now.row && known->second.index == now.index) continue;
        if (std::ranges::count(told.fitting, itemID, [](const Flying& one) { return one.thing->id; })) continue;
        pictures.Glide(*Vek::InventoryManager::FindItem(itemID), known->second.look, *now.slot, glide);
        hasMoved = true;
    }
    return hasMoved;
}

/// What is in hand stays there: it goes to the place where another menu shows it. False if there is none yet.
bool ThingsMeet::CarryOut(const Vek::Menu& menu) const {
    const InvInstance* thing = Vek::Present::inHand();
    if (!thing) return true;
    const ThingSlots::Rects here = SlotsOn(menu).Of(thing->ItemID(), true);
    const auto look = here.empty() ? std::nullopt : ThingPictures::Of(*here.front());
    if (!look) return false;
    const auto known = lying->find(thing->ItemID());
    const bool isDropped = known != lying->end() && !known->second.slot;
    for (const Vek::Menu* other : Vek::PlayerMenus::GetMenus()) {
        if (other == &menu || !other->IsEnabled() || other->transitionProgress <= 0) continue;  // not laid out yet
        const ThingSlots::Rects there = SlotsOn(*other).Of(thing->ItemID(), true);
        if (there.empty()) continue;
        pictures.Glide(*thing->InvItem(), isDropped ? known->second.look : *look, *there.front(), leaving);
        ThingPictures::HideIcon(*here.front(), leaving);
        return true;
    }
    return false;
}

// ---- New things

/// What the workbench has made was seen there before.
void ThingsMeet::ShowNewThings(const ThingSlots& slots) {
    for (const Flying& one : told.fitting)
        for (const RectTransform* slot : slots.Of(one.thing->id, false)) ThingPictures::HideThing(*slot, flight);
    for (const auto& [itemID, more] : told.more)
        if (more > 0 && itemID != workbench.Offered()) Meet(slots, itemID, std::exchange(told.fitting, {}));
    if (!told.fitting.empty()) Meet(slots, told.fitting.back().thing->id, told.fitting);
}

/// The parts that lie on the workbench.
ThingsMeet::Flight ThingsMeet::PartsOn(const ThingSlots& slots) {
    Flight parts;
    for (const ThingSlots::Slot& slot : slots)
        if (const auto look = slot.isPart && slot.thing ? ThingPictures::Of(*slot.rect) : std::nullopt)
            parts.push_back({slot.thing->InvItem(), *look});
    return parts;
}

/// Things fly to where the new one lies. Then all places that show it do so at once.
void ThingsMeet::Meet(const ThingSlots& slots, int itemID, const Flight& things, float start) {
    const ThingSlots::Rects large = slots.Of(itemID, true);
    ThingSlots::Rects all = slots.Of(itemID, false);
    all.insert(all.end(), large.begin(), large.end());
    if (all.empty()) return;
    const float delay = start + (things.empty() ? 0 : flight);
    for (const Flying& one : things) pictures.Fly(*one.thing, one.from, *all.front(), start, flight);
    for (const RectTransform* slot : all) ThingPictures::HideThing(*slot, delay);
    if (words && !large.empty()) ThingPictures::Hide(*words, delay);
    const auto appear = [this, all] {
        for (const RectTransform* slot : all)
            if (slot) ThingPictures::Appear(*slot);
        if (const RectTransform* first = all.front()) pictures.Shine(*first);
        VekSoundSupporter::PlayCue(newCue);
    };
    callAfter(delay, this, appear).unscaled();
}

void ThingsMeet::Refuse(const ThingSlots& slots, float delay) {
    bool isSeen = false;
    for (const int itemID : told.refused)
        for (const RectTransform* slot : slots.Of(itemID, false)) {
            ThingPictures::Shake(*slot, delay);
            isSeen = true;
        }
    if (isSeen) callAfter(delay, this, [this] { VekSoundSupporter::PlayCue(unfitCue); }).unscaled();
}
