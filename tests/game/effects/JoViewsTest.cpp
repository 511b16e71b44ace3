#include "engine/ui/Canvas.h"
#include "game/ScreenInputsGame.h"

using namespace Engine;

TEST(JoView, MovesToTheCentreAndToAnotherLayer) {
    ScreenInputsGame game("",
                          R"({"name": "Page", "components": [{"class": "Canvas"}], "children": [
            {"name": "Panel", "components": [{"class": "RectTransform", "anchoredPosition": [30, -400]},
                                             {"class": "JoView"}, {"class": "Canvas"},
                                             {"class": "JoSortingChange"}]}]})",
                          {{"game.json", R"({"sortingLayers": ["Back", "Default", "Front"]})"}});
    auto& panel = game.the<RectTransform>("Page/Panel");
    panel.object().call("MoveCenter");
    game.frames(40);
    EXPECT_EQ(panel.anchoredPosition(), Vector2(30, 0));
    panel.object().call("ChangeFront");
    EXPECT_EQ(game.the<Canvas>("Page/Panel").sortingLayer.name(), "Front");
    panel.object().call("ChangeBack");
    EXPECT_EQ(game.the<Canvas>("Page/Panel").sortingLayer.name(), "Back");
}
