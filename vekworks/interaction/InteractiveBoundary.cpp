#include "vekworks/interaction/InteractiveBoundary.h"

#include <algorithm>

#include "vekworks/character/Player.h"
#include "vekworks/core/Colliders.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

namespace {

/// The active player's object, if it is that which touches, and not only what finds hotspots around it.
Engine::SceneObject* playerOf(Engine::SceneObject& other) {
    Player* player = KickStarter::player();
    if (!player || other.getAbove<Player>() != player) return nullptr;
    return &other == &player->object() || Colliders::thingOf(other) ? &player->object() : nullptr;
}

}

bool InteractiveBoundary::PlayerIsPresent() const {
    if (forcePresence) return true;
    const Player* player = KickStarter::player();
    return player && std::ranges::count(playersPresent, &player->object(), &Engine::Ref<Engine::SceneObject>::get);
}

void InteractiveBoundary::OnEnter(Engine::SceneObject& other) {
    Engine::SceneObject* player = playerOf(other);
    if (player && !std::ranges::count(playersPresent, player, &Engine::Ref<Engine::SceneObject>::get))
        playersPresent.emplace_back(player);
}

void InteractiveBoundary::OnExit(Engine::SceneObject& other) {
    if (const Engine::SceneObject* player = playerOf(other))
        std::erase_if(playersPresent, [&](const auto& present) { return !present || present == player; });
}

}
