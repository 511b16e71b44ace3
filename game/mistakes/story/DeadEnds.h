#pragma once
#include "game/mistakes/story/Playthrough.h"

/// Finds what shuts players out for good, by playing the story in all orders. A state counts as reached only if all that
/// led there is sure, and as lost only if nothing that may be possible leads on to an end.
class DeadEnds {
public:
    using Moment = Story::Moment;
    struct Found {
        Moment scene;                               // where players are
        std::optional<Playthrough::Change> change;  // that has closed the last way; none if nothing leads out again
        std::optional<size_t> way;     // that would lead on; after a change one that asks for the changed thing
        std::optional<Thing> missing;  // an item without which everybody is lost there
        bool isNeverKept = false;      // players lose the changed item before they are free to use it
    };
    /// What counts as if it had been mended.
    struct Mended {
        Story::Changes changes;
        std::set<Moment> left;  // scenes that have a way out
    };

    explicit DeadEnds(const Story& story) : story(story), play(story) {}
    /// Plays from this scene. Whatever it finds counts as mended from then on. Large stories aren't played to the end.
    std::vector<Found> Find(Moment begin, Mended& mended);
    /// An end that Find has come to without ever having had the thing, if no end needs it.
    std::optional<Moment> EndWithout(Thing thing) const;
    /// The scenes in which players can get the last of these.
    std::set<Moment> WhereLastFound(const std::vector<Thing>& things) const;

private:
    using State = Playthrough::State;
    using Change = Playthrough::Change;
    using Node = Playthrough::Node;
    using Nodes = std::vector<Node>;

    Story::Reached Follow(const State& state, const Story::Changes& changes) const;
    bool IsLost(const State& state, const Mended& mended) const;
    std::vector<Found> FindNeverKept(const State& first, const Nodes& nodes) const;
    const State& FirstLost(const Nodes& nodes, const Node& lost, const Mended& mended) const;
    std::optional<Change> FindChange(const State& lost, const Mended& mended) const;
    std::optional<size_t> FindWay(const State& lost, std::optional<Thing> asked, const Mended& mended) const;
    std::optional<Thing> FindMissing(const Nodes& nodes, const State& lost, const Found& found,
                                     const Mended& mended);
    bool Spend();

    const Story& story;
    const Playthrough play;
    Playthrough::Tree played{{}, false};
    size_t effort = 4'000'000;  // what is left of it: less than a second
};
