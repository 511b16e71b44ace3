/*
 * Builds a graph of moments and ways and finds out what can be reached in it. Writing comes first:
 * Add, Scene, Spot, Lead and Change fill the graph, LeadBack needs the scenes and their ways, and
 * Limit needs everything. Follow then walks on from a moment and gathers the values that things
 * can have, opening ways as their needs become possible. Since values are only added there and
 * never taken away, it finds what may happen, not what must.
 */
#include "game/mistakes/Story.h"

#include <algorithm>
#include <climits>

#include "game/mistakes/HowOften.h"

using Vek::IntCondition;

// The opposite of "more than 3" is "less than 4", and that of "less than 3" is "more than 2". The
// sum is made in 64 bits, so it can't overflow an int before it is clamped.
Need Need::Opposite() const {
    Need opposite = *this;
    opposite.answer = answer == Answer::Yes ? Answer::No : Answer::Yes;
    if (condition == IntCondition::EqualTo || condition == IntCondition::NotEqualTo) {
        opposite.condition = condition == IntCondition::EqualTo ? IntCondition::NotEqualTo : IntCondition::EqualTo;
    } else {
        const bool isLess = condition == IntCondition::LessThan;
        opposite.condition = isLess ? IntCondition::MoreThan : IntCondition::LessThan;
        opposite.value = int(std::clamp<int64_t>(int64_t(value) + (isLess ? -1 : 1), INT_MIN, INT_MAX));
    }
    return opposite;
}

// ---- Values

bool Values::Add(const Values& others) {
    // The limit of 10^18 leaves room in 64 bits for the sums below.
    constexpr int64_t unlimited = Story::often * Story::often;
    const size_t before = known.size();
    known.insert(others.known.begin(), others.known.end());
    up = std::min(up + others.up, unlimited);
    down = std::min(down + others.down, unlimited);
    // Follow asks closed ways again only if this is true. Anything counted is new, even where the
    // limit has been reached already.
    const bool isNew = known.size() > before || others.up || others.down || (others.isAny && !isAny);
    isAny |= others.isAny;
    return isNew;
}

// Without known values and `isAny`, no need is met. From a known 0 with up 3, all values from 0 to
// 3 count as possible, even if players can only add 3 at once.
bool Values::Meet(const Need& need) const {
    return isAny || std::ranges::any_of(known, [&](int one) {
               switch (need.condition) {
                   case IntCondition::EqualTo:
                       return one - down <= need.value && need.value <= one + up;
                   case IntCondition::NotEqualTo:
                       return one != need.value || up || down;
                   case IntCondition::LessThan:
                       return one - down < need.value;
                   case IntCondition::MoreThan:
                       return one + up > need.value;
               }
               return true;
           });
}

namespace {

Values valuesOf(std::optional<int> value) {
    return value ? Values{{*value}} : Values{.isAny = true};
}

// Adding -2 at most 3 times gives down 6 and up 0. There is no known value in that, for it only
// widens those that are there already.
Values valuesOf(const Story::Effect& effect) {
    if (!effect.added) return valuesOf(effect.value);
    const int64_t all = effect.added * effect.times;
    return {.up = std::max<int64_t>(all, 0), .down = std::max<int64_t>(-all, 0)};
}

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
    // "chapter/Town" and "Town" are the same scene. Without a slash, rfind gives npos, and npos +
    // 1 is 0, so the whole name is kept.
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
        // After tells values apart up to 2 beyond the largest one asked for. For "more than 5"
        // that is 7, which then stands for 7 and all above.
        int& most = highest[terms.need->thing];
        most = std::max(most, int(std::min<int64_t>(std::abs(int64_t(terms.need->value)) + 2, often)));
    }
    nodes[size_t(from)].ways.push_back(ways.size());
    ways.push_back({terms, from, to});
}

// Both must be kept in step, since ValuesOf looks only at the moments in `changers`.
void Story::Change(Moment at, const Effect& effect) {
    nodes[size_t(at)].effects.push_back(effect);
    changers[effect.thing].insert(at);
}

void Story::SetThen(Moment at, Then then) {
    nodes[size_t(at)].then = then;
    if (then == Then::EndOfGame) ends.insert(at);
}

void Story::LeadBack() {
    // Scenes that can begin at any time can be entered from anywhere, so a door back in them may
    // lead anywhere.
    for (const Moment scene : ScenesAfter(always)) Lead(Before(scene), anywhere, {.kind = Kind::Back});
    // Each pair is led back once. If A leads to B, a door back in B leads to A. Then A follows B
    // too, so a door back in A can lead to B, which takes another round to find.
    std::set<std::pair<Moment, Moment>> known;
    size_t before;
    do {  // they can also have come through another door back
        before = known.size();
        for (const auto& [name, from] : scenes)
            for (const Moment scene : ScenesAfter(from))
                if (known.emplace(scene, from).second) Lead(Before(scene), from, {.kind = Kind::Back});
    } while (known.size() > before);
}

void Story::SetFirst(Thing thing, std::optional<int> value) {
    first[thing] = valuesOf(value);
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
    // An entry gives way while its place is empty, or when a question that is needed follows one
    // that isn't.
    if (first.place.empty() || (isNeeded && !first.isNeeded)) first = {place, isNeeded};
}

void Story::Limit() {
    HowOften howOften(*this);
    for (size_t moment = 0; moment < nodes.size(); ++moment)
        for (Effect& effect : nodes[moment].effects)
            if (effect.added) effect.times = howOften.TimesOf(Moment(moment));
}

// ---- What it says

std::optional<std::string> Story::AskedAt(Thing thing) const {
    const auto question = asked.find(thing);
    return question == asked.end() ? std::nullopt : std::optional(question->second.place);
}

const std::set<Story::Moment>& Story::ChangersOf(Thing thing) const {
    // Callers get a reference, so the empty set has to outlive the call.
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
    // If the effect may also not happen, the value is known only where both outcomes agree.
    if (!effect.isSure) return effect.value == value ? value : std::nullopt;
    if (!effect.added) return effect.value;
    const auto found = highest.find(effect.thing);
    const int most = found == highest.end() ? 0 : found->second;
    // If `most` is 7, a value of 7 can also stand for 9, so taking 1 leaves it unknown, while
    // adding 1 keeps it at 7.
    if (!value || (std::abs(*value) == most && (*value > 0) != (effect.added > 0))) return {};  // it may be more
    return int(std::clamp<int64_t>(int64_t(*value) + effect.added, effect.thing.IsItem() ? 0 : -most, most));
}

Values Story::ValuesOf(Thing thing, const std::vector<bool>* reached) const {
    Values values = FirstValues(thing);
    for (const Moment at : ChangersOf(thing))
        for (const Effect& effect : nodes[size_t(at)].effects)
            if (effect.thing == thing && (!reached || (*reached)[size_t(at)])) values.Add(valuesOf(effect));
    return values;
}

// ---- Following it

Story::Reached Story::Follow(Moment from, const Changes& changes) const {
    Reached reached{std::vector<bool>(nodes.size()), {}, {}};
    // Things enter the map when a need or an effect first touches them, with the values of a new
    // game unless `changes` gave others.
    const auto valuesOfThing = [&](const Thing& thing) -> Values& {
        const auto known = reached.things.lower_bound(thing);
        if (known != reached.things.end() && known->first == thing) return known->second;
        return reached.things.emplace_hint(known, thing, FirstValues(thing))->second;
    };
    for (const auto& [thing, value] : changes.now) reached.things[thing] = valuesOf(value);
    for (const Thing& thing : changes.any) valuesOfThing(thing).isAny = true;
    std::vector<Moment> open{from};
    std::map<Thing, std::vector<size_t>> closed;  // by what they need
    // A way whose need can't be met yet waits under its thing until that thing gains values.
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
        // The waiting ways are taken out of the list before they are asked again, since `ask` puts
        // those that stay closed back into the same list.
        for (const Effect& effect : nodes[size_t(moment)].effects)
            if (!changes.never.contains(effect.thing) && valuesOfThing(effect.thing).Add(valuesOf(effect)))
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
    // A moment enters `open` only when it is first found, so circles in the graph come to an end.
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

// Ways into scenes and to `always` aren't followed, but `from` itself is included even if it is a
// scene.
std::set<Story::Moment> Story::Around(Moment from) const {
    std::set<Moment> elsewhere{always};
    for (const auto& [name, scene] : scenes) elsewhere.insert(scene);
    return momentsAfter(*this, from, [&](const Way& way) { return !elsewhere.contains(way.to); });
}

// Around stops before other scenes, so the ways out of its moments are looked at once more for
// those that enter one. A way that enters `from` again doesn't count.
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
