#include "game/mistakes/DeadEnds.h"

#include <algorithm>
#include <utility>

using Kind = Story::Kind;
using Moment = Story::Moment;

DeadEnds::DeadEnds(const Story& story, const Story::Changes& mended) : story(story), mended(mended) {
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
    std::set<Thing> found;
    for (bool isDone = false; !isDone;) {
        isDone = true;
        for (auto i = story.Ways().rbegin(); i != story.Ways().rend(); ++i) {
            const Story::Way& way = *i;
            const bool isChange = std::ranges::any_of(
                story.EffectsOf(way.to), [&](const Story::Effect& effect) { return found.contains(effect.thing); });
            if (!isChange && !matter.contains(way.to)) continue;
            isDone &= !matter.insert(way.to).second;
            if (way.need) isDone &= !found.insert(way.need->thing).second;
            if (!scenes.contains(way.from)) isDone &= !matter.insert(way.from).second;
        }
    }
    things.assign(found.begin(), found.end());
}

std::optional<size_t> DeadEnds::IndexOf(const Thing& thing) const {
    const auto found = std::ranges::lower_bound(things, thing);
    return found != things.end() && *found == thing ? std::optional(size_t(found - things.begin())) : std::nullopt;
}

// ---- Playing

bool DeadEnds::IsMet(const std::optional<Need>& need, const Values& values) const {
    if (!need) return true;
    const std::optional<size_t> thing = IndexOf(need->thing);
    return thing && values[*thing] && need->IsMetBy(*values[*thing]);
}

void DeadEnds::Apply(State& state, Moment at) const {
    for (const Story::Effect& effect : story.EffectsOf(at)) {
        const std::optional<size_t> thing = IndexOf(effect.thing);
        if (!thing || thing == kept) continue;
        std::optional<int>& now = state.values[*thing];
        std::optional<int> value = effect.isSure || effect.value == now ? effect.value : std::nullopt;
        if (effect.added && now) value = story.Counted(effect, *now);
        if (value == now) continue;
        state.changes.push_back({at, *thing, now});
        now = value;
    }
    if (!story.IsExit(at)) return;
    const auto talk = std::find_if(state.steps.rbegin(), state.steps.rend(),
                                   [this](const Step& step) { return waiting.contains(step.at); });
    if (!scenes.contains(talk->at)) state.steps.erase(std::next(talk).base());
}

/// Lets the last step be followed by what follows by itself. False if it isn't known what that is.
bool DeadEnds::GoOnAfter(State& state, Moment at) const {
    std::set<Moment> next;
    for (const size_t i : story.WaysFrom(at)) {
        const Story::Way& way = story.Ways()[i];
        if (way.kind != Kind::Next) continue;
        if (scenes.contains(way.to)) {
            state.steps = {{way.to}};
            return true;
        }
        if (way.need && !IndexOf(way.need->thing)) {
            if (next.empty()) next.insert(way.to);  // it doesn't matter which
        } else if (IsMet(way.need, state.values))
            next.insert(way.to);
        else if (!IsMet(way.need->Opposite(), state.values))
            return false;
    }
    state.steps.pop_back();
    if (!next.empty()) state.steps.push_back({*next.begin()});
    return next.size() < 2;
}

/// Plays until players can choose again, or the game ends. False if it isn't known how it goes on.
bool DeadEnds::GoOn(State& state) const {
    constexpr int most = 1000;  // a list can run in a circle
    for (int i = 0; i < most; ++i) {
        const Step step = state.steps.back();
        if (step.isDone) {
            if (waiting.contains(step.at)) return true;
            if (!GoOnAfter(state, step.at)) return false;
            continue;
        }
        if (story.Ends().contains(step.at)) {
            state.steps.clear();
            return true;
        }
        state.steps.back().isDone = true;
        Apply(state, step.at);
        for (const size_t way : story.WaysFrom(step.at))
            if (const Kind kind = story.Ways()[way].kind; kind == Kind::Called || kind == Kind::Asked)
                state.steps.push_back({story.Ways()[way].to});
    }
    return false;
}

/// Adds the states that players can choose.
void DeadEnds::Choose(const State& state, Moment from, std::vector<State>& next) const {
    for (const size_t i : story.WaysFrom(from)) {
        const Story::Way& way = story.Ways()[i];
        if (way.kind != Kind::Chosen || !IsMet(way.need, state.values)) continue;
        const auto& after = story.WaysFrom(way.to);
        const bool isPart =
            std::ranges::any_of(after, [this](size_t one) { return story.Ways()[one].kind == Kind::Chosen; });
        State chosen = state;
        if (isPart) {
            Apply(chosen, way.to);
            Choose(chosen, way.to, next);
            continue;
        }
        chosen.steps.push_back({way.to});
        if (GoOn(chosen)) next.push_back(std::move(chosen));
    }
}

// ---- Being lost

Story::Reached DeadEnds::Follow(const State& state, const Story::Changes& changes) const {
    Story::Changes now = changes;
    for (size_t i = 0; i < things.size(); ++i) now.now[things[i]] = state.values[i];
    return story.Follow(state.steps.front().at, now);
}

bool DeadEnds::IsLost(const State& state, const Story::Changes& changes) const {
    const Story::Reached reached = Follow(state, changes);
    return std::ranges::none_of(story.Ends(),
                                [&](const auto& end) { return reached.moments[size_t(end.first)]; }) &&
           std::ranges::none_of(left, [&](Moment scene) { return reached.moments[size_t(scene)]; });
}

DeadEnds::Found DeadEnds::Explain(const State& state) const {
    Found found{state.steps.front().at, state.steps.front().at, {}, {}, {}};
    for (const Change& change : state.changes) {
        State without = state;
        without.values[change.thing] = change.before;
        if (IsLost(without)) continue;
        found.step = change.at;
        found.changed = things[change.thing];
    }
    State before = state;  // several changes may have closed it together
    for (auto change = state.changes.rbegin(); change != state.changes.rend() && !found.changed; ++change) {
        before.values[change->thing] = change->before;
        if (IsLost(before)) continue;
        found.step = change->at;
        found.changed = things[change->thing];
    }
    found.way = FindWay(state, found.changed);
    return found;
}

/// Finds what would lead on if it were open: something that asks for this thing; without one, a check if there is any.
std::optional<size_t> DeadEnds::FindWay(const State& state, std::optional<Thing> asked) const {
    std::optional<size_t> best;
    for (const size_t i : Follow(state, mended).closed) {
        const Need& need = *story.Ways()[i].need;
        if (asked ? need.thing != asked : need.thing.kind == Thing::Choice) continue;
        Story::Changes changes = mended;
        changes.open.insert(i);
        if (IsLost(state, changes)) continue;
        if (asked || need.answer != Answer::None) return i;
        if (!best) best = i;
    }
    return best;
}

/// Finds an item without which everybody is lost who is there, or for whom the same thing has changed.
std::optional<Thing> DeadEnds::FindMissing(const std::vector<Node>& nodes, const State& lost, const Found& found) {
    const size_t changed = found.changed ? IndexOf(*found.changed).value() : 0;
    std::vector<size_t> lacking(things.size());  // how many states lack it
    std::vector<bool> isNeeded(things.size(), true);
    for (const Node& node : nodes) {
        const State& state = node.state;
        if (!state.IsFree() ||
            (found.changed ? state.values[changed] != lost.values[changed] : state.steps.front().at != found.scene))
            continue;
        if (!node.isSafe && !Spend()) return {};
        const bool isLost = !node.isSafe && IsLost(state);
        for (size_t i = 0; i < things.size(); ++i) {
            if (state.values[i] != 0) continue;
            ++lacking[i];
            if (!isLost) isNeeded[i] = false;
        }
    }
    std::optional<size_t> best;
    for (size_t i = 0; i < things.size(); ++i)
        if (things[i].IsItem() && lost.values[i] == 0 && isNeeded[i] && (!best || lacking[i] > lacking[*best]))
            best = i;
    return best ? std::optional(things[*best]) : std::nullopt;
}

/// False once too much has been tried.
bool DeadEnds::Spend() {
    if (effort < story.Ways().size()) return false;
    effort -= story.Ways().size();
    return true;
}

void DeadEnds::Mend(const Found& found) {
    if (found.way && (!found.changed || found.changed->kind != Thing::Choice))
        mended.open.insert(*found.way);
    else if (found.changed)
        mended.any.insert(*found.changed);
    else
        left.insert(found.scene);
}

/// Plays all that players can do, shortest ways first.
std::vector<DeadEnds::Node> DeadEnds::Play(const State& first) const {
    std::vector<Node> nodes{{first}};
    std::map<std::pair<std::vector<Step>, Values>, size_t> seen{{{first.steps, first.values}, 0}};
    for (size_t i = 0; i < nodes.size() && nodes.size() < mostNodes; ++i) {
        State state = nodes[i].state;
        if (state.steps.empty()) continue;
        if (state.IsFree()) state.changes.clear();
        std::vector<State> next;
        Choose(state, state.steps.back().at, next);
        for (State& one : next) {
            const auto [node, isNew] = seen.emplace(std::pair(one.steps, one.values), nodes.size());
            if (isNew) nodes.push_back({std::move(one)});
            nodes[node->second].before.push_back(i);
        }
    }
    return nodes;
}

/// Whoever can surely get to an end isn't lost.
void DeadEnds::FindSafe(std::vector<Node>& nodes) {
    std::vector<size_t> safe;
    for (size_t i = 0; i < nodes.size(); ++i)
        if (nodes[i].state.steps.empty()) safe.push_back(i);
    while (!safe.empty()) {
        Node& node = nodes[safe.back()];
        safe.pop_back();
        if (std::exchange(node.isSafe, true)) continue;
        safe.insert(safe.end(), node.before.begin(), node.before.end());
    }
}

/// Finds items that players hold only until they are free to go, if the game would end for those who kept them.
std::vector<DeadEnds::Found> DeadEnds::FindFleeting(const State& first, const std::vector<Node>& nodes) {
    std::vector<State> next;
    for (const Node& node : nodes) Choose(node.state, node.state.steps.back().at, next);
    std::map<size_t, Moment> lost;  // where
    for (const State& state : next)
        for (const Change& change : state.changes)
            if (things[change.thing].IsItem() && state.IsFree() && change.before == 1)
                lost.emplace(change.thing, change.at);
    std::vector<Found> all;
    for (const auto& [thing, step] : lost) {
        if (std::ranges::any_of(
                nodes, [thing](const Node& node) { return node.state.IsFree() && node.state.values[thing] != 0; }))
            continue;
        kept = thing;
        State held = first;
        held.values[thing] = 1;
        if (std::ranges::any_of(Play(held), [](const Node& node) { return node.state.steps.empty(); }))
            all.push_back({first.steps.front().at, step, things[thing], {}, things[thing]});
        kept.reset();
    }
    return all;
}

bool DeadEnds::EndsWithout(Thing thing) const {
    const std::optional<size_t> known = IndexOf(thing);
    if (std::ranges::none_of(ends, [&](const Values& values) { return !known || values[*known] == 0; }))
        return false;
    Story::Changes changes;  // perhaps it was only used up
    changes.never.insert(thing);
    const Story::Reached reached = story.Follow(Story::start, changes);
    return std::ranges::any_of(story.Ends(), [&](const auto& end) { return reached.moments[size_t(end.first)]; });
}

std::vector<DeadEnds::Found> DeadEnds::Find(Moment begin) {
    State first{{{begin}}, {}, {}};
    for (const Thing& thing : things) {
        const auto values = story.First().find(thing);
        first.values.push_back(values == story.First().end() ? std::optional(0) : *values->second.begin());
    }
    if (IsLost(first) || !GoOn(first)) return {};
    std::vector<Node> nodes = Play(first);
    FindSafe(nodes);
    for (const Node& node : nodes)
        if (node.state.steps.empty()) ends.push_back(node.state.values);
    std::vector<Found> all;
    if (!nodes.front().isSafe && nodes.size() < mostNodes) all = FindFleeting(first, nodes);
    for (const Node& node : nodes) {
        if (node.isSafe || !node.state.IsFree()) continue;
        if (!Spend()) break;
        while (IsLost(node.state)) {
            Found found = Explain(node.state);
            found.missing = FindMissing(nodes, node.state, found);
            if (found.missing && !found.changed) found.way.reset();  // that says more
            all.push_back(found);
            Mend(found);
        }
    }
    return all;
}
