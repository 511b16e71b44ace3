/*
 * Searches the states that play can reach for those from which no end can be reached any more, and
 * works out why. Find plays from a moment on, keeps the result in played, and for a lost state
 * looks for the change, the closed way and the missing item behind it. It then counts that cause
 * as mended, so that other states lost through it aren't told again. EndWithout and WhereLastFound
 * read played, so Find has to come first. The effort that Spend takes from limits how much is
 * tried.
 */
#include "game/mistakes/story/DeadEnds.h"

#include <algorithm>
#include <utility>

Story::Reached DeadEnds::Follow(const State& state, const Story::Changes& changes) const {
    Story::Changes now = changes;
    now.now = state.values;
    // Things whose value HasEnded reports go into never, the same set with which EndWithout takes
    // a thing out of the story.
    for (const auto& value : state.values)
        if (Playthrough::HasEnded(value)) now.never.insert(value.first);
    return story.Follow(state.Scene(), now);
}

bool DeadEnds::IsLost(const State& state, const Mended& mended) const {
    const Story::Reached reached = Follow(state, mended.changes);
    const auto isReached = [&](Moment moment) { return reached.moments[size_t(moment)]; };
    // Reaching a moment in mended.left is as good as reaching an end. Find puts a scene there if
    // it has neither a way nor a change to mend.
    return std::ranges::none_of(story.Ends(), isReached) && std::ranges::none_of(mended.left, isReached);
}

// ---- Why players are lost

/// The state on the way to a lost one in which players were free and lost for the first time.
const DeadEnds::State& DeadEnds::FirstLost(const Nodes& nodes, const Node& lost, const Mended& mended) const {
    std::vector<const Node*> back{&lost};  // to the beginning
    while (back.back() != &nodes.front()) back.push_back(&nodes[back.back()->before.front()]);
    // The path runs from the lost state back to the beginning, and whoever is lost stays lost, so
    // the lost states come first and halving finds the border with few calls of IsLost. On the
    // path A, B, C, D with C and D lost, it stops at B, and one step back gives C.
    auto first = std::ranges::partition_point(back, [&](const Node* node) { return IsLost(node->state, mended); });
    // If C isn't free, this goes on to D. It ends at the given node at the latest, so that one
    // must be both lost and free.
    do --first;
    while (!(*first)->state.IsFree());
    return (*first)->state;
}

/// The last change without which they wouldn't be lost. Several may have closed the last way together.
std::optional<Playthrough::Change> DeadEnds::FindChange(const State& lost, const Mended& mended) const {
    State allBefore = lost;
    std::optional<Change> together;
    // From the newest change to the oldest, each is undone alone in a fresh copy, and also
    // together with all newer ones in allBefore. If two changes would each lose the game by
    // themselves, undoing one doesn't help but undoing both does, so the older one is returned.
    // Nothing is returned if even undoing all of them doesn't help.
    for (auto change = lost.changes.rbegin(); change != lost.changes.rend(); ++change) {
        State without = lost;
        play.SetValue(without, change->thing, change->before);
        if (!IsLost(without, mended)) return *change;
        play.SetValue(allBefore, change->thing, change->before);
        if (!together && !IsLost(allBefore, mended)) together = *change;
    }
    return together;
}

/// Finds what would lead on if it were open: something that asks for this thing; without one, a check if there is any.
std::optional<size_t> DeadEnds::FindWay(const State& lost, std::optional<Thing> asked, const Mended& mended) const {
    std::optional<size_t> best;
    for (const size_t i : Follow(lost, mended.changes).closed) {
        const Need& need = *story.Ways()[i].need;
        if (asked ? need.thing != asked : need.thing.kind == Thing::Choice) continue;
        if (Playthrough::HasEnded({need.thing, play.ValueOf(lost, need.thing)})) continue;
        Mended open = mended;
        open.changes.open.insert(i);
        // Each candidate is opened on trial, on top of what is mended already, and counts only if
        // players are no longer lost then.
        if (IsLost(lost, open)) continue;
        // When no thing is asked for, a way without an answer is only kept in reserve, in case no
        // check turns up later.
        if (asked || need.answer != Need::Answer::None) return i;
        if (!best) best = i;
    }
    return best;
}

/// Finds an item without which everybody is lost who is there, or for whom the same thing has changed.
std::optional<Thing> DeadEnds::FindMissing(const Nodes& nodes, const State& lost, const Found& found,
                                           const Mended& mended) {
    const auto holds = [this](const State& state, Thing thing) { return play.ValueOf(state, thing) != 0; };
    // Without a change to go by, states in the same scene are compared; otherwise those in which
    // the changed thing has the same value as in the lost state.
    const auto isAlike = [&](const State& state) {
        if (!found.change) return state.Scene() == found.scene;
        return play.ValueOf(state, found.change->thing) == play.ValueOf(lost, found.change->thing);
    };
    std::map<Thing, size_t> held;  // in how many states
    for (const Thing& thing : play.Things())
        if (thing.IsItem() && !holds(lost, thing)) held[thing] = 0;
    bool isAnybodySafe = false;
    for (const Node& node : nodes) {
        const State& state = node.state;
        if (!state.IsFree() || play.IsOver(state) || !isAlike(state)) continue;
        // States known to reach an end cost nothing. If the effort runs out halfway, no item is
        // named, for the remaining states might still have ruled it out.
        if (!node.canEnd && !Spend()) return {};
        for (auto& [thing, count] : held) count += holds(state, thing);
        if (!node.canEnd && IsLost(state, mended)) continue;
        isAnybodySafe = true;
        // What somebody safe does without can't be the missing item, so only items held in all
        // safe states remain.
        std::erase_if(held, [&](const auto& one) { return !holds(state, one.first); });
    }
    // Of a coin held in ten such states and a key held in three, the key is chosen, as the rarer
    // one sets the safe states apart better. Without a safe state nothing was ruled out, so
    // nothing is named.
    const auto rarest = std::ranges::min_element(held, {}, [](const auto& one) { return one.second; });
    return !isAnybodySafe || rarest == held.end() ? std::nullopt : std::optional(rarest->first);
}

/// False once too much has been tried.
bool DeadEnds::Spend() {
    // A try costs as much as the story has ways: an effort of 1000 with 300 ways allows three
    // tries, and the 100 left over are too few for a fourth.
    if (effort < story.Ways().size()) return false;
    effort -= story.Ways().size();
    return true;
}

// ---- What is found

/// Finds items that players hold only until they are free to go, if the game would end for those who kept them.
std::vector<DeadEnds::Found> DeadEnds::FindNeverKept(const State& first, const Nodes& nodes) const {
    std::map<Thing, Change> lost;
    for (const Node& node : nodes)
        for (const State& state : play.Next(node.state))
            for (const Change& change : state.changes)
                if (change.thing.IsItem() && state.IsFree() && change.before > 0)
                    lost.emplace(change.thing, change);
    std::vector<Found> all;
    for (const auto& [thing, change] : lost) {
        const auto isKept = [&](const Node& node) {
            return node.state.IsFree() && play.ValueOf(node.state, thing) != 0;
        };
        if (std::ranges::any_of(nodes, isKept)) continue;
        // Plays again from the beginning with the item in hand, under the rules of Keeping, to see
        // whether the game can be over then.
        State held = first;
        play.SetValue(held, thing, 1);
        if (std::ranges::any_of(play.Keeping(thing).PlayAll(held).nodes,
                                [this](const Node& node) { return play.IsOver(node.state); }))
            all.push_back({.scene = first.Scene(), .change = change, .isNeverKept = true});
    }
    return all;
}

std::vector<DeadEnds::Found> DeadEnds::Find(Moment begin, Mended& mended) {
    const bool canEnd = !IsLost({{{begin}}, {}, {}}, mended);
    const std::optional<State> first = canEnd ? play.Begin(begin) : std::nullopt;
    if (!first) return {};
    played = play.PlayAll(*first);
    const auto& [nodes, isWhole] = played;
    std::vector<Found> all;
    // Only a search that was completed can show that an item is never kept, so this is left out if
    // it was cut short.
    if (!nodes.front().canEnd && isWhole) all = FindNeverKept(*first, nodes);
    std::vector<const Node*> tried;
    for (const Node& node : nodes)
        if (!node.canEnd && node.state.IsFree()) tried.push_back(&node);
    // Earlier turns go first, so that a cause is found and mended before the states that follow
    // from it are tried.
    std::ranges::stable_sort(tried, {}, &Node::turn);
    for (const Node* node : tried) {
        if (!Spend()) break;
        // A state may be lost for several reasons. Each round notes one and mends it, until an end
        // or a scene in mended.left can be reached.
        while (IsLost(node->state, mended)) {
            const State& lost = FirstLost(nodes, *node, mended);
            Found found{.scene = lost.Scene(), .change = FindChange(lost, mended)};
            const std::optional<Thing> changed = found.change ? std::optional(found.change->thing) : std::nullopt;
            found.way = FindWay(lost, changed, mended);
            found.missing = FindMissing(nodes, lost, found, mended);
            if (found.missing && !changed) found.way.reset();  // that says more
            all.push_back(found);
            // Opening the way is the narrower remedy. If the change concerns a choice, or no way
            // was found, the changed thing may take any value instead.
            if (found.way && (!changed || changed->kind != Thing::Choice))
                mended.changes.open.insert(*found.way);
            else if (changed)
                mended.changes.any.insert(*changed);
            else
                mended.left.insert(found.scene);
        }
    }
    return all;
}

std::optional<Story::Moment> DeadEnds::EndWithout(Thing thing) const {
    const auto end = std::ranges::find_if(played.nodes, [&](const Node& node) {
        // A thing that play doesn't keep track of counts as lacking.
        return play.IsOver(node.state) && (!play.Things().contains(thing) || play.ValueOf(node.state, thing) == 0);
    });
    if (end == played.nodes.end()) return {};
    Story::Changes changes;
    const Story::Reached with = story.Follow(Story::start, changes);
    changes.never.insert(thing);  // perhaps it was only used up
    const Story::Reached without = story.Follow(Story::start, changes);
    // The thing is needed if some end is reached with it but not without it; then nothing is
    // returned, although a state at the end lacks it.
    const bool isNeeded = std::ranges::any_of(
        story.Ends(), [&](Moment one) { return with.moments[size_t(one)] && !without.moments[size_t(one)]; });
    return isNeeded ? std::nullopt : std::optional(end->state.steps.back().at);
}

std::set<Story::Moment> DeadEnds::WhereLastFound(const std::vector<Thing>& things) const {
    const auto hasAll = [&](const Node& node) {
        return std::ranges::all_of(things, [&](const Thing& thing) {
            return play.Things().contains(thing) && play.ValueOf(node.state, thing) > 0;
        });
    };
    std::set<Moment> scenes;
    for (const Node& node : played.nodes) {
        const Moment scene = node.state.Scene();
        if (play.IsOver(node.state) || scenes.contains(scene) || !hasAll(node)) continue;
        const auto lacksOne = [&](size_t i) {
            return played.nodes[i].state.Scene() == scene && !hasAll(played.nodes[i]);
        };
        // A scene counts if a state there has all the things while a state just before it, in the
        // same scene, lacked one. With a lamp from the cellar and then a rope from the attic, that
        // is the attic.
        if (std::ranges::any_of(node.before, lacksOne)) scenes.insert(scene);
    }
    return scenes;
}
