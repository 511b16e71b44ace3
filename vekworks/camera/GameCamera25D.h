#pragma once
#include "vekworks/camera/_Camera.h"

namespace Vek {

class BackgroundImage;

/// A fixed view onto a painted background.
class GameCamera25D : public _Camera {
public:
    COMPONENT(GameCamera25D)
    FIELD(Engine::Ref<BackgroundImage>, backgroundImage);
    FIELD(Engine::Vector2, perspectiveOffset, 0, 0);

    /// Shows its background and hides all others.
    void SetActiveBackground();
    void SetProjection() {}  // nothing to do: the main camera doesn't shift its projection
    void MoveCameraInstant() override { SetProjection(); }
    Engine::Vector2 GetPerspectiveOffset() const override { return perspectiveOffset; }
};

}
