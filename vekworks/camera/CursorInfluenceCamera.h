#pragma once
#include "vekworks/camera/_Camera.h"

namespace Vek {

/// A camera that leans towards the pointer.
class CursorInfluenceCamera : public _Camera {
public:
    COMPONENT(CursorInfluenceCamera)

    FIELD(bool, followCursor);
    /// How far it leans when the pointer is at the screen's edge: in scene units if it is orthographic, otherwise in
    /// steps of 5 degrees. A 2D perspective camera adds it to its perspective offset.
    FIELD(Engine::Vector2, cursorInfluence, 0.3f, 0.1f);
    FIELD(bool, constrainCursorInfluenceX);
    FIELD(Engine::Vector2, limitCursorInfluenceX, 0, 0);  // 0 is the screen's centre, 1 its edge
    FIELD(bool, constrainCursorInfluenceY);
    FIELD(Engine::Vector2, limitCursorInfluenceY, 0, 0);
    FIELD(float, followCursorSpeed, 3);
    FIELD(bool, cursorInfluenceDuringCutscenes);

    Engine::Vector2 CreateRotationOffset() override;

private:
    Engine::Vector2 actualCursorOffset{0, 0};
};

}
