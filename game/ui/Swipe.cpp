#include "game/ui/Swipe.h"

#include "engine/platform/Screen.h"
#include "engine/ui/ScrollView.h"
#include "game/input/Focus.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void Swipe::onDragPossible(PointerEvent& event) {
    isOver = false;
    if (!get<ScrollView>()) event.dragThreshold = shortest;  // a tap that slips is still a tap
}

void Swipe::onDrag(PointerEvent& event) {
    const Vector2 way = (event.position - event.pressPosition) * (1080 / float(Screen::height()));
    if (isOver || glm::length(way) < shortest) return;
    isOver = true;
    Button* button = ButtonFor(way);
    if (!button) return;
    SetFocus(nullptr);  // what had it moves on, and a finger needs none
    button->click();
}

Button* Swipe::ButtonFor(Vector2 way) const {
    const bool isAcross = std::abs(way.x) > std::abs(way.y);
    const bool isBack = isAcross ? (way.x < 0) != IsReadFromRight() : way.y < 0;
    Button* button = isAcross ? (isBack ? toLeft : toRight) : (isBack ? downwards : upwards);
    return button && button->isActive() && button->isInteractable() ? button : nullptr;
}
