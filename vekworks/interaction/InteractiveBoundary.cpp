#include "vekworks/interaction/InteractiveBoundary.h"

#include <algorithm>

#include "engine/shapes/Body.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

namespace {

/// The active player's object, if it is that which touches.
Engine::SceneObject* playerOf(const Engine::TouchShape& shape) {
    Player* player = KickStarter::player();
    return player && shape.object().getAbove<Player>() == player ? &player->object() : nullptr;
}

}

bool InteractiveBoundary::PlayerIsPresent() const {
    if (forcePresence) return true;
    const Player* player = KickStarter::player();
    return player && std::ranges::count(playersPresent, &player->object(), &Engine::Ref<Engine::SceneObject>::get);
}

void InteractiveBoundary::onEnter(Engine::TouchShape& other) {
    Engine::SceneObject* player = playerOf(other);
    if (player && !std::ranges::count(playersPresent, player, &Engine::Ref<Engine::SceneObject>::get))
        playersPresent.emplace_back(player);
}

void InteractiveBoundary::onExit(Engine::TouchShape& other) {
    if (const Engine::SceneObject* player = playerOf(other))
        std::erase_if(playersPresent, [&](const auto& present) { return !present || present == player; });
}

}
