#include "game/PopUpsGame.h"
#include "game/actions/OptionMenuActions.h"

TEST(OptionActions, OpenTheSceneOptionsAndCloseAll) {
    PopUpsGame game;
    using Vek::ActionOptionOpen;
    runAction<ActionOptionOpen>();
    EXPECT_TRUE(game.isOn("Options_InGame_Mobile"));
    EXPECT_FALSE(game.isOn("Options_Title_Mobile"));
    game.menu("Options_InGame").TurnOn(false);
    auto& closing = runAction<Vek::ActionOptionClose>([](auto& action) { action.doFade = action.willWait = true; });
    game.frames(12);
    EXPECT_TRUE(closing.IsRunning());
    game.frames(12);
    EXPECT_FALSE(closing.IsRunning() || game.isOn("Options_InGame") || game.isOn("Options_InGame_Mobile"));
    EXPECT_TRUE(ActionOptionOpen::IsTitleOptionTitle("Options_Title_Switch"));
    EXPECT_FALSE(ActionOptionOpen::IsTitleOptionTitle("Options_InGame"));
    EXPECT_TRUE(ActionOptionOpen::IsAnyOptionTitle("Options_InGame_Switch"));
    EXPECT_FALSE(ActionOptionOpen::IsAnyOptionTitle("Options"));
}
