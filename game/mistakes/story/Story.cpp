/*
 * Holds the case as a graph of moments joined by ways, and works out which moments can be reached
 * and which values things can have by then. Lead, Change and SetThen write to it, and keep the
 * maps beside the nodes (highest, changers, ends) in step. Follow walks the graph with sets of
 * possible values, while After works out one value after one effect. LeadBack goes by the ways
 * noted so far, so it belongs after the last scene and door.
 */
#include "game/mistakes/story/Story.h"

#include <algorithm>

Values Story::Effect::Results() const {
    // A count gives how far the thing can move in either direction: added -2 with times 3 makes
    // all -6, so up is 0 and down is 6.
    if (!added) return Values::Of(value);
    const int64_t all = added * times;
    return {.up = std::max<int64_t>(all, 0), .down = std::max<int64_t>(-all, 0)};
}

// ---- Writing it

Story::Story() : nodes(always + 1) {
    Lead(start, always);
    SetThen(anywhere, Then::Unknown);
}

Story::Moment Story::Add(const std::string& name) {
    nodes.push_back({name, {}, {}, Then::Ways});
    return Moment(nodes.size()) - 1;
}

Story::Moment Story::Scene(const std::string& name) {
    // Without a slash, rfind gives npos, and npos + 1 is 0, so the whole name stays. "Town/Inn"
    // and "Inn" are the same scene.
    const std::string file = name.substr(name.rfind('/') + 1);
    const auto [scene, isNew] = scenes.emplace(file, 0);
    if (isNew) {
        scene->second = Add(file);
        Lead(anywhere, scene->second);
        Lead(scene->second, always);
    }
    return scene->second;
}

Story::Moment Story::Spot(const std::string& name) {
    const auto [spot, isNew] = spots.emplace(name, 0);
    if (isNew) spot->second = Add();
    return spot->second;
}

void Story::Lead(Moment from, Moment to, const Terms& terms) {
    if (terms.need) {
        // After doesn't tell values apart beyond this bound. A need for 3 or -3 gives 5: 4 is
        // still exact, and 5 stands for 5 or more. The value is widened first, since the absolute
        // value of the lowest int doesn't fit an int.
        int& most = highest[terms.need->thing];
        most = std::max(most, int(std::min(std::abs(int64_t(terms.need->value)) + 2, Values::unlimited)));
    }
    nodes[size_t(from)].ways.push_back(ways.size());
    ways.push_back({terms, from, to});
}

void Story::Change(Moment at, const Effect& effect) {
    nodes[size_t(at)].effects.push_back(effect);
    changers[effect.thing].insert(at);
}

void Story::SetThen(Moment at, Then then) {
    nodes[size_t(at)].then = then;
    if (then == Then::EndOfGame) ends.insert(at);
}

void Story::LeadBack() {
    // Scenes that follow `always` can be entered from any scene, so their way back leads anywhere.
    for (const Moment scene : ScenesAfter(always)) Lead(Before(scene), anywhere, {.kind = Kind::Back});
    std::set<std::pair<Moment, Moment>> known;
    size_t before;
    // If A leads to B and B has a door back, B now leads to A, so the way back from A must lead to
    // B as well. The pairs in known keep a way from being added twice, and the loop ends once a
    // round finds no new pair.
    do {  // they can also have come through another door back
        before = known.size();
        for (const auto& [name, from] : scenes)
            for (const Moment scene : ScenesAfter(from))
                if (known.emplace(scene, from).second) Lead(Before(scene), from, {.kind = Kind::Back});
    } while (known.size() > before);
}

Thing Story::AddChoice(std::optional<int> value) {
    const Thing choice{Thing::Choice, ++choices};
    SetFirst(choice, value);
    return choice;
}

int Story::NumberOf(const std::string& text) {
    const auto number = size_t(std::ranges::find(texts, text) - texts.begin());
    if (number == texts.size()) texts.push_back(text);
    return int(number);
}

void Story::Ask(Thing thing, const std::string& place, bool isNeeded) {
    const auto [known, isNew] = asked.emplace(thing, Question{place, isNeeded});
    Question& first = known->second;
    if (first.place.empty() || (isNeeded && !first.isNeeded)) first = {place, isNeeded};
}

void Story::Limit(Moment at, int64_t times) {
    // This reaches the effects noted up to now, so it must come after Change.
    for (Effect& effect : nodes[size_t(at)].effects) effect.times = times;
}

// ---- What it says

std::optional<std::string> Story::AskedAt(Thing thing) const {
    const auto question = asked.find(thing);
    return question == asked.end() ? std::nullopt : std::optional(question->second.place);
}

const std::set<Story::Moment>& Story::ChangersOf(Thing thing) const {
    static const std::set<Moment> none;
    const auto found = changers.find(thing);
    return found == changers.end() ? none : found->second;
}

Values Story::FirstValues(Thing thing) const {
    const auto values = first.find(thing);
    return values == first.end() ? Values{{0}} : values->second;
}

std::optional<int> Story::FirstValue(Thing thing) const {
    const auto values = first.find(thing);
    if (values == first.end()) return 0;
    return values->second.isAny ? std::nullopt : std::optional(*values->second.known.begin());
}

std::optional<int> Story::After(const Effect& effect, std::optional<int> value) const {
    // An unsure effect leaves a certain value only if both agree: MaySet to 1 keeps 1, but makes 0
    // unknown.
    if (!effect.isSure) return effect.value == value ? value : std::nullopt;
    if (!effect.added) return effect.value;
    const auto found = highest.find(effect.thing);
    const int most = found == highest.end() ? 0 : found->second;
    // With most at 5, 4 plus 3 becomes 5, which then stands for 5 or more. Taking 1 from that
    // gives 4 or more, so the result is unknown, while adding to it leaves 5. Items stop at 0
    // instead of -5.
    if (!value || (std::abs(*value) == most && (*value > 0) != (effect.added > 0))) return {};  // it may be more
    return int(std::clamp<int64_t>(int64_t(*value) + effect.added, effect.thing.IsItem() ? 0 : -most, most));
}

Values Story::ValuesOf(Thing thing, const std::vector<bool>* reached) const {
    Values values = FirstValues(thing);
    for (const Moment at : ChangersOf(thing))
        for (const Effect& effect : nodes[size_t(at)].effects)
            if (effect.thing == thing && (!reached || (*reached)[size_t(at)])) values.Add(effect.Results());
    return values;
}

// ---- Following it

Story::Reached Story::Follow(Moment from, const Changes& changes) const {
    // Values are added and not taken away during the walk, so one visit to each moment is enough,
    // in whatever order they come.
    Reached reached{std::vector<bool>(nodes.size()), {}, {}};
    const auto valuesOfThing = [&](const Thing& thing) -> Values& {
        const auto known = reached.things.lower_bound(thing);
        if (known != reached.things.end() && known->first == thing) return known->second;
        return reached.things.emplace_hint(known, thing, FirstValues(thing))->second;
    };
    for (const auto& [thing, value] : changes.now) reached.things[thing] = Values::Of(value);
    for (const Thing& thing : changes.any) valuesOfThing(thing).isAny = true;
    std::vector<Moment> open{from};
    std::map<Thing, std::vector<size_t>> closed;  // by what they need
    // A way whose need isn't met yet waits under its thing, to be asked again when that thing gets
    // more values.
    const auto ask = [&](size_t i) {
        const std::optional<Need>& need = ways[i].need;
        if (!need || changes.open.contains(i) || valuesOfThing(need->thing).Meet(*need))
            open.push_back(ways[i].to);
        else
            closed[need->thing].push_back(i);
    };
    while (!open.empty()) {
        const Moment moment = open.back();
        open.pop_back();
        if (reached.moments[size_t(moment)]) continue;
        reached.moments[size_t(moment)] = true;
        // A way that needs an item waits until a moment that gives it is reached; then Add reports
        // a change and the way is asked again. The exchange empties the list first, because ask
        // may put ways back into it during the loop.
        for (const Effect& effect : nodes[size_t(moment)].effects)
            if (!changes.never.contains(effect.thing) && valuesOfThing(effect.thing).Add(effect.Results()))
                for (const size_t way : std::exchange(closed[effect.thing], {})) ask(way);
        for (const size_t way : nodes[size_t(moment)].ways)
            if (from != start || ways[way].kind != Kind::Back) ask(way);  // that leads to nothing new
    }
    for (const auto& [thing, all] : closed) reached.closed.insert(reached.closed.end(), all.begin(), all.end());
    std::ranges::sort(reached.closed);
    return reached;
}

namespace {

/// The moment itself, and all that ways of this kind lead to.
template <class IsOpen>
std::set<Story::Moment> momentsAfter(const Story& story, Story::Moment from, const IsOpen& isOpen) {
    std::set<Story::Moment> found{from};
    std::vector<Story::Moment> open{from};
    while (!open.empty()) {
        const Story::Moment moment = open.back();
        open.pop_back();
        for (const size_t i : story[moment].ways)
            if (const Story::Way& way = story.Ways()[i]; isOpen(way) && found.insert(way.to).second)
                open.push_back(way.to);
    }
    return found;
}

}

std::set<Story::Moment> Story::Around(Moment from) const {
    // Scenes and `always` are borders: the walk doesn't enter them, though it may begin in one.
    std::set<Moment> elsewhere{always};
    for (const auto& [name, scene] : scenes) elsewhere.insert(scene);
    return momentsAfter(*this, from, [&](const Way& way) { return !elsewhere.contains(way.to); });
}

std::set<Story::Moment> Story::ScenesAfter(Moment from) const {
    std::set<Moment> begins, found;
    for (const auto& [name, scene] : scenes) begins.insert(scene);
    for (const Moment moment : Around(from))
        for (const size_t i : nodes[size_t(moment)].ways)
            if (ways[i].to != from && begins.contains(ways[i].to)) found.insert(ways[i].to);
    return found;
}

std::set<Story::Moment> Story::DirectlyAfter(Moment from) const {
    return momentsAfter(*this, from, [](const Way& way) { return way.IsDirect(); });
}
