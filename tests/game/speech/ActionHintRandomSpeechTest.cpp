#include "game/PopUpsGame.h"
#include "game/speech/ActionHintRandomSpeech.h"

using Vek::GlobalVariables;

TEST(ActionHintRandomSpeech, StoresARandomLineInAVariable) {
    PopUpsGame game;
    std::string heard;
    for (int i = 0; i < 40; ++i) {
        runAction<Vek::ActionHintRandomSpeech>([](auto& action) {
            action.line_buffer = "a\nb";
            action.var_number = PopUpsGame::anyText;
        });
        heard += GlobalVariables::GetStringValue(game.anyText);
        game.frames(2);
    }
    EXPECT_EQ(heard.size(), 40u);
    EXPECT_NE(heard.find('a'), heard.npos);
    EXPECT_NE(heard.find('b'), heard.npos);
}
