/*
 * Plays fades, moves, turns and a timeline track on one object in a small test scene, steps the
 * game by counted frames and checks the value reached. Sixty frames stand for about one second.
 * Two tests set the time scale to 0 and back to 1 to see which animations need game time.
 */
#include "engine/frame/Time.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/LanguageRoom.h"
#include "game/ui/AnimationPresets.h"
#include "game/ui/CanvasPanelMove.h"

using namespace Engine;

TEST(CanvasGroupAlphaTrack, BlendsOverlappingClips) {
    LanguageRoom game(
        R"({"name": "Group", "components": [{"class": "CanvasGroup"}, {"class": "TimelinePlayer", "playsOnStart": false,
            "timeline": "fade", "bindings": [{"name": "Group", "object": "Page/Group"}]}]})",
        {{"fade.json",
          R"({"class": "Timeline", "length": 4, "tracks": [{"class": "CanvasGroupAlphaTrack", "name": "Group", "clips": [
            {"class": "CanvasGroupAlphaClip", "length": 2}, {"class": "CanvasGroupAlphaClip", "start": 1, "length": 2, "alpha": 0.5}]}]})"}});
    auto& player = game.the<TimelinePlayer>("Group");
    const auto& group = game.the<CanvasGroup>("Group");
    player.play();
    // At 1.5 both clips apply: the overlap runs from 1 to 2, so each weighs half, and 1 * 0.5 +
    // 0.5 * 0.5 gives 0.75. At 3.5 no clip is left and alpha falls to 0.
    for (const auto& [time, alpha] : {std::pair(0.5, 1.0f), {1.5, 0.75f}, {2.5, 0.5f}, {3.5, 0.0f}}) {
        while (player.time() < time - 0.001) game.frames();
        EXPECT_NEAR(group.alpha, alpha, 0.02f) << time;
    }
}

TEST(AnimationPresets, FadesRestartAndStopInPauses) {
    LanguageRoom game(R"({"name": "Thing", "components": [{"class": "Image"}]})");
    auto& image = game.the<Image>("Thing");
    FadeAnimation fade;
    fade.EndAlpha = 0.5f;
    fade.Duration = 1;
    fade.Animate(&image);
    game.frames(60);
    EXPECT_NEAR(image.colour.a, 0.5f, 0.02f);
    Time::setScale(0);
    // Started again in the pause, the fade goes back to its first alpha of 0 and stays there,
    // because no game time passes.
    fade.Animate(&image);
    game.frames(60);
    Time::setScale(1);
    EXPECT_EQ(image.colour.a, 0);
    game.frames(60);
    EXPECT_NEAR(image.colour.a, 0.5f, 0.02f);
}

TEST(AnimationPresets, IndependentOnesAlsoRunInPauses) {
    LanguageRoom game(R"({"name": "Thing", "components": [{"class": "Image"}]})");
    auto& rect = game.the<Image>("Thing").rectTransform();
    MoveAnimation move;
    move.EndPos = {100, 0};
    move.Duration = 1;
    move.Delay = 0.5f;
    move.IsIndependentUpdate = true;
    Time::setScale(0);
    move.Animate(&rect);
    game.frames(60);
    Time::setScale(1);
    // One second less the delay of 0.5 leaves half of the move. A frame is worth about 1.7, which
    // the tolerance covers.
    EXPECT_NEAR(rect.anchoredPosition().x, 50, 4);
    move.Animate(&rect);
    EXPECT_EQ(rect.anchoredPosition().x, 0);
    game.frames(95);
    EXPECT_EQ(rect.anchoredPosition().x, 100);
}

TEST(AnimationPresets, RotationsNeverEnd) {
    LanguageRoom game(R"({"name": "Thing", "components": [{"class": "Image"}]})");
    auto& rect = game.the<Image>("Thing").rectTransform();
    RotateAnimation rotate;
    rotate.BeginZ = 30;
    for (const float speed : {90.0f, -90.0f, 0.0f}) {
        rotate.Speed = speed;
        rotate.Animate(&rect);
        for (int turn = 0; turn < 3; ++turn) {
            game.frames(60);
            // With speed -90 the expected angle is -60, and a reading of 300 must pass too: the
            // difference of 360 has remainder 0.
            EXPECT_NEAR(std::remainder(rect.localEuler().z - 30 - speed, 360.0f), 0, 3) << speed;
            game.frames(60 * 3);
        }
    }
}

TEST(CanvasPanelMove, ClosesQuicklyWhatStillOpensSlowly) {
    LanguageRoom game(R"({"name": "Panel", "components": [{"class": "RectTransform"},
        {"class": "CanvasPanelMove", "duration": 1, "move_x": 300}, {"class": "CanvasPanelMove", "duration": 0.2, "move_x": 0}]})");
    const auto& panel = game.the<RectTransform>("Panel");
    const auto moves = panel.object().getAll<CanvasPanelMove>();
    moves[0]->MoveX();
    game.frames(20);
    EXPECT_GT(panel.anchoredPosition().x, 50);
    moves[1]->MoveX();
    // By the end 110 frames have passed since the first move began, so x would be 300 if the
    // second had not stopped it.
    game.frames(90);
    EXPECT_EQ(panel.anchoredPosition().x, 0);
}
