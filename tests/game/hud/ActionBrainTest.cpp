/*
 * Checks ActionBrain, which replaces the InGame menu by the Brain menu, stops the player's
 * movement and dissolves the picture of the thought in and out. A thought can end through a second
 * action set to Off, a change of scene, a skip or the killing of its list, and each has to give
 * back the menu and the movement. Since the picture takes over a second to dissolve, the tests
 * also look at what happens when a new thought begins before the old one is gone.
 */
#include "game/hud/ActionBrain.h"

#include "engine/picture/Material.h"
#include "engine/ui/Canvas.h"
#include "game/HudGame.h"
#include "game/OneAction.h"
#include "game/hud/BrainUIManager.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/core/StateHandler.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

// Each rectTransformID must match the ConstantID on the Edge of its canvas, 100 in both templates.
constexpr const char* menus = R"(
    {"class": "Menu", "title": "InGame", "menuSource": "CanvasTemplate", "canvas": "InGame", "rectTransformID": 100,
     "appearType": "DuringGameplay"},
    {"class": "Menu", "title": "Brain", "menuSource": "CanvasTemplate", "canvas": "Brain", "rectTransformID": 100})";

constexpr const char* inGame = R"({"class": "Template", "object": {"name": "InGame",
    "components": [{"class": "Canvas"}, {"class": "InGameInput"}],
    "children": [{"name": "Edge", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 100}]}]}})";

// _destroyedFx names the template's own root, so the Image there carries the dissolving material.
constexpr const char* brainUI = R"({"class": "Template", "object": {"name": "BrainUI",
    "components": [{"class": "Canvas"}, {"class": "Image", "material": "thoughts"},
                   {"class": "BrainUIManager", "_destroyedFx": "BrainUI"}],
    "children": [{"name": "Edge", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 100}]}]}})";

// The amount starts at 1, entirely dissolved. Opening brings it down to 0 and closing raises it
// again.
constexpr const char* thoughts = R"({"class": "Material", "shader": "Dissolve", "values": {"_Amount": 1}})";

}

TEST(ActionBrain, ReplacesTheHudUntilClosed) {
    for (const bool isLeft : {false, true}) {
        SCOPED_TRACE(isLeft ? "by a change of scene" : "by its list");
        HudGame game("", "", menus,
                     {{"InGame.json", inGame}, {"Brain.json", brainUI}, {"thoughts.json", thoughts}});
        // Both conditions are needed: the state may be back to normal while movement is still
        // locked.
        const auto isActing = [] {
            return KickStarter::stateHandler().gameState() == Vek::GameState::Normal &&
                   KickStarter::stateHandler().GetMovementSystem();
        };
        EXPECT_EQ(game.keymap(), "Default, InGame");
        runAction<Vek::ActionBrain>();
        game.seconds(1.2f);
        const auto& brain = *Scenes::findFirst<BrainUIManager>(true);
        EXPECT_EQ(game.state("Brain"), "on");
        EXPECT_EQ(game.state("InGame"), "off");
        EXPECT_EQ(brain.get<Canvas>()->sortingOrder, BrainUIManager::behindQuestion);
        EXPECT_EQ(brain._destroyedFx->materialInUse()->number("_Amount"), 0);
        EXPECT_FALSE(isActing());
        if (isLeft) {
            // No closing action runs here, so the thought must clean up after itself when the
            // scene is left.
            Vek::EventManager::Call_OnBeforeChangeScene("");
        } else {
            runAction<Vek::ActionBrain>([](auto& action) { action.onOff = Vek::Vek_OnOff::Off; });
            game.seconds(1);
            // A second after the closing began the picture is still dissolving; the menus are
            // checked only after another second.
            EXPECT_GT(brain._destroyedFx->materialInUse()->number("_Amount"), 0.3f);
        }
        game.seconds(1);
        EXPECT_EQ(game.state("Brain"), "off");
        EXPECT_EQ(game.state("InGame"), "on");
        EXPECT_EQ(game.keymap(), "Default, InGame");
        EXPECT_TRUE(isActing());
    }
}

/// As when they follow each other, or while a list is skipped.
TEST(ActionBrain, ASecondThoughtIsNotClosedWithTheFirst) {
    HudGame game("", "", menus, {{"InGame.json", inGame}, {"Brain.json", brainUI}, {"thoughts.json", thoughts}});
    const auto leave = [](auto& action) { action.onOff = Vek::Vek_OnOff::Off; };
    runAction<Vek::ActionBrain>();
    game.seconds(1.2f);
    runAction<Vek::ActionBrain>(leave);
    // The closing takes longer than a second, as seen above, so after 0.7 seconds the new thought
    // begins in the middle of it.
    game.seconds(0.7f);
    runAction<Vek::ActionBrain>();
    // Long enough for the interrupted closing to have ended, so that a late attempt to turn the
    // menu off or restore movement would show up.
    game.seconds(3);
    EXPECT_EQ(game.state("Brain"), "on");
    EXPECT_EQ(game.state("InGame"), "off");
    EXPECT_FALSE(KickStarter::stateHandler().GetMovementSystem());
    EXPECT_EQ(Scenes::findFirst<BrainUIManager>(true)->_destroyedFx->materialInUse()->number("_Amount"), 0);
    // Skipping has to free the player at once, as no frame passes before the check.
    listWith<Vek::ActionBrain>(leave).Skip();
    EXPECT_TRUE(KickStarter::stateHandler().GetMovementSystem());
}

TEST(ActionBrain, AThoughtEndsWithItsListIfThatIsStopped) {
    HudGame game("", "", menus, {{"InGame.json", inGame}, {"Brain.json", brainUI}, {"thoughts.json", thoughts}});
    auto& list = listWith<Vek::ActionBrain>();
    // The pause keeps the list running after the thought has opened, so that Kill after 2 seconds
    // finds it still active.
    const auto pause = std::make_shared<Vek::ActionPause>();
    pause->timeToPause = 10;
    list.actions.push_back(pause);
    list.Interact();
    game.seconds(2);
    ASSERT_EQ(game.state("Brain"), "on");
    list.Kill();
    game.seconds(1);
    EXPECT_EQ(game.state("Brain"), "off");
    EXPECT_EQ(game.state("InGame"), "on");
    EXPECT_TRUE(KickStarter::stateHandler().GetMovementSystem());
}
