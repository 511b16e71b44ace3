/*
 * Checks that the title of a scene closes by itself or on a skip, and that the end of one title
 * does not close the next.
 */
#include "engine/ui/Label.h"
#include "game/PopUpsGame.h"
#include "game/hud/ActionSceneTitle.h"

using namespace Engine;

TEST(ActionSceneTitle, ClosesAfterThreeSecondsOrWhenSkipped) {
    PopUpsGame game;
    const auto run = []() -> Vek::Cutscene& {
        return runAction<Vek::ActionSceneTitle>([](auto& action) { action.sceneTitle = "One lamp"; });
    };
    auto& list = run();
    // Still up after 175 frames and gone after 205, which brackets the three seconds.
    game.frames(175);
    EXPECT_TRUE(game.isOn("SceneTitle"));
    EXPECT_EQ(game.the<Label>("Canvas/Title").text, "One lamp");
    game.frames(30);
    EXPECT_FALSE(game.isOn("SceneTitle"));
    EXPECT_FALSE(list.IsRunning());

    // Skipping must work both before the title has had a single frame and while it is fully shown.
    for (const int frames : {0, 60}) {
        auto& skipped = run();
        game.frames(frames);
        skipped.Skip();
        game.frames(3);
        EXPECT_FALSE(game.isOn("SceneTitle")) << frames;
    }
}

TEST(ActionSceneTitle, LeavesTheNextTitleAlone) {
    PopUpsGame game;
    const auto run = [](const char* title) {
        runAction<Vek::ActionSceneTitle>([title](auto& action) { action.sceneTitle = title; });
    };
    run("One lamp");
    game.seconds(2);
    run("The girl");
    // The first title would have closed at 3 seconds, but now 4.8 have passed. The second is only
    // 2.8 seconds old and has to stay until it is 3.
    game.seconds(2.8f);
    ASSERT_TRUE(game.isOn("SceneTitle"));
    EXPECT_EQ(game.the<Label>("Canvas/Title").text, "The girl");
    game.seconds(0.5f);
    EXPECT_FALSE(game.isOn("SceneTitle"));
}
