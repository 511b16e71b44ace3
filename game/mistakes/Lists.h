#pragma once
#include <memory>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "vekworks/actionlist/ActionList.h"

namespace Vek {
class ActionListAsset;
class ActionRunActionList;
class ButtonDialog;
class Conversation;
}

using Actions = std::vector<std::shared_ptr<Vek::Action>>;
/// The lists that are files, as far as they are loaded.
using ListFiles = std::vector<Vek::ActionListAsset*>;

/// All actions of this class in these lists.
template <class Kind>
std::vector<const Kind*> ActionsOf(const std::vector<Vek::ActionList*>& lists) {
    std::vector<const Kind*> all;
    for (const Vek::ActionList* list : lists)
        for (const auto& action : list->GetActions())
            if (const auto* one = dynamic_cast<const Kind*>(action.get())) all.push_back(one);
    return all;
}

/// An action list as it runs. One that is handed other values is another list, for its actions are copies that have these
/// in place of its parameters. So what they say is what they do; only what nobody knows is still a parameter.
class List {
public:
    List() = default;  // none
    List(const Vek::ActionList& list);
    List(const Vek::ActionListAsset& file);
    /// The same list with these values. Parameters without one aren't known.
    List With(std::vector<Vek::ActionParameter> given) const;

    explicit operator bool() const { return source; }
    const Vek::ActionList* Own() const;        // null if it is a file
    const Vek::ActionListAsset* File() const;  // null if it belongs to the scene
    bool IsSavedAfter() const;
    const Vek::Conversation* TalkAfter() const;  // that it ends with; null if there is none
    const Actions& All() const;
    /// Null behind the last one.
    const Vek::Action* At(int i) const;
    const std::vector<Vek::ActionParameter>& Parameters() const;  // with their usual values
    std::string Place() const;
    std::string PlaceOf(int i) const;  // "…, action 2, ActionScene"
    /// Differs for other values. That of a file stays the same when it is loaded again.
    std::string Key() const;
    bool operator<(const List& other) const {
        return std::tie(source, values) < std::tie(other.source, other.values);
    }
    bool operator==(const List& other) const { return source == other.source && values == other.values; }

private:
    const Engine::Object* source = nullptr;  // the component or the file
    std::string values;                      // that it has been handed
    std::shared_ptr<const Actions> filled;   // null if it takes no values
};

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
/// The parameters of the list that it runs, with the values that they have then; those without one aren't known.
std::vector<Vek::ActionParameter> GivenBy(const Vek::ActionRunActionList& run);
/// What an answer runs, if anything.
List ListOf(const Vek::ButtonDialog& answer, const Vek::Conversation& talk);
/// The talk that goes on behind that, if it doesn't end it; null if none does.
const Vek::Conversation* TalkAfter(const Vek::ButtonDialog& answer, const Vek::Conversation& talk);

/// Those that none of the others runs.
std::set<List> BegunAlone(const std::vector<Vek::ActionList*>& lists);

/// The actions of other lists at which these actions begin them, in place of the first.
std::set<const Vek::Action*> JumpedTo(const Actions& actions);

/// An action that can follow another one directly.
struct NextAction {
    static constexpr int none = -1;  // the list is over, or another one runs in its place
    int index;
    int ending = -1;  // the one that leads there; -1 if any may
};
std::vector<NextAction> ActionsAfter(const Actions& actions, int i);
/// For each action whether a way leads there from where the list can begin.
std::vector<bool> AreReached(const Actions& actions, std::vector<int> begins = {0});
/// The field that would let the list go on after the action; null if it goes on without.
const char* NeededToGoOn(const Vek::Action& action);

/// Whether the scene is over after it.
bool LeavesScene(const Vek::Action& action);
