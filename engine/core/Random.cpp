#include "engine/core/Random.h"

#include <random>

namespace Engine::Random {

namespace {
std::mt19937 numbers;
}

void seed(unsigned seed) {
    numbers.seed(seed);
}
float value() {
    return float(numbers() >> 8) / float(1 << 24);
}
float range(float low, float high) {
    return low + (high - low) * value();
}
int range(int low, int below) {
    return below > low ? low + int(numbers() % unsigned(below - low)) : low;
}

}
