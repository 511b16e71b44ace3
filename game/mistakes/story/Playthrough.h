#pragma once
#include "game/mistakes/story/Story.h"

/// Plays a story as players can. Only what surely happens counts; where that isn't known, the game goes no further.
class Playthrough {
public:
    using Moment = Story::Moment;
    using Values = Story::Changes::Now;  // that differ from the first ones, in order

    struct Step {
        Moment at;
        bool hasBegun = false;  // and waits for what it has called
        auto operator<=>(const Step&) const = default;
    };
    /// How an action has changed a thing.
    struct Change {
        Moment at;
        Thing thing;
        std::optional<int> before;
    };
    /// A game in which players can choose what comes next, or which is over.
    struct State {
        std::vector<Step> steps;  // first the scene, then what runs in it; only the end once the game is over
        Values values;
        std::vector<Change> changes;  // since players were last free to go
        Moment Scene() const { return steps.front().at; }
        bool IsFree() const { return steps.size() == 1; }  // not in a conversation
    };
    struct Node {
        State state;
        size_t turn;                      // how many were found in this scene before
        std::vector<size_t> before = {};  // the states that lead there
        bool canEnd = false;              // players can surely get to an end from there
    };
    struct Tree {
        std::vector<Node> nodes;
        bool isWhole;  // nothing else can happen
    };

    explicit Playthrough(const Story& story);
    /// The same, but nothing changes this thing.
    Playthrough Keeping(Thing thing) const;
    /// The same, but with the values of all things that something depends on.
    Playthrough KnowingAll() const;

    /// Nothing if it isn't known what happens first.
    std::optional<State> Begin(Moment scene) const { return GoOn({{{scene}}, {}, {}}); }
    /// Plays all that players can do. Large stories aren't played to the end.
    Tree PlayAll(const State& first) const;
    /// All that they can do next.
    std::vector<State> Next(const State& state) const;

    /// Whether the end of this quest has run, so that it never will again.
    static bool HasEnded(const Values::value_type& quest) {
        return quest.first.kind == Thing::Quest && quest.second == ended;
    }
    bool IsOver(const State& state) const { return story[state.steps.back().at].then == Story::Then::EndOfGame; }
    /// The things that ways to the end may depend on. Only their values are known.
    const std::set<Thing>& Things() const { return things; }
    std::optional<int> ValueOf(const State& state, Thing thing) const;
    void SetValue(State& state, Thing thing, std::optional<int> value) const;

private:
    static constexpr int ended = 2;

    void FindBegun();
    void FindThings();
    void Apply(State& state, Moment at) const;
    void CompleteQuests(State& state) const;
    void EndTalk(State& state) const;
    std::vector<State> StepOn(State state) const;
    std::optional<State> GoOn(State state) const;
    bool IsCurrent(const State& state, Thing quest) const;
    std::optional<State> EndQuest(const State& state) const;
    void Choose(const State& state, Moment from, std::vector<State>& next) const;
    /// Nothing if that isn't known.
    std::optional<bool> IsMet(const State& state, const std::optional<Need>& need) const;

    const Story& story;
    std::set<Moment> scenes;
    std::set<Moment> waiting;  // scenes and conversations, where players choose what comes next
    std::set<Thing> things;
    std::map<Thing, std::vector<Thing>> quests;  // of these, with what has to be found for them
    std::set<Thing> begun;                       // one for each quest that can begin
    std::optional<Thing> kept;
};
