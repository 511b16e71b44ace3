#pragma once
#include <map>
#include <set>

#include "game/mistakes/Lists.h"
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
    MistakesInLists(const TextBoxes& boxes, OwnTexts& texts) : boxes(boxes), texts(texts) {}

    /// Checks each action's inputs, jumps and texts. `place` is that of the list.
    void Read(const Actions& actions, const std::string& place);
    /// Checks how the conversations appear that it leads to.
    void ReadTalks(const List& list);
    /// Warns if it can loop without anything on the way taking time or changing anything, or waits for the player to
    /// act although it prevents that.
    void FollowCircles(Vek::ActionList& list);

private:
    using Step = std::pair<List, int>;
    enum class Way { Unknown, Taken, Known };  // Taken: it is being followed, so whoever meets it goes in a circle
    struct Look;

    void ReadLines(const Vek::SpeakingAction& action, const std::string& place) const;
    void ReadTalk(const Vek::ActionConversation& action, const Look& look, const std::string& place);
    void Follow(const Step& step);

    const TextBoxes& boxes;
    OwnTexts& texts;
    const MistakesInConversations conversations{boxes, texts};
    std::set<std::pair<const Vek::Conversation*, int>> read;  // with how they appear
    std::map<Step, Way> ways;
};
