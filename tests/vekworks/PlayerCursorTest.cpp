/*
 * Checks which icon is selected and which pointer is to be seen, the system's or one drawn by the
 * game. `Pointed` opens a small scene whose CursorManager has three icons, with further fields and
 * settings from the test. The first test steps through the icons in both directions, and the
 * second starts a new game for each combination of settings.
 */
#include "vekworks/input/PlayerCursor.h"

#include "VekGame.h"
#include "engine/input/Cursor.h"
#include "engine/input/Input.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;

namespace {

const std::string engine = R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
    {"class": "MultiSceneChecker"}, {"class": "SceneSettings"}, {"class": "EventManager"}, {"class": "PlayerInput"},
    {"class": "PlayerInteraction"}, {"class": "PlayerCursor"}, {"class": "ActionListManager"},
    {"class": "LocalVariables"}]},
    {"name": "Camera", "tag": "MainCamera", "components": [{"class": "Camera"},
        {"class": "MainCamera", "fadeTexture": "curtain"}]}]})";

/// Icons: use (5), a secret one (6) that is passed over, and look (7).
std::string manager(const std::string& more) {
    // `more` follows a closed array, so it has to be empty or start with a comma.
    return R"({"class": "CursorManager", "pointerIcon": {"texture": "curtain"}, "cursorIcons": [
        {"id": 5, "label": "Use"}, {"id": 6, "label": "Look up", "dontCycle": true}, {"id": 7}])" +
           more + "}";
}

class Pointed : public VekGame {
public:
    explicit Pointed(const std::string& cursors, const std::string& settings = "")
        : VekGame({{"scenes/Room.json", engine}, {"managers/cursor.json", manager(cursors)}}, settings) {
        open("Room");
        frames(5);
    }
    PlayerCursor& cursor() const { return *KickStarter::playerCursor(); }
};

}

TEST(PlayerCursor, IconsAreGoneThroughRoundAndRound) {
    Pointed game("", R"(, "interactionMethod": "ChooseInteractionThenHotspot")");
    std::vector<int> forth, back;
    for (int i = 0; i < 4; ++i) {
        game.cursor().CycleCursors();
        forth.push_back(game.cursor().GetSelectedCursorID());
    }
    for (int i = 0; i < 4; ++i) {
        game.cursor().CycleCursorsBack();
        back.push_back(game.cursor().GetSelectedCursorID());
    }
    // The value -1 stands for no icon and takes part in the round. Going back starts from the 5
    // reached last and so gives -1 first. Icon 6 is left out both ways.
    EXPECT_EQ(forth, (std::vector{5, 7, -1, 5}));
    EXPECT_EQ(back, (std::vector{-1, 7, 5, -1}));

    // Each icon has a button of its own.
    KickStarter::playerInput()->InputGetButtonDownDelegate.add(
        [](std::string_view name) { return name == "Icon_Lookup"; });
    // The button's name has the label "Look up" without its blank. It reaches icon 6, which
    // cycling passes over.
    game.frames();
    EXPECT_EQ(game.cursor().GetSelectedCursorID(), 6);
}

TEST(PlayerCursor, AtADeskThePointerIsAlwaysToBeSeen) {
    const std::string own = R"(, "allowMainCursor": true)", touch = R"(, "inputMethod": "TouchScreen")",
                      steered = R"(, "inputMethod": "KeyboardOrController")";
    // Each row has cursor fields, settings, and whether the system's pointer is visible. Where it
    // isn't, the game must have a texture of its own instead.
    for (const auto& [cursors, settings, isShown] : std::vector<std::tuple<std::string, std::string, bool>>{
             {"", "", true}, {"", touch, true}, {own, "", false}, {"", steered, false}}) {
        Pointed game(cursors, settings);
        EXPECT_EQ(Engine::Cursor::isVisible(), isShown);
        EXPECT_EQ(game.cursor().GetCurrentCursorTexture() != nullptr, !isShown) << "one or the other";
        game.cursor().SetCursorVisibility(false);
        game.frames(3);
        EXPECT_FALSE(Engine::Cursor::isVisible());
        EXPECT_FALSE(game.cursor().GetCurrentCursorTexture());
        // The visibility is static and was just switched off, so it is restored for the next round
        // and for later tests.
        Engine::Cursor::setVisible(true);
    }
}
