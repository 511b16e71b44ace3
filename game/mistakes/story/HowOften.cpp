/*
 * Works out how often each moment that adds or takes something can happen at most, and gives that
 * bound to the story. TimesOf goes backwards along the ways, adding up the bounds of the moments
 * they come from, until it comes to one in begins, which has no bound. Where a need is used up
 * before players can choose again (Takes), MostOf lowers the sum to what can be had of the thing,
 * and for that asks TimesOf about the givers.
 */
#include "game/mistakes/story/HowOften.h"

#include <algorithm>

#include "game/mistakes/story/Story.h"

using Kind = Story::Kind;
using Moment = Story::Moment;

namespace {

constexpr int64_t unlimited = Values::unlimited;

class HowOften {
public:
    explicit HowOften(const Story& story);
    int64_t TimesOf(Moment moment);

private:
    using Needs = std::map<Thing, Need>;

    bool IsBegin(Moment moment) const { return begins.contains(moment); }
    const Needs& NeedsOf(Moment moment);
    bool Takes(Moment moment, const Need& need, std::set<Moment>& seen) const;
    int64_t MostOf(const Need& need);

    const Story& story;
    // By moment, the indexes of the ways that lead there; story[moment].ways has those that lead
    // away.
    std::vector<std::vector<size_t>> waysTo;
    std::set<Moment> begins;  // where players can choose again and again
    std::map<Moment, Needs> needs;
    std::map<Moment, int64_t> times;
};

HowOften::HowOften(const Story& story)
    : story(story), waysTo(story.Size()), begins{Story::start, Story::anywhere, Story::always} {
    for (const auto& [name, scene] : story.Scenes()) begins.insert(scene);
    for (size_t i = 0; i < story.Ways().size(); ++i) {
        const Story::Way& way = story.Ways()[i];
        waysTo[size_t(way.to)].push_back(i);
        if (way.kind == Kind::Asked) begins.insert(way.to);
    }
}

/// What is needed on all ways that lead there without another choice.
const HowOften::Needs& HowOften::NeedsOf(Moment moment) {
    const auto [known, isNew] = needs.try_emplace(moment);  // who goes in a circle needs nothing more
    if (!isNew || IsBegin(moment)) return known->second;
    std::optional<Needs> all;
    for (const size_t i : waysTo[size_t(moment)]) {
        const Story::Way& way = story.Ways()[i];
        Needs one = NeedsOf(way.from);
        // The way's own need replaces an earlier one for the same thing. Below, only things that
        // all ways ask for stay: key and lamp on one way and key on the other leave the key.
        if (way.need) one[way.need->thing] = *way.need;
        if (all)
            std::erase_if(*all, [&](const auto& need) { return !one.contains(need.first); });
        else
            all = std::move(one);
    }
    return needs[moment] = all.value_or(Needs());
}

/// Whether the need is surely not met any more before players can choose again.
bool HowOften::Takes(Moment moment, const Need& need, std::set<Moment>& seen) const {
    for (const Story::Effect& effect : story[moment].effects)
        if (effect.thing == need.thing && effect.isSure &&
            (effect.value ? !need.IsMetBy(*effect.value) : need.thing.IsItem() && effect.added < 0))
            return true;
    if (!seen.insert(moment).second) return false;
    bool isTaken = false, isLeft = false;
    for (const size_t i : story[moment].ways) {
        const Story::Way& way = story.Ways()[i];
        const bool takes = !IsBegin(way.to) && Takes(way.to, need, seen);
        // One called way that takes is enough, while one that doesn't says nothing. Ways of the
        // other kinds, except Asked, must all take.
        if (way.kind == Kind::Called && takes) return true;
        if (way.kind != Kind::Called && way.kind != Kind::Asked) (takes ? isTaken : isLeft) = true;
    }
    return isTaken && !isLeft;
}

/// How often the need can be met, if each time ends with what it needs being taken away.
int64_t HowOften::MostOf(const Need& need) {
    const std::optional<int> first = story.FirstValue(need.thing);
    if (!first) return unlimited;
    int64_t most = need.thing.IsItem() ? *first : need.IsMetBy(*first);
    for (const Moment at : story.ChangersOf(need.thing))
        for (const Story::Effect& effect : story[at].effects) {
            if (effect.thing != need.thing || effect.added < 0) continue;
            if (effect.value && !need.IsMetBy(*effect.value)) continue;
            // Only items are used up by number, so for anything else one effect that meets the
            // need lifts the bound.
            if (!need.thing.IsItem()) return unlimited;
            // An item that starts at 1 and is given 3 at a time by a moment that happens at most
            // twice can serve 1 + 2 * 3 = 7 times.
            most += TimesOf(at) * std::max(effect.added, 1);
        }
    return std::min(most, unlimited);
}

int64_t HowOften::TimesOf(Moment moment) {
    // The entry stands before the recursion begins, so that a circle finds unlimited instead of
    // running on forever.
    const auto [known, isNew] = times.try_emplace(moment, unlimited);
    if (!isNew || IsBegin(moment)) return known->second;
    int64_t most = 0;
    for (const size_t i : waysTo[size_t(moment)]) most += TimesOf(story.Ways()[i].from);
    for (const auto& [thing, need] : Needs(NeedsOf(moment))) {
        if (most <= 1) break;
        std::set<Moment> seen;
        if (Takes(moment, need, seen)) most = std::min(most, MostOf(need));
    }
    return times[moment] = std::min(most, unlimited);
}

}

void LimitCounts(Story& story) {
    HowOften howOften(story);
    for (Moment moment = 0; moment < Moment(story.Size()); ++moment)
        if (std::ranges::any_of(story[moment].effects,
                                [](const Story::Effect& effect) { return effect.added != 0; }))
            story.Limit(moment, howOften.TimesOf(moment));
}
