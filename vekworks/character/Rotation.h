#pragma once
#include "engine/scene/SceneObject.h"

namespace Vek {

// A flat figure knows itself where it looks: its object always lies towards the viewer, or nobody could tap it.

/// Above its parent's unless in the world.
Engine::Quaternion RotationOf(const Engine::SceneObject& object, bool inWorldSpace = true);
/// At once, and for good: a figure would otherwise turn back by itself.
void SetRotation(Engine::SceneObject& object, Engine::Quaternion rotation, bool inWorldSpace = true);

}
