#include "game/player/PlayerMoveRestriction.h"

#include <algorithm>

#include "game/player/PlayerOf.h"
#include "game/player/RoomLimits.h"
#include "vekworks/character/Paths.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/StateHandler.h"

using Engine::Vector3;
using Vek::EventManager;
using Vek::KickStarter;

void PlayerMoveRestriction::onStart() {
    EventManager::OnCharacterSetPath.add(this, &PlayerMoveRestriction::OnCharacterSetPath);
    EventManager::OnAfterChangeScene.add(this, &PlayerMoveRestriction::OnAfterChangeScene);
    EventManager::OnStartScene.add(this, &PlayerMoveRestriction::SceneWidth);
    SceneWidth();
}

void PlayerMoveRestriction::SceneWidth() {
    horizontalLimits = RoomLimits::ForPlayer();
}

void PlayerMoveRestriction::RestrictPos() {
    const Vector3 place = transform().position(), restricted = Restricted(place);
    if (restricted.x != place.x) transform().setPosition(restricted);
}

Vector3 PlayerMoveRestriction::Restricted(Vector3 place) const {
    place.x = std::clamp(place.x, horizontalLimits.x, std::max(horizontalLimits.x, horizontalLimits.y));
    return place;
}

/// She goes no farther than she can get, else she would walk on the spot there.
void PlayerMoveRestriction::OnCharacterSetPath(Vek::Char* character, Vek::Paths* path) {
    if (!IsHeld() || character != get<Vek::Player>() || !character->IsPathfinding()) return;
    const auto isBeyond = [this](Vector3 point) { return point.x != Restricted(point).x; };
    if (path->nodes.size() < 2 || std::none_of(path->nodes.begin() + 1, path->nodes.end(), isBeyond)) return;
    std::vector<Vector3> points;
    for (size_t i = 1; i < path->nodes.size(); ++i) points.push_back(Restricted(path->nodes[i]));
    character->MoveAlongPoints(points, character->isRunning);
}

/// While a list leads her, or somebody else is played, she may go anywhere.
bool PlayerMoveRestriction::IsHeld() const {
    return PlayerOf(*this) && KickStarter::stateHandler().IsInGameplay();
}

void PlayerMoveRestriction::onAfterFrame() {
    SceneWidth();
    if (IsHeld()) RestrictPos();
}
