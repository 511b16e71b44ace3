#include "game/mistakes/Story.h"

#include <algorithm>

using Vek::IntCondition;

Need Need::Opposite() const {
    Need opposite = *this;
    opposite.answer = answer == Answer::Yes ? Answer::No : Answer::Yes;
    if (condition == IntCondition::EqualTo || condition == IntCondition::NotEqualTo) {
        opposite.condition = condition == IntCondition::EqualTo ? IntCondition::NotEqualTo : IntCondition::EqualTo;
    } else {
        const bool isLess = condition == IntCondition::LessThan;
        opposite.condition = isLess ? IntCondition::MoreThan : IntCondition::LessThan;
        opposite.value += isLess ? -1 : 1;
    }
    return opposite;
}

Story::Story() : waysFrom(always + 1), effects(always + 1) {
    Lead(start, always);
}

Story::Moment Story::Add() {
    waysFrom.emplace_back();
    effects.emplace_back();
    return Moment(effects.size()) - 1;
}

Story::Moment Story::Scene(const std::string& name) {
    const auto [scene, isNew] = scenes.emplace(name, 0);
    if (isNew) {
        scene->second = Add();
        Lead(anywhere, scene->second);
        Lead(scene->second, always);
    }
    return scene->second;
}

void Story::Lead(Moment from, Moment to, std::optional<Need> need, const std::string& place, Kind kind) {
    if (need) highest[need->thing] = std::max(highest[need->thing], std::abs(need->value) + 1);
    waysFrom[size_t(from)].push_back(ways.size());
    ways.push_back({from, to, need, place, kind});
}

Thing Story::AddChoice(std::optional<int> value) {
    const Thing choice{Thing::Choice, ++choices};
    first[choice] = {value};
    return choice;
}

void Story::Ask(Thing thing, const std::string& place, bool isNeeded) {
    if (isNeeded && needed.insert(thing).second)
        asked[thing] = place;
    else
        asked.emplace(thing, place);
}

void Story::Change(Moment at, Thing thing, std::optional<int> value, bool isSure) {
    effects[size_t(at)].push_back({thing, value, isSure});
}

void Story::Tell(Thing number, Thing item) {
    const auto held = first.find(item);
    if ((held != first.end() && held->second != Values{0}) || !HasMet({item}, {})) return Begin(number, 1);
    for (std::vector<Effect>& all : effects)
        for (size_t i = 0; i < all.size(); ++i)
            if (all[i].thing == item && all[i].value != 0) all.push_back({number, 1, all[i].isSure});
}

std::string Story::PlaceOf(Moment moment) const {
    const auto place = places.find(moment);
    return place == places.end() ? "" : place->second;
}

int Story::FirstValue(Thing thing) const {
    const auto values = first.find(thing);
    return values == first.end() ? 0 : values->second.begin()->value_or(0);
}

int Story::Counted(const Effect& effect, int value) const {
    const auto most = highest.find(effect.thing);
    return most == highest.end() ? 0 : std::clamp(value + effect.added, -most->second, most->second);
}

bool Story::IsMet(const Need& need, const Values& values) {
    return std::ranges::any_of(values, [&](std::optional<int> value) { return !value || need.IsMetBy(*value); });
}

bool Story::CanMeet(const Need& need) const {
    const auto values = first.find(need.thing);
    return IsMet(need, values == first.end() ? Values{0} : values->second) || HasMet(need, {});
}

bool Story::HasMet(const Need& need, const Reached& reached) const {
    for (size_t i = 0; i < effects.size(); ++i)
        for (const Effect& effect : effects[i])
            if ((reached.moments.empty() || reached.moments[i]) && effect.thing == need.thing &&
                IsMet(need, {effect.value}))
                return true;
    return false;
}

bool Story::IsReset(Thing thing) const {
    const int value = FirstValue(thing);
    return HasMet({thing, IntCondition::EqualTo, value}, {});
}

Story::Reached Story::Follow(Moment from, const Changes& changes) const {
    Reached reached{std::vector<bool>(effects.size()), first, {}};
    for (const auto& [thing, value] : changes.now) reached.things[thing] = {value};
    for (const Thing& thing : changes.any) reached.things[thing] = {std::nullopt};
    std::vector<Moment> open{from};
    std::vector<const Effect*> counters;
    const auto count = [&](const Effect& counter) {
        Values& values = reached.things.try_emplace(counter.thing, Values{0}).first->second;
        for (std::optional<int> value : Values(values))
            while (value && values.insert(value = Counted(counter, *value)).second) continue;
    };
    const auto isOpen = [&](size_t i) {
        const std::optional<Need>& need = ways[i].need;
        if (changes.closed.contains(i)) return false;
        return !need || changes.open.contains(i) ||
               IsMet(*need, reached.things.try_emplace(need->thing, Values{0}).first->second);
    };
    while (!open.empty()) {
        const Moment moment = open.back();
        open.pop_back();
        if (!reached.moments[size_t(moment)]) {
            reached.moments[size_t(moment)] = true;
            for (const Effect& effect : effects[size_t(moment)]) {
                if (changes.never.contains(effect.thing)) continue;
                if (effect.added)
                    counters.push_back(&effect);
                else
                    reached.things.try_emplace(effect.thing, Values{0}).first->second.insert(effect.value);
            }
            for (const size_t i : waysFrom[size_t(moment)]) reached.closed.push_back(i);
        }
        if (!open.empty()) continue;
        for (size_t i = 0; i < counters.size(); ++i)  // one can give the next one new values
            for (const Effect* counter : counters) count(*counter);
        std::erase_if(reached.closed, [&](size_t i) {
            if (!isOpen(i)) return false;
            open.push_back(ways[i].to);
            return true;
        });
    }
    std::ranges::sort(reached.closed);
    return reached;
}

bool Story::LeadsDirectly(Moment from, const std::set<Moment>& to) const {
    std::set<Moment> seen;
    std::vector<Moment> open{from};
    while (!open.empty()) {
        const Moment moment = open.back();
        open.pop_back();
        if (to.contains(moment)) return true;
        if (!seen.insert(moment).second) continue;
        for (const size_t i : waysFrom[size_t(moment)])
            if (ways[i].IsDirect()) open.push_back(ways[i].to);
    }
    return false;
}
