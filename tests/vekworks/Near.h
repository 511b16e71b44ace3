/*
 * Compares two points by the distance between them, so errors on several axes count together, and
 * prints both on failure.
 */
#pragma once
#include <gtest/gtest.h>

#include "engine/core/Math.h"

inline void expectNear(Engine::Vector3 seen, Engine::Vector3 expected, float most = 0.02f) {
    EXPECT_LT(glm::distance(seen, expected), most) << seen.x << ", " << seen.y << ", " << seen.z << " instead of "
                                                   << expected.x << ", " << expected.y << ", " << expected.z;
}
