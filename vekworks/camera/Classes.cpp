/*
 * Adds the camera components, and the tracks with their shots, to the class table that the caller
 * passes in.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/CameraFadeTrack.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/camera/GameCamera25D.h"
#include "vekworks/camera/GameCamera2D.h"
#include "vekworks/camera/GameCamera2DDrag.h"
#include "vekworks/camera/GameCameraAnimated.h"
#include "vekworks/camera/GameCameraThirdPerson.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/MainCameraTrack.h"

namespace Vek {

// FadingCamera can't be listed, because its CutTo is pure virtual. _Camera and
// CursorInfluenceCamera come in through the headers of other cameras, so removing an include may
// affect more than the class it is named after.
void registerCamera(Engine::Classes& classes) {
    classes.add<BackgroundCamera>();
    classes.add<CameraFadeShot>();
    classes.add<CameraFadeTrack>();
    classes.add<CameraRig>();
    classes.add<_Camera>();
    classes.add<CursorInfluenceCamera>();
    classes.add<FirstPersonCamera>();
    classes.add<GameCamera25D>();
    classes.add<GameCamera2D>();
    classes.add<GameCamera2DDrag>();
    classes.add<GameCameraAnimated>();
    classes.add<GameCameraThirdPerson>();
    classes.add<MainCamera>();
    classes.add<MainCameraShot>();
    classes.add<MainCameraTrack>();
}

}
