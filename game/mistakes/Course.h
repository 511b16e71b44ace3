#pragma once
#include <algorithm>
#include <set>
#include <vector>

#include "vekworks/actionlist/Action.h"

namespace Engine {
class SceneObject;
}
namespace Vek {
class ActionList;
class ActionListAsset;
class Hotspot;
}

/// The lists that are files, as far as they are loaded.
using ListFiles = std::vector<Vek::ActionListAsset*>;

/// All actions that some lists can lead to: their own and those of the lists they run.
class Course {
public:
    Course() = default;
    explicit Course(const Vek::ActionList& list) { Follow(list); }

    void Follow(const Vek::ActionList& list);
    void Follow(const Vek::ActionListAsset& list);
    void Follow(const std::vector<std::shared_ptr<Vek::Action>>& list) { Follow(&list, list, false); }

    template <class... Kinds>
    bool Has() const {
        return std::ranges::any_of(
            actions, [](const Vek::Action* action) { return (dynamic_cast<const Kinds*>(action) || ...); });
    }
    const std::vector<const Vek::Action*>& Actions() const { return actions; }
    bool IsSaved() const;
    bool EndsConversation() const;
    bool Gives(int itemID) const;
    /// Whether it may move the object, hide it or switch it off.
    bool Moves(const Engine::SceneObject& object) const;
    static bool Moves(const Vek::Action& action, const Engine::SceneObject& object);
    /// Whether it may make a hidden picture visible.
    bool Shows(const Engine::SceneObject& object) const;
    /// Whether it may switch the hotspot on.
    bool Enables(const Vek::Hotspot& hotspot) const;
    static bool Enables(const Vek::Action& action, const Vek::Hotspot& hotspot);
    /// Whether it sets a global variable to false or 0.
    bool Resets(int variableID) const;

private:
    void Follow(const void* list, const std::vector<std::shared_ptr<Vek::Action>>& own, bool isSavedAfter);

    std::set<const void*> followed;
    std::vector<const Vek::Action*> actions;
    bool isSaving = false;
};
