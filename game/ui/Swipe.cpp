#include "game/ui/Swipe.h"

#include "engine/platform/Screen.h"
#include "engine/ui/ScrollView.h"

using namespace Engine;

void Swipe::onDragPossible(PointerEvent& event) {
    isOver = false;
    if (!get<ScrollView>()) event.dragThreshold = shortest;  // a tap that slips is still a tap
}

void Swipe::onDrag(PointerEvent& event) {
    const Vector2 way = (event.position - event.pressPosition) * (1080 / float(Screen::height()));
    if (isOver || glm::length(way) < shortest) return;
    isOver = true;
    if (Button* button = ButtonFor(way)) button->click();
}

Button* Swipe::ButtonFor(Vector2 way) const {
    const bool isAcross = std::abs(way.x) > std::abs(way.y);
    const auto& [back, on] = isAcross ? std::tie(toLeft, toRight) : std::tie(downwards, upwards);
    Button* button = (isAcross ? way.x : way.y) < 0 ? back : on;
    return button && button->isActive() && button->isInteractable() ? button : nullptr;
}
