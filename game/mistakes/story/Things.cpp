/*
 * Turns a need into its opposite, and works out whether the possible values of a thing can meet a
 * need. These values are known numbers with a reach up and down from them, so meeting a need is a
 * question about ranges, not about one number.
 */
#include "game/mistakes/story/Things.h"

#include <algorithm>
#include <climits>

using Vek::IntCondition;

Need Need::Opposite() const {
    Need opposite = *this;
    opposite.answer = answer == Answer::Yes ? Answer::No : Answer::Yes;
    switch (condition) {
        case IntCondition::EqualTo:
            opposite.condition = IntCondition::NotEqualTo;
            break;
        case IntCondition::NotEqualTo:
            opposite.condition = IntCondition::EqualTo;
            break;
        case IntCondition::LessThan:
            opposite.condition = IntCondition::MoreThan;
            // Not less than 5 is more than 4. The max keeps the subtraction from going below
            // INT_MIN.
            opposite.value = std::max(value, INT_MIN + 1) - 1;
            break;
        case IntCondition::MoreThan:
            opposite.condition = IntCondition::LessThan;
            opposite.value = std::min(value, INT_MAX - 1) + 1;
            break;
    }
    return opposite;
}

bool Values::Add(const Values& others) {
    // Two amounts within this cap add up to 2 * 10^18 at most, which still fits an int64_t, so min
    // can cut the sum before it overflows.
    constexpr int64_t most = unlimited * unlimited;
    const size_t before = known.size();
    known.insert(others.known.begin(), others.known.end());
    up = std::min(up + others.up, most);
    down = std::min(down + others.down, most);
    const bool isNew = known.size() > before || others.up || others.down || (others.isAny && !isAny);
    isAny |= others.isAny;
    return isNew;
}

bool Values::Meet(const Need& need) const {
    const auto canMeet = [&](int one) {
        switch (need.condition) {
            case IntCondition::EqualTo:
                // A known 3 with up 2 and down 1 reaches from 2 to 5, so a need for 5 is met and
                // one for 6 isn't.
                return one - down <= need.value && need.value <= one + up;
            case IntCondition::NotEqualTo:
                return one != need.value || up || down;
            case IntCondition::LessThan:
                return one - down < need.value;
            case IntCondition::MoreThan:
                return one + up > need.value;
        }
        return true;
    };
    return isAny || std::ranges::any_of(known, canMeet);
}
