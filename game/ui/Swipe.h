#pragma once
#include "engine/ui/Button.h"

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

private:
    static constexpr float shortest = 60;  // pixels of a screen 1080 high
    bool isOver = false;                   // the rest of this drag does nothing
};
