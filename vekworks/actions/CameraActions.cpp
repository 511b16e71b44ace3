/*
 * Switches, fades, shakes and splits the view, mostly through the main camera; without one, those
 * actions do nothing. Run starts the effect and returns 0 if the list can go on at once, or Again
 * if it should wait. Some actions then wait for a fixed time, while others are called repeatedly
 * and ask the camera whether it is still busy. GoesOn names the object that carries the effect,
 * with a way to check it and a way to end it.
 */
#include "vekworks/actions/CameraActions.h"

#include "engine/picture/Texture.h"
#include "vekworks/camera/GameCamera25D.h"
#include "vekworks/camera/GameCamera2D.h"
#include "vekworks/scenery/BackgroundImage.h"

namespace Vek {

// ---- Switching cameras

_Camera* CameraAction::NewCamera() const {
    const MainCamera* mainCamera = KickStarter::mainCamera();
    // Without a main camera there is no last camera to ask for, so the linked one is used even
    // with returnToLast.
    return returnToLast && mainCamera ? mainCamera->GetLastGameplayCamera() : runtimeLinkedCamera.get();
}

// newCamera must not be null here; both callers check it first.
bool ActionCamera::WaitsForAnimation() const {
    return waitForAnimation && newCamera->IsPlaying();
}

float ActionCamera::Run() {
    const MainCamera* mainCamera = KickStarter::mainCamera();
    if (!isRunning) return mainCamera ? Begin() : 0;
    if (!mainCamera || !newCamera) return Done();
    // If another camera has been attached in the meantime, its transition isn't this action's
    // concern, and the wait ends.
    const bool isMoving = mainCamera->IsInTransition() && mainCamera->attachedCamera == newCamera;
    return WaitsForAnimation() || isMoving ? Again() : Done();
}

float ActionCamera::Begin() {
    MainCamera* mainCamera = KickStarter::mainCamera();
    // Kept in a field because the later calls of Run check this same camera. NewCamera could give
    // a different one once the switch has been made.
    newCamera = NewCamera();
    if (!newCamera || mainCamera->attachedCamera == newCamera) return 0;
    // The clip starts before WaitsForAnimation is asked, which looks at whether it is playing.
    newCamera->PlayClip();
    // A 2.5D camera is switched to without a transition, and the list doesn't wait, not even for
    // its animation. With a transitionTime of 0 the normal way below is taken, without a warning.
    if (transitionTime > 0 && dynamic_cast<GameCamera25D*>(newCamera.get())) {
        mainCamera->SetGameCamera(newCamera);
        LogWarning("Switching to a 2.5D camera (" + newCamera->object().name() + ") must be instantaneous.",
                   newCamera);
        return 0;
    }
    mainCamera->SetGameCamera(newCamera, transitionTime, moveMethod, timeCurve, retainPreviousSpeed, true);
    if (!willWait) return 0;
    // Waiting for a looping animation would hold up the list forever.
    if (WaitsForAnimation() && newCamera->IsLooping()) {
        LogWarning(
            "The animation of " + newCamera->object().name() + " never ends, so the list doesn't wait for it.",
            newCamera);
        return 0;
    }
    return transitionTime > 0 || WaitsForAnimation() ? Again() : 0;
}

Ongoing ActionCamera::GoesOn() const {
    return {KickStarter::mainCamera(), &MainCamera::IsInTransition, &MainCamera::EndTransition};
}

float ActionCameraCrossfade::Run() {
    if (isRunning) return Done();
    MainCamera* mainCamera = KickStarter::mainCamera();
    _Camera* camera = NewCamera();
    if (!mainCamera || !camera || mainCamera->attachedCamera == camera) return 0;
    camera->PlayClip();
    // The new camera is put in its place before the crossfade begins, so that it doesn't still
    // travel there while it fades in.
    camera->MoveCameraInstant();
    mainCamera->Crossfade(transitionTime, camera, fadeCurve);
    return willWait && transitionTime > 0 ? Again(transitionTime) : 0;
}

Ongoing ActionCameraCrossfade::GoesOn() const {
    return {KickStarter::mainCamera(), &MainCamera::IsCrossfading, &MainCamera::EndCrossfade};
}

// ---- ActionCameraShake

void ActionCameraShake::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Parameters can supply a negative duration; -2 becomes 0.
    duration = std::max(duration, 0.0f);
}

float ActionCameraShake::Run() {
    if (isRunning) return Done();
    MainCamera* mainCamera = KickStarter::mainCamera();
    if (!mainCamera) return 0;
    DoShake(*mainCamera, float(shakeIntensity), duration);
    return willWait ? Again(duration) : 0;
}

void ActionCameraShake::Skip() {
    // Starts a shake of no strength and no length, which takes the place of the real one. The
    // background image of a 2.5D camera is covered as well, as DoShake handles both.
    if (MainCamera* mainCamera = KickStarter::mainCamera()) DoShake(*mainCamera, 0, 0);
    isRunning = false;
}

Ongoing ActionCameraShake::GoesOn() const {
    return {KickStarter::mainCamera(), &MainCamera::IsShaking, &MainCamera::StopShaking};
}

void ActionCameraShake::DoShake(MainCamera& mainCamera, float intensity, float seconds) const {
    // If no camera is attached, both casts give null: the divisor is 67, and no background is
    // shaken.
    _Camera* camera = mainCamera.attachedCamera;
    // These three numbers are prescribed: existing lists are tuned to them.
    const float divisor = dynamic_cast<GameCamera2D*>(camera) ? 33 : 67;
    // An intensity of 67 shakes most cameras by 1 and a 2D camera by about 2.03. The background
    // image of a 2.5D camera gets 100.
    mainCamera.Shake(intensity / divisor, seconds, cameraShakeEffect, intensityCurve);
    if (const auto* fixed = dynamic_cast<GameCamera25D*>(camera); fixed && fixed->backgroundImage)
        fixed->backgroundImage->Shake(intensity / 0.67f, seconds, intensityCurve);
}

// ---- ActionCameraSplit

namespace {

std::shared_ptr<ActionCameraSplit> split(CameraSplitOrientation orientation, _Camera* cam1, _Camera* cam2) {
    auto made = std::make_shared<ActionCameraSplit>();
    made->orientation = orientation;
    made->cam1 = cam1;
    made->cam2 = cam2;
    return made;
}

std::shared_ptr<ActionCameraSplit> split(CameraSplitOrientation orientation, _Camera* cam1, _Camera* cam2,
                                         bool firstIsMain, float space1, float space2) {
    // Adds to the other overload what only a divided screen needs; an overlay has a rectangle
    // instead.
    auto made = split(orientation, cam1, cam2);
    made->mainIsTopLeft = firstIsMain;
    made->splitAmount1 = space1;
    made->splitAmount2 = space2;
    return made;
}

}

std::shared_ptr<ActionCameraSplit> ActionCameraSplit::CreateNew_Overlay(_Camera* underlayCamera,
                                                                        _Camera* overlayCamera,
                                                                        Engine::Rect overlayRect) {
    auto made = split(CameraSplitOrientation::Overlay, underlayCamera, overlayCamera);
    made->overlayRect = overlayRect;
    return made;
}

std::shared_ptr<ActionCameraSplit> ActionCameraSplit::CreateNew_AboveAndBelow(_Camera* topCamera,
                                                                              _Camera* bottomCamera,
                                                                              bool topIsActive, float topSpace,
                                                                              float bottomSpace) {
    // Horizontal means that the dividing line is horizontal, so cam1 is the top camera. For
    // SideBySide, cam1 is the left one.
    return split(CameraSplitOrientation::Horizontal, topCamera, bottomCamera, topIsActive, topSpace, bottomSpace);
}

std::shared_ptr<ActionCameraSplit> ActionCameraSplit::CreateNew_SideBySide(_Camera* leftCamera,
                                                                           _Camera* rightCamera, bool leftIsActive,
                                                                           float leftSpace, float rightSpace) {
    return split(CameraSplitOrientation::Vertical, leftCamera, rightCamera, leftIsActive, leftSpace, rightSpace);
}

float ActionCameraSplit::Run() {
    MainCamera* mainCamera = KickStarter::mainCamera();
    if (!mainCamera) return 0;
    // An earlier split is removed in any case, so turnOff needs nothing more, and a new split
    // never builds on an old one.
    mainCamera->RemoveSplitScreen();
    if (turnOff || !runtimeCam1 || !runtimeCam2) return 0;
    if (orientation == CameraSplitOrientation::Overlay) {
        mainCamera->SetBoxOverlay(runtimeCam1, runtimeCam2, overlayRect);
        return 0;
    }
    // The first camera keeps its share: 0.7 and 0.6 become 0.7 and 0.3. A sum below 1 is left as
    // it is.
    if (splitAmount1 + splitAmount2 > 1) splitAmount2 = 1 - splitAmount1;
    // SetSplitScreen gets the main camera first and, as a flag, whether that one is at the top or
    // left. If cam2 is the main one, the cameras and their shares are therefore both swapped.
    if (mainIsTopLeft)
        mainCamera->SetSplitScreen(runtimeCam1, runtimeCam2, orientation, true, splitAmount1, splitAmount2);
    else
        mainCamera->SetSplitScreen(runtimeCam2, runtimeCam1, orientation, false, splitAmount2, splitAmount1);
    return 0;
}

// ---- ActionCameraTP

void ActionCameraTP::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Spin is x and pitch is y. MoveToRotation uses only these two, so a z from a vector parameter
    // has no effect.
    newRotation = AssignVector3(parameters, newRotationParameterID, {newSpinAngle, newPitchAngle, 0});
}

float ActionCameraTP::Run() {
    if (!runtimeCamera) return Done();
    // Only MoveToRotation returns Again below, so a later call just has to ask about that
    // movement.
    if (isRunning) return runtimeCamera->IsAutoMoving() ? Again() : Done();
    const MainCamera* mainCamera = KickStarter::mainCamera();
    switch (method) {
        case NewTPCamMethod::SetLookAtOverride:
            runtimeCamera->SetLookAtOverride(runtimeLookAt, transitionTime);
            break;
        case NewTPCamMethod::ClearLookAtOverride:
            runtimeCamera->ClearLookAtOverride(transitionTime);
            break;
        case NewTPCamMethod::MoveToRotation:
            runtimeCamera->BeginAutoMove(transitionTime, Engine::Vector2(newRotation), isRelativeToTarget);
            if (transitionTime > 0 && willWait) return Again();
            break;
        case NewTPCamMethod::SnapToMainCamera:
            if (mainCamera)
                runtimeCamera->SnapToDirection(mainCamera->transform().forward(), mainCamera->transform().right());
            break;
    }
    return 0;
}

Ongoing ActionCameraTP::GoesOn() const {
    // The other methods are reported by the look-at change, which can go on for transitionTime
    // although Run doesn't wait for it.
    if (method == NewTPCamMethod::MoveToRotation)
        return {runtimeCamera.get(), &GameCameraThirdPerson::IsAutoMoving, &GameCameraThirdPerson::EndAutoMove};
    return {runtimeCamera.get(), &GameCameraThirdPerson::IsChangingLookAt, &GameCameraThirdPerson::EndLookAtChange};
}

// ---- Fades

std::shared_ptr<ActionFade> ActionFade::CreateNew(FadeType fadeType, float transitionTime, bool waitUntilFinish) {
    auto made = std::make_shared<ActionFade>();
    made->fadeType = fadeType;
    // Despite its name, fadeSpeed holds seconds. A negative time such as -1 makes the fade
    // instant; Run then takes 0 seconds and never reads the negative number.
    made->fadeSpeed = transitionTime;
    made->isInstant = transitionTime < 0;
    made->willWait = waitUntilFinish;
    return made;
}

float ActionFade::Run() {
    MainCamera* mainCamera = KickStarter::mainCamera();
    // Asks the camera instead of waiting for a fixed time, so the list goes on as soon as the fade
    // is over, even if something ended it early.
    if (isRunning) return mainCamera && mainCamera->isFading() ? Again() : Done();
    if (!mainCamera) return 0;
    // A crossfade still under way is completed first, so the two effects don't overlap.
    if (mainCamera->IsCrossfading()) mainCamera->EndCrossfade();
    const float seconds = isInstant ? 0 : fadeSpeed;
    if (fadeType == FadeType::fadeIn)
        mainCamera->FadeIn(seconds, forceCompleteTransition, cameraFadePauseBehaviour, fadeCurve);
    else
        mainCamera->FadeOut(seconds, setTexture ? tempTexture.get() : nullptr, forceCompleteTransition,
                            cameraFadePauseBehaviour, fadeCurve);
    return willWait && seconds > 0 ? Again() : 0;
}

Ongoing ActionFade::GoesOn() const {
    return {KickStarter::mainCamera(), &MainCamera::isFading, &MainCamera::EndFade};
}

float ActionSpriteFade::Run() {
    if (isRunning) return Done();
    if (!runtimeSpriteFader) return 0;
    runtimeSpriteFader->Fade(fadeType, fadeSpeed);
    // Unlike ActionFade, this waits for a fixed time and doesn't ask the fader again.
    return willWait ? Again(fadeSpeed) : 0;
}

Ongoing ActionSpriteFade::GoesOn() const {
    return {runtimeSpriteFader.get(), &SpriteFader::isFading, &SpriteFader::EndFade};
}

}
