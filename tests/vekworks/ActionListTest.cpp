/*
 * Runs a Cutscene of two pauses and uses their comments as marks of when each action starts.
 */
#include "VekGame.h"
#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"

using namespace Vek;

TEST(ActionList, Waits) {
    VekGame game({{"scenes/Room.json", VekGame::scene(R"({"name": "List", "components": [{"class": "Cutscene",
        "actions": [{"class": "ActionPause", "timeToPause": 2, "comment": "a", "showComment": true},
                    {"class": "ActionPause", "timeToPause": 0, "comment": "b", "showComment": true}]}]})")}});
    game.open("Room");
    game.frames(3);
    auto* list = Engine::Scenes::findFirst<Cutscene>();
    ASSERT_TRUE(list);
    list->Interact();
    EXPECT_NE(game.said("a\n"), "");
    // The first pause lasts two seconds, about 120 frames: after 119 the second action hasn't
    // started, and after 122 it has.
    game.frames(119);
    EXPECT_EQ(game.said("b\n"), "");
    game.frames(3);
    EXPECT_NE(game.said("b\n"), "");
}
