#pragma once
#include "engine/frame/Event.h"
#include "engine/ui/Selectable.h"

namespace Engine {

/// A handle on a track, which is the parent rectangle of the handle. Setting the value updates the display without
/// an event; change() raises the event.
class TrackControl : public Selectable, public DragTarget {
public:
    COMPONENT(TrackControl)
    INNER_ENUMERATION(Way, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

    FIELD(Way, way, Way::LeftToRight);
    FIELD(Ref<RectTransform>, handle);
    FIELD(float, value, 0);

    Event<float> onChanged;
    void change(float to);

    void show(bool groupsInteractable) override;
    void onPointerDown(PointerEvent& event) override;
    void onDragPossible(PointerEvent& event) override { event.dragThreshold = 0; }
    void onDrag(PointerEvent& event) override;
    void onMove(Direction direction) override;

protected:
    virtual float limited(float value) const = 0;
    virtual float lowest() const { return 0; }
    virtual float highest() const { return 1; }
    virtual float step() const = 0;
    virtual float handleLength() const { return 0; }  // as a fraction of the track

    int axis() const { return way == Way::LeftToRight || way == Way::RightToLeft ? 0 : 1; }
    bool isReversed() const { return way == Way::RightToLeft || way == Way::TopToBottom; }
    float fraction() const;  // of the handle's position, from the track's left or lower end
    /// Stretches a rectangle over a part of its track.
    void lay(RectTransform& rect, float from, float to) const;

private:
    std::optional<float> fractionAt(const PointerEvent& event) const;
    float grip = 0;  // from the handle's middle to the point where it is held
};

class Slider : public TrackControl, public ScrollTarget {
public:
    COMPONENT(Slider)
    FIELD(float, least, 0);
    FIELD(float, most, 1);
    FIELD(bool, wholeNumbers, false);
    FIELD(Ref<RectTransform>, fill);  // from the track's start to the handle

    void show(bool groupsInteractable) override;
    void onScroll(PointerEvent& event) override;  // moves it by a step

protected:
    float limited(float value) const override;
    float lowest() const override { return least; }
    float highest() const override { return most; }
    float step() const override { return wholeNumbers ? 1 : (most - least) / 10; }
};

/// Shows which part of a long content is visible. A value of 1 is the end of the track, so the top of a vertical
/// one.
class ScrollBar : public TrackControl {
public:
    COMPONENT(ScrollBar)
    FIELD(float, size, 0.2f);  // the visible fraction

protected:
    float limited(float value) const override { return clamp01(value); }
    float step() const override { return 0.1f; }
    float handleLength() const override { return std::max(clamp01(size), 0.05f); }
};

}
