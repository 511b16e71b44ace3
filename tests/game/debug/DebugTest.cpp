/*
 * Calls the log functions and the build time display inside a small test game, then compares the
 * lines the game recorded and the texts of its labels. The log's switch is global state, so the
 * test that turns it off turns it on again.
 */
#include "game/debug/Debug.h"

#include <gtest/gtest.h>

#include "TestGame.h"
#include "engine/ui/Label.h"
#include "game/Classes.h"

using namespace Engine;

TEST(Debug, ItsSwitchAlsoDisablesTheEngineLog) {
    expectWarning("torn");
    TestGame game;
    Debug::LogFormat("{1} of {0} {x}", 3, "two");
    Debug::LogFormat(&SceneObject::make("Lamp"), "lit: {0}", true);
    // The context adds its name in brackets; a component stands for its object, an exception for
    // its message.
    Debug::LogWarning(std::runtime_error("torn"), SceneObject::make("Poster").get<Transform>());
    Debug::setIsDebugBuild(false);
    EXPECT_FALSE(Log::isEnabled());
    testing::internal::CaptureStderr();
    Debug::Log("silent");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    Debug::setIsDebugBuild(true);
    // "silent" is recorded although nothing reached stderr.
    EXPECT_EQ(game.log, (std::vector<std::string>{"two of 3 {x}", "lit: True (Lamp)", "torn (Poster)", "silent"}));
}

TEST(Debug, ShowsBuildTimeWithItsUtcOffset) {
    registerGame();
    TestGame game({{"built.json", R"({"class": "BuildTimestamp", "UtcYear": 2026, "UtcMonth": 4, "UtcDay": 2,
                        "UtcHour": 20, "UtcMinute": 20, "UtcSecond": 31})"},
                   {"scenes/A.json", R"({"objects": [{"name": "A", "components": [{"class": "Label"},
                        {"class": "BuildTimestampDisplay", "_buildTimestamp": "built", "_utcOffsetHours": 9}]},
                        {"name": "B", "components": [{"class": "Label"}, {"class": "BuildTimestampDisplay"}]}]})"}});
    game.open("A");
    // 20:20:31 plus 9 hours is 29:20:31, hence 05:20:31 on the next day.
    EXPECT_EQ(Scenes::findObject("A")->get<Label>()->text, "2026/04/03 05:20:31");
    EXPECT_EQ(Scenes::findObject("B")->get<Label>()->text, "BuildTimestamp is missing");
}
