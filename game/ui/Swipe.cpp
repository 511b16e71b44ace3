#include "game/ui/Swipe.h"

#include "engine/frame/Time.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"
#include "game/input/Focus.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

namespace {

constexpr float slip = 30;        // of a tap on what follows the finger
constexpr float atTheEnd = 0.3f;  // how far that still follows where nothing comes any more

Vector2 pointOn(const RectTransform& moved, const PointerEvent& event) {
    const auto& around = rectOf(*moved.object().parent());
    return localPoint(around, event).value_or(Vector2(0));
}

}

Vector2 Swipe::WayOf(const PointerEvent& event) {
    return (event.position - event.pressPosition) * (1080 / float(Screen::height()));
}

void Swipe::Press(Button* button) {
    if (!button) return;
    SetFocus(nullptr);  // what had it moves on, and a finger needs none
    button->click();
}

void Swipe::onDragPossible(PointerEvent& event) {
    isOver = false;
    if (!get<ScrollView>()) event.dragThreshold = shortest;  // a tap that slips is still a tap
}

void Swipe::onDrag(PointerEvent& event) {
    if (isOver || glm::length(WayOf(event)) < shortest) return;
    isOver = true;
    Press(ButtonFor(WayOf(event)));
}

Button* Swipe::ButtonFor(Vector2 way) const {
    const bool isAcross = std::abs(way.x) > std::abs(way.y);
    const bool isBack = isAcross ? (way.x < 0) != IsReadFromRight() : way.y < 0;
    Button* button = isAcross ? (isBack ? toLeft : toRight) : (isBack ? downwards : upwards);
    return button && button->isActive() && button->isInteractable() ? button : nullptr;
}

// ---- Cards

void SwipeCards::onDragPossible(PointerEvent& event) {
    if (!get<ScrollView>()) event.dragThreshold = slip;
    if (pages) cards = pages->content;
    grip.reset();
}

void SwipeCards::onDragStart(PointerEvent& event) {
    isAcross = std::abs(WayOf(event).x) > std::abs(WayOf(event).y);
}

void SwipeCards::onDrag(PointerEvent& event) {
    if (!isAcross || !cards || !cards->isActive()) return;
    const float finger = pointOn(*cards, event).x;
    if (!grip) {
        if (isMovedOn) return;
        place = cards->anchoredPosition().x;
        grip = finger - offset;
    }
    offset += cards->anchoredPosition().x - place;  // a list springs back from its ends
    const float way = finger - *grip;
    MoveTo(ButtonFor({WayOf(event).x, 0}) ? way : way * atTheEnd);
}

void SwipeCards::onDragEnd(PointerEvent& event) {
    if (!std::exchange(grip, {})) return;
    rest = 3;  // frames until the button moves them
    if (std::abs(WayOf(event).x) >= shortest) Press(ButtonFor({WayOf(event).x, 0}));
}

void SwipeCards::MoveTo(float newOffset) {
    const Vector2 now = cards->anchoredPosition();
    place = now.x + newOffset - offset;
    offset = newOffset;
    cards->setAnchoredPosition({place, now.y});
}

void SwipeCards::onFrame() {
    if (!cards) return;
    const float now = cards->anchoredPosition().x;
    isMovedOn = std::exchange(seen, now) != now && now != place;
    if (grip || offset == 0) return;
    if (now != place)
        offset = 0;  // something else moves them on
    else if (rest-- <= 0)
        MoveTo(std::abs(offset) < 0.5f ? 0 : lerp(offset, 0, nearing(18, Time::unscaledDelta())));
}
