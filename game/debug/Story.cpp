#include "game/debug/Story.h"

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

Story::Moment Story::Add() {
    return count++;
}

Story::Moment Story::Scene(const std::string& name) {
    const auto [scene, isNew] = scenes.emplace(name, 0);
    if (isNew) {
        scene->second = Add();
        Lead(anywhere, scene->second);
    }
    return scene->second;
}

void Story::Lead(Moment from, Moment to, std::optional<Need> need, const std::string& place) {
    waysFrom.emplace(from, ways.size());
    ways.push_back({from, to, need, place, false});
}

void Story::LeadDirectly(Moment from, Moment to, std::optional<Need> need, const std::string& place) {
    Lead(from, to, need, place);
    ways.back().isDirect = true;
}

void Story::Change(Moment at, Thing thing, std::optional<int> value) {
    effects.emplace(at, Effect{thing, value});
}

int Story::FirstValue(Thing thing) const {
    const auto values = first.find(thing);
    return values == first.end() ? 0 : values->second.begin()->value_or(0);
}

bool Story::IsMet(const Need& need, const Values& values) {
    return std::ranges::any_of(values, [&](std::optional<int> value) { return !value || need.IsMetBy(*value); });
}

bool Story::CanMeet(const Need& need) const {
    const auto values = first.find(need.thing);
    return IsMet(need, values == first.end() ? Values{0} : values->second) ||
           std::ranges::any_of(effects, [&](const auto& effect) {
               return effect.second.thing == need.thing && IsMet(need, {effect.second.value});
           });
}

bool Story::HasMet(const Need& need, const Reached& reached) const {
    return std::ranges::any_of(effects, [&](const auto& effect) {
        return reached.moments[size_t(effect.first)] && effect.second.thing == need.thing &&
               IsMet(need, {effect.second.value});
    });
}

bool Story::IsReset(Thing thing) const {
    return std::ranges::any_of(effects, [&](const auto& effect) {
        return effect.second.thing == thing && effect.second.value.value_or(FirstValue(thing)) == FirstValue(thing);
    });
}

Story::Reached Story::Follow(Moment from, const Changes& changes) const {
    Reached reached{std::vector<bool>(size_t(count)), first, {}};
    for (const Thing& thing : changes.any) reached.things[thing] = {std::nullopt};
    std::vector<Moment> open{from};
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
            for (auto [i, end] = effects.equal_range(moment); i != end; ++i)
                if (!changes.never.contains(i->second.thing))
                    reached.things.try_emplace(i->second.thing, Values{0}).first->second.insert(i->second.value);
            for (auto [i, end] = waysFrom.equal_range(moment); i != end; ++i) reached.closed.push_back(i->second);
        }
        if (!open.empty()) continue;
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
        for (auto [i, end] = waysFrom.equal_range(moment); i != end; ++i)
            if (ways[i->second].isDirect) open.push_back(ways[i->second].to);
    }
    return false;
}
