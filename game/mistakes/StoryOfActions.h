#pragma once
#include "game/mistakes/Story.h"

namespace Engine {
class Object;
class SceneObject;
}
namespace Vek {
class Action;
class Hotspot;
}

/// What single actions ask, tell and change. What isn't understood may have any value afterwards.
namespace StoryOfActions {

constexpr int firstOfAuthors = 201;  // the game's own code uses the variables before it
/// What this ending of a check needs; nothing if that isn't understood, or if the number is below 0.
std::optional<Need> NeedOf(Story& story, const Vek::Action& action, int ending);
/// The story's moment has the action's place as its name.
void Read(Story& story, const Vek::Action& action, Story::Moment at);
/// In the fields of an action or component.
std::vector<Thing> VariablesNamedBy(const Engine::Object& object);
/// Somebody looks for all that counts for this quest.
void AskForFinds(Story& story, int quest, const std::string& place);
/// The template whose copy it adds to the scene; null if it adds none.
const Engine::SceneObject* AddedBy(const Vek::Action& action);
/// Whether players can touch it afterwards.
void ReadHotspot(Story& story, const Vek::Action& action, Story::Moment at, const Vek::Hotspot& hotspot,
                 Thing choice);

}
