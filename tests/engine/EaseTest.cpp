#include "engine/motion/Ease.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(Ease, FunctionsRunFromZeroToOneWithKnownValues) {
    for (int i = 0; i < int(Ease::OutFlash); ++i) {
        EXPECT_NEAR(eased(Ease(i), 0), 0, 0.001) << i;
        EXPECT_NEAR(eased(Ease(i), 1), 1, 1e-6) << i;
    }
    const struct {
        Ease ease;
        float t, overshoot, done;
    } cases[] = {
        {Ease::Linear, 0.3f, 0, 0.3f},
        {Ease::InQuad, 0.5f, 0, 0.25f},
        {Ease::OutQuad, 0.5f, 0, 0.75f},
        {Ease::InOutCubic, 0.25f, 0, 0.0625f},
        {Ease::OutSine, 0.5f, 0, 0.7071f},
        {Ease::InOutQuint, 0.75f, 0, 0.984375f},
        {Ease::OutExpo, 0.5f, 0, 0.96875f},
        {Ease::InCirc, 0.6f, 0, 0.2f},
        {Ease::OutBounce, 0.5f, 0, 0.765625f},
        {Ease::InBack, 0.5f, 1.70158f, -0.0877f},
        {Ease::InBack, 0.5f, 3, -0.25f},
        {Ease::InOutBack, 0.25f, 1.70158f, -0.0997f},
        {Ease::OutFlash, 0.25f, 2, 0.75f},
        {Ease::OutFlash, 0.5f, 2, 1},
        {Ease::OutFlash, 1, 2, 0},
        {Ease::OutFlash, 1, 1, 1},
    };
    for (const auto& [ease, t, overshoot, done] : cases)
        EXPECT_NEAR(eased(ease, t, overshoot), done, 1e-4) << int(ease) << " at " << t;
}

}
