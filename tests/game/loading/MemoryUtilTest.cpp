#include "game/loading/MemoryUtil.h"

#include "TestGame.h"
#include "engine/files/Assets.h"

using Qarn::MemoryUtil;

TEST(MemoryUtil, CleansOverThreeFramesWhenEnabled) {
    TestGame game(TestGame::Content{{"Fonts.json", R"({"class": "Template", "object": {"name": "Nothing"}})"}});
    for (const bool isOn : {false, true}) {
        MemoryUtil::cleanMemoryEnabled = isOn;
        Engine::Assets::load("Fonts");
        const auto cleaning = Engine::Tasks::start(MemoryUtil::CleanMemoryAsync("test"));
        EXPECT_EQ(cleaning.isRunning(), isOn);
        game.frames(2);
        EXPECT_EQ(cleaning.isRunning(), isOn);
        game.frames(1);
        EXPECT_FALSE(cleaning.isRunning());
        EXPECT_EQ(Engine::Assets::allLoaded().empty(), isOn);
    }
    MemoryUtil::cleanMemoryEnabled = false;
}

TEST(MemoryUtil, DifferenceOfReportsNamesBoth) {
    EXPECT_EQ(MemoryUtil::Report::Delta({"b"}, {"a"}).name, "b - a");
}
