#pragma once
#include <algorithm>
#include <set>
#include <vector>

#include "game/mistakes/reading/Runs.h"
#include "vekworks/actionlist/Action.h"

namespace Engine {
class SceneObject;
}
namespace Vek {
class Hotspot;
}

/// All actions that some lists can lead to: their own, those of the lists they run, and of the answers they ask for.
class Course {
public:
    Course() = default;
    explicit Course(const List& list) { Follow(list); }

    void Follow(const List& list);
    void Follow(const Vek::Conversation& talk);
    void Follow(const Runs& runs);

    template <class... Kinds>
    bool Has() const {
        return std::ranges::any_of(
            actions, [](const Vek::Action* action) { return (dynamic_cast<const Kinds*>(action) || ...); });
    }
    const std::vector<const Vek::Action*>& Actions() const { return actions; }
    bool IsSaved() const;
    /// Whether it may lead away from the scene.
    bool Leaves() const;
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
    std::set<List> lists;
    std::set<const Vek::Conversation*> talks;
    std::vector<const Vek::Action*> actions;
    bool isKnown = true;  // else it may run any list, too
};
