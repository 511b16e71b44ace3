/*
 * Runs scene-changing actions from lists in a small game of two scenes, Room and Hall, and checks
 * where the game ends up and which lines were heard. The tests build their actions as JSON text,
 * start the list with Interact and let frames pass where a scene may change. A change that fails
 * must still leave the game in gameplay.
 */
#include "vekworks/actions/SceneActions.h"

#include "ListGame.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Vek;

namespace {

struct SceneActions : testing::Test, Written {
    static std::string switchTo(const std::string& fields) { return R"({"class": "ActionScene", )" + fields + "}"; }
    // Begins with a comma because it is appended to other settings fields.
    static constexpr const char* byName = R"(, "referenceScenesInSave": "Name", "useAsyncLoading": true)";
    // Scene numbers are positions in this list, counted from 0, so 1 is Hall.
    static inline const TestGame::Content scenes{{"game.json", R"({"scenes": ["Room", "Hall"]})"},
                                                 {"scenes/Hall.json", VekGame::scene()}};
};

}

TEST_F(SceneActions, LeadToAnotherSceneHoweverItIsNamed) {
    const char* const targets[] = {R"("chooseSceneBy": "Name", "sceneName": "Hall")", R"("sceneNumber": 1)"};
    for (const char* target : targets) {
        for (const char* settings : {byName, ""}) {
            SCOPED_TRACE(std::string(target) + settings);
            // The list belongs to the scene it leaves, so the line after the switch must not be
            // heard.
            ListGame game({{"Door", all({switchTo(target), say("never")})}}, scenes, settings);
            game.list("Door").Interact();
            game.frames(12);
            EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
            EXPECT_EQ(game.heard(), "");
        }
    }
}

TEST_F(SceneActions, GoNowhereWithoutATarget) {
    const char* const targets[] = {R"("chooseSceneBy": "Name")", R"("sceneNumber": -1)",
                                   R"("chooseSceneBy": "Name", "sceneName": "Nowhere")"};
    for (const char* target : targets) {
        ListGame game({{"Door", switchTo(target)}}, scenes);
        game.list("Door").Interact();
        game.frames(12);
        EXPECT_EQ(SceneChanger::CurrentSceneName(), "Room") << target;
        EXPECT_TRUE(KickStarter::stateHandler()->IsInGameplay());
    }
}

TEST_F(SceneActions, AListThatOutlivesItsSceneGoesOnWhereverItIs) {
    for (const char* scene : {"Hall", "Nowhere"}) {
        auto content = scenes;
        content.emplace_back(
            "lists/trip.json",
            R"({"class": "ActionListAsset", "canSurviveSceneChanges": true, "isSkippable": false, "actions": [)" +
                all({switchTo(R"("chooseSceneBy": "Name", "sceneName": ")" + std::string(scene) + '"'),
                     say("arrived")}) +
                "]}");
        ListGame game({}, content, byName);
        game.asset("lists/trip").Interact();
        game.frames(20);
        // With Nowhere no scene changes, and the list has to reach its second action all the same.
        EXPECT_NE(game.said("arrived"), "") << scene;
        EXPECT_TRUE(KickStarter::stateHandler()->IsInGameplay());
    }
}

TEST_F(SceneActions, PreloadOnlyWhereScenesLoadBesideTheGame) {
    const std::string preload = switchTo(R"("sceneNumber": 1, "onlyPreload": true)");
    struct {
        const char *settings, *heard;
    } const cases[] = {
        {R"(, "useAsyncLoading": true)", "ready"},
        {"", "To pre-load scenes, 'Load scenes asynchronously?' must be enabled in the Settings Manager."},
        {R"(, "useLoadingScreen": true, "loadingScene": 1)",
         "Scenes cannot be preloaded when loading scenes are used in the Settings Manager."},
    };
    for (const auto& test : cases) {
        ListGame game({{"Door", all({preload, say("ready")})}}, scenes, test.settings);
        game.list("Door").Interact();
        // No frame passes after Interact, so the list must have reached its second action at once,
        // even when the preload was refused. In the first row both checks look for the same line.
        EXPECT_NE(game.said(test.heard), "");
        EXPECT_NE(game.said("ready"), "") << "it goes on all the same";
    }
}
