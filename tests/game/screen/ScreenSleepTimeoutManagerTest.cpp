/*
 * Checks that requests to keep the screen awake must be repeated frame by frame, and that the
 * manager leaves the setting alone until somebody has asked.
 */
#include "game/screen/ScreenSleepTimeoutManager.h"

#include "TestGame.h"
#include "engine/platform/Screen.h"

using Qarn::ScreenSleepTimeoutManager;

TEST(ScreenSleepTimeoutManager, ARequestLastsForThisFrameAndTheNext) {
    Engine::Classes::all().add<ScreenSleepTimeoutManager>();
    TestGame game;
    ScreenSleepTimeoutManager::OnAfterSceneLoadRuntimeMethod();
    // Called a second time on purpose, since it must not create another manager.
    ScreenSleepTimeoutManager::OnAfterSceneLoadRuntimeMethod();
    game.frames(2);
    EXPECT_EQ(Engine::Scenes::findAll<ScreenSleepTimeoutManager>().size(), 1u);

    Engine::Screen::setMaySleep(false);
    game.frames(2);
    EXPECT_FALSE(Engine::Screen::maySleep()) << "nobody has asked, so it is left alone";
    ScreenSleepTimeoutManager* manager = ScreenSleepTimeoutManager::s_Instance();
    for (int i = 0; i < 5; ++i) {
        manager->RequestAntiSleep("Subtitles_1");
        game.frames();
        EXPECT_FALSE(Engine::Screen::maySleep());
    }
    // The last request came before the loop's last frame, so this frame is the first without one.
    game.frames();
    EXPECT_TRUE(Engine::Screen::maySleep());
}
