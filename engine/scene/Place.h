#pragma once
#include <string>

namespace Engine {

class SceneObject;

/// Tells authors where an object is: "content/scenes/Street.json: Lamp/Bulb".
std::string placeOf(const SceneObject& object);

}
