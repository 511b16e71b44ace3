#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Engine {

class SceneObject;

/// What the words of a play name. All throw std::runtime_error for what isn't there.
namespace Named {

float number(const std::string& word);
/// An active one, by its name or slash path.
SceneObject& object(const std::string& path);
/// Also one that is switched off, by its path from a root.
SceneObject& anyObject(const std::string& path);
/// The label that says so.
SceneObject& label(const std::string& text);
/// A number, a text, true or false, or the address of what is referred to. `property` is CLASS.FIELD.
std::string value(const std::string& path, const std::string& property);

/// What a text of a play may be in the language that the game speaks now; plays are written in one.
inline std::function<std::vector<std::string>(const std::string& text)> wordings;
/// Whether what is seen is this text, in whichever language.
bool isText(const std::string& seen, const std::string& text);

}

}
