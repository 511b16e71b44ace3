#pragma once
#include "game/mistakes/reading/Components.h"

namespace Engine {
class SceneObject;
}
namespace Vek {
class Action;
}

/// The template whose copy the action adds to the scene; null if it adds none.
const Engine::SceneObject* AddedBy(const Vek::Action& action);
/// With those of all that can come into the scene: what its lists add, and who is played elsewhere.
Components WithAdded(Components components);
