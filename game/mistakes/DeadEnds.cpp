/*
 * Searches the states that players can get into for those from which no end can be reached any
 * more, and explains what shut them out. Find directs it: GoOn plays up to the first choice, Play
 * builds a graph of states from there, FindSafe marks those that surely get to an end, and only
 * the rest is tested with IsLost, explained and then counted as mended. A state is a stack of
 * steps plus the values that differ from the first ones. EndWithout reads the ends that earlier
 * calls of Find have gathered.
 */
#include "game/mistakes/DeadEnds.h"

#include <algorithm>
#include <utility>

using Kind = Story::Kind;
using Moment = Story::Moment;

DeadEnds::DeadEnds(const Story& story) : story(story) {
    for (const auto& [name, scene] : story.Scenes()) scenes.insert(scene);
    waiting = scenes;
    for (const Story::Way& way : story.Ways())
        if (way.kind == Kind::Asked) waiting.insert(way.to);
    FindThings();
}

/// Leaves out what only decides about itself, such as whether something has been picked up already.
void DeadEnds::FindThings() {
    // That, or what follows it, leads to another scene or changes one of the things.
    std::set<Moment> matter = scenes;
    for (const auto& [end, place] : story.Ends()) matter.insert(end);
    // Repeats until a pass adds nothing, since a thing found late can make effects matter that
    // were passed over before. If a way to another scene needs a key, the key becomes a thing;
    // then whatever changes the key matters, and so does what that asks for.
    for (bool isDone = false; !isDone;) {
        isDone = true;
        for (auto i = story.Ways().rbegin(); i != story.Ways().rend(); ++i) {
            const Story::Way& way = *i;
            const bool isChange = std::ranges::any_of(story.EffectsOf(way.to), [&](const Story::Effect& effect) {
                return things.contains(effect.thing);
            });
            if (!isChange && !matter.contains(way.to)) continue;
            isDone &= !matter.insert(way.to).second;
            if (way.need) isDone &= !things.insert(way.need->thing).second;
            if (!scenes.contains(way.from)) isDone &= !matter.insert(way.from).second;
        }
    }
}

// ---- Playing

std::optional<int> DeadEnds::ValueOf(const State& state, Thing thing) const {
    const auto value = std::ranges::lower_bound(state.values, thing, {}, &Values::value_type::first);
    // A thing without an entry still has its first value. An empty result means that the value
    // isn't known.
    return value == state.values.end() || value->first != thing ? story.FirstValue(thing) : value->second;
}

void DeadEnds::SetValue(State& state, Thing thing, std::optional<int> value) const {
    auto place = std::ranges::lower_bound(state.values, thing, {}, &Values::value_type::first);
    if (place != state.values.end() && place->first == thing) place = state.values.erase(place);
    // Equal situations must have equal vectors, as states are told apart by them: a value that
    // goes from 0 to 1 and back leaves no entry. The place is still right for inserting, because
    // erase returns the position behind the removed entry.
    if (value != story.FirstValue(thing)) state.values.insert(place, {thing, value});
}

void DeadEnds::Apply(State& state, Moment at, std::optional<Thing> kept) const {
    for (const Story::Effect& effect : story.EffectsOf(at)) {
        if (!things.contains(effect.thing) || effect.thing == kept) continue;
        const std::optional<int> now = ValueOf(state, effect.thing), value = story.After(effect, now);
        if (value == now) continue;
        state.changes.push_back({at, effect.thing, now});
        SetValue(state, effect.thing, value);
    }
    if (!story.IsExit(at)) return;
    // Leaves the innermost conversation along with all that runs on top of it: {scene, list, talk,
    // answer} becomes {scene, list}. If a scene is met first, nothing is removed. The first step
    // is a scene, so the search finds something.
    const auto talk = std::find_if(state.steps.rbegin(), state.steps.rend(),
                                   [this](const Step& step) { return waiting.contains(step.at); });
    if (!scenes.contains(talk->at)) state.steps.erase(std::next(talk).base());
}

/// What can come next by itself; nothing if it isn't known.
std::vector<DeadEnds::State> DeadEnds::StepOn(State state, std::optional<Thing> kept) const {
    const Moment at = state.steps.back().at;
    // A step comes here twice: first to take effect and push what it begins, then, once that is
    // gone from the stack, to go on to what is next. The mark is set before Apply, which may
    // remove the step.
    if (!std::exchange(state.steps.back().isDone, true)) {
        Apply(state, at, kept);
        for (const size_t way : story.WaysFrom(at))
            if (const Kind kind = story.Ways()[way].kind; kind == Kind::Called || kind == Kind::Asked)
                state.steps.push_back({story.Ways()[way].to});
        return {std::move(state)};
    }
    if (story.IsLost(at)) return {};
    state.steps.pop_back();
    std::vector<State> next;
    for (const size_t i : story.WaysFrom(at)) {
        const auto& [from, to, need, place, kind] = story.Ways()[i];
        const std::optional<int> value = need ? ValueOf(state, need->thing) : std::nullopt;
        // Drops a Next way only if its need is surely unmet. With an unknown value the way stays,
        // and GoOn finds out whether all that stay come to the same.
        if (kind != Kind::Next || (value && things.contains(need->thing) && !need->IsMetBy(*value))) continue;
        next.push_back(state);
        if (scenes.contains(to)) next.back().steps.clear();
        next.back().steps.push_back({to});
    }
    if (next.empty()) next.push_back(std::move(state));
    return next;
}

/// Plays until players can choose again, or the game ends. Nothing if it isn't known how it goes on, unless all ways lead
/// to the same.
std::optional<DeadEnds::State> DeadEnds::GoOn(State state, std::optional<Thing> kept) const {
    constexpr int most = 1000;  // a list can run in a circle
    std::vector<State> open{std::move(state)};
    std::set<std::pair<std::vector<Step>, Values>> seen;
    std::optional<State> over;
    for (int i = 0; !open.empty(); ++i) {
        State now = std::move(open.back());
        open.pop_back();
        // As long as the play has never branched there is nothing to compare, so no states are
        // stored; a circle is then stopped by the limit alone.
        const bool isAlone = open.empty() && seen.empty();
        if (i == most) return {};
        if (!isAlone && !seen.emplace(now.steps, now.values).second) continue;
        if (IsOver(now)) now.steps = {now.steps.back()};
        if (IsOver(now) || (now.steps.back().isDone && waiting.contains(now.steps.back().at))) {
            // Say an unknown value leaves two branches, and one sets a thing to 1 while the other
            // doesn't: both return to the scene with different values, so the result is empty.
            if (over && (over->steps != now.steps || over->values != now.values)) return {};
            over = std::move(now);
            continue;
        }
        std::vector<State> next = StepOn(std::move(now), kept);
        if (next.empty()) return {};
        std::ranges::move(next, std::back_inserter(open));
    }
    return over;
}

/// Adds the states that players can choose.
void DeadEnds::Choose(const State& state, Moment from, std::optional<Thing> kept, std::vector<State>& next) const {
    for (const size_t i : story.WaysFrom(from)) {
        const Story::Way& way = story.Ways()[i];
        const std::optional<int> value = way.need ? ValueOf(state, way.need->thing) : std::nullopt;
        // Stricter than StepOn: with an unknown value the choice is left out, since what Play
        // reaches has to be sure.
        if (way.kind != Kind::Chosen || (way.need && !(value && way.need->IsMetBy(*value)))) continue;
        const auto& after = story.WaysFrom(way.to);
        // If the target offers choices itself, it is only a stage of one choice: it takes effect,
        // and what can be chosen behind it is tried instead.
        const bool isPart =
            std::ranges::any_of(after, [this](size_t one) { return story.Ways()[one].kind == Kind::Chosen; });
        State chosen = state;
        if (isPart) {
            Apply(chosen, way.to, kept);
            Choose(chosen, way.to, kept, next);
            continue;
        }
        chosen.steps.push_back({way.to});
        if (auto reached = GoOn(std::move(chosen), kept)) next.push_back(std::move(*reached));
    }
}

/// Plays all that players can do. A large story is never played to its end. So scenes take turns, to get to the last ones,
/// and the second half goes on from where players have just come to, to get behind what takes many steps.
DeadEnds::Played DeadEnds::Play(const State& first, std::optional<Thing> kept) const {
    std::vector<Node> nodes{{first, 0}};
    // Compares by index, as nodes moves its elements when it grows. Changes are left out, so the
    // same situation reached by another route is the same node.
    const auto isBefore = [&](size_t one, size_t other) {
        const State &a = nodes[one].state, &b = nodes[other].state;
        return std::tie(a.steps, a.values) < std::tie(b.steps, b.values);
    };
    std::set<size_t, decltype(isBefore)> known({0}, isBefore);
    std::set<size_t> open{0};
    std::set<std::pair<size_t, size_t>> openByTurn{{0, 0}};
    std::map<Moment, size_t> turns{{first.steps.front().at, 1}};
    size_t values = 0;
    while (!open.empty() && nodes.size() < mostNodes && values < mostValues) {
        const bool isSecondHalf = nodes.size() > mostNodes / 2 || values > mostValues / 2;
        // The lowest turn comes first, so a scene with 500 states doesn't hold up one with 3.
        // Beyond half of either limit the newest open node is taken instead.
        const size_t i = isSecondHalf ? *open.rbegin() : openByTurn.begin()->second;
        open.erase(i);
        openByTurn.erase({nodes[i].turn, i});
        // A copy, because nodes grows below, and because the node has to keep its changes for
        // Explain.
        State state = nodes[i].state;
        if (IsOver(state)) continue;
        if (state.IsFree()) state.changes.clear();
        std::vector<State> next;
        Choose(state, state.steps.back().at, kept, next);
        for (State& one : next) {
            values += one.values.size();
            size_t& turn = turns[one.steps.front().at];
            // Has to be in nodes before known can compare it. A duplicate is taken out again and
            // only adds a predecessor to the node that was there.
            nodes.push_back({std::move(one), turn});
            const auto [node, isNew] = known.insert(nodes.size() - 1);
            if (isNew) {
                open.insert(*node);
                openByTurn.emplace(turn++, *node);
            } else {
                nodes.pop_back();
            }
            // For all but the first node, the first entry is the node from which it was found;
            // FirstLost follows these back to the beginning.
            nodes[*node].before.push_back(i);
        }
    }
    return {std::move(nodes), open.empty()};
}

// ---- Being lost

Story::Reached DeadEnds::Follow(const State& state, const Story::Changes& changes) const {
    Story::Changes now = changes;
    now.now = state.values;
    return story.Follow(state.steps.front().at, now);
}

bool DeadEnds::IsLost(const State& state, const Mended& mended) const {
    const Story::Reached reached = Follow(state, mended.changes);
    return std::ranges::none_of(story.Ends(),
                                [&](const auto& end) { return reached.moments[size_t(end.first)]; }) &&
           std::ranges::none_of(mended.left, [&](Moment scene) { return reached.moments[size_t(scene)]; });
}

/// The state on the way to a lost one in which players were free and lost for the first time.
const DeadEnds::State& DeadEnds::FirstLost(const std::vector<Node>& nodes, const Node& lost,
                                           const Mended& mended) const {
    std::vector<const Node*> back{&lost};  // to the beginning
    while (back.back() != &nodes.front()) back.push_back(&nodes[back.back()->before.front()]);
    // A binary search from the lost node backwards, which needs the lost states to stand before
    // all others; 1000 nodes take about ten tests. The loop then starts at the earliest lost state
    // and goes towards the lost node until players are free. That node has to be free itself, or
    // the loop would run past it.
    auto first = std::ranges::partition_point(back, [&](const Node* node) { return IsLost(node->state, mended); });
    do --first;
    while (!(*first)->state.IsFree());
    return (*first)->state;
}

DeadEnds::Found DeadEnds::Explain(const State& state, const Mended& mended) const {
    Found found{state.steps.front().at, state.steps.front().at, {}, {}, {}};
    // Undoes one change at a time, each on a fresh copy. If several would do, the last one is
    // named.
    for (const Change& change : state.changes) {
        State without = state;
        SetValue(without, change.thing, change.before);
        if (IsLost(without, mended)) continue;
        found.step = change.at;
        found.changed = change.thing;
    }
    State before = state;  // several changes may have closed it together
    // Undoes more and more, from the latest change back: if A and then B have closed it together,
    // undoing B isn't enough, and A gets named.
    for (auto change = state.changes.rbegin(); change != state.changes.rend() && !found.changed; ++change) {
        SetValue(before, change->thing, change->before);
        if (IsLost(before, mended)) continue;
        found.step = change->at;
        found.changed = change->thing;
    }
    found.way = FindWay(state, found.changed, mended);
    return found;
}

/// Finds what would lead on if it were open: something that asks for this thing; without one, a check if there is any.
std::optional<size_t> DeadEnds::FindWay(const State& state, std::optional<Thing> asked,
                                        const Mended& mended) const {
    std::optional<size_t> best;
    for (const size_t i : Follow(state, mended.changes).closed) {
        const Need& need = *story.Ways()[i].need;
        if (asked ? need.thing != asked : need.thing.kind == Thing::Choice) continue;
        Mended open = mended;
        open.changes.open.insert(i);
        if (IsLost(state, open)) continue;
        if (asked || need.answer != Answer::None) return i;
        if (!best) best = i;
    }
    return best;
}

/// Finds an item without which everybody is lost who is there, or for whom the same thing has changed.
std::optional<Thing> DeadEnds::FindMissing(const std::vector<Node>& nodes, const State& lost, const Found& found,
                                           const Mended& mended) {
    const auto holds = [this](const State& state, Thing thing) { return ValueOf(state, thing) != 0; };
    std::map<Thing, size_t> held;  // in how many states
    for (const Thing& thing : things)
        if (thing.IsItem() && !holds(lost, thing)) held[thing] = 0;
    bool isAnybodySafe = false;
    for (const Node& node : nodes) {
        const State& state = node.state;
        if (!state.IsFree() || IsOver(state) ||
            (found.changed ? ValueOf(state, *found.changed) != ValueOf(lost, *found.changed)
                           : state.steps.front().at != found.scene))
            continue;
        if (!node.isSafe && !Spend()) return {};
        const bool isLost = !node.isSafe && IsLost(state, mended);
        for (auto& [thing, count] : held) count += holds(state, thing);
        if (isLost) continue;
        isAnybodySafe = true;
        std::erase_if(held, [&](const auto& one) { return !holds(state, one.first); });
    }
    // What is left is held by everyone here who isn't lost. If that is a key in 2 states and a
    // lamp in 3, somebody is lost in spite of the lamp, so the key is named. With nobody safe,
    // nothing was ruled out and there is no answer.
    const auto rarest = std::ranges::min_element(held, {}, [](const auto& one) { return one.second; });
    return !isAnybodySafe || rarest == held.end() ? std::nullopt : std::optional(rarest->first);
}

/// False once too much has been tried.
bool DeadEnds::Spend() {
    // One try costs as much as the story has ways: with 2000 of them, 4'000'000 allow 2000 tries.
    // The budget isn't renewed, so all calls of Find share it.
    if (effort < story.Ways().size()) return false;
    effort -= story.Ways().size();
    return true;
}

/// Whoever can surely get to an end isn't lost.
void DeadEnds::FindSafe(std::vector<Node>& nodes) const {
    std::vector<size_t> safe;
    for (size_t i = 0; i < nodes.size(); ++i)
        if (IsOver(nodes[i].state)) safe.push_back(i);
    // Goes from the ends back along before; the mark keeps circles from being walked again.
    while (!safe.empty()) {
        Node& node = nodes[safe.back()];
        safe.pop_back();
        if (std::exchange(node.isSafe, true)) continue;
        safe.insert(safe.end(), node.before.begin(), node.before.end());
    }
}

/// Finds items that players hold only until they are free to go, if the game would end for those who kept them.
std::vector<DeadEnds::Found> DeadEnds::FindFleeting(const State& first, const std::vector<Node>& nodes) const {
    std::vector<State> next;
    for (const Node& node : nodes) Choose(node.state, node.state.steps.back().at, {}, next);
    std::map<Thing, Moment> lost;  // where
    for (const State& state : next)
        for (const Change& change : state.changes)
            if (change.thing.IsItem() && state.IsFree() && change.before > 0) lost.emplace(change.thing, change.at);
    std::vector<Found> all;
    for (const auto& [thing, step] : lost) {
        if (std::ranges::any_of(
                nodes, [&](const Node& node) { return node.state.IsFree() && ValueOf(node.state, thing) != 0; }))
            continue;
        // Plays once more from the beginning with the item held and all effects on it ignored. If
        // this gets to an end, losing the item is what matters.
        State held = first;
        SetValue(held, thing, 1);
        if (std::ranges::any_of(Play(held, thing).nodes, [this](const Node& node) { return IsOver(node.state); }))
            all.push_back({first.steps.front().at, step, thing, {}, thing});
    }
    return all;
}

std::optional<Moment> DeadEnds::EndWithout(Thing thing) const {
    const auto end = std::ranges::find_if(
        ends, [&](const State& state) { return !things.contains(thing) || ValueOf(state, thing) == 0; });
    if (end == ends.end()) return {};
    Story::Changes changes;
    const Story::Reached with = story.Follow(Story::start, changes);
    changes.never.insert(thing);  // perhaps it was only used up
    const Story::Reached without = story.Follow(Story::start, changes);
    const bool isNeeded = std::ranges::any_of(story.Ends(), [&](const auto& one) {
        return with.moments[size_t(one.first)] && !without.moments[size_t(one.first)];
    });
    return isNeeded ? std::nullopt : std::optional(end->steps.back().at);
}

std::vector<DeadEnds::Found> DeadEnds::Find(Moment begin, Mended& mended) {
    const State begun{{{begin}}, {}, {}};
    const std::optional<State> first = IsLost(begun, mended) ? std::nullopt : GoOn(begun, {});
    if (!first) return {};
    auto [nodes, isWhole] = Play(*first);
    FindSafe(nodes);
    for (const Node& node : nodes)
        if (IsOver(node.state)) ends.push_back(node.state);
    std::vector<Found> all;
    // All nodes come from the first, so if that isn't safe, Play has found no end. isWhole rules
    // out that the limits cut it short.
    if (!nodes.front().isSafe && isWhole) all = FindFleeting(*first, nodes);
    std::vector<const Node*> tried;
    for (const Node& node : nodes)
        if (!node.isSafe && node.state.IsFree()) tried.push_back(&node);
    // Takes the earliest states of all scenes first, so that the budget isn't used up on one
    // scene.
    std::ranges::stable_sort(tried, {}, &Node::turn);
    for (const Node* node : tried) {
        if (!Spend()) break;
        while (IsLost(node->state, mended)) {
            const State& lost = FirstLost(nodes, *node, mended);
            Found found = Explain(lost, mended);
            found.missing = FindMissing(nodes, lost, found, mended);
            if (found.missing && !found.changed) found.way.reset();  // that says more
            all.push_back(found);
            // Each round has to mend something, or the while loop would test the same state
            // forever. What is mended stays so for the other nodes and, as the caller owns it, for
            // later calls of Find that get it, so one dead end isn't told again for each state
            // behind it.
            if (found.way && (!found.changed || found.changed->kind != Thing::Choice))
                mended.changes.open.insert(*found.way);
            else if (found.changed)
                mended.changes.any.insert(*found.changed);
            else
                mended.left.insert(found.scene);
        }
    }
    return all;
}
