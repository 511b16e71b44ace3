#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <set>

#include "vekworks/actions/Conditions.h"

/// Something that players or lists change. It has a number as its value.
struct Thing {
    enum Kind {
        Variable,  // a global one; its texts are numbered
        Item,      // how many of it players hold
        Choice,    // a hotspot or an answer: 1 while it can be chosen
        Number,    // of a lock: 1 once players can know it
        Quest,     // 1 once it is complete, 2 once its end has run
        Begun,     // 1 once this quest has begun
        Player     // 1 while this one is played
    };
    Kind kind = Variable;
    int id = 0;
    bool IsItem() const { return kind == Item; }
    auto operator<=>(const Thing&) const = default;
};

/// A way is open only while a thing has such a value.
struct Need {
    enum class Answer { None, Yes, No };

    Thing thing;
    Vek::IntCondition condition = Vek::IntCondition::EqualTo;
    int value = 1;
    Answer answer = Answer::None;  // which one of a check's it is

    static Need Held(int item) { return {{Thing::Item, item}, Vek::IntCondition::MoreThan, 0}; }
    bool IsMetBy(int other) const { return Vek::holds(other, condition, value); }
    Need Opposite() const;
};

/// What a thing can be: one of these, and all that can be counted from them.
struct Values {
    static constexpr int64_t unlimited = 1'000'000'000;  // nobody knows how much

    std::set<int> known;
    int64_t up = 0, down = 0;
    bool isAny = false;  // it isn't known

    static Values Of(std::optional<int> value) { return value ? Values{{*value}} : Values{.isAny = true}; }
    /// True if there are more than before.
    bool Add(const Values& others);
    bool Meet(const Need& need) const;
    int64_t Most() const { return known.empty() ? up : *known.rbegin() + up; }
};
