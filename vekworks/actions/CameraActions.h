#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/camera/GameCameraThirdPerson.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/scenery/SpriteFader.h"

// Actions that control the main camera and fade the screen.
namespace Vek {

/// Switches to a game camera, or back to the last one used in gameplay.
class CameraAction : public Action {
public:
    OBJECT(_Camera, linkedCamera, constantID, parameterID, runtimeLinkedCamera);
    INPUT(float, transitionTime, transitionTimeParameterID);  // seconds
    FIELD(bool, returnToLast);

protected:
    _Camera* NewCamera() const;
};

class ActionCamera final : public CameraAction {
public:
    ACTION(ActionCamera, Camera, "Switch",
           "Moves the MainCamera to the position, rotation and field of view of a specified GameCamera. Can be "
           "instantaneous or transition over time.")
    FIELD(MoveMethod, moveMethod, MoveMethod::Linear);
    FIELD(Engine::Curve, timeCurve, {0, 0, 1, 1}, {1, 1, 1, 1});  // for MoveMethod::CustomCurve
    FIELD(bool, retainPreviousSpeed);  // the old camera keeps moving during the transition
    FIELD(bool, waitForAnimation);     // if the new camera is animated
    FACTORY(CreateNew, linkedCamera, transitionTime, willWait, moveMethod)

    float Run() override;
    Ongoing GoesOn() const override;

private:
    float Begin();
    bool WaitsForAnimation() const;

    Engine::Ref<_Camera> newCamera;  // for this run
};

class ActionCameraCrossfade final : public CameraAction {
public:
    ACTION(ActionCameraCrossfade, Camera, "Crossfade",
           "Crossfades the camera from its current GameCamera to a new one, over a specified time.")
    FIELD(Engine::Curve, fadeCurve, {0, 0, 1, 1}, {1, 1, 1, 1});
    FACTORY(CreateNew, linkedCamera, transitionTime, willWait)

    float Run() override;
    Ongoing GoesOn() const override;
};

class ActionCameraShake final : public Action {
public:
    ACTION(ActionCameraShake, Camera, "Shake",
           "Causes the camera to shake, giving an earthquake screen effect. The method of shaking, i.e. moving or "
           "rotating, depends on the type of camera the Main Camera is linked to.")
    INPUT(int, shakeIntensity, shakeIntensityParameterID);  // 67 moves it by up to half a unit, a 2D one by a unit
    INPUT(float, duration, durationParameterID, 1);         // seconds
    FIELD(Engine::Curve, intensityCurve, {0, 1, -1, -1}, {1, 0, -1, -1});
    FIELD(CameraShakeEffect, cameraShakeEffect, CameraShakeEffect::Translate);
    FACTORY(CreateNew, shakeIntensity, duration, willWait)

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;
    Ongoing GoesOn() const override;

private:
    void DoShake(MainCamera& mainCamera, float intensity, float seconds) const;
};

class ActionCameraSplit final : public Action {
public:
    ACTION(
        ActionCameraSplit, Camera, "Split-screen",
        "Displays two cameras on the screen at once, arranged either horizontally or vertically. Which camera is "
        "the 'main' (i.e. which one responds to mouse clicks) can also be set.")
    OBJECT(_Camera, cam1, constantID1, parameterID1, runtimeCam1);
    OBJECT(_Camera, cam2, constantID2, parameterID2, runtimeCam2);
    FIELD(float, splitAmount1, 0.49f);  // cam1's part of the screen, 0 to 1
    FIELD(float, splitAmount2, 0.49f);
    FIELD(Engine::Rect, overlayRect, 0.5f, 0.5f, 0.5f, 0.5f);  // fractions of the screen; x and y are the centre
    FIELD(bool, turnOff);
    FIELD(CameraSplitOrientation, orientation, CameraSplitOrientation::Horizontal);
    FIELD(bool, mainIsTopLeft);  // cam1, which is at the top or left, is the main camera; otherwise cam2 is

    static std::shared_ptr<ActionCameraSplit> CreateNew_Overlay(_Camera* underlayCamera, _Camera* overlayCamera,
                                                                Engine::Rect overlayRect);
    static std::shared_ptr<ActionCameraSplit> CreateNew_AboveAndBelow(_Camera* topCamera, _Camera* bottomCamera,
                                                                      bool topIsActive, float topSpace = 0.49f,
                                                                      float bottomSpace = 0.49f);
    static std::shared_ptr<ActionCameraSplit> CreateNew_SideBySide(_Camera* leftCamera, _Camera* rightCamera,
                                                                   bool leftIsActive, float leftSpace = 0.49f,
                                                                   float rightSpace = 0.49f);

    float Run() override;
};

ENUMERATION(NewTPCamMethod, SetLookAtOverride, ClearLookAtOverride, MoveToRotation, SnapToMainCamera)

class ActionCameraTP final : public Action {
public:
    ACTION(ActionCameraTP, Camera, "Rotate third-person", "Manipulates the new third-person camera")
    OBJECT(GameCameraThirdPerson, thirdPersonCamera, thirdPersonCameraConstantID, thirdPersonCameraParameterID,
           runtimeCamera);
    FIELD(NewTPCamMethod, method, NewTPCamMethod::MoveToRotation);  // the list can only wait for this one
    OBJECT(Engine::Transform, lookAtOverride, lookAtOverrideConstantID, lookAtOverrideParameterID, runtimeLookAt);
    FIELD(float, newSpinAngle);  // degrees
    FIELD(float, newPitchAngle);
    FIELD(int, newRotationParameterID, -1);                   // supplies both angles, as x and y
    INPUT(float, transitionTime, transitionTimeParameterID);  // seconds; for a rotation a speed: 2 takes one second
    FIELD(bool, isRelativeToTarget);  // counts the spin angle from where the camera's target faces

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;

private:
    Engine::Vector3 newRotation{0};
};

class ActionFade final : public Action {
public:
    ACTION(ActionFade, Camera, "Fade",
           "Fades the camera in or out. The fade speed can be adjusted, as can the overlay texture – this is black "
           "by default.")
    FIELD(FadeType, fadeType, FadeType::fadeIn);
    FIELD(bool, isInstant);
    INPUT(float, fadeSpeed, fadeSpeedParameterID, 0.5f);  // seconds
    FIELD(bool, setTexture);                              // when fading out: use tempTexture instead of black
    INPUT(Engine::Ref<Engine::Texture>, tempTexture, tempTextureParameterID);
    FIELD(bool, forceCompleteTransition, true);  // otherwise starts from the current opacity
    FIELD(CameraFadePauseBehaviour, cameraFadePauseBehaviour, CameraFadePauseBehaviour::Cancel);
    FIELD(Engine::Curve, fadeCurve, {0, 0, 1, 1}, {1, 1, 1, 1});
    static std::shared_ptr<ActionFade> CreateNew(FadeType fadeType, float transitionTime = 1,
                                                 bool waitUntilFinish = true);

    float Run() override;
    bool ChangesScene() const override { return true; }
    Ongoing GoesOn() const override;
};

class ActionSpriteFade final : public Action {
public:
    ACTION(ActionSpriteFade, Object, "Fade sprite", "Fades a sprite in or out.")
    OBJECT(SpriteFader, spriteFader, constantID, parameterID, runtimeSpriteFader);
    FIELD(FadeType, fadeType, FadeType::fadeIn);
    FIELD(float, fadeSpeed);  // seconds
    FACTORY(CreateNew, spriteFader, fadeType, fadeSpeed, willWait)

    float Run() override;
    bool ChangesScene() const override { return true; }
    Ongoing GoesOn() const override;
};

}
