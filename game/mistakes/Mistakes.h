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

// The way through this folder begins in Mistakes.cpp, which hands each part of a scene to those who know about it:
//
//     MistakesInRooms, -Pictures, UnplacedThings, WaysBack
//                                             what players can't see, touch or get to
//     MistakesInMemory                        what a room forgets
//     MistakesInLists, -Actions               lists as they are written: each action by itself, and whether a way leads there
//     MistakesInOrder, Circles                lists as they run: what they leave behind, and those that never end
//     MistakesInForms, -Conversations, -Sentences
//                                             questions that nobody can answer, and answers that are never seen
//     MistakesInNames, SpeakersInFiles        references to what doesn't exist, and lists that nothing starts
//     MistakesInItems, -Hints, -Posts         what players find, and where it is shown
//     MistakesInMenus                         menus that aren't shown or have no way out, and controls that do nothing
//     TextBoxes, OwnTexts                     texts that don't fit, or have no translation
//
// None of them follows a list by itself. Lists is how a list runs with the values that it is handed, and Runs says what an
// action runs and what comes after it. On these stand two more: Course, all actions that a list can lead to, and Walk, all
// ways through it, with what each has left behind.
//
// MistakesInStory tells whether the whole case can be played to its end. For that, StoryOfScene, -Lists, -Actions, -Doors and
// -Case turn it into one Story: moments, and what players need to get from one to the next. MistakesInLocks adds the numbers
// that they can know, MistakesInQuests what they have to find, and HowOften how far they can count. Playthrough plays the
// story as players can, SettledChecks finds what is asked too late, DeadEnds where it leads nowhere any more, and LostPlayers
// tells of that.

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
