/*
 * Compares each frame's distance with the last one; the first call counts as closer, because
 * lastDistance starts at infinity.
 */
#include "vekworks/character/LastStretch.h"

#include <utility>

namespace Vek {

bool LastStretch::Approach(float distance, float length) {
    const bool isCloser = distance < std::exchange(lastDistance, distance);
    isPulled = !isCloser || distance < length / 4;
    return isCloser;
}

}
