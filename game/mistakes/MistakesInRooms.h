#pragma once
#include <vector>

#include "game/mistakes/Course.h"

namespace Engine {
class Component;
}

/// Finds what the player can't see, touch or get to. `components` are all those of the scene.
void TellMistakesOfRoom(const std::vector<Engine::Component*>& components, const ListFiles& lists,
                        bool isWholeCase);
