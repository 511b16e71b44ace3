#include "game/player/Walking.h"

#include "engine/scene/Scenes.h"
#include "game/data/Variables.h"
#include "game/glasses/IntractIconManager.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/LocalVariables.h"

namespace Walking {

bool IsFree() {
    return Vek::KickStarter::settingsManager().movementMethod == Vek::MovementMethod::None;
}

bool IsAllowed() {
    const std::string& scene = Engine::Scenes::active().name();
    const Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    return scene != "Title" && scene != "MapSelector" && IntractIconManager::s_Instance() &&
           states.IsInGameplay() && states.GetInputSystem() && states.CanInteract() && states.GetMovementSystem();
}

bool MayRun() {
    const Vek::GVar* mustWalk = Vek::LocalVariables::GetVariable("IsForceWalk");
    return IsSet("IsPlayerRun", true) && !(mustWalk && mustWalk->BooleanValue());
}

Engine::Vector3 PlaceBeside(const Vek::Player& player, Engine::Vector3 place, Engine::Vector2 limits) {
    constexpr float farthest = 4;
    for (float away = step; away < farthest && !player.HasRoom(place); away += step)
        for (const float x : {place.x + away, place.x - away})
            if (x >= limits.x && x <= limits.y && player.HasRoom({x, place.y, place.z}))
                return {x, place.y, place.z};
    return place;
}

}
