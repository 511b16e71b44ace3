/*
 * Adds the scene components named here to the list of classes that the caller passes in; a new
 * component of this kind needs its own line.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/scene/MultiSceneChecker.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/SubScene.h"

namespace Vek {

void registerScene(Engine::Classes& classes) {
    classes.add<LoadingScreen>();
    classes.add<MultiSceneChecker>();
    classes.add<PlayerStart>();
    classes.add<SceneChanger>();
    classes.add<SceneSettings>();
    classes.add<SubScene>();
}

}
