#pragma once
#include <deque>

#include "game/mistakes/Runs.h"
#include "game/mistakes/Story.h"

/// Turns action lists into moments of the story: those that are files, and in a class of its own those of a scene.
class StoryOfLists {
public:
    using Moment = Story::Moment;
    using Kind = Story::Kind;

    /// `canEnd`: whoever leaves the game in these lists has come to its end. Menus let players leave it at any time.
    StoryOfLists(Story& story, bool canEnd) : StoryOfLists(story, canEnd, Story::anywhere) {}
    virtual ~StoryOfLists() = default;
    /// Lets a list begin after this moment. It is read once for all who hand the same values to it.
    virtual void Begin(const List& list, Moment after, const Story::Terms& terms = {}, int first = 0);
    bool HasBegun(const Vek::ActionListAsset& file) const;
    /// Reads what has begun, and what that begins in turn.
    void Read();

protected:
    StoryOfLists(Story& story, bool canEnd, Moment here);
    /// What only a scene knows: its things and answers.
    virtual void ReadHere(const Vek::Action& /*action*/, Moment /*at*/) {}
    virtual Moment MomentOf(const Vek::Conversation& /*talk*/) { return any; }

    Story& story;
    const Moment here;  // the scene
    const Moment any;   // an action that may run any list here

private:
    struct Moments {
        Moment begin;
        std::vector<Moment> actions;
    };
    void Read(const List& list, const Moments& moments);
    void ReadWaysOn(const List& list, int i, const Moments& moments, Moment over);
    void ReadRuns(const Vek::Action& action, Moment at);

    const bool canEnd;
    std::map<std::string, Moments> lists;              // by their keys
    std::deque<std::pair<List, const Moments*>> open;  // that haven't been read yet
    std::set<std::string> files;                       // that have begun, by their addresses
};
