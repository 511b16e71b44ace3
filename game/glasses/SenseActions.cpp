#include "game/glasses/SenseActions.h"

#include "engine/motion/TimelinePlayer.h"
#include "engine/scene/Scenes.h"
#include "game/common/SceneObjectUtil.h"
#include "game/glasses/IntractIconManager.h"
#include "game/glasses/PlayerSense.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

namespace {

void playEffect(const char* name) {
    const Engine::SceneObject* volume = Engine::Scenes::findObject("NormalVolume");
    const Engine::SceneObject* effect =
        volume ? SceneObjectUtil::FindChildRe(name, volume->transform(), false) : nullptr;
    if (auto* player = effect ? effect->get<Engine::TimelinePlayer>() : nullptr) player->play();
}

}

void ActionSenseOff::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    step = 0;
}

float ActionSenseOff::Run() {
    IntractIconManager& icons = IntractIconManager::Instance();
    switch (step++) {
        case 0:
            IsSenseVirtualOn = icons.IsSenseVirtualOn;
            return Again(0.1f);
        case 1: {
            const Player* player = KickStarter::player();
            if (auto* sense = player ? player->get<PlayerSense>() : nullptr) sense->Sense(IsSenseVirtualOn);
            playEffect(IsSenseVirtualOn ? "ar_off" : "ar_on");
            return Again(0.5f);
        }
        case 2:
            Turn();
            return Again(0.1f);
        default:
            KickStarter::stateHandler().SetInputSystem(true);
            icons.IsSenseVirtualOn = !IsSenseVirtualOn;
            return Done();
    }
}

/// Completes a change that has begun; otherwise changes nothing.
void ActionSenseOff::Skip() {
    while (isRunning) Run();
}

/// With or without glasses, the hotspots of the normal side must work.
void ActionSenseOff::Turn() const {
    if (IsSenseVirtualOn)
        IntractIconManager::Instance().ShowSide(false);
    else
        IntractIconManager::ShowVirtualLayer(true);
}

float ActionSenseVirtual::Run() {
    IntractIconManager::ShowVirtualLayer(isVirtual);
    IntractIconManager::ShowHotspots(IntractIconManager::Instance().senseVirtualGeometry, isVirtual);
    return 0;
}

}
