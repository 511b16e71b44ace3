#include "game/ui/Carry.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/ui/MenuNight.h"
#include "game/ui/Swipe.h"
#include "game/ui/ThingsMeet.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

void Carry::onDragStart(PointerEvent& event) {
    if (!picture || HandOver(event)) return;
    carried.Lift(*picture, event);
    if (!carried) return;
    Fade(true);
    ShowInHand(false);
}

/// What is in hand would also follow the finger.
void Carry::ShowInHand(bool isShown) {
    if (Vek::PlayerCursor* cursor = Vek::KickStarter::playerCursor()) cursor->SetCursorVisibility(isShown);
}

/// A longer list can be swiped, wherever the finger begins.
bool Carry::HandOver(PointerEvent& event) const {
    auto* swipe = object().getAbove<Swipe>();
    const bool isTurning = swipe && swipe->ButtonFor(event.position - event.pressPosition);
    if (!isTurning && picture->isActive()) return false;
    event.dragged = swipe ? &swipe->object() : nullptr;
    if (swipe) swipe->onDragPossible(event);
    return true;
}

/// The slot under the finger, or the nearest one if the finger is between the slots of a panel.
Carry* Carry::Below(const PointerEvent& event) const {
    if (!event.hit.object) return nullptr;
    if (Carry* slot = event.hit.object->getAbove<Carry>()) return slot;
    const auto distance = [&event](const Carry* slot) {
        const auto& place = rectOf(*slot);
        const auto point = localPoint(place, event);
        return point ? glm::length(*point - place.rect().centre()) : INFINITY;
    };
    const std::vector<Carry*> slots = event.hit.object->getAllBelow<Carry>();
    const auto nearest = std::ranges::min_element(slots, {}, distance);
    return nearest == slots.end() ? nullptr : *nearest;
}

namespace {

Button* button(const Carry* slot) {
    Button* own = slot ? slot->get<Button>() : nullptr;
    return own && own->isInteractable() ? own : nullptr;
}

Vek::Menu* menuOf(const SceneObject& slot) {
    return Vek::KickStarter::playerMenus().GetMenuWithCanvas(Canvas::around(&slot));
}

}

bool Carry::CanGoTo(const Carry* to) const {
    const bool isFarther = to && to->object().parent() != object().parent();
    return to != this && button(this) && (isFarther || button(to));
}

void Carry::onDrag(PointerEvent& event) {
    carried.Follow(event);
    Carry* to = carried ? Below(event) : nullptr;
    Aim(CanGoTo(to) ? to : nullptr);
}

void Carry::Aim(Carry* at) {
    if (aim == at) return;
    const auto scale = [this](float to) {
        if (aim && aim->get<Button>()) aim->transform().setLocalScale(Vector3(to));
    };
    scale(1);
    aim = at;
    scale(1.06f);
}

/// On whatever the finger lets go of it, as by a tap there. Elsewhere it stays in hand.
void Carry::UseInRoom(const PointerEvent& event) {
    Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    if (!interaction || event.hit.object || !Vek::KickStarter::stateHandler().CanInteract()) return;
    if (Vek::Hotspot* under = interaction->CheckHotspotValid(interaction->FindAt(event.position)))
        interaction->UseInventoryOnHotspot(under, Vek::Present::inHand());
}

void Carry::onDragEnd(PointerEvent& event) {
    if (!carried) return;
    if (isHand) {
        LetGo();
        return UseInRoom(event);
    }
    const bool isOutside = button(this) && IsOutside(event);
    ThingsMeet::LetGo(object(), carried.Place().position());
    LetGo();
    const Carry* to = Below(event);
    if (!CanGoTo(to) && !isOutside) return;
    Vek::RuntimeInventory& inventory = Vek::KickStarter::runtimeInventory();
    inventory.SetNull();
    if (Button* own = button(this)) own->click();  // takes it in hand, or out of where it was
    if (!inventory.SelectedItem()) return;
    if (isOutside)
        menuOf(object())->TurnOff();
    else if (button(to))
        Drop(to->object());
}

/// In the room behind the menu. Between its panels, the finger has only missed one.
bool Carry::IsOutside(const PointerEvent& event) const {
    const Canvas* canvas = Canvas::around(&object());
    if (!menuOf(object()) || (event.hit.object && !event.hit.object->get<MenuNight>())) return false;
    constexpr float edge = 60;                                           // of the panels around them
    bool isLeft = true, isRight = true, isBelow = true, isAbove = true;  // of all slots
    for (const Carry* slot : canvas->object().getAllBelow<Carry>()) {
        const auto& place = rectOf(*slot);
        const auto point = localPoint(place, event);
        if (!point) return false;
        const Rect area = place.rect();
        isLeft &= point->x < area.x - edge;
        isRight &= point->x > area.x + area.width + edge;
        isBelow &= point->y < area.y - edge;
        isAbove &= point->y > area.y + area.height + edge;
    }
    return isLeft || isRight || isBelow || isAbove;
}

/// Lets go of the thing in hand over this slot of the menu.
void Carry::Drop(const SceneObject& slot) const {
    Vek::Menu* menu = menuOf(slot);
    if (!menu) return;
    for (const auto& element : menu->elements)
        if (const int index = element->GetSlotIndex(&slot); index >= 0) {
            Vek::PlayerMenus::CheckClick(menu, element.get(), index, Vek::MouseState::LetGo);
            return;
        }
}

void Carry::LetGo() {
    if (!carried) return;
    carried.LetGo();
    ShowInHand(true);
    Fade(false);
    Aim(nullptr);
}

void Carry::Fade(bool isAway) const {
    if (Image* image = picture ? picture->get<Image>() : nullptr) image->colour.a = isAway ? 0.3f : 1;
}
