#pragma once
#include "engine/core/Math.h"

namespace Vek {
class Player;
}

/// What walking by taps and by keys has in common.
namespace Walking {

bool IsFree();  // the settings leave the movement to PointClickHorizontal2D
/// The player can act, and is in a room.
bool IsAllowed();
/// As the player has chosen, unless the scene lets her only walk.
bool MayRun();
/// This place, or the next one within the limits beside whoever stands there.
Engine::Vector3 PlaceBeside(const Vek::Player& player, Engine::Vector3 place, Engine::Vector2 limits);
constexpr float step = 0.1f;  // of looking for room beside somebody

}
