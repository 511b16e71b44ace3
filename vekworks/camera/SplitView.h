#pragma once
#include "engine/core/Field.h"

namespace Vek {

class _Camera;

/// One view above the other, side by side, or the main one in a box on top of the other.
ENUMERATION(CameraSplitOrientation, Horizontal, Vertical, Overlay)

/// Two views on one screen.
class SplitView {
public:
    void Divide(_Camera* otherCamera, CameraSplitOrientation newOrientation, bool mainIsTopLeft);
    void SetAmounts(float main, float other);  // fractions of the screen; a border fills the rest
    void PutInBox(_Camera* cameraBelow, Engine::Rect newBox);
    void End();

    bool IsOn() const { return isOn; }
    bool IsBox() const { return isOn && orientation == CameraSplitOrientation::Overlay; }
    _Camera* Other() const { return other; }
    CameraSplitOrientation Orientation() const { return orientation; }
    bool IsMainTopLeft() const { return isMainTopLeft; }
    float MainAmount() const { return mainAmount; }
    float OtherAmount() const { return otherAmount; }
    Engine::Rect Box() const { return box; }  // fractions of the area

    /// The part of the area that shows this view, from the lower left.
    Engine::Rect Part(Engine::Rect area, bool isMain) const;
    /// The border between the two views, from the upper left.
    Engine::Rect Bar(Engine::Rect area) const;

private:
    bool isOn = false;
    CameraSplitOrientation orientation = CameraSplitOrientation::Horizontal;
    Engine::Ref<_Camera> other;
    bool isMainTopLeft = false;
    float mainAmount = 0.49f, otherAmount = 0.49f;
    Engine::Rect box;
};

}
