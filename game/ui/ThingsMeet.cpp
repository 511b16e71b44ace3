#include "game/ui/ThingsMeet.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "game/input/Focus.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

using namespace Engine;
using Vek::InvInstance, Vek::KickStarter, Vek::MenuCrafting, Vek::MenuInventoryBox, Vek::MenuItems;

namespace {

constexpr float flight = 0.24f, glide = 0.28f, leaving = 0.4f;  // seconds
constexpr float usedUp = 0.3f;                                  // opacity

int resultOf(const Vek::Recipe* recipe) {
    return recipe ? recipe->resultID : -1;
}

/// A slot of the menu, and what it shows.
struct Place {
    const MenuItems* things;
    RectTransform* slot;
    InvInstance* thing;  // null if it is empty
};

std::vector<Place> placesOn(const Vek::Menu& menu) {
    std::vector<Place> places;
    for (const auto& element : menu.elements) {
        const auto* things = dynamic_cast<const MenuItems*>(element.get());
        if (!things) continue;
        for (int slot = 0; RectTransform* rect = things->GetRectTransform(slot); ++slot) {
            InvInstance* thing = things->GetInstance(slot);
            places.push_back({things, rect, InvInstance::IsValid(thing) ? thing : nullptr});
        }
    }
    return places;
}

}

Vek::Menu* ThingsMeet::OpenMenu() const {
    Vek::Menu* menu = KickStarter::playerMenus().GetMenuWithCanvas(Canvas::around(&object()));
    return menu && menu->IsEnabled() ? menu : nullptr;
}

bool ThingsMeet::IsLarge(const MenuItems& things) const {
    const auto* box = dynamic_cast<const MenuInventoryBox*>(&things);
    if (box && box->inventoryBoxType == Vek::Vek_InventoryBoxType::DisplaySelected) return true;
    const SceneObject* around = words ? words->object().parent() : nullptr;
    const RectTransform* slot = around ? things.GetRectTransform(0) : nullptr;
    return slot && slot->object().isPartOf(*around);
}

/// Those that show the item, either where it lies or where it is shown large.
ThingsMeet::Slots ThingsMeet::SlotsOf(const Vek::Menu& menu, int itemID, bool areLarge) const {
    Slots slots;
    for (const Place& place : placesOn(menu))
        if (place.thing && place.thing->ItemID() == itemID && IsLarge(*place.things) == areLarge)
            slots.push_back(place.slot);
    return slots;
}

void ThingsMeet::onEnabled() {
    lying.reset();
    hear(Vek::EventManager::OnInventoryAdd_Alt, &ThingsMeet::OnAdd);
    hear(Vek::EventManager::OnInventoryRemove_Alt, &ThingsMeet::OnRemove);
    hear(Vek::EventManager::OnInventoryCombine_Alt, &ThingsMeet::OnCombine);
    hear(Vek::EventManager::OnInventoryRefuse, &ThingsMeet::OnRefuse);
}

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
    known->second = {{rect.toWorld({rect.rect().centre(), 0}), known->second.look.height}};
}

void ThingsMeet::OnCombine(InvInstance* used, InvInstance* other) {
    const Vek::Menu* menu = OpenMenu();
    if (!menu || !lying || used->ItemID() == other->ItemID()) return;
    if (!used->CombinationWith(*other)) told.refused = {used->ItemID(), other->ItemID()};
    if (!used->FitsWith(*other)) return;
    told.fitting.clear();
    for (const InvInstance* one : {used, other}) {
        const auto known = lying->find(one->ItemID());
        const Slots slots = SlotsOf(*menu, one->ItemID(), false);
        const auto look = slots.empty() ? std::nullopt : ThingPictures::Of(*slots.front());
        if (known != lying->end() && !known->second.slot)
            told.fitting.push_back({one->InvItem(), known->second.look});
        else if (look)
            told.fitting.push_back({one->InvItem(), *look});
    }
}

void ThingsMeet::onFrame() {
    const Vek::Menu* menu = OpenMenu();
    if (menu && menu->IsFadingOut()) {
        if (lying && !CarryOut(*menu)) return;
        menu = nullptr;
    }
    if (!menu) return lying.reset();
    if (!lying) {  // nothing is new that is there when it opens
        told = {};
        offered = resultOf(KickStarter::runtimeInventory().CalculateRecipe());
    }
    const Items gliding = LookForMoves(*menu);
    ShowNewThings(*menu);
    LookAtWorkbench(*menu, gliding.empty() ? 0 : glide);
    Slots slots;
    for (const int itemID : told.refused)
        std::ranges::copy(SlotsOf(*menu, itemID, false), std::back_inserter(slots));
    const bool areLate = std::ranges::any_of(told.refused, [&](int itemID) { return gliding.contains(itemID); });
    Refuse(slots, areLate ? glide : 0);
    told = {};
}

/// What is in hand stays there: it goes to the place where another menu shows it. False if there is none yet.
bool ThingsMeet::CarryOut(const Vek::Menu& menu) const {
    const InvInstance* thing = Vek::Present::inHand();
    if (!thing) return true;
    const Slots here = SlotsOf(menu, thing->ItemID(), true);
    const auto look = here.empty() ? std::nullopt : ThingPictures::Of(*here.front());
    const auto known = lying->find(thing->ItemID());
    const bool isDropped = known != lying->end() && !known->second.slot;
    for (const Vek::Menu* other : Vek::PlayerMenus::GetMenus()) {
        if (other == &menu || !other->IsEnabled() || other->transitionProgress <= 0) continue;  // not laid out yet
        const Slots there = SlotsOf(*other, thing->ItemID(), true);
        if (!look || there.empty()) continue;
        pictures.Glide(*thing->InvItem(), isDropped ? known->second.look : *look, *there.front(), leaving);
        ThingPictures::HideIcon(*here.front(), leaving);
        return true;
    }
    return false;
}

/// Returns the items that glide from now on.
ThingsMeet::Items ThingsMeet::LookForMoves(const Vek::Menu& menu) {
    std::map<int, Lying> now;
    std::vector<int> several;
    for (const auto& [things, slot, thing] : placesOn(menu)) {
        const auto look = thing && !IsLarge(*things) ? ThingPictures::Of(*slot) : std::nullopt;
        if (!look) continue;
        const SceneObject& object = slot->object();
        const Lying here{*look, slot, object.parent(), object.siblingIndex() + things->offset};
        if (!now.try_emplace(thing->ItemID(), here).second) several.push_back(thing->ItemID());
    }
    for (const int itemID : several) now.erase(itemID);
    const auto before = std::exchange(lying, now).value_or(std::map<int, Lying>());
    Items gliding;
    for (const auto& [itemID, place] : now) {
        const auto known = before.find(itemID);
        if (known == before.end() || (known->second.row == place.row && known->second.index == place.index))
            continue;
        if (std::ranges::any_of(told.fitting, [&](const Flying& one) { return one.thing->id == itemID; })) continue;
        pictures.Glide(*KickStarter::inventoryManager().GetItem(itemID), known->second.look, *place.slot, glide);
        gliding.insert(itemID);
    }
    return gliding;
}

void ThingsMeet::LetGo(const SceneObject& slot, Vector3 place) {
    const Canvas* canvas = Canvas::around(&slot);
    auto* meeting = canvas ? canvas->object().getBelow<ThingsMeet>() : nullptr;
    if (!meeting || !meeting->lying) return;
    for (auto& [itemID, known] : *meeting->lying)
        if (known.slot == slot.get<RectTransform>()) known = {{place, known.look.height}};
}

/// What the workbench has made was seen there before.
void ThingsMeet::ShowNewThings(const Vek::Menu& menu) {
    for (const Flying& one : told.fitting)
        for (const RectTransform* slot : SlotsOf(menu, one.thing->id, false))
            ThingPictures::HideThing(*slot, flight);
    for (const auto& [itemID, more] : told.more)
        if (more > 0 && itemID != offered) Meet(menu, itemID, std::exchange(told.fitting, {}));
    if (!told.fitting.empty()) Meet(menu, told.fitting.back().thing->id, told.fitting);
}

void ThingsMeet::LookAtWorkbench(const Vek::Menu& menu, float start) {
    const Vek::Recipe* recipe = KickStarter::runtimeInventory().CalculateRecipe();
    const int made = resultOf(recipe);
    const bool isNew = std::exchange(offered, made) != made && recipe;
    const float invitation = Vek::Present::inHand() ? 0.75f + 0.25f * float(std::sin(Time::real() * 4)) : 0.35f;
    if (isNew) takeOff = Time::real() + double(start);
    Flight used;
    for (const Place& place : placesOn(menu)) {
        const auto* bench = dynamic_cast<const MenuCrafting*>(place.things);
        if (!bench || bench->craftingType == Vek::CraftingElementType::Output) continue;
        const auto look = place.thing ? ThingPictures::Of(*place.slot) : std::nullopt;
        if (look) used.push_back({place.thing->InvItem(), *look});
        const bool isUsedUp = place.thing && recipe && Time::real() >= takeOff && recipe->UsesUp(*place.thing);
        if (auto* group = place.slot->get<CanvasGroup>()) group->alpha = isUsedUp ? usedUp : 1;
        const SceneObject* free = place.slot->object().find("Free");
        if (auto* group = free ? free->get<CanvasGroup>() : nullptr) group->alpha = invitation;
    }
    if (isNew) Meet(menu, made, used, start);
}

/// Things fly to where the new one lies. Then all places that show it do so at once.
void ThingsMeet::Meet(const Vek::Menu& menu, int itemID, const Flight& things, float start) {
    const Slots large = SlotsOf(menu, itemID, true);
    Slots slots = SlotsOf(menu, itemID, false);
    std::ranges::copy(large, std::back_inserter(slots));
    if (slots.empty()) return;
    const float delay = start + (things.empty() ? 0 : flight);
    for (const Flying& one : things) pictures.Fly(*one.thing, one.from, *slots.front(), start, flight);
    for (const RectTransform* slot : slots) ThingPictures::HideThing(*slot, delay);
    if (words && !large.empty()) ThingPictures::Hide(*words, delay);
    const auto appear = [this, slots] {
        for (const RectTransform* slot : slots)
            if (slot) ThingPictures::Appear(*slot);
        if (const RectTransform* first = slots.front()) pictures.Shine(*first);
        VekSoundSupporter::PlayCue(newCue);
    };
    callAfter(delay, this, appear).unscaled();
}

void ThingsMeet::Refuse(const Slots& slots, float delay) {
    if (slots.empty()) return;
    for (const RectTransform* slot : slots) ThingPictures::Shake(*slot, delay);
    callAfter(delay, this, [this] { VekSoundSupporter::PlayCue(unfitCue); }).unscaled();
}
