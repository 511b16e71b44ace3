#pragma once
#include "game/mistakes/Story.h"

/// Finds what shuts players out for good, by playing the story in all orders. A state counts as reached only if all that
/// led there is sure, and as lost only if nothing that may be possible leads on to an end.
class DeadEnds {
public:
    using Moment = Story::Moment;
    struct Found {
        Moment scene;  // where players are
        Moment step;   // what closed the last way; the scene itself if nothing leads out of it again
        std::optional<Thing> changed;  // by that
        std::optional<size_t> way;  // which it closed, if that asks for the thing; without one, what shuts them out
        std::optional<Thing>
            missing;  // an item without which this shuts everybody out; that changed if nobody keeps it
    };
    /// What counts as if it had been mended.
    struct Mended {
        Story::Changes changes;
        std::set<Moment> left;  // scenes that have a way out
    };

    explicit DeadEnds(const Story& story);
    /// Plays from this scene. Whatever it finds counts as mended from then on. Large stories aren't played to the end.
    std::vector<Found> Find(Moment begin, Mended& mended);
    /// An end that Find has come to without ever having had the thing, if no end needs it.
    std::optional<Moment> EndWithout(Thing thing) const;

private:
    using Values = Story::Changes::Now;  // that differ from the first ones, in order
    struct Step {
        Moment at;
        bool isDone = false;  // and waits for what it has begun
        auto operator<=>(const Step&) const = default;
    };
    struct Change {
        Moment at;
        Thing thing;
        std::optional<int> before;
    };
    struct State {
        std::vector<Step> steps;  // first the scene, last what players are in; only the end once the game is over
        Values values;
        std::vector<Change> changes;  // since players were last free to go
        bool IsFree() const { return steps.size() == 1; }
    };
    struct Node {
        State state;
        size_t turn;                      // how many were found in this scene before
        std::vector<size_t> before = {};  // the states that lead there
        bool isSafe = false;
    };

    struct Played {
        std::vector<Node> nodes;
        bool isWhole;  // nothing else can happen
    };

    void FindThings();
    std::optional<int> ValueOf(const State& state, Thing thing) const;
    void SetValue(State& state, Thing thing, std::optional<int> value) const;
    bool IsOver(const State& state) const { return story.Ends().contains(state.steps.back().at); }
    std::optional<State> GoOn(State state, std::optional<Thing> kept) const;
    std::vector<State> StepOn(State state, std::optional<Thing> kept) const;
    void Apply(State& state, Moment at, std::optional<Thing> kept) const;
    void Choose(const State& state, Moment from, std::optional<Thing> kept, std::vector<State>& next) const;
    Story::Reached Follow(const State& state, const Story::Changes& changes) const;
    bool IsLost(const State& state, const Mended& mended) const;
    Played Play(const State& first, std::optional<Thing> kept = {}) const;
    void FindSafe(std::vector<Node>& nodes) const;
    std::vector<Found> FindFleeting(const State& first, const std::vector<Node>& nodes) const;
    const State& FirstLost(const std::vector<Node>& nodes, const Node& lost, const Mended& mended) const;
    Found Explain(const State& state, const Mended& mended) const;
    std::optional<size_t> FindWay(const State& state, std::optional<Thing> asked, const Mended& mended) const;
    std::optional<Thing> FindMissing(const std::vector<Node>& nodes, const State& lost, const Found& found,
                                     const Mended& mended);
    bool Spend();

    static constexpr size_t mostNodes = 20'000, mostValues = 2'000'000;  // of all nodes: less than 100 MB
    const Story& story;
    std::set<Moment> waiting;  // scenes and conversations, where players choose what comes next
    std::set<Moment> scenes;
    std::set<Thing> things;     // that ways to the end may depend on
    std::vector<State> ends;    // that have been reached
    size_t effort = 4'000'000;  // what is left of it: less than a second
};
