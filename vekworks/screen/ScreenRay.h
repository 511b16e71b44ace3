#pragma once
#include "engine/bodies/Bodies.h"

/// Finds 3D colliders at a point of the screen (from the lower left), up to `length` from the main camera. Finds nothing
/// if the scene has none.
namespace Vek::ScreenRay {

Engine::Bodies::Hit nearest(Engine::Vector2 screenPosition, float length, uint32_t layers,
                            Engine::Bodies::Triggers triggers = Engine::Bodies::Triggers::Hit);
std::vector<Engine::Bodies::Hit> all(Engine::Vector2 screenPosition, float length, uint32_t layers,
                                     Engine::Bodies::Triggers triggers = Engine::Bodies::Triggers::Hit);

}
