#pragma once
#include "engine/scene/Component.h"

/// What can be touched of an object, flat or in space.
namespace Vek::Colliders {

bool exist(const Engine::Component& beside);
bool areOn(const Engine::Component& beside);  // at least one
void turn(const Engine::Component& beside, bool on);

/// The thing that the touched object is a part of: whatever moves it, else itself. None for a trigger, which is
/// nothing of a thing's own body but reaches around it.
Engine::SceneObject* thingOf(Engine::SceneObject& touched);

}
