#include "game/ui/ThingsMeet.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/input/Focus.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;
using Vek::InvInstance, Vek::KickStarter;

namespace {

constexpr float flight = 0.24f;  // seconds

}

void ThingsMeet::onEnabled() {
    gliding.Forget();
    hear(Vek::EventManager::OnInventoryAdd_Alt, &ThingsMeet::OnAdd);
    hear(Vek::EventManager::OnInventoryRemove_Alt, &ThingsMeet::OnRemove);
    hear(Vek::EventManager::OnInventoryCombine_Alt, &ThingsMeet::OnCombine);
    hear(Vek::EventManager::OnInventoryRefuse, &ThingsMeet::OnRefuse);
}

void ThingsMeet::onFrame() {
    const Vek::Menu* menu = KickStarter::playerMenus().GetMenuWithCanvas(Canvas::around(&object()));
    if (!menu || !menu->IsEnabled()) return gliding.Forget();
    const ThingSlots slots(*menu, words ? words->object().parent() : nullptr);
    if (menu->IsFadingOut()) {
        if (gliding.AreWatched() && gliding.CarryOut(*menu, slots)) gliding.Forget();
        return;
    }
    if (!gliding.AreWatched()) {  // nothing is new that is there when it opens
        told = {};
        workbench.Open();
    }
    std::set<int> flying;
    for (const Flying& one : told.fitting) flying.insert(one.thing->id);
    const float start = gliding.Follow(slots, flying) ? GlidingThings::glide : 0;
    ShowNewThings(slots);
    if (workbench.Update(slots, start)) Meet(slots, workbench.Offered(), PartsOn(slots), start);
    Refuse(slots, start);
    told = {};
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
    if (!gliding.AreWatched() || !InvInstance::IsValid(thing)) return;
    told.refused.insert(thing->ItemID());
    const SceneObject* place = FocusedObject();
    if (thing != Vek::Present::inHand() || !place) return;
    const auto& rect = *place->get<RectTransform>();
    gliding.LetGo(thing->ItemID(), rect.toWorld({rect.rect().centre(), 0}));
}

void ThingsMeet::LetGo(const SceneObject& slot, Vector3 place) {
    const Canvas* canvas = Canvas::around(&slot);
    auto* meeting = canvas ? canvas->object().getBelow<ThingsMeet>() : nullptr;
    if (meeting) meeting->gliding.LetGo(rectOf(slot), place);
}

void ThingsMeet::OnCombine(InvInstance* used, InvInstance* other) {
    if (!gliding.AreWatched() || used->ItemID() == other->ItemID()) return;
    if (!used->CombinationWith(*other)) told.refused = {used->ItemID(), other->ItemID()};
    if (!used->FitsWith(*other)) return;
    told.fitting.clear();
    for (const InvInstance* one : {used, other})
        if (const auto* look = gliding.LookOf(one->ItemID())) told.fitting.push_back({one->InvItem(), *look});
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
