#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"

/// A finger that swipes across its object presses a button, such as the arrow on the other side. Beside a ScrollView,
/// it takes only what goes across. Where one reads from the right, left and right change places, as pages do.
class Swipe : public Engine::Component, public Engine::DragTarget {
public:
    COMPONENT(Swipe)
    FIELD(Engine::Ref<Engine::Button>, toLeft);
    FIELD(Engine::Ref<Engine::Button>, toRight);
    FIELD(Engine::Ref<Engine::Button>, upwards);
    FIELD(Engine::Ref<Engine::Button>, downwards);

    /// The button for this way on the screen; null if there is none that can be pressed.
    Engine::Button* ButtonFor(Engine::Vector2 way) const;

    void onDragPossible(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& event) override;

protected:
    static constexpr float shortest = 60;  // pixels of a screen 1080 high
    static Engine::Vector2 WayOf(const Engine::PointerEvent& event);
    static void Press(Engine::Button* button);

private:
    bool isOver = false;  // the rest of this drag does nothing
};

/// The same for cards that lie side by side and go with the finger. Once it has left them, the button moves them on.
class SwipeCards : public Swipe {
public:
    COMPONENT(SwipeCards)
    FIELD(Engine::Ref<Engine::RectTransform>, cards);
    FIELD(Engine::Ref<Engine::ScrollView>, pages);  // or what this shows

    void onDragPossible(Engine::PointerEvent& event) override;
    void onDragStart(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& event) override;
    void onDragEnd(Engine::PointerEvent& event) override;
    void onFrame() override;

private:
    void MoveTo(float newOffset);

    bool isAcross = false;      // this drag
    std::optional<float> grip;  // where the finger holds them
    float offset = 0;           // how far it has taken them
    float place = 0;            // where that has put them; if they are elsewhere, something else moves them
    float seen = 0;             // their place in the last frame
    bool isMovedOn = false;     // by something else, at this moment
    int rest = 0;               // frames in which the button can still do so
};
