/*
 * Turns row sizes into start positions and finds slots by position. measure() must run first, and
 * the lookups build on rowOf(), which divides by the number of rows and so needs at least one.
 * Looping lists reduce a position to the first round, search there, and add the rounds back.
 */
#include "engine/ui/ListRows.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void ListRows::measure(std::vector<float> newSizes, float margin, float spacing) {
    sizes = std::move(newSizes);
    starts.clear();
    round_ = 0;
    for (const float size : sizes) {
        starts.push_back(margin + round_);
        round_ += size + spacing;
    }
}

int ListRows::rowOf(int slot) const {
    // The remainder of a negative slot is negative: with 4 rows, slot -1 gives -1, which becomes
    // row 3.
    const int rest = slot % count();
    return rest < 0 ? rest + count() : rest;
}

float ListRows::startOf(int slot) const {
    const int row = rowOf(slot);
    return starts[row] + float((slot - row) / count()) * round_;
}

int ListRows::slotAt(float position) const {
    const int rounds = isLooping() ? int(std::floor((position - starts.front()) / round_)) : 0;
    const auto next = std::ranges::upper_bound(starts, position - float(rounds) * round_);
    return std::max(int(next - starts.begin()) - 1, 0) + rounds * count();
}

int ListRows::nearest(float position, float part) const {
    const auto farness = [&](int slot) { return std::abs(pointOf(slot, part) - position); };
    int best = slotAt(position);
    // Neighbours count too, since slotAt() goes by starts: at 90, with rows of 100 and part 0,
    // slot 1 is nearer than slot 0.
    const Slots near = existing({best - 1, best + 1});
    for (const int beside : {near.first, near.last})
        if (farness(beside) < farness(best)) best = beside;
    return best;
}

ListRows::Slots ListRows::existing(Slots slots) const {
    if (isLooping()) return slots;
    return {std::max(slots.first, 0), std::min(slots.last, count() - 1)};
}

ListRows::Slots ListRows::between(float from, float to) const {
    if (sizes.empty()) return {0, -1};
    Slots slots{slotAt(from), slotAt(to)};
    if (startOf(slots.first) + sizeOf(slots.first) <= from) ++slots.first;  // only its spacing is there
    if (startOf(slots.last) >= to) --slots.last;
    return existing(slots);
}

// Rounding down also handles negative positions: -30 in a round of 100 becomes 70.
float ListRows::inRound(float position) const {
    return position - std::floor(position / round_) * round_;
}

}
