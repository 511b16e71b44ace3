#pragma once
#include "game/mistakes/story/Story.h"

namespace Engine {
class Object;
}
namespace Vek {
class Action;
}

// What actions ask of variables, items, quests and players, and what they make of them. What isn't understood may have any
// value afterwards.

constexpr int firstVariableOfAuthors = 201;  // the game's own code uses those before it

void ReadValues(Story& story, const Vek::Action& action, Story::Moment at);
/// What this ending of a check needs; nothing if that isn't understood, or if the number is below 0.
std::optional<Need> NeedOf(Story& story, const Vek::Action& action, int ending);
/// In the fields of an action or component.
std::vector<Thing> VariablesNamedBy(const Engine::Object& object);
/// Those that only lists give a value.
std::vector<Thing> VariablesShownBy(const std::string& text);
/// The items that have to be found for it.
std::vector<Thing> CountedFor(int quest);
/// Somebody looks for all that counts for this quest.
void AskForFinds(Story& story, int quest, const std::string& place, bool isNeeded = true);
