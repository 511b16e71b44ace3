#pragma once
#include "vekworks/camera/_Camera.h"
#include "vekworks/scene/BackgroundImage.h"

namespace Vek {

/// A fixed view onto a painted background.
class GameCamera25D : public _Camera {
public:
    COMPONENT(GameCamera25D)
    FIELD(Engine::Ref<BackgroundImage>, backgroundImage);

    Engine::Vector2 perspectiveOffset{0};

    void SetActiveBackground() {}
    Engine::Vector2 GetPerspectiveOffset() const override { return perspectiveOffset; }
};

}
