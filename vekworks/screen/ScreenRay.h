#pragma once
#include "engine/bodies/Bodies.h"

/// Finds the nearest 3D collider at a point of the screen. Finds nothing if the scene has no main camera.
namespace Vek::ScreenRay {

Engine::Bodies::Hit nearest(Engine::Vector2 screenPosition, float length, uint32_t layers,
                            Engine::Bodies::Triggers triggers = Engine::Bodies::Triggers::Hit);
std::vector<Engine::Bodies::Hit> all(Engine::Vector2 screenPosition, float length, uint32_t layers,
                                     Engine::Bodies::Triggers triggers = Engine::Bodies::Triggers::Hit);

}
