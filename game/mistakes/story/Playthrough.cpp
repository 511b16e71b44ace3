#include "game/mistakes/story/Playthrough.h"

#include <algorithm>
#include <utility>

#include "game/mistakes/story/StoryOfValues.h"

using Kind = Story::Kind;

Playthrough::Playthrough(const Story& story) : story(story) {
    for (const auto& [name, scene] : story.Scenes()) scenes.insert(scene);
    waiting = scenes;
    for (const Story::Way& way : story.Ways())
        if (way.kind == Kind::Asked) waiting.insert(way.to);
    FindBegun();
    FindThings();
    for (const Thing& thing : things)
        if (thing.kind == Thing::Quest) quests[thing] = CountedFor(thing.id);
}

Playthrough Playthrough::Keeping(Thing thing) const {
    Playthrough other = *this;
    other.kept = thing;
    return other;
}

Playthrough Playthrough::KnowingAll() const {
    Playthrough other = *this;
    for (const Story::Way& way : story.Ways())
        if (way.need) other.things.insert(way.need->thing);
    return other;
}

/// They decide about the ends of quests, if there are any.
void Playthrough::FindBegun() {
    if (!std::ranges::count(story.Ways(), Kind::Once, &Story::Way::kind)) return;
    for (Moment at = 0; at < Moment(story.Size()); ++at)
        for (const Story::Effect& effect : story[at].effects)
            if (effect.thing.kind == Thing::Begun) begun.insert(effect.thing);
    things = begun;
}

/// Leaves out what only decides about itself, such as whether something has been picked up already.
void Playthrough::FindThings() {
    // That, or what follows it, leads to another scene or changes one of the things.
    std::set<Moment> matter = scenes;
    matter.insert(story.Ends().begin(), story.Ends().end());
    for (bool isDone = false; !isDone;) {
        isDone = true;
        for (auto i = story.Ways().rbegin(); i != story.Ways().rend(); ++i) {
            const Story::Way& way = *i;
            const bool isChange = std::ranges::any_of(
                story[way.to].effects, [&](const Story::Effect& effect) { return things.contains(effect.thing); });
            if (!isChange && !matter.contains(way.to)) continue;
            isDone &= !matter.insert(way.to).second;
            if (way.need) isDone &= !things.insert(way.need->thing).second;
            if (!scenes.contains(way.from)) isDone &= !matter.insert(way.from).second;
        }
    }
}

// ---- Values

std::optional<int> Playthrough::ValueOf(const State& state, Thing thing) const {
    const auto value = std::ranges::lower_bound(state.values, thing, {}, &Values::value_type::first);
    return value == state.values.end() || value->first != thing ? story.FirstValue(thing) : value->second;
}

void Playthrough::SetValue(State& state, Thing thing, std::optional<int> value) const {
    auto place = std::ranges::lower_bound(state.values, thing, {}, &Values::value_type::first);
    if (place != state.values.end() && place->first == thing) place = state.values.erase(place);
    if (value != story.FirstValue(thing)) state.values.insert(place, {thing, value});
}

std::optional<bool> Playthrough::IsMet(const State& state, const std::optional<Need>& need) const {
    if (!need) return true;
    const std::optional<int> value = ValueOf(state, need->thing);
    return value ? std::optional(need->IsMetBy(*value)) : std::nullopt;
}

void Playthrough::Apply(State& state, Moment at) const {
    for (const Story::Effect& effect : story[at].effects) {
        if (!things.contains(effect.thing) || effect.thing == kept) continue;
        const std::optional<int> now = ValueOf(state, effect.thing), value = story.After(effect, now);
        if (value == now) continue;
        state.changes.push_back({at, effect.thing, now});
        SetValue(state, effect.thing, value);
    }
    CompleteQuests(state);
}

/// As soon as all that counts is held. They stay complete, whatever players lose later.
void Playthrough::CompleteQuests(State& state) const {
    for (const auto& [quest, finds] : quests) {
        if (ValueOf(state, quest) != 0) continue;
        const auto mayHold = [&](const Thing& find) { return ValueOf(state, find) != 0; };
        const auto isKnown = [&](const Thing& find) { return ValueOf(state, find).has_value(); };
        if (std::ranges::all_of(finds, mayHold))
            SetValue(state, quest, std::ranges::all_of(finds, isKnown) ? std::optional(1) : std::nullopt);
    }
}

// ---- What happens by itself

/// Players are where they were before it, once the lists are over that it has called.
void Playthrough::EndTalk(State& state) const {
    const auto talk = std::find_if(state.steps.rbegin(), state.steps.rend(),
                                   [this](const Step& step) { return waiting.contains(step.at); });
    if (!scenes.contains(talk->at)) state.steps.erase(std::next(talk).base());
}

/// The last step begins, or is over. Returns each way to go on; none if that isn't known.
std::vector<Playthrough::State> Playthrough::StepOn(State state) const {
    const Moment at = state.steps.back().at;
    const Story::Node& moment = story[at];
    if (!std::exchange(state.steps.back().hasBegun, true)) {
        Apply(state, at);
        if (moment.then == Story::Then::EndOfTalk) EndTalk(state);
        for (const size_t way : moment.ways)
            if (const Kind kind = story.Ways()[way].kind; kind == Kind::Called || kind == Kind::Asked)
                state.steps.push_back({story.Ways()[way].to});
        return {std::move(state)};
    }
    if (moment.then == Story::Then::Unknown) return {};
    state.steps.pop_back();
    std::vector<State> next;
    for (const size_t i : moment.ways) {
        const Story::Way& way = story.Ways()[i];
        const bool isClosed =
            way.need && things.contains(way.need->thing) && !IsMet(state, way.need).value_or(true);
        if (way.kind != Kind::Next || isClosed) continue;
        next.push_back(state);
        if (scenes.contains(way.to)) next.back().steps.clear();
        next.back().steps.push_back({way.to});
    }
    if (next.empty()) next.push_back(std::move(state));
    return next;
}

/// Goes on until players can choose again, or the game ends. Nothing if it isn't known how, unless all ways lead to the same.
std::optional<Playthrough::State> Playthrough::GoOn(State state) const {
    constexpr int most = 1000;  // a list can run in a circle
    std::vector<State> open{std::move(state)};
    std::set<std::pair<std::vector<Step>, Values>> seen;
    std::optional<State> over;
    for (int i = 0; !open.empty(); ++i) {
        State now = std::move(open.back());
        open.pop_back();
        const bool isAlone = open.empty() && seen.empty();  // as almost always; then nothing has to be compared
        if (i == most) return {};
        if (!isAlone && !seen.emplace(now.steps, now.values).second) continue;
        if (IsOver(now)) now.steps = {now.steps.back()};
        if (IsOver(now) || (now.steps.back().hasBegun && waiting.contains(now.steps.back().at))) {
            if (over && (over->steps != now.steps || over->values != now.values)) return {};
            over = std::move(now);
            continue;
        }
        std::vector<State> next = StepOn(std::move(now));
        if (next.empty()) return {};
        std::ranges::move(next, std::back_inserter(open));
    }
    return over;
}

// ---- Ends of quests

/// Surely: all others that have begun are over.
bool Playthrough::IsCurrent(const State& state, Thing quest) const {
    return std::ranges::all_of(begun, [&](const Thing& one) {
        const std::optional<int> hasBegun = ValueOf(state, one);
        if (one.id == quest.id) return hasBegun == 1;
        return hasBegun == 0 || ValueOf(state, {Thing::Quest, one.id}) == ended;
    });
}

/// Whoever has just completed a quest can't do anything else before.
std::optional<Playthrough::State> Playthrough::EndQuest(const State& state) const {
    for (const size_t i : story[state.steps.back().at].ways) {
        const Story::Way& way = story.Ways()[i];
        if (way.kind != Kind::Once || ValueOf(state, way.need->thing) != 1 || !IsCurrent(state, way.need->thing))
            continue;
        State next = state;
        SetValue(next, way.need->thing, ended);
        next.steps.push_back({way.to});
        return GoOn(std::move(next));
    }
    return {};
}

// ---- What players choose

/// A choice can lead on to others, such as a thing to touch with what is held.
void Playthrough::Choose(const State& state, Moment from, std::vector<State>& next) const {
    for (const size_t i : story[from].ways) {
        const Story::Way& way = story.Ways()[i];
        if (way.kind != Kind::Chosen || !IsMet(state, way.need).value_or(false)) continue;
        State chosen = state;
        if (std::ranges::any_of(story[way.to].ways,
                                [this](size_t one) { return story.Ways()[one].kind == Kind::Chosen; })) {
            Apply(chosen, way.to);
            Choose(chosen, way.to, next);
            continue;
        }
        chosen.steps.push_back({way.to});
        if (auto reached = GoOn(std::move(chosen))) next.push_back(std::move(*reached));
    }
}

std::vector<Playthrough::State> Playthrough::Next(const State& state) const {
    if (IsOver(state)) return {};
    if (auto next = EndQuest(state)) return {std::move(*next)};
    std::vector<State> next;
    Choose(state, state.steps.back().at, next);
    return next;
}

namespace {

void findThoseWhoCanEnd(std::vector<Playthrough::Node>& nodes, std::vector<size_t> ends) {
    while (!ends.empty()) {
        Playthrough::Node& node = nodes[ends.back()];
        ends.pop_back();
        if (!std::exchange(node.canEnd, true)) ends.insert(ends.end(), node.before.begin(), node.before.end());
    }
}

}

/// A large story is never played to its end. So scenes take turns, to get to the last ones, and the second half goes on from
/// where players have just come to, to get behind what takes many steps.
Playthrough::Tree Playthrough::PlayAll(const State& first) const {
    constexpr size_t mostNodes = 20'000, mostValues = 2'000'000;  // of all nodes: less than 100 MB
    std::vector<Node> nodes{{first, 0}};
    const auto isBefore = [&](size_t one, size_t other) {
        const State &a = nodes[one].state, &b = nodes[other].state;
        return std::tie(a.steps, a.values) < std::tie(b.steps, b.values);
    };
    std::set<size_t, decltype(isBefore)> known({0}, isBefore);
    std::set<size_t> open{0};
    std::set<std::pair<size_t, size_t>> openByTurn{{0, 0}};
    std::map<Moment, size_t> turns{{first.Scene(), 1}};
    size_t values = 0;
    while (!open.empty() && nodes.size() < mostNodes && values < mostValues) {
        const bool isSecondHalf = nodes.size() > mostNodes / 2 || values > mostValues / 2;
        const size_t i = isSecondHalf ? *open.rbegin() : openByTurn.begin()->second;
        open.erase(i);
        openByTurn.erase({nodes[i].turn, i});
        State state = nodes[i].state;
        if (state.IsFree()) state.changes.clear();
        for (State& one : Next(state)) {
            values += one.values.size();
            size_t& turn = turns[one.Scene()];
            nodes.push_back({std::move(one), turn});
            const auto [node, isNew] = known.insert(nodes.size() - 1);
            if (isNew) {
                open.insert(*node);
                openByTurn.emplace(turn++, *node);
            } else {
                nodes.pop_back();
            }
            nodes[*node].before.push_back(i);
        }
    }
    std::vector<size_t> ends;
    for (size_t i = 0; i < nodes.size(); ++i)
        if (IsOver(nodes[i].state)) ends.push_back(i);
    findThoseWhoCanEnd(nodes, ends);
    return {std::move(nodes), open.empty()};
}
