#pragma once
#include "engine/ui/Slider.h"

namespace Engine {

/// Scrolls content that is larger than its rectangle. A Mask on its object hides what lies outside.
class ScrollView : public Component, public DragTarget, public ScrollTarget {
public:
    COMPONENT(ScrollView)
    using NeedsTransform = RectTransform;

    FIELD(Ref<RectTransform>, content);  // a direct child of its object
    FIELD(bool, horizontal, false);
    FIELD(bool, vertical, true);
    FIELD(bool, isElastic, true);  // can be dragged a little beyond its ends
    FIELD(float, glide, 0.135f);   // the fraction of its speed left one second after release; 0: stops at once
    FIELD(float, wheelStep, 120);  // about two lines of text
    FIELD(Ref<ScrollBar>, horizontalBar);  // bars are hidden while everything fits
    FIELD(Ref<ScrollBar>, verticalBar);

    /// The scroll distance from the top left, in the content's units.
    Vector2 offset() const;
    void setOffset(Vector2 offset);  // at once; stops all movement
    /// The same as a fraction of the scrollable distance. For y, 1 is the top.
    Vector2 position() const;
    void setPosition(Vector2 position);
    /// Scrolls just far enough to make the rectangle visible.
    void reveal(const RectTransform& rect);

    Vector2 velocity() const { return velocity_; }  // of the offset, per second
    bool isDragged() const { return grip.has_value(); }
    bool canScroll(int axis) const;  // 0 for x; not if everything fits
    virtual void stop();

    Event<> onMoved;  // by a finger, a wheel or its bar, until it has come to rest

    void onDragPossible(PointerEvent& event) override;
    void onDragStart(PointerEvent& event) override;
    void onDrag(PointerEvent& event) override;
    void onDragEnd(PointerEvent& event) override;
    void onScroll(PointerEvent& event) override;
    // A subclass that overrides these must call them.
    void onAfterFrame() override;
    void onDisabled() override;

protected:
    RectTransform& view() const { return rectOf(*this); }
    virtual bool moves(int axis) const { return axis == 0 ? horizontal : vertical; }
    Vector2 farthest() const { return glm::max(excess(), Vector2(0)); }  // the largest offset; the smallest is 0
    virtual Vector2 limited(Vector2 offset) const;
    bool moveTo(Vector2 offset);  // even beyond the ends; false if it is there already

    /// Where the pointer held the view when the drag began, and the offset at that time.
    struct Grip {
        Vector2 point, offset;
    };
    std::optional<Grip> grip;  // while it is dragged

private:
    Vector2 ways() const { return {moves(0), moves(1)}; }
    Vector2 excess() const;
    void glideOn(float seconds);
    void followBar(ScrollBar* bar, int axis);

    Vector2 velocity_{0, 0};
    Vector2 dragged{0, 0};  // how far in this frame
    float shownBars[2] = {NAN, NAN};
};

}
