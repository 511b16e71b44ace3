#pragma once
#include <string>

#include "engine/core/Class.h"

namespace Engine {
class SceneObject;
}

/// Nothing is in it if it can't be read; that is told already.
Engine::Json ReadFileOf(const std::string& scene);
/// What the scene's file says of the object; null if that is in a template.
const Engine::Json* EntryOf(const Engine::SceneObject& object, const Engine::Json& file);
