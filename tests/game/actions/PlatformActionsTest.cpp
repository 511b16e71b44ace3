#include <gtest/gtest.h>

#include "game/actions/PlatformActions.h"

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
