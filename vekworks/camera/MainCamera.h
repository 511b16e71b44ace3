#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class _Camera;
class PlayerData;

/// The one camera that the player looks through, with everything that lies over its picture.
class MainCamera : public Engine::Component {
public:
    COMPONENT(MainCamera)

    int overlayFrames = 0;  // the picture stays black for so many
    Engine::Ref<_Camera> attachedCamera;

    void OnInitGameEngine(bool /*hideWhileLoading*/ = true) {}
    bool IsShowingForcedOverlay() const { return overlayFrames > 0; }
    void _LateUpdate() {
        if (overlayFrames > 0) --overlayFrames;
    }
    void DrawCameraFade() {}
    void DrawBorders() {}
    void LoadData(const PlayerData& /*playerData*/, bool /*snapCamera*/ = true) {}
};

}
