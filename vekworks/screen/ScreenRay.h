#pragma once
#include "engine/bodies/Bodies.h"

/// What the main camera sees at a point of the screen, among colliders in space. A scene without any has nothing to see.
namespace Vek::ScreenRay {

Engine::Bodies::Hit nearest(Engine::Vector2 screenPosition, float length, uint32_t layers,
                            Engine::Bodies::Triggers triggers = Engine::Bodies::Triggers::Hit);
std::vector<Engine::Bodies::Hit> all(Engine::Vector2 screenPosition, float length, uint32_t layers,
                                     Engine::Bodies::Triggers triggers = Engine::Bodies::Triggers::Hit);

}
