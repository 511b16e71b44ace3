#include "vekworks/core/ConstantID.h"

#include "engine/core/ClassOf.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/MultiSceneChecker.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/SubScene.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerCore(Engine::Classes& classes) {
    classes.add<ConstantID>();
    classes.add<EventManager>();
    classes.add<KickStarter>();
    classes.add<MultiSceneChecker>();
    classes.add<StateHandler>();
    classes.add<SubScene>();
    classes.add<LoadingScreen>();
}

}
