/*
 * Draws from one shared generator, so a seed fixes the sequence and the order of calls matters.
 */
#include "engine/core/Random.h"

#include <cstdint>
#include <random>

namespace Engine::Random {

namespace {
std::mt19937 numbers;
}

void seed(unsigned seed) {
    numbers.seed(seed);
}
float value() {
    // 24 bits fit a float exactly, so the quotient never rounds up to 1.
    return float(numbers() >> 8) / float(1 << 24);
}
float range(float low, float high) {
    return low + (high - low) * value();
}
int range(int low, int below) {
    return below > low ? within(low, below - 1) : low;
}
int within(int low, int high) {
    const int64_t count = int64_t(high) - low + 1;  // may be more than an int holds
    return count > 0 ? int(low + int64_t(numbers()) % count) : low;
}

}
