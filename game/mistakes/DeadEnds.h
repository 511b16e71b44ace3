#pragma once
#include <set>

#include "game/mistakes/Story.h"

/// Finds what shuts players out for good, by playing the story in all orders. A state counts as reached only if all that
/// led there is sure, and as lost only if nothing that may be possible leads on to an end.
class DeadEnds {
public:
    struct Found {
        Story::Moment scene;  // where players are
        Story::Moment step;   // what closed the last way; the scene itself if nothing leads out of it again
        std::optional<Thing> changed;  // by that
        std::optional<size_t> way;  // which it closed, if that asks for the thing; without one, what shuts them out
        std::optional<Thing>
            missing;  // an item without which this shuts everybody out; that changed if nobody keeps it
    };

    DeadEnds(const Story& story, const Story::Changes& mended);
    /// Plays from this scene. Whatever it finds counts as mended from then on. Large stories aren't played to the end.
    std::vector<Found> Find(Story::Moment begin);
    const Story::Changes& Mended() const { return mended; }
    /// Whether Find has come to an end without ever having had it.
    bool EndsWithout(Thing thing) const;

private:
    using Values = std::vector<std::optional<int>>;  // of `things`; nothing if it isn't known
    struct Step {
        Story::Moment at;
        bool isDone = false;  // and waits for what it has begun
        auto operator<=>(const Step&) const = default;
    };
    struct Change {
        Story::Moment at;
        size_t thing;
        std::optional<int> before;
    };
    struct State {
        std::vector<Step> steps;  // first the scene, last what players are in; none once the game is over
        Values values;
        std::vector<Change> changes;  // since players were last free to go
        bool IsFree() const { return steps.size() == 1; }
    };
    struct Node {
        State state;
        std::vector<size_t> before = {};  // the states that lead there
        bool isSafe = false;
    };

    void FindThings();
    /// Nothing if no way to the end depends on it.
    std::optional<size_t> IndexOf(const Thing& thing) const;
    bool GoOn(State& state) const;
    bool GoOnAfter(State& state, Story::Moment at) const;
    void Apply(State& state, Story::Moment at) const;
    bool IsMet(const std::optional<Need>& need, const Values& values) const;
    void Choose(const State& state, Story::Moment from, std::vector<State>& next) const;
    Story::Reached Follow(const State& state, const Story::Changes& changes) const;
    bool IsLost(const State& state) const { return IsLost(state, mended); }
    bool IsLost(const State& state, const Story::Changes& changes) const;
    std::vector<Node> Play(const State& first) const;
    static void FindSafe(std::vector<Node>& nodes);
    std::vector<Found> FindFleeting(const State& first, const std::vector<Node>& nodes);
    Found Explain(const State& state) const;
    std::optional<size_t> FindWay(const State& state, std::optional<Thing> asked) const;
    std::optional<Thing> FindMissing(const std::vector<Node>& nodes, const State& lost, const Found& found);
    bool Spend();
    void Mend(const Found& found);

    static constexpr size_t mostNodes = 20000;
    const Story& story;
    Story::Changes mended;
    std::set<Story::Moment> left;     // scenes that count as having a way out
    std::set<Story::Moment> waiting;  // scenes and conversations, where players choose what comes next
    std::set<Story::Moment> scenes;
    std::vector<Values> ends;    // what players have had there
    std::vector<Thing> things;   // that ways to the end may depend on
    std::optional<size_t> kept;  // the one that players have all the time
    size_t effort = 4'000'000;   // what is left of it: less than a second
};
