/*
 * Scrolls by moving the content's anchored position, from which offset() is computed anew at each
 * call, so no second copy can disagree. A drag sets grip; onDrag places the content relative to it
 * and adds up the distance, which onAfterFrame turns into a velocity. Once the grip is gone,
 * glideOn carries the content on with that velocity. These paths use limited() to find the ends,
 * and the scroll bars are matched last in each frame.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace Engine {

namespace {
constexpr float restSpeed = 5;  // units per second, too slow to notice
}

// ---- Position

Vector2 ScrollView::offset() const {
    if (!content) return {0, 0};
    const Rect room = view().rect(), area = content->rect();
    const Vector2 at(content->localPosition()), scale(content->localScale());
    // x runs from the content's left edge to the view's, y from the view's top edge up to the
    // content's. If the view's top is at 150 and the content's at 350, y is 200.
    return {room.x - at.x - area.x * scale.x, at.y + (area.y + area.height) * scale.y - room.y - room.height};
}

bool ScrollView::moveTo(Vector2 offset) {
    const Vector2 way = content ? offset - this->offset() : Vector2(0);
    if (way == Vector2(0)) return false;
    // A larger x offset moves the content left, a larger y offset moves it up, hence the different
    // signs.
    content->setAnchoredPosition(content->anchoredPosition() + Vector2(-way.x, way.y));
    return true;
}

/// How much longer and wider the content is than the view.
Vector2 ScrollView::excess() const {
    if (!content) return {0, 0};
    return content->size() * Vector2(content->localScale()) - view().size();
}

/// Smaller content stays wherever it stands in the view, unless that can scroll in this way.
Vector2 ScrollView::limited(Vector2 offset) const {
    const Vector2 now = this->offset(), more = excess();
    for (const int axis : {0, 1}) {
        // Content of 100 in a view of 300 has an excess of -200, so it may stand anywhere from
        // -200 to 0. If this axis can scroll, it is held at 0 instead.
        const bool stays = !moves(axis) && more[axis] < 0;
        offset[axis] = stays ? std::clamp(now[axis], more[axis], 0.0f)
                             : std::clamp(offset[axis], 0.0f, std::max(more[axis], 0.0f));
    }
    return offset;
}

void ScrollView::setOffset(Vector2 offset) {
    stop();
    moveTo(limited(offset));
}

bool ScrollView::canScroll(int axis) const {
    return moves(axis) && limited(Vector2(1))[axis] > 0.5f;  // less is only rounding
}

Vector2 ScrollView::position() const {
    const Vector2 now = offset(), whole = farthest();
    // An axis with nothing to scroll reports its beginning, which also avoids a division by zero.
    return {whole.x > 0 ? now.x / whole.x : 0, whole.y > 0 ? 1 - now.y / whole.y : 1};
}

void ScrollView::setPosition(Vector2 position) {
    setOffset(Vector2(position.x, 1 - position.y) * farthest());
}

void ScrollView::reveal(const RectTransform& rect) {
    const Rect room = view().rect();
    Vector2 low(std::numeric_limits<float>::max()), high(-low);
    for (const Vector3 corner : rect.worldCorners()) {
        const Vector2 here(view().toLocal(corner));
        low = glm::min(low, here);
        high = glm::max(high, here);
    }
    // Of what is too long, the beginning.
    const auto way = [](float first, float last, float start, float length) {
        // Gives 0 for what is already visible. In a view from 0 to 300, a range from 350 to 400
        // gives 100, and one from 100 to 500 gives 100 rather than 200, so its start shows.
        return std::min(first - start, std::max(last - start - length, 0.0f));
    };
    const Vector2 move = ways() * Vector2(way(low.x, high.x, room.x, room.width),
                                          way(-high.y, -low.y, -room.y - room.height, room.height));
    if (move != Vector2(0)) setOffset(offset() + move);
}

void ScrollView::stop() {
    velocity_ = {0, 0};
    // Without a grip, further onDrag calls do nothing until a new drag begins. This holds for
    // setOffset too, which stops first.
    grip.reset();
}

// ---- Movement

void ScrollView::onDragPossible(PointerEvent& event) {
    // A press alone catches content that is still gliding.
    if (event.button == 0) velocity_ = {0, 0};
}

void ScrollView::onDragStart(PointerEvent& event) {
    if (event.button != 0) {  // or its end would take the view out of the hand
        event.dragged = nullptr;
        return;
    }
    const Vector2 way = glm::abs(event.position - event.pressPosition);
    const int axis = way.x > way.y ? 0 : 1;
    if (!canScroll(axis)) {  // a parent view may
        // The nearest active view above that can scroll this way takes over the drag. If there is
        // none, this one keeps it.
        for (SceneObject* above = object().parent(); above; above = above->parent()) {
            const auto* view = above->get<ScrollView>();
            if (!view || !view->isActive() || !view->canScroll(axis)) continue;
            event.dragged = above;
            return;
        }
    }
    PointerEvent press = event;  // a quick finger has already moved away from the start
    press.position = event.pressPosition;
    const auto point = localPoint(view(), press);
    if (!point || ways() == Vector2(0)) return;
    grip = {*point, offset()};
}

void ScrollView::onDrag(PointerEvent& event) {
    const auto point = grip ? localPoint(view(), event) : std::nullopt;
    if (!point) return;
    // Measured in the view's space, which doesn't move with the content, and from the start of the
    // drag, so errors don't add up over events.
    const Vector2 before = offset(), way(grip->point.x - point->x, point->y - grip->point.y);
    const Vector2 wanted = glm::mix(before, grip->offset + way, ways()), possible = limited(wanted);
    Vector2 beyond = wanted - possible;
    if (!isElastic) {
        beyond = {0, 0};
    } else {  // the farther beyond the end, the harder to drag
        const Vector2 room = glm::max(view().size(), Vector2(1));
        // In a room of 300, pulling 100 beyond the end shows 60; however far the pull, it stays
        // below half the room.
        beyond = beyond * room / (room + glm::abs(beyond) * 2.0f);
    }
    if (!moveTo(possible + beyond)) return;
    // Several events can arrive in one frame; onAfterFrame uses their sum.
    dragged += offset() - before;
    onMoved.raise();
}

void ScrollView::onDragEnd(PointerEvent&) {
    grip.reset();
    if (glide <= 0) velocity_ = {0, 0};
}

void ScrollView::onScroll(PointerEvent& event) {
    // Turning the wheel during a drag would end it, because setOffset drops the grip.
    if (grip || ways() == Vector2(0)) return;
    const float upright = std::copysign(1.0f, view().scale().y);  // a flipped one goes the same way on the screen
    Vector2 notches(-event.scroll.x, event.scroll.y * upright);
    if (ways() != Vector2(1)) notches = ways() * (notches.y != 0 ? notches.y : notches.x);  // either wheel turns it
    const Vector2 before = offset();
    setOffset(before - notches * wheelStep);
    if (offset() != before) onMoved.raise();
}

void ScrollView::glideOn(float seconds) {
    Vector2 next = offset() + velocity_ * seconds;
    // The power makes the loss independent of the frame rate: two steps of half a second leave the
    // same fraction as one of a second.
    velocity_ *= std::pow(glide, seconds);
    const Vector2 possible = limited(next), beyond = next - possible;
    for (int axis = 0; axis < 2; ++axis) {
        if (std::abs(beyond[axis]) > 0.01f) {  // springs back to the end
            velocity_[axis] = 0;
            const float left = isElastic ? beyond[axis] * std::exp(-12 * seconds) : 0;
            next[axis] = possible[axis] + (std::abs(left) < 0.5f ? 0 : left);
        }
        if (std::abs(velocity_[axis]) < restSpeed) velocity_[axis] = 0;
    }
    if (moveTo(next)) onMoved.raise();
}

void ScrollView::onAfterFrame() {
    if (!content) return;
    const float seconds = Time::unscaledDelta();
    if (grip) {
        // Smooths the speed over several frames, so that one uneven frame doesn't decide the
        // glide. At 60 frames per second a third of the new speed counts, at 20 or fewer all of
        // it.
        if (seconds > 0) velocity_ = lerp(velocity_, dragged / seconds, std::min(1.0f, seconds * 20));
    } else {
        glideOn(seconds);
    }
    dragged = {0, 0};
    followBar(horizontalBar, 0);
    followBar(verticalBar, 1);
}

/// If the bar's value isn't the one set here, somebody has moved the bar.
void ScrollView::followBar(ScrollBar* bar, int axis) {
    if (!bar) return;
    const float way = farthest()[axis], whole = way + view().size()[axis];
    Vector2 now = position();
    // NAN marks a bar that hasn't been written yet, so its initial value isn't mistaken for a
    // movement.
    if (!std::isnan(shownBars[axis]) && bar->value != shownBars[axis]) {
        now[axis] = clamp01(bar->value);
        setPosition(now);
        onMoved.raise();
    }
    shownBars[axis] = bar->value = clamp01(now[axis]);
    // The visible fraction: a view of 300 over content of 1000 gives 0.3.
    bar->size = way > 0 && whole > 0 ? view().size()[axis] / whole : 1;
    bar->object().setActive(way > 0.5f);
}

void ScrollView::onDisabled() {
    stop();
}

}
