/*
 * Run() unloads unused assets and returns the pause through Again(); a call while the action is
 * running ends it.
 */
#include "game/loading/ActionUnloadUnusedAssets.h"

#include "engine/files/Assets.h"

namespace Vek {

std::shared_ptr<ActionUnloadUnusedAssets> ActionUnloadUnusedAssets::CreateNew(float waitTime) {
    auto made = std::make_shared<ActionUnloadUnusedAssets>();
    made->timeToPause = waitTime;
    return made;
}

float ActionUnloadUnusedAssets::Run() {
    if (isRunning) return Done();
    Engine::Assets::unloadUnused();
    // A pause of 0 is passed on as it is.
    return Again(timeToPause < 0 ? defaultPauseTime : timeToPause);
}

}
