/*
 * Registers six camera-related action types with ActionsManager, all in one call and against the
 * same Engine::Classes object.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerCameraActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionCamera, ActionCameraCrossfade, ActionCameraShake, ActionCameraSplit,
                             ActionCameraTP, ActionFade>(classes);
}

}
