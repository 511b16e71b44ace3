#include "engine/play/Play.h"

#include <gtest/gtest.h>

#include "TestGame.h"

using namespace Engine;

TEST(PlayTest, OnlyTheLastTapMayEndTheGame) {
    TestGame game;
    const auto failureOf = [&](const std::string& steps) {
        game.write("end.play", steps);
        Play play(game.contentFolder() + "/end.play");
        play.start();
        game.frames(2);
        play.endGame();
        return play.failure();
    };
    EXPECT_EQ(failureOf("frames 1\ntap 10 10"), "");
    EXPECT_NE(failureOf("tap 10 10\nframes 1"), "");
    EXPECT_NE(failureOf("frames 1\nwait 5"), "");
    EXPECT_NE(failureOf("until log \"the end\" 10"), "");
}
