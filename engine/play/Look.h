#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

class SceneObject;
class Selectable;

/// What a play can see of the game.
namespace Look {

/// Where a finger would touch the object; nullopt if it is not on the screen.
std::optional<Vector2> placeOnScreen(const SceneObject& object);
std::optional<Vector2> placeOnScreen(Vector3 place, int layer = 0);  // a place in the scene
/// All texts that can be read now.
std::vector<std::string> texts();
/// The control reacts, and nothing covers it.
bool isWithinReach(const Selectable& control);
/// The visible texts that overflow their box or the screen.
std::vector<std::string> unreadable();
/// Saves the last frame as a PNG file.
bool save(const std::string& file);
/// The fraction of pixels in the last frame that clearly differ from those of a PNG file; 1 if the size differs.
/// Throws std::runtime_error if the file can't be read.
float differenceFrom(const std::string& file);
constexpr float negligible = 0.0005f;  // less than one wrong letter

}

}
