/*
 * Lets a timeline steer the main camera. makeBehaviour looks up a shot's camera in advance; once a
 * frame, the mixer turns the current shot, and the previous one if they overlap, into an override
 * with a blend and a shake. When no shot is left or the timeline stops, it releases the override.
 * The mixers share a static pointer to the last one that had a shot, so that a track without shots
 * can't end another's override.
 */
#include "vekworks/camera/MainCameraTrack.h"

#include "engine/motion/Ease.h"
#include "engine/motion/TimelinePlayer.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/ActiveClips.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

namespace {

class MainCameraClipBehaviour : public Engine::TimelineBehaviour {
public:
    MainCameraClipBehaviour(_Camera* gameCamera, float shakeIntensity)
        : gameCamera(gameCamera), shakeIntensity(shakeIntensity) {}
    // False for a shot whose camera makeBehaviour couldn't find.
    bool IsValid() const { return gameCamera; }

    Engine::Ref<_Camera> gameCamera;
    float shakeIntensity;
};

class MainCameraMixer : public Engine::TimelineMixer {
public:
    MainCameraMixer(bool callCustomEvents, bool setsCameraAfterRunning)
        : callCustomEvents(callCustomEvents), setsCameraAfterRunning(setsCameraAfterRunning) {}

    void onFrame(const Engine::TimelineFrame& frame) override {
        MainCamera* mainCamera = KickStarter::mainCamera();
        if (!mainCamera) return;
        const ActiveClips<MainCameraClipBehaviour> clips(frame);
        const auto& [previous, current] = clips;
        if (!current) {
            Release(*mainCamera);
            return Report(mainCamera->attachedCamera);
        }
        showing = this;
        _Camera* camera = current->gameCamera;
        // Null stands for the game's own view, which a lone shot blends with.
        _Camera* other = previous ? previous->gameCamera.get() : nullptr;
        const float share = Engine::eased(Engine::Ease::InOutSine, current.weight);  // starts and ends smoothly
        // The shake follows the plain weight, not the eased share: at 0.25, intensities of 8 now
        // and 4 before give 2 + 3 = 5.
        float shake = current.weight * current->shakeIntensity;
        if (previous) shake += (1 - current.weight) * previous->shakeIntensity;

        // What can't be blended is taken from the shot that has been running longer.
        const bool isCurrentLonger = !previous || current.time > previous.time ||
                                     (current.time == previous.time && current.duration >= previous.duration);
        // The shot that has been running longer goes second either way. Swapping the cameras also
        // turns the share round: 0.3 for the current one becomes 0.7 for the other.
        if (isCurrentLonger)
            mainCamera->SetTimelineOverride(other, camera, share, shake);
        else
            mainCamera->SetTimelineOverride(camera, other, 1 - share, shake);

        // A lone shot below full weight is easing out if it is in its second half: 3 seconds into
        // a clip of 4 it is leaving, after 1 second it is still easing in.
        const bool isLeaving = !previous && current.weight < 1 && current.time > current.duration / 2;
        Report(isLeaving ? mainCamera->attachedCamera.get() : camera);
        // Waits for full weight. The comparison with the attached camera avoids switching again in
        // the frames that follow.
        if (setsCameraAfterRunning && isCurrentLonger && !isLeaving && current.weight >= 1 &&
            mainCamera->attachedCamera != camera)
            mainCamera->SetGameCamera(camera);
    }

    void onStop(const Engine::TimelineFrame&) override {
        MainCamera* mainCamera = KickStarter::mainCamera();
        if (!mainCamera) return;
        Release(*mainCamera);
        Report(mainCamera->attachedCamera);
        // Cleared after the last report, so that the next run raises an event for its first shot
        // even if the camera is the same.
        lastFrameCamera = nullptr;
    }

private:
    /// Without a shot it leaves those of other tracks alone.
    void Release(MainCamera& mainCamera) {
        if (showing != this) return;
        showing = nullptr;
        mainCamera.ReleaseTimelineOverride();
    }

    void Report(_Camera* camera) {
        if (!callCustomEvents || camera == lastFrameCamera) return;
        _Camera* from = std::exchange(lastFrameCamera, camera);
        EventManager::Call_OnSwitchCamera(from, camera, 0);
    }

    static inline const MainCameraMixer* showing = nullptr;  // the last one that had a shot; only for comparison
    Engine::Ref<_Camera> lastFrameCamera;                    // the last one that events were raised for
    bool callCustomEvents, setsCameraAfterRunning;
};

}

std::unique_ptr<Engine::TimelineBehaviour> MainCameraShot::makeBehaviour(Engine::TimelinePlayer& player) {
    const Engine::SceneObject* object = player.find(gameCamera);
    _Camera* found = object ? object->get<_Camera>() : nullptr;
    // A missing camera still yields a behaviour, though not a valid one. An empty name does so
    // without a warning.
    if (!found && !gameCamera.empty())
        VekDebug::LogWarning("A shot of the timeline can't find the game camera \"" + gameCamera + "\"", &player);
    return std::make_unique<MainCameraClipBehaviour>(found, shakeIntensity);
}

std::unique_ptr<Engine::TimelineMixer> MainCameraTrack::makeMixer(Engine::TimelinePlayer&) {
    return std::make_unique<MainCameraMixer>(callCustomEvents, setsCameraAfterRunning);
}

}
