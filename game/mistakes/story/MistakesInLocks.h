#pragma once
#include <string>
#include <vector>

#include "game/mistakes/reading/Components.h"
#include "game/mistakes/story/Story.h"

/// Finds locks whose number players can't know.
class MistakesInLocks {
public:
    /// Notes the locks among the components of the open scene.
    void Read(const Components& components);
    /// Warns of numbers that nothing in the whole case mentions, and notes in the story where players can know the others.
    void Tell(Story& story);

    /// All that a text may tell of locks.
    static std::vector<Thing> NumbersIn(const std::string& text);

private:
    void ReadFile(const std::string& address, const std::string& content, Story& story);

    struct Lock {
        std::string number, place;
        bool isMentioned = false;  // by any text but its own
    };
    std::vector<Lock> locks;
};
