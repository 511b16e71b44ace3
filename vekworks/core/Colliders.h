#pragma once
#include "engine/scene/Component.h"

/// Functions for an object's colliders, both 2D and 3D.
namespace Vek::Colliders {

bool exist(const Engine::Component& beside);
bool areOn(const Engine::Component& beside);  // at least one
void turn(const Engine::Component& beside, bool on);

/// The object that a touched collider belongs to: its body's if it has one, otherwise its own. Null for a trigger,
/// which isn't a solid part of the object.
Engine::SceneObject* thingOf(Engine::SceneObject& touched);

}
