#pragma once
#include <functional>

#include "engine/scene/SceneObject.h"
#include "vekworks/actionlist/ActionList.h"

/// A list with one action of that class, as `set` changes it.
template <class Action>
Vek::Cutscene& listWith(const std::function<void(Action&)>& set = {}) {
    const auto action = std::make_shared<Action>();
    if (set) set(*action);
    auto& list = Engine::SceneObject::make("List").add<Vek::Cutscene>();
    list.actions = {action};
    return list;
}
/// The same, and it has begun.
template <class Action>
Vek::Cutscene& runAction(const std::function<void(Action&)>& set = {}) {
    Vek::Cutscene& list = listWith(set);
    list.Interact();
    return list;
}
