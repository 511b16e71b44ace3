#include "vekworks/interaction/InteractiveBoundary.h"

#include <algorithm>

#include "vekworks/character/Player.h"
#include "vekworks/core/Colliders.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

namespace {

/// The player that this object belongs to, but not if the object is only the player's hotspot detector.
Player* playerOf(Engine::SceneObject& other) {
    Player* player = other.getAbove<Player>();
    return player && (&other == &player->object() || Colliders::thingOf(other)) ? player : nullptr;
}

}

bool InteractiveBoundary::PlayerIsPresent() const {
    if (forcePresence) return true;
    const Player* player = KickStarter::player();
    return player && std::ranges::count(playersPresent, &player->object(), &Engine::Ref<Engine::SceneObject>::get);
}

void InteractiveBoundary::OnEnter(Engine::SceneObject& other) {
    Player* player = playerOf(other);
    if (!player || player != KickStarter::player()) return;
    if (!std::ranges::count(playersPresent, &player->object(), &Engine::Ref<Engine::SceneObject>::get))
        playersPresent.emplace_back(&player->object());
}

void InteractiveBoundary::OnExit(Engine::SceneObject& other) {
    if (const Player* player = playerOf(other))
        std::erase_if(playersPresent,
                      [&](const auto& present) { return !present || present == &player->object(); });
}

}
