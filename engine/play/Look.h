#pragma once
#include <optional>
#include <string>

#include "engine/core/Math.h"

namespace Engine {

class SceneObject;

/// What a play sees of the game.
namespace Look {

/// Where a finger would touch the object; none when it is not on the screen.
std::optional<Vector2> placeOnScreen(const SceneObject& object);
/// The last picture as a PNG file.
bool save(const std::string& file);

}

}
