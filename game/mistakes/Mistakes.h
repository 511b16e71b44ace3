#pragma once
#include <string>

namespace Engine {
class Component;
}

/// Warns authors of mistakes that can be found without playing: missing or duplicate ids, locks that nobody can open,
/// texts too long for their boxes. Each is reported once, with its place.
///
/// From now on, every scene that opens is read if somebody reads the log. The play step `mistakes` opens all scenes one
/// after the other and reports the mistakes of the whole case, in all languages.
void WatchForMistakes();

// CaseReader calls all checks, once for each scene that opens; a new one is a function that reads the OpenScene and tells of
// what it finds. The folders, from the ground up:
//
//     reading   what authors have written: the scene, its things and conversations, and how lists run
//     texts     texts that don't fit, or have no translation
//     lists     actions and lists that can't do what they should, and what they leave behind
//     talks     questions that nobody can answer, and answers that are never seen
//     rooms     what players can't see, touch or get to, and what a room forgets
//     items     what players find, and where it is shown
//     story     whether the whole case can be played to its end
//
// What an action does is said in one place each: in reading/Runs which lists it runs and what comes after it, in
// reading/Course which objects it may change, and in story/StoryOfActions all that the story has to know.

namespace Mistake {

void Tell(const std::string& place, const std::string& mistake);
/// The place is that of its object.
void Tell(const Engine::Component& component, const std::string& mistake);
/// Uses the same words as the warning that appears during play, "There is no item 22", so that nobody gets both.
void TellMissing(const std::string& place, const std::string& missing);
/// For what an author hasn't named. While the open scene names something that isn't there, that may be it, and is told
/// already.
void TellOfLack(const std::string& place, const std::string& mistake);

}
