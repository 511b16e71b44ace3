#pragma once
#include <map>

#include "game/mistakes/MistakesInConversations.h"
#include "game/mistakes/TextBoxes.h"
#include "vekworks/actionlist/ActionList.h"

namespace Vek {
class ActionConversation;
class SpeakingAction;
}

/// Finds mistakes in action lists without running them.
class MistakesInLists {
public:
    using Actions = std::vector<std::shared_ptr<Vek::Action>>;

    MistakesInLists(const TextBoxes& boxes, OwnTexts& texts) : boxes(boxes), texts(texts) {}

    /// Checks each action's inputs, jumps and texts. `list` is the place that warnings name.
    void Read(const Actions& actions, const std::string& list);
    /// Warns if it can loop without anything on the way taking time or changing anything, or waits for the player to
    /// act although it prevents that.
    void FollowCircles(Vek::ActionList& list);

private:
    using Step = std::pair<Vek::ActionList*, int>;
    enum class Way { Unknown, Taken, Known };  // Taken: it is being followed, so whoever meets it goes in a circle

    void ReadLines(const Vek::SpeakingAction& action, const std::string& place) const;
    void ReadTalk(const Vek::ActionConversation& action, int look, const Actions& list,
                  const std::string& place) const;
    static std::vector<Step> After(const Step& step);
    void Follow(const Step& step);

    const TextBoxes& boxes;
    OwnTexts& texts;
    const MistakesInConversations conversations{boxes, texts};
    std::map<Step, Way> ways;
};
