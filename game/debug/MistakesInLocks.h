#pragma once
#include <string>
#include <vector>

#include "game/debug/Story.h"

namespace Engine {
class Component;
}
namespace Vek {
class Conversation;
}

/// Finds locks whose number players can't know.
namespace MistakesInLocks {

/// Notes the locks among the components of the open scene.
void Read(const std::vector<Engine::Component*>& components);
/// Warns of numbers that nothing in the whole case mentions, and notes those that players can know from the beginning.
void Tell(Story& story);
/// Whether a lock can open by it.
bool IsNumber(const std::string& label);
/// Whether it asks for a number, rather than for one of several years.
bool IsLock(const Vek::Conversation& talk);
/// All that a text may tell of locks.
std::vector<Thing> NumbersIn(const std::string& text);

}
