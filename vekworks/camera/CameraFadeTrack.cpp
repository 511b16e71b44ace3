#include "vekworks/camera/CameraFadeTrack.h"

#include <algorithm>

#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/ActiveClips.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

namespace {

class CameraFadeClipBehaviour : public Engine::TimelineBehaviour {
public:
    explicit CameraFadeClipBehaviour(Engine::Texture* overlayTexture) : overlayTexture(overlayTexture) {}
    bool IsValid() const { return overlayTexture; }

    Engine::Ref<Engine::Texture> overlayTexture;
};

class CameraFadeMixer : public Engine::TimelineMixer {
public:
    /// If two clips overlap, their weights are added so that the scene stays covered. The one with the higher
    /// weight supplies the texture.
    void onFrame(const Engine::TimelineFrame& frame) override {
        MainCamera* mainCamera = KickStarter::mainCamera();
        if (!mainCamera) return;
        const ActiveClips<CameraFadeClipBehaviour> clips(frame);
        const auto& heavier = clips.previous.weight > clips.current.weight ? clips.previous : clips.current;
        if (!heavier) return Release();
        fading = this;
        mainCamera->SetTimelineFadeOverride(heavier->overlayTexture,
                                            std::min(1.0f, clips.previous.weight + clips.current.weight));
    }
    void onStop(const Engine::TimelineFrame&) override { Release(); }

private:
    /// Without a clip it leaves the fades of other tracks alone.
    void Release() {
        if (fading != this) return;
        fading = nullptr;
        if (MainCamera* mainCamera = KickStarter::mainCamera()) mainCamera->ReleaseTimelineFadeOverride();
    }

    static inline const CameraFadeMixer* fading = nullptr;  // the last one that had a clip; only for comparison
};

}

std::unique_ptr<Engine::TimelineBehaviour> CameraFadeShot::makeBehaviour(Engine::TimelinePlayer&) {
    return std::make_unique<CameraFadeClipBehaviour>(overlayTexture);
}

std::unique_ptr<Engine::TimelineMixer> CameraFadeTrack::makeMixer(Engine::TimelinePlayer&) {
    return std::make_unique<CameraFadeMixer>();
}

}
