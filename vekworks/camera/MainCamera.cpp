/*
 * Shows the view of the attached camera through the one Camera component that this object owns.
 * Each late update takes back the last shake, works out the view from the attached camera or a
 * running blend, and shakes the result again. SetGameCamera attaches another camera and either
 * starts a blend or snaps to it. The last view stays in currentFrameCameraData, which is where the
 * next blend starts. During a timeline override UpdateView still refreshes that data but leaves
 * the component alone, as SetTimelineOverride applies its own mix.
 */
#include "vekworks/camera/MainCamera.h"

#include <imgui.h>

#include "engine/scene/Scenes.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/camera/GameCamera25D.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::Curve;

// ---- Setup

void MainCamera::onEnabled() {
    hear(EventManager::OnAfterChangeScene, &MainCamera::OnAfterChangeScene);
    hear(EventManager::OnEnterGameState, &MainCamera::OnEnterGameState);
}

void MainCamera::OnInitGameEngine(bool /*hideWhileLoading*/) {
    if (object().tag() != "MainCamera")
        VekDebug::LogWarning(
            "The Vek MainCamera does not have the 'MainCamera' tag.  It may not be recognised as the same "
            "MainCamera by custom scripts or third-party assets.",
            this);
    RecalculateRects();
    AssignFadeTexture();
    if (!KickStarter::settingsManager().useLoadingScreen)
        CoverWith(KickStarter::sceneChanger().GetAndResetTransitionTexture());
}

void MainCamera::OnAfterChangeScene(LoadingGame /*loadingGame*/) {
    if (KickStarter::settingsManager().blackOutWhenInitialising) ForceOverlayForFrames(4);
}

void MainCamera::_LateUpdate() {
    if (KickStarter::settingsManager().IsInLoadingScene()) return;
    if (split.IsOn() && !split.Other()) RemoveSplitScreen();  // its part of the screen would stay black
    WatchLayout();
    UpdateFade();
    // Must come before UpdateView, which can leave the transform as it is, for example under a
    // timeline. The offsets of successive shakes would then add up.
    shake.Undo(transform());
    UpdateView();
    if (Present::state() != GameState::Paused) UpdateShake();
}

void MainCamera::DrawStatus() const {
    if (!IsEnabled())
        ImGui::TextUnformatted("MainCamera: Disabled");
    else if (timelineOverride)
        ImGui::TextUnformatted("Current camera: Set by Timeline");
    else if (attachedCamera)
        ImGui::SmallButton(("Current camera: " + attachedCamera->object().name()).c_str());
}

// ---- Components

Engine::Camera* MainCamera::Camera() const {
    // Looked up on first use and then kept. Methods that go on with ownCamera call this one first,
    // so that it is filled or they stop.
    if (!ownCamera) ownCamera = object().getBelow<Engine::Camera>(true);
    if (!ownCamera)
        VekDebug::LogError("The MainCamera script requires a Camera component.", const_cast<MainCamera*>(this));
    return ownCamera;
}

Engine::AudioListener* MainCamera::AudioListener() const {
    if (!audioListener) audioListener = object().getBelow<Engine::AudioListener>(true);
    if (!audioListener)
        VekDebug::LogWarning("No AudioListener found on the MainCamera!", const_cast<MainCamera*>(this));
    return audioListener;
}

void MainCamera::Enable() {
    if (Camera()) ownCamera->setEnabled(true);
    SetAudioState(true);
}
void MainCamera::Disable() {
    if (Camera()) ownCamera->setEnabled(false);
    SetAudioState(false);
}
bool MainCamera::IsEnabled() const {
    return Camera() && ownCamera->isEnabled();
}
void MainCamera::SetCameraTag(const std::string& tag) {
    if (Camera()) ownCamera->object().setTag(tag);
}
void MainCamera::SetAudioState(bool state) {
    if (Engine::AudioListener* listener = AudioListener()) listener->setEnabled(state);
}

// ---- The view

void MainCamera::UpdateView() {
    if (!attachedCamera) return ResetMoving();  // also ends a blend that others wait for
    if (auto* fixed = dynamic_cast<GameCamera25D*>(attachedCamera.get())) {
        if (timelineOverride) {
            currentFrameCameraData = GameCameraData(*fixed);
            return ResetMoving();
        }
        transform().setPosition(fixed->CameraTransform().position());
        transform().setRotation(fixed->CameraTransform().rotation());
        perspectiveOffset = fixed->GetPerspectiveOffset();
        // Read back from this object after it has moved, so that the data matches what is shown,
        // including the lens that this camera already had.
        currentFrameCameraData = GameCameraData(*this);
        return ResetMoving();  // its view applies immediately
    }
    // A running blend may give no result. The data of the frame before then stays in use.
    if (!blend.IsRunning())
        currentFrameCameraData = GameCameraData(*attachedCamera);
    else if (const std::optional<GameCameraData> mixed = blend.Update(*attachedCamera))
        currentFrameCameraData = mixed;
    if (!timelineOverride && currentFrameCameraData) ApplyCameraData(*currentFrameCameraData);
}

void MainCamera::ApplyCameraData(const GameCameraData& data) {
    Engine::Camera* camera = Camera();
    if (!camera) return;
    if (data.is2D) {
        perspectiveOffset = data.perspectiveOffset;
        camera->resetProjection();
    }
    transform().setPosition(data.position);
    transform().setRotation(data.rotation);
    camera->orthographic = data.isOrthographic;
    camera->fieldOfView = data.fieldOfView;
    camera->orthographicSize = data.orthographicSize;
    focalDistance = data.focalDistance;
    // Comes after the position, the field of view and the reset of the projection, since the
    // vanishing point is worked out from the camera as it is now.
    if (data.is2D && !data.isOrthographic)
        camera->setProjection(AdvGame::SetVanishingPoint(*camera, perspectiveOffset));
    camera->physicalLens = data.usePhysicalProperties;
    camera->sensorSize = data.sensorSize;
    camera->lensShift = data.lensShift;
}

void MainCamera::ApplyCameraData(const GameCameraData& cameraData1, const GameCameraData& cameraData2,
                                 float camera2Weight, MoveMethod method, const Curve& curve) {
    ApplyCameraData(cameraData1.CreateMix(cameraData2, AdvGame::Interpolate(camera2Weight, method, curve),
                                          method == MoveMethod::Curved));
}

void MainCamera::ApplyCameraData(_Camera* camera1, _Camera* camera2, float camera2Weight, MoveMethod method,
                                 const Curve& curve) {
    // If one camera is missing, the other applies in full, whatever the weight. Without both, the
    // view stays as it is.
    if (camera1 && camera2)
        ApplyCameraData(GameCameraData(*camera1), GameCameraData(*camera2), camera2Weight, method, curve);
    else if (_Camera* only = camera1 ? camera1 : camera2)
        ApplyCameraData(GameCameraData(*only));
}

void MainCamera::ResetProjection() {
    perspectiveOffset = {0, 0};
    if (Camera()) ownCamera->resetProjection();
}

bool MainCamera::IsOrthographic() const {
    return Camera() && ownCamera->orthographic;
}

// ---- Switching cameras

void MainCamera::SetGameCamera(_Camera* newCamera, float transitionTime, MoveMethod method, const Curve& curve,
                               bool retainSpeed, bool snapCamera) {
    if (!newCamera || !Camera()) return;
    CallOffCrossfade();
    _Camera* oldCamera = attachedCamera;
    // Called before anything changes, so listeners still find the old camera attached and its view
    // on this object.
    EventManager::Call_OnSwitchCamera(oldCamera, newCamera, transitionTime);
    auto* newFixed = dynamic_cast<GameCamera25D*>(newCamera);
    // A view that leaves a GameCamera25D cuts at once, whatever time was asked for. The background
    // stays only if the next camera is one as well, which then sets its own below.
    if (dynamic_cast<GameCamera25D*>(oldCamera)) {
        if (!newFixed) RemoveBackground();
        transitionTime = 0;
    }
    previousAttachedCamera = oldCamera;
    // During a blend this data holds the mixed view, so a switch halfway goes on from there
    // without a jump. Speed is retained only if no blend was running.
    blend.SetStart(currentFrameCameraData ? *currentFrameCameraData : GameCameraData(*this), oldCamera,
                   retainSpeed && !blend.IsRunning());
    ownCamera->resetProjection();
    attachedCamera = newCamera;

    // Outside gameplay the state is looked at again a frame later, and OnEnterGameState then
    // decides whether this camera counts as a gameplay camera.
    if (KickStarter::stateHandler().IsInGameplay())
        UpdateLastGameplayCamera();
    else
        startRoutine(CheckGameStateNextFrame());
    // ApplyCameraData doesn't set the clipping planes, so they change here at once, even if the
    // view itself blends.
    if (const Engine::Camera* lens = newCamera->Camera()) {
        ownCamera->farPlane = lens->farPlane;
        ownCamera->nearPlane = lens->nearPlane;
    }
    if (newFixed) newFixed->SetActiveBackground();
    ownCamera->sorting = newCamera->TransparencySortMode();

    if (transitionTime > 0) {
        SmoothChange(transitionTime, method, curve);
    } else {
        // The camera has to arrive first, because SnapToAttached copies the view it has at that
        // moment.
        if (snapCamera) newCamera->MoveCameraInstant();
        SnapToAttached();
    }
}

void MainCamera::CutTo(_Camera* newCamera) {
    ResetMoving();
    SetGameCamera(newCamera);
}

void MainCamera::SmoothChange(float duration, MoveMethod method, const Curve& curve) {
    if (!blend.HasStart()) blend.SetStart(GameCameraData(*this), nullptr, false);
    StopCrossfade();
    blend.Run(duration, method, curve);
}

void MainCamera::SnapToAttached() {
    if (!attachedCamera || !attachedCamera->Camera()) return;
    ResetMoving();
    currentFrameCameraData = GameCameraData(*attachedCamera);
    ApplyCameraData(*currentFrameCameraData);
    if (!previousAttachedCamera || !KickStarter::playerInput()) return;
    const float alike =
        glm::dot(previousAttachedCamera->transform().rotation(), attachedCamera->transform().rotation());
    // The dot product is the cosine of half the angle between the rotations, so this limit is a
    // turn of about 0.16 degrees. Below that, input isn't told of a snap.
    if (!(alike > 0.999999f)) KickStarter::playerInput()->BeginCameraLockSnap();
}

void MainCamera::EndTransition() {
    if (attachedCamera) attachedCamera->MoveCameraInstant();
    SnapToAttached();
}

void MainCamera::SetFirstPerson() {
    const Player* player = KickStarter::player();
    if (!player) {
        VekDebug::LogWarning("Cannot set first-person camera because no Player can be found!");
        return;
    }
    if (player->firstPersonCamera) SetGameCamera(player->firstPersonCamera);
    UpdateLastGameplayCamera();
}

void MainCamera::UpdateLastGameplayCamera() {
    if (!attachedCamera) return;
    // Keeps two different cameras: after A, B and B again, the last is B and the one before is
    // still A. Without the check, B would fill both places.
    if (lastNavCamera != attachedCamera) lastNavCamera2 = lastNavCamera;
    lastNavCamera = attachedCamera;
}

_Camera* MainCamera::GetLastGameplayCamera() const {
    if (!lastNavCamera) {
        VekDebug::LogWarning("Could not get the last gameplay camera - was it previously set?");
        return nullptr;
    }
    // If the last gameplay camera is attached right now, going back to it would change nothing, so
    // the one before is returned. During a cutscene with another camera, it is the last one
    // itself.
    return lastNavCamera2 && attachedCamera == lastNavCamera ? lastNavCamera2 : lastNavCamera;
}

Engine::Routine MainCamera::CheckGameStateNextFrame() {
    co_await Engine::nextFrame();
    OnEnterGameState(KickStarter::stateHandler().gameState());
}

void MainCamera::OnEnterGameState(GameState gameState) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool isNormal = gameState == GameState::Normal, isTalking = gameState == GameState::DialogOptions;
    if (isNormal || (isTalking && settings.allowGameplayDuringConversations)) UpdateLastGameplayCamera();
    if (settings.movementMethod == MovementMethod::FirstPerson &&
        (isNormal || (isTalking && settings.useFPCamDuringConversations)))
        SetFirstPerson();
}

// ---- Timelines and painted backgrounds

void MainCamera::SetTimelineOverride(_Camera* camera1, _Camera* camera2, float camera2Weight,
                                     float newShakeIntensity) {
    // Stands in for camera1 below when only camera2 is given, so it must not be empty.
    if (!currentFrameCameraData) currentFrameCameraData = GameCameraData(*this);
    if (!timelineOverride) {
        // Only when the override begins: later calls leave the cameras to their own movement.
        if (camera1) camera1->MoveCameraInstant();
        if (camera2) camera2->MoveCameraInstant();
        timelineOverride = true;
    }
    constexpr float timelineShare = 0.2f;  // shots shake less than Shake does with the same intensity
    // An intensity of 0.5 becomes 0.1, and a negative one 0.
    shakeIntensity = std::max(newShakeIntensity, 0.0f) * timelineShare;
    if (IsShaking()) shake.Start(shakeIntensity, 0, CameraShakeEffect::TranslateAndRotate, {});
    // A call without cameras is how the override ends. UpdateView then applies the attached camera
    // again.
    if (!camera1 && !camera2)
        ReleaseTimelineOverride();
    else if (!camera1)
        ApplyCameraData(*currentFrameCameraData, GameCameraData(*camera2), camera2Weight);
    else
        ApplyCameraData(camera1, camera2, camera2Weight);
}

void MainCamera::ReleaseTimelineOverride() {
    timelineOverride = false;
    shakeIntensity = 0;
}

void MainCamera::HideBackgroundLayer() {
    const int layer = Engine::Layers::number(KickStarter::settingsManager().backgroundImageLayer);
    // A negative number means there is no such layer, and shifting by it would be undefined. Layer
    // 8 clears the bit worth 256 and leaves the others. Callers make sure that ownCamera is there.
    if (layer >= 0) ownCamera->cullingMask &= ~(1 << layer);
}

void MainCamera::PrepareForBackground() {
    if (!Camera()) return;
    ownCamera->clear = Engine::Camera::Clear::Depth;
    HideBackgroundLayer();
}

void MainCamera::RemoveBackground() {
    if (!Camera()) return;
    ownCamera->clear = Engine::Camera::Clear::Sky;
    HideBackgroundLayer();
}

// ---- Shaking

void MainCamera::Shake(float intensity, float duration, CameraShakeEffect effect, const Curve& curve) {
    shakeIntensity = intensity;
    shake.Start(intensity, duration, effect, curve);
    EventManager::Call_OnShakeCamera(intensity, duration);
}

void MainCamera::StopShaking() {
    shakeIntensity = 0;
    EventManager::Call_OnShakeCamera(0, 0);
}

void MainCamera::UpdateShake() {
    // Looks at the result of the frame before: once it has dropped below 0, it is set to exactly 0
    // and listeners are told with zeros.
    if (shakeIntensity < 0) StopShaking();
    if (IsShaking()) shakeIntensity = shake.Update(transform(), shakeIntensity);
}

}
