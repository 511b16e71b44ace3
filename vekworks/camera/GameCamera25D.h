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

    /// Its background is the only one seen.
    void SetActiveBackground();
    void SetProjection() {}  // the main camera shifts nothing for it
    void MoveCameraInstant() override { SetProjection(); }
    Engine::Vector2 GetPerspectiveOffset() const override { return perspectiveOffset; }
};

}
