#include <gtest/gtest.h>

#include "game/actions/PlatformActions.h"

/// This version is the one for touch screens, so it counts as the Android build on every platform.
TEST(ActionDefineCheck, ChecksTheBuildByNameOrNumber) {
    for (const auto& [name, holds] : {std::pair("ANDROID_BUILD", true),
                                      {"1", true},
                                      {"IOS_BUILD", false},
                                      {"android_build", false},
                                      {"", false}}) {
        Vek::ActionDefineCheck check;
        check.defineName = name;
        EXPECT_EQ(check.CheckCondition(), holds) << name;
    }
}
