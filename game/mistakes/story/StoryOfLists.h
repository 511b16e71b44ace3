#pragma once
#include <deque>

#include "game/mistakes/reading/Runs.h"
#include "game/mistakes/story/Choices.h"

/// Turns action lists into moments of the story: those of a scene, or those in files. As these run in all scenes, they know
/// nothing of what is there.
class StoryOfLists {
public:
    using Moment = Story::Moment;
    using Kind = Story::Kind;

    /// Those in files. `canEnd`: whoever leaves the game in these lists has come to its end.
    StoryOfLists(Story& story, bool canEnd);
    /// Those of this scene.
    StoryOfLists(Story& story, bool canEnd, Moment here, const Choices& choices, StoryOfLists& files);

    /// Lets a list begin after this moment. It is read once for all who hand the same values to it.
    void Begin(const List& list, Moment after, const Story::Terms& terms = {}, int first = 0);
    /// Lets a conversation begin.
    void Ask(const Vek::Conversation& talk, Moment after, Kind kind = Kind::Possible);
    /// Reads what has begun, and what that begins in turn.
    void Read();
    /// Whether something that is known begins it.
    bool HasBegun(const List& list) const { return begun.contains(list.Id()); }
    bool HasAsked(const Vek::Conversation& talk) const { return asked.contains(&talk); }

    Story& story;
    const bool canEnd;
    const Moment here;  // the scene, or `anywhere`
    const Moment any;   // an action that may run any list here
    const Choices choices;

private:
    struct Moments {
        Moment begin;
        std::vector<Moment> actions;
    };
    void Read(const List& list, const Moments& moments);
    void ReadWaysOn(const List& list, int i, const Moments& moments, Moment over);

    StoryOfLists* const files;                         // null if these are files
    std::map<std::string, Moments> lists;              // by their keys
    std::deque<std::pair<List, const Moments*>> open;  // that haven't been read yet
    std::set<std::string> begun;                       // by their ids
    std::set<const Vek::Conversation*> asked;
};
