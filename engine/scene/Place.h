#pragma once
#include <string>

namespace Engine {

class SceneObject;

/// Where an author finds it: "content/scenes/Street.json: Lamp/Bulb".
std::string placeOf(const SceneObject& object);

}
