#pragma once
#include <functional>

#include "engine/scene/SceneObject.h"
#include "vekworks/actionlist/ActionList.h"

/// A list with one action of this class, adjusted by `set`.
template <class Action>
Vek::Cutscene& listWith(const std::function<void(Action&)>& set = {}) {
    const auto action = std::make_shared<Action>();
    if (set) set(*action);
    auto& list = Engine::SceneObject::make("List").add<Vek::Cutscene>();
    list.actions = {action};
    return list;
}
/// The same, already running.
template <class Action>
Vek::Cutscene& runAction(const std::function<void(Action&)>& set = {}) {
    Vek::Cutscene& list = listWith(set);
    list.Interact();
    return list;
}
