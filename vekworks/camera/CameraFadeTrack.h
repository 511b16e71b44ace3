#pragma once
#include "engine/motion/Timeline.h"
#include "engine/picture/Texture.h"

namespace Vek {

/// Covers the scene with a picture; the clip's weight sets the opacity.
class CameraFadeShot : public Engine::TimelineShot {
public:
    OBJECT_CLASS(CameraFadeShot)
    FIELD(Engine::Ref<Engine::Texture>, overlayTexture);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer&) override;
};

class CameraFadeTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(CameraFadeTrack)
    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer&) override;
};

}
