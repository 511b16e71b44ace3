#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

class SceneObject;

/// Finds what a play refers to by name. All of these throw std::runtime_error if it doesn't exist.
namespace Named {

float number(const std::string& word);
/// An active object, by its name or slash path, which may leave out groups in between.
SceneObject& object(const std::string& path);
/// The same for a tap: where several have this name, one that a finger can touch.
SceneObject& touchable(const std::string& path);
/// An active or inactive object, by its path from a root.
SceneObject& anyObject(const std::string& path);
/// The label with this text, within reach if there is one.
SceneObject& label(const std::string& text);
/// A field as text: a number, a text, true or false, or the address of a reference. `property` is CLASS.FIELD.
std::string value(const std::string& path, const std::string& property);

/// The thing in the room that a press at this place of the screen uses, as the game tells it; null for none.
inline std::function<const SceneObject*(Vector2 place)> thingAt;

/// Plays are written in one language. This gives a text's possible translations in the game's current language.
inline std::function<std::vector<std::string>(const std::string& text)> wordings;
/// Whether the displayed text is this one, in any language.
bool isText(const std::string& seen, const std::string& text);

}

}
