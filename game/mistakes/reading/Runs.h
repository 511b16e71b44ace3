#pragma once
#include <set>

#include "game/mistakes/reading/Lists.h"

namespace Vek {
class ActionRunActionList;
class ButtonDialog;
}

/// What an action runs.
struct Runs {
    struct Run {
        List list;
        int ending = -1;  // the one that runs it; -1 if the action itself does
        int first = 0;    // the action that it begins with
    };
    std::vector<Run> lists;
    const Vek::Conversation* talk = nullptr;  // whose answers run lists
    bool isKnown = true;                      // otherwise it may run any other list, too

    /// The one that this ending runs; null if there is none.
    const Run* Behind(int ending) const;
};
Runs RunBy(const Vek::Action& action);
/// Whether animations may call this operation: they call those of the object that they move.
bool MayBeCalled(const Engine::Component& component, std::string_view operation);
/// The parameters of the list that it runs, with the values that they have then; those without one aren't known.
std::vector<Vek::ActionParameter> GivenBy(const Vek::ActionRunActionList& run);
/// What an answer runs, if anything.
List ListOf(const Vek::ButtonDialog& answer, const Vek::Conversation& talk);
/// The talk that goes on behind that, if it doesn't end it; null if none does.
const Vek::Conversation* TalkAfter(const Vek::ButtonDialog& answer, const Vek::Conversation& talk);

/// Those that none of the others runs, in the same order.
std::vector<List> BegunAlone(const std::vector<Vek::ActionList*>& lists);

/// The actions of other lists at which these actions begin them, in place of the first.
std::set<const Vek::Action*> JumpedTo(const Actions& actions);

/// An action that can follow another one directly.
struct NextAction {
    static constexpr int none = -1;  // the list is over, or another one runs in its place
    int index;
    int ending = -1;  // the one that leads there; -1 if any may
};
std::vector<NextAction> ActionsAfter(const List& list, int i);
/// For each action whether a way leads there from where the list can begin.
std::vector<bool> AreReached(const List& list, std::vector<int> begins = {0});
/// The field that would let the list go on after the action; null if it goes on without.
const char* NeededToGoOn(const Vek::Action& action);

/// Whether the scene is over after it.
bool LeavesScene(const Vek::Action& action);
