#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/character/Char.h"

// Actions on the camera rig of a room: the object "_Cameras/_GameCameras/NavCam 1".
namespace Vek {

class CameraRig;

class FollowCameraAction : public Action {
public:
    FIELD(int, parameterID, -1);

    float Run() final;
    bool ChangesScene() const override { return true; }

protected:
    virtual void Change(CameraRig& rig) = 0;
};

class ActionFollowCameraAddTarget final : public FollowCameraAction {
public:
    ACTION(ActionFollowCameraAddTarget, Custom, "Follow camera AddTarget",
           "Makes the camera follow the \"CameraTarget\" of a character, in addition to its present targets.")
    OBJECT(Char, charToCamera, charToCameraID, charToCameraParameterID, runtimeCharToCamera);
    OR_PLAYER(runtimeCharToCamera, isPlayer, playerID, parameterID);

private:
    void Change(CameraRig& rig) override;
};

class ActionFollowCameraClearTarget final : public FollowCameraAction {
public:
    ACTION(ActionFollowCameraClearTarget, Custom, "Follow camera Clear Target",
           "Stops the camera from following anyone.")

private:
    void Change(CameraRig& rig) override;
};

class ActionFollowCameraSetSmoothness final : public FollowCameraAction {
public:
    ACTION(ActionFollowCameraSetSmoothness, Custom, "Follow camera Set Smoothness",
           "Sets how far the camera lags behind its targets.")
    FIELD(float, smoothness);  // seconds

private:
    void Change(CameraRig& rig) override;
};

class ActionFollowCameraShake final : public FollowCameraAction {
public:
    ACTION(ActionFollowCameraShake, Custom, "Follow camera Shake",
           "Shakes the camera with the first of its presets.")

    bool ChangesScene() const override { return false; }

private:
    void Change(CameraRig& rig) override;
};

}
