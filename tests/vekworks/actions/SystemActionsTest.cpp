#include "vekworks/HotspotGame.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Vek;

namespace {

/// Mara stands in front of a zone that says "fires", and behind it there is a clock to use. A list has the action.
struct Room : HotspotGame {
    explicit Room(const std::string& action, const std::string& settings = "", const Content& more = {},
                  const std::string& objects = "")
        : HotspotGame(listed({objects,
                              filled(R"({"name": "List", "components": [{"class": "Cutscene",
                "actionListType": "RunInBackground", "actions": [$1]}]},
            {"name": "Zone", "components": [{"class": "BoxShape", "size": [2, 2], "trigger": true}, {"class": "Vek_Trigger",
                "detectionMethod": "TransformPosition", "actionListType": "RunInBackground", "actions": [
                    {"class": "ActionComment", "commentText": "Zone fires"}]}]})",
                                     action),
                              thing("Clock", 5)}),
                      settings, more) {
        Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
        frames(3);
    }
};

}

TEST(ActionSystemLock, TurnsOffOnlyItsOwnSystem) {
    const struct {
        const char* lock;
        bool zoneFires, clockIsUsed, canSave;
    } cases[] = {{"cursorLock", true, true, true},
                 {"inputLock", false, false, true},
                 {"interactionLock", false, false, true},
                 {"draggableLock", true, true, true},
                 {"menuLock", true, true, true},
                 {"movementLock", true, true, true},
                 {"cameraLock", true, true, true},
                 {"triggerLock", false, true, true},
                 {"playerLock", false, false, true},
                 {"saveLock", true, true, false},
                 {"keyboardGameplayMenusLock", true, true, true}};
    for (const auto& one : cases) {
        for (const bool on : {false, true}) {
            const std::string off = filled(R"({"class": "ActionSystemLock", "$1": "Disabled"})", one.lock),
                              again = filled(R"({"class": "ActionSystemLock", "$1": "Enabled"})", one.lock);
            SCOPED_TRACE(one.lock + std::string(on ? " and back" : ""));
            Room game(on ? listed({off, again}) : off);
            game.tap("Clock");
            game.frames(400);
            EXPECT_EQ(game.said("Zone fires") != "", on || one.zoneFires);
            EXPECT_EQ(game.said("Clock is used") != "", on || one.clockIsUsed);
            EXPECT_EQ(!KickStarter::playerMenus().IsSavingLocked(nullptr, false), on || one.canSave);
        }
    }
}

TEST(ActionPlayerLock, LimitsHowThePlayerMoves) {
    const struct {
        const char* locks;
        const char* ways;  // the keys that still move her
        bool runs;
    } cases[] = {{"", "adws", false},
                 {R"("doLeftLock": "Disabled")", "dws", false},
                 {R"("doRightLock": "Disabled")", "aws", false},
                 {R"("doUpLock": "Disabled", "doDownLock": "Disabled")", "ad", false},
                 {R"("doRunLock": "AlwaysRun")", "adws", true},
                 {R"("doRunLock": "AlwaysWalk", "doUpLock": "Enabled")", "adws", false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.locks);
        Room game(
            filled(R"({"class": "ActionPlayerLock", $1})", one.locks),
            R"("inputMethod": "MouseAndKeyboard", "movementMethod": "Direct")",
            {{"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
                        {"action": "Horizontal", "input": "a", "scale": -1}, {"action": "Horizontal", "input": "d"},
                        {"action": "Vertical", "input": "s", "scale": -1}, {"action": "Vertical", "input": "w"}]}]})"}});
        std::string ways;
        for (const char* key : {"a", "d", "w", "s"}) {
            const Engine::Vector3 from = game.mara().transform().position();
            Engine::Input::feedKey(key, true);
            game.frames(20);
            EXPECT_EQ(game.mara().isRunning && game.mara().charState == CharState::Move, one.runs) << key;
            Engine::Input::feedKey(key, false);
            if (glm::distance(from, game.mara().transform().position()) > 0.1f) ways += key;
            game.frames(30);
        }
        EXPECT_EQ(ways, one.ways);
    }
}

TEST(ActionPlayerLockPath, PutsThePlayerOnThePath) {
    const struct {
        const char* options;
        float x;  // of Mara, who was at -6
    } cases[] = {{"", 2},
                 {R"("pathSnapping": "None")", -6},
                 {R"("pathSnapping": "SnapToNearest")", -2},
                 {R"("pathSnapping": "SnapToNode", "snapNodeIndex": 2)", 6},
                 {R"("pathSnapping": "SnapToNode", "snapNodeIndex": 9)", -6},  // there is none
                 {R"("unlock": true)", -6}};
    for (const auto& one : cases) {
        Room game(
            listed({filled(R"({"class": "ActionPlayerLockPath", "movePath": "Rail", $1})", one.options)}),
            R"("inputMethod": "MouseAndKeyboard", "movementMethod": "Direct")", {},
            R"({"name": "Rail", "position": [2, 0, 0], "components": [{"class": "Paths", "nodes": [[2, 0, 0], [-2, 0, 0], [6, 0, 0]]}]})");
        game.frames(3);
        EXPECT_NEAR(game.mara().transform().position().x, one.x, 0.1f) << one.options;
    }
}
