#pragma once
#include <map>

#include "game/debug/TextBoxes.h"
#include "vekworks/actionlist/ActionList.h"

namespace Vek {
class ActionRunActionList;
class Conversation;
class Interaction;
class SceneSettings;
class SpeakingAction;
}

/// Finds mistakes in action lists without running them.
class MistakesInLists {
public:
    using Actions = std::vector<std::shared_ptr<Vek::Action>>;

    /// Checks each action's inputs, jumps and texts. `list` is the place that warnings name.
    void Read(const Actions& actions, const std::string& list);
    /// Warns if what the list changes in the bag or the room would be lost when the player leaves and continues.
    static void TellOfLosses(const Vek::Interaction& list, const std::string& place);
    /// Warns if it doesn't close a talk that it opens.
    static void TellOfFaces(const Vek::ActionList& list, const std::string& place);
    /// Warns if only the start list leads on from a scene, and a loaded game doesn't run it.
    static void TellOfDeadEnd(const Vek::SceneSettings& scene, const std::string& place);
    /// Warns if it can loop without anything on the way taking time or changing anything.
    void FollowCircles(Vek::ActionList& list);

private:
    using Step = std::pair<Vek::ActionList*, int>;
    enum class Way { Unknown, Taken, Known };  // Taken: it is being followed, so whoever meets it goes in a circle

    void ReadLines(const Vek::SpeakingAction& action, const std::string& place) const;
    void ReadOptions(const Vek::Conversation& conversation, int asked) const;
    static void ReadWayOut(const Vek::Conversation& lock, const std::string& place);
    static void ReadGiven(const Vek::ActionRunActionList& action, const std::string& place);
    static std::vector<Step> After(const Step& step);
    void Follow(const Step& step);

    TextBoxes boxes;
    std::map<Step, Way> ways;
};
