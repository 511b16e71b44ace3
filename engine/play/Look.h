#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

class SceneObject;
class Selectable;

/// What a play sees of the game.
namespace Look {

/// Where a finger would touch the object; none when it is not on the screen.
std::optional<Vector2> placeOnScreen(const SceneObject& object);
std::optional<Vector2> placeOnScreen(Vector3 place, int layer = 0);  // in the scene
/// What can be read now.
std::vector<std::string> texts();
/// Nothing lies over the control, and it answers.
bool isWithinReach(const Selectable& control);
/// The texts that can be seen now and leave their box or the screen.
std::vector<std::string> unreadable();
/// The last picture as a PNG file.
bool save(const std::string& file);
/// The share of the last picture's pixels that clearly differ from those of a PNG file; 1 for another size. Throws
/// std::runtime_error for a file that cannot be read.
float differenceFrom(const std::string& file);
constexpr float negligible = 0.0005f;  // less than a wrong letter

}

}
