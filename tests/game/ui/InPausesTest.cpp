/*
 * Opens a pausing menu and checks that the things on its page still reach their ends: two fades, a
 * panel, a centred stage and the arrow that goes to the selected button. Each motion is started by
 * its own call after the menu is on, and one common run of frames has to be enough for all of
 * them.
 */
#include "engine/files/Assets.h"
#include "engine/ui/CanvasGroup.h"
#include "game/ScreenInputsGame.h"
#include "game/effects/JoViews.h"
#include "game/ui/CanvasPanelMove.h"
#include "game/ui/FadeUtil.h"
#include "game/ui/UIArrow.h"
#include "vekworks/actionlist/ActionListAsset.h"

using namespace Engine;

/// What a menu moves by itself, by a list and by its buttons.
TEST(InPauses, MenusMoveAsUsual) {
    ScreenInputsGame game(
        R"({"class": "Menu", "title": "Pause", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100,
            "appearType": "Manual", "pauseWhenEnabled": true})",
        R"({"name": "Page", "components": [{"class": "Canvas"}], "children": [
            {"name": "Light", "components": [{"class": "CanvasGroup"}, {"class": "ConstantID", "constantID": 7}]},
            {"name": "Night", "components": [{"class": "CanvasGroup"}, {"class": "FadeUtil", "TargetObj": "Page/Night", "endValue": 0}]},
            {"name": "Panel", "components": [{"class": "RectTransform"}, {"class": "CanvasPanelMove", "move_x": 90}]},
            {"name": "Stage", "components": [{"class": "RectTransform", "anchoredPosition": [0, 80]}, {"class": "JoView"}]},
            {"name": "Near", "components": [{"class": "Button"}]},
            {"name": "Far", "components": [{"class": "RectTransform", "anchoredPosition": [300, 0]}, {"class": "Button"}]},
            {"name": "Arrow", "components": [{"class": "RectTransform"}, {"class": "UIArrow"}]}]})",
        {{"fade.json", R"({"class": "ActionListAsset", "unfreezePauseMenus": false, "actions": [
            {"class": "ActionCanvasGroupFade", "constantID": 7, "fadeType": "fadeOut", "fadeSpeed": 0.5}]})"}});
    // The arrow needs a first button to stand at, so that selecting Far later gives it a way to
    // go.
    game.the<Button>("Page/Near").select();
    game.menu("Pause").TurnOn(false);
    // The menu gets a few frames first, so that the motions begin in the pause and not ahead of
    // it.
    game.frames(5);
    Assets::load<Vek::ActionListAsset>("fade")->Interact();
    game.the<FadeUtil>("Page/Night").StartFadeCanvasGroup();
    game.the<CanvasPanelMove>("Page/Panel").MoveX();
    game.the<JoView>("Page/Stage").MoveCenter();
    game.the<Button>("Page/Far").select();
    game.frames(70);
    // Exact values fit here because each motion must be over; one tied to game time would still be
    // at its start.
    EXPECT_EQ(game.the<CanvasGroup>("Page/Light").alpha, 0);
    EXPECT_EQ(game.the<CanvasGroup>("Page/Night").alpha, 0);
    EXPECT_EQ(game.the<RectTransform>("Page/Panel").anchoredPosition().x, 90);
    EXPECT_EQ(game.the<RectTransform>("Page/Stage").anchoredPosition().y, 0);
    EXPECT_EQ(game.the<RectTransform>("Page/Arrow").anchoredPosition().x, 300);
}
