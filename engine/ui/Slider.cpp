/*
 * Turns presses, drags, navigation moves and wheel notches into a value on a track, and lays out
 * the handle and fill from that value. Input handlers work out a candidate and pass it to
 * change(), which limits it and raises the event only for a real difference. The display takes the
 * opposite path: show() derives positions from the value each time, so a directly assigned value
 * appears too.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/ClassOf.h"
#include "engine/ui/Canvas.h"

namespace Engine {

// ---- The track

float TrackControl::fraction() const {
    // An empty range gives 0 instead of a division by zero. With a range from 0 to 10, a value of
    // 3 gives 0.3, or 0.7 when reversed.
    const float range = highest() - lowest();
    const float part = range == 0 ? 0 : clamp01((limited(value) - lowest()) / range);
    return isReversed() ? 1 - part : part;
}

void TrackControl::lay(RectTransform& rect, float from, float to) const {
    Vector2 low = rect.anchorMin(), high = rect.anchorMax();
    low[axis()] = from;
    high[axis()] = to;
    rect.setAnchors(low, high);
}

// Limiting comes before the comparison, so dragging on beyond the end of the track raises no
// further events.
void TrackControl::change(float to) {
    to = limited(to);
    if (to == value) return;
    value = to;
    onChanged.raise(value);
}

void TrackControl::show(bool groupsInteractable) {
    Selectable::show(groupsInteractable);
    if (!handle) return;
    const float length = handleLength(), start = fraction() * (1 - length);
    lay(*handle, start, start + length);
}

/// Where the handle's middle would be if it lay under the pointer, as a fraction of its way. It can be off the
/// track.
std::optional<float> TrackControl::fractionAt(const PointerEvent& event) const {
    const RectTransform* track = handle ? handle->parent() : nullptr;
    const auto point = track ? localPoint(*track, event) : std::nullopt;
    if (!point) return std::nullopt;
    const Rect area = track->rect();
    const float start = axis() == 0 ? area.x : area.y, length = axis() == 0 ? area.width : area.height;
    // The handle's middle can't reach the ends, so its way is shorter than the track. On a track
    // 200 long with a handle length of 0.2 it is 160, and a pointer 100 from the start gives (100
    // - 20) / 160 = 0.5.
    const float free = length * (1 - handleLength());
    return free <= 0 ? 0 : ((*point)[axis()] - start - length * handleLength() / 2) / free;
}

void TrackControl::onPointerDown(PointerEvent& event) {
    Selectable::onPointerDown(event);
    if (event.button != 0 || !isInteractable()) return;
    grip = 0;
    const auto point = handle ? localPoint(*handle, event) : std::nullopt;
    if (point && handle->rect().contains(*point)) {
        // Remembers how far from its middle the handle was seized, so it doesn't jump when the
        // drag begins. A press beside it leaves the grip at 0 and brings the middle to the
        // pointer.
        if (const auto at = fractionAt(event)) grip = *at - fraction();
    } else {
        onDrag(event);
    }
}

void TrackControl::onDrag(PointerEvent& event) {
    if (event.button != 0 || !isInteractable()) return;
    const auto at = fractionAt(event);
    if (!at) return;
    const float part = clamp01(*at - grip);
    change(lerp(lowest(), highest(), isReversed() ? 1 - part : part));
}

void TrackControl::onMove(Direction direction) {
    const bool isHorizontal = direction == Direction::Left || direction == Direction::Right;
    // Moves across the track, or on a disabled control, are left to navigation.
    if (isHorizontal != (axis() == 0) || !isInteractable()) return Selectable::onMove(direction);
    const bool isForward = direction == Direction::Right || direction == Direction::Up;
    // On a reversed track the signs swap: Right lowers the value of a RightToLeft slider.
    change(limited(value) + (isForward != isReversed() ? step() : -step()));
}

// ---- Sliders

void Slider::onScroll(PointerEvent& event) {
    const float notches = event.scroll.y;
    if (notches != 0 && isInteractable()) change(limited(value) + (notches > 0 ? step() : -step()));
}

float Slider::limited(float value) const {
    // Rounding comes first, so a limit that isn't whole can still be the result: 0.2 becomes 0,
    // then 0.5 if that is the least.
    if (wholeNumbers) value = std::nearbyint(value);
    // The limits are sorted because std::clamp needs them in order, while a slider may run from a
    // larger to a smaller number.
    return std::clamp(value, std::min(least, most), std::max(least, most));
}

void Slider::show(bool groupsInteractable) {
    TrackControl::show(groupsInteractable);
    if (fill) lay(*fill, isReversed() ? fraction() : 0, isReversed() ? 1 : fraction());
}

}
