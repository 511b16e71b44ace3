#include "vekworks/character/LastStretch.h"

#include <algorithm>
#include <utility>

namespace Vek {

std::optional<float> LastStretch::Approach(float distance, float length, bool canStop) {
    isPulled = canStop && (distance < length / 4 || distance >= lastDistance);
    if (distance >= std::exchange(lastDistance, distance)) return std::nullopt;
    return std::min(distance / length, 1.0f);
}

}
