/*
 * Tells whether the player is in the area, either because that is forced or from the colliders
 * that are noted as inside.
 */
#include "vekworks/interaction/InteractiveBoundary.h"

#include <algorithm>

#include "vekworks/character/Player.h"
#include "vekworks/core/Colliders.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

bool InteractiveBoundary::PlayerIsPresent() const {
    if (forcePresence) return true;
    const Player* player = KickStarter::player();
    return player && std::ranges::any_of(Inside(), [&](const Engine::Ref<Engine::Component>& collider) {
               // An empty reference doesn't count, nor does a collider that belongs to somebody
               // else.
               if (!collider || collider->object().getAbove<Player>() != player) return false;
               Engine::SceneObject& part = collider->object();
               return &part == &player->object() || Colliders::thingOf(part);  // else it is the hotspot detector
           });
}

}
