#pragma once
#include "engine/scene/SceneObject.h"

namespace Vek {

// Objects' rotations, with an exception for 2D characters: their object always faces the viewer so that it can be
// clicked, so their direction is stored separately.

/// Relative to the parent, unless `inWorldSpace` is set.
Engine::Quaternion rotationOf(const Engine::SceneObject& object, bool inWorldSpace = true);
/// Instant and permanent. Setting only the transform would make a character turn back.
void setRotation(Engine::SceneObject& object, Engine::Quaternion rotation, bool inWorldSpace = true);

}
