#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/mistakes/reading/Components.h"
#include "game/mistakes/story/Story.h"

/// The scenes that players can come to from these while the quest is still the current one.
std::set<Story::Moment> BroughtTo(int quest, const std::set<Story::Moment>& from, const Story& story);

/// Finds quests that are over as soon as they begin. Once all is found that counts for the present one, the list runs that the
/// room's QuestCutScene names.
class MistakesInQuests {
public:
    /// Notes whether the open scene has such a list.
    void Read(const Components& components);
    /// All scenes must have been read.
    void Tell(const Story& story) const;

private:
    std::map<std::string, std::string> ends;  // their places, by scene
};
