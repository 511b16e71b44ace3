#pragma once
#include <string>
#include <string_view>

namespace Engine {

class SceneObject;

/// Tells authors where an object is: "content/scenes/Street.json: Lamp/Bulb".
std::string placeOf(const SceneObject& object);
/// Whether one of its components has this text. Authors sometimes write what players read, such as "The porter", in place
/// of an object's name.
bool says(const SceneObject& object, std::string_view text);

}
