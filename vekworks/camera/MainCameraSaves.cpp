/*
 * Stores the main camera's state in a save record and restores it. SaveData writes the last
 * gameplay cameras, the shake, the attached camera with its place, and the split view. LoadData
 * first ends the present split view and shake, then brings back the saved shake, the camera and
 * finally the split view, which builds on the attached camera.
 */
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/records/PlayerData.h"

namespace Vek {

using Engine::Vector3;

PlayerData& MainCamera::SaveData(PlayerData& record) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const auto idOf = [&](_Camera* camera) {
        const bool isBody =
            settings.movementMethod == MovementMethod::FirstPerson && dynamic_cast<FirstPersonCamera*>(camera);
        return Serializer::GetConstantID(&camera->object(), !isBody);
    };
    if (lastNavCamera) record.lastNavCamera = idOf(lastNavCamera);
    if (lastNavCamera2) record.lastNavCamera2 = idOf(lastNavCamera2);

    if (!IsShaking()) StopShaking();
    record.shakeIntensity = shakeIntensity;
    // Zero unless a shake is running; LoadData starts one only if both the intensity and the
    // duration are above 0.
    record.shakeDuration = IsShaking() ? shake.Duration() : 0;
    record.shakeEffect = IsShaking() ? int(shake.Effect()) : 0;

    // The attached camera's place is preferred to the main camera's own, so a save in the middle
    // of a transition or a shake holds the goal and not the blended view.
    const Engine::Transform* view = &transform();
    if (attachedCamera) {
        record.gameCamera = idOf(attachedCamera);
        const Engine::SceneObject& attached = attachedCamera->object();
        if (&attached.scene() != &object().scene() && !SceneObjectExtensions::IsPersistent(&attached))
            VekDebug::LogWarning(
                "Cannot save the active camera '" + attached.name() + "' as it is not in the active scene.",
                attachedCamera);
        view = &attachedCamera->transform();
    }
    const Vector3 position = view->position(), euler = view->euler();
    record.mainCameraLocX = position.x;
    record.mainCameraLocY = position.y;
    record.mainCameraLocZ = position.z;
    record.mainCameraRotX = euler.x;
    record.mainCameraRotY = euler.y;
    record.mainCameraRotZ = euler.z;

    record.isSplitScreen = split.IsOn();
    // The remaining fields keep their old values here. LoadData reads them only if isSplitScreen
    // is set.
    if (!split.IsOn()) return record;
    const bool isBox = split.IsBox();
    // Stays empty for a divided screen, which is how LoadData tells the two kinds apart.
    const Engine::Rect box = isBox ? split.Box() : Engine::Rect();
    record.splitIsVertical = split.Orientation() == CameraSplitOrientation::Vertical;
    record.isTopLeftSplit = !isBox && split.IsMainTopLeft();
    record.splitAmountMain = isBox ? depthBeforeBox : split.MainAmount();  // a box has no amounts
    record.splitAmountOther = isBox ? 0 : split.OtherAmount();
    record.overlayRectX = box.x;
    record.overlayRectY = box.y;
    record.overlayRectWidth = box.width;
    record.overlayRectHeight = box.height;
    record.splitCameraID = split.Other() ? Serializer::GetConstantID(&split.Other()->object(), false) : 0;
    return record;
}

void MainCamera::LoadData(const PlayerData& record, bool snapCamera) {
    const SettingsManager& settings = KickStarter::settingsManager();
    // Remembered before RemoveSplitScreen, which switches the camera when it ends a box.
    _Camera* headingFor = IsInTransition() ? attachedCamera.get() : nullptr;
    RemoveSplitScreen();
    StopShaking();
    if (record.shakeIntensity > 0 && record.shakeDuration > 0)
        Shake(record.shakeIntensity, record.shakeDuration, CameraShakeEffect(record.shakeEffect));

    auto* camera = ConstantID::GetComponent<_Camera>(record.gameCamera);
    // A transition that is already heading for the saved camera may run on, but not with
    // snapCamera or while a game is being loaded. The steps below that would cut it short are then
    // skipped.
    const bool goesOn =
        camera && camera == headingFor && !snapCamera && KickStarter::saveSystem().loadingGame() == LoadingGame::No;
    if (camera && !goesOn) {
        // Without snapCamera, a camera that is already attached isn't moved, but a different one
        // still jumps to its target.
        const bool snaps = snapCamera || camera != attachedCamera;
        if (snaps) camera->MoveCameraInstant();
        SetGameCamera(camera, 0, MoveMethod::Linear, {}, false, snaps);
    } else if (!camera && settings.IsInFirstPerson()) {
        SetFirstPerson();
    }
    // Set after the switch, so that the saved cameras replace whatever it has recorded.
    lastNavCamera = ConstantID::GetComponent<_Camera>(record.lastNavCamera);
    lastNavCamera2 = ConstantID::GetComponent<_Camera>(record.lastNavCamera2);

    if (!goesOn) ResetMoving();
    if (settings.playerSwitching == PlayerSwitching::DoNotAllow) {
        transform().setPosition({record.mainCameraLocX, record.mainCameraLocY, record.mainCameraLocZ});
        transform().setEuler({record.mainCameraRotX, record.mainCameraRotY, record.mainCameraRotZ});
        ResetProjection();
    }
    if (!goesOn) SnapToAttached();

    // If the other camera is missing, half of the screen would stay black.
    auto* other = record.isSplitScreen ? ConstantID::GetComponent<_Camera>(record.splitCameraID) : nullptr;
    if (!other) return;
    const Engine::Rect box{record.overlayRectX, record.overlayRectY, record.overlayRectWidth,
                           record.overlayRectHeight};
    // The saved position is already the lower left corner, hence false: centring would shift a box
    // 0.4 wide by 0.2 to the left.
    if (box != Engine::Rect()) return SetBoxOverlay(other, attachedCamera, box, false);
    // The old split view has ended and the main view's camera is attached by now, so this skips
    // SetSplitScreen, which would switch the camera again.
    split.Divide(other,
                 record.splitIsVertical ? CameraSplitOrientation::Vertical : CameraSplitOrientation::Horizontal,
                 record.isTopLeftSplit);
    StartSplitScreen(record.splitAmountMain, record.splitAmountOther);
}

}
