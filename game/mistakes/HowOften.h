#pragma once
#include <cstdint>

#include "game/mistakes/Story.h"

/// How often something can happen at most: as often as players get what it takes from them.
class HowOften {
public:
    using Moment = Story::Moment;
    static constexpr int64_t unlimited = Story::often;

    explicit HowOften(const Story& story);
    int64_t TimesOf(Moment moment);

private:
    using Needs = std::map<Thing, Need>;

    bool IsBegin(Moment moment) const { return begins.contains(moment); }
    const Needs& NeedsOf(Moment moment);
    bool Takes(Moment moment, const Need& need, std::set<Moment>& seen) const;
    int64_t MostOf(const Need& need);

    const Story& story;
    std::vector<std::vector<size_t>> waysTo;
    std::set<Moment> begins;  // where players can choose again and again
    std::map<Moment, Needs> needs;
    std::map<Moment, int64_t> times;
};
