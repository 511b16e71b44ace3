#pragma once
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "vekworks/actionlist/ActionList.h"

namespace Vek {
class ActionListAsset;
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

    /// The same with its parameters, as authors have written it.
    List AsWritten() const;

    explicit operator bool() const { return source; }
    const Engine::Object* Source() const { return source; }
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
    /// Whatever values it is handed. That of a file stays the same when it is loaded again.
    std::string Id() const;
    std::string Key() const { return Id() + values; }
    bool operator<(const List& other) const {
        return std::tie(source, values) < std::tie(other.source, other.values);
    }
    bool operator==(const List& other) const { return source == other.source && values == other.values; }

private:
    const Engine::Object* source = nullptr;  // the component or the file
    std::string values;                      // that it has been handed
    std::shared_ptr<const Actions> filled;   // null if it takes no values
};

/// The values with which a scene's list runs by itself; those that it hands over if it runs a file.
std::vector<Vek::ActionParameter> GivenBy(const Vek::ActionList& list);
