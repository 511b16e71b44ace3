#pragma once
#include "game/mistakes/Components.h"
#include "game/mistakes/Lists.h"

/// Whether only the glasses show it.
bool IsBeyond(Engine::SceneObject& object);
/// Finds what the player can't see, touch or get to. `components` are all those of the scene.
void TellMistakesOfRoom(const Components& components, const ListFiles& lists, bool isWholeCase);
