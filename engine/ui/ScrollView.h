#pragma once
#include "engine/ui/Slider.h"

namespace Engine {

/// Moves its content, which is larger than itself, behind its rectangle. A Mask on its object hides what lies
/// outside.
class ScrollView : public Component, public DragTarget, public ScrollTarget {
public:
    COMPONENT(ScrollView)
    using NeedsTransform = RectTransform;

    FIELD(Ref<RectTransform>, content);  // right below its object
    FIELD(bool, horizontal, false);
    FIELD(bool, vertical, true);
    FIELD(bool, isElastic, true);  // can be drawn a little beyond its ends
    FIELD(float, glide, 0.135f);   // the part of its speed that is left a second after it was let go; 0: none
    FIELD(float, wheelStep, 60);
    FIELD(Ref<ScrollBar>, horizontalBar);  // bars are hidden while all is to be seen
    FIELD(Ref<ScrollBar>, verticalBar);

    /// How far the content is scrolled from its left and upper end, in its units.
    Vector2 offset() const;
    void setOffset(Vector2 offset);  // at once; ends all movement
    /// The same as a fraction of the whole way. For y, 1 is the top.
    Vector2 position() const;
    void setPosition(Vector2 position);
    /// Goes just as far as needed for the rectangle to be seen.
    void reveal(const RectTransform& rect);

    Vector2 velocity() const { return velocity_; }  // of the offset, a second
    bool isDragged() const { return dragged; }
    virtual void stop();

    void onDragPossible(PointerEvent& event) override;
    void onDragStart(PointerEvent& event) override;
    void onDrag(PointerEvent& event) override;
    void onDragEnd(PointerEvent& event) override;
    void onScroll(PointerEvent& event) override;
    // A class that has these callbacks of its own calls these too.
    void onAfterFrame() override;
    void onDisabled() override;

protected:
    RectTransform& view() const { return static_cast<RectTransform&>(transform()); }
    virtual bool moves(int axis) const { return axis == 0 ? horizontal : vertical; }
    Vector2 farthest() const;  // offset; the least is 0
    virtual Vector2 limited(Vector2 offset) const;
    void moveTo(Vector2 offset);  // beyond the ends, too

private:
    Vector2 ways() const { return {moves(0), moves(1)}; }
    void glideOn(float seconds);
    void followBar(ScrollBar* bar, int axis);

    Vector2 velocity_{0, 0};
    bool dragged = false;
    Vector2 grip{0, 0};        // where the pointer held the view when the drag began,
    Vector2 gripOffset{0, 0};  // and the offset then
    Vector2 lastOffset{0, 0};
    float shownBars[2] = {NAN, NAN};
};

}
