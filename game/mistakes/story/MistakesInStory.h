#pragma once
#include "game/mistakes/reading/Components.h"
#include "game/mistakes/story/MistakesInLocks.h"
#include "game/mistakes/story/MistakesInQuests.h"
#include "game/mistakes/story/StoryOfLists.h"

/// Whether a case can be played to its end: things that players need and can't get, rooms without a way in or out.
class MistakesInStory {
public:
    /// Notes what can happen in the open scene, which consists of these components and of what its lists add.
    void Read(const Components& components);
    /// Warns of what can never happen, once, where its cause is. All scenes must have been read.
    void Tell();

private:
    void ReadBegin();
    bool CanBeFinished() const;

    Story story;
    StoryOfLists files{story, true};  // the same in every scene
    MistakesInLocks locks;
    MistakesInQuests quests;
    std::set<std::string> scenes;  // that have been read
    std::set<int> hints;           // that can be solved somewhere
};
