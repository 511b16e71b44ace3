#pragma once
#include <vector>

#include "game/mistakes/Lists.h"

namespace Engine {
class Component;
class SceneObject;
}

/// Whether only the glasses show it.
bool IsBeyond(Engine::SceneObject& object);
/// Finds what the player can't see, touch or get to. `components` are all those of the scene.
void TellMistakesOfRoom(const std::vector<Engine::Component*>& components, const ListFiles& lists,
                        bool isWholeCase);
