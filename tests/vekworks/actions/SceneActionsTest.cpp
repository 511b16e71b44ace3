/*
 * Checks the actions that switch, reload, preload, add and remove scenes, the conditions that ask
 * about scenes and their attributes, and the changes that ActionNavMesh makes to the scene
 * settings. Most tests build a game from named lists of JSON actions, start a list with Interact,
 * let some frames pass and then look at the scene and the messages. A "say" action placed behind
 * the tested one shows whether the list went on. Several tests run twice, with the byName settings
 * and with none, because both ways of loading must give the same result.
 */
#include "vekworks/actions/SceneActions.h"

#include <functional>

#include "vekworks/ListGame.h"
#include "vekworks/SaveGame.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Vek;

namespace {

// Written is a base class so that the tests can call helpers such as say without a prefix.
struct SceneActions : testing::Test, Written {
    static constexpr int change = 12;  // frames, enough for any change of the scene
    static std::string switchTo(const std::string& fields) {
        return filled(R"({"class": "ActionScene", $1})", fields);
    }
    static constexpr const char* byName = R"("referenceScenesInSave": "Name", "useAsyncLoading": true)";
    // The order in game.json gives the scenes their numbers, Room 0 and Hall 1, which the tests
    // use as sceneNumber. Variable 3 holds the name "Hall" for the targets written as [var:3].
    static inline const TestGame::Content scenes{{"managers/variables.json", R"({"class": "VariablesManager",
                                                      "vars": [{"id": 3, "type": "String", "textVal": "Hall"}]})"},
                                                 {"game.json", R"({"scenes": ["Room", "Hall"]})"},
                                                 {"scenes/Hall.json", VekGame::scene()}};
};

}

TEST_F(SceneActions, ChangeSceneByNameOrNumber) {
    // Three ways to write the same target, Hall: its name, its number, and a token that has to be
    // resolved before the scene is looked up.
    const char* const targets[] = {R"("chooseSceneBy": "Name", "sceneName": "Hall")", R"("sceneNumber": 1)",
                                   R"("chooseSceneBy": "Name", "sceneName": "[var:3]")"};
    for (const char* target : targets) {
        for (const char* settings : {byName, ""}) {
            SCOPED_TRACE(std::string(target) + settings);
            // The list belongs to the scene that is left, so it must end with that scene and
            // "never" must not be heard.
            ListGame game({{"Door", listed({switchTo(target), say("never")})}}, scenes, settings);
            game.list("Door").Interact();
            game.frames(change);
            EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
            EXPECT_EQ(game.heard(), "");

            // Goes back to Room for the second half, in which the same list gets a new action that
            // restarts the game in a named scene. The frames let Room begin before its list is
            // changed.
            game.open("Room");
            game.frames(3);
            game.list("Door").actions = {Action::CreateNew("ActionEndGame")};
            // The cast is to a reference, so a wrong type throws at once instead of giving a null
            // pointer.
            auto& restart = dynamic_cast<ActionEndGame&>(*game.list("Door").actions[0]);
            restart.endGameType = Vek_EndGameType::RestartGame;
            restart.chooseSceneBy = ChooseSceneBy::Name;
            restart.sceneName = "[var:3]";
            game.list("Door").Interact();
            game.frames(change);
            EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall") << "the next game begins there";
        }
    }
}

TEST_F(SceneActions, PresentSceneBeginsAgainOnlyIfForced) {
    for (const bool forces : {false, true}) {
        // Number 0 is Room, the scene that is already open.
        ListGame game(
            {{"Door", switchTo(filled(R"("sceneNumber": 0, "forceReload": $1)", forces ? "true" : "false"))}},
            scenes);
        // This object is made at run time and is not in the scene's file, so it disappears if the
        // scene is really loaded again and stays if it is not.
        Engine::SceneObject::make("Left behind");
        game.list("Door").Interact();
        game.frames(change);
        EXPECT_EQ(Engine::Scenes::findObject("Left behind") == nullptr, forces);
        // Holds in both cases: a request that changes nothing must not leave the game outside of
        // gameplay either.
        EXPECT_TRUE(KickStarter::stateHandler().IsInGameplay());
    }
}

TEST_F(SceneActions, StayInTheSceneWithoutAValidTarget) {
    // No name at all, a negative number, and a name that belongs to no scene.
    const char* const targets[] = {R"("chooseSceneBy": "Name")", R"("sceneNumber": -1)",
                                   R"("chooseSceneBy": "Name", "sceneName": "Nowhere")"};
    for (const char* target : targets) {
        ListGame game({{"Door", switchTo(target)}}, scenes);
        game.list("Door").Interact();
        game.frames(change);
        EXPECT_EQ(SceneChanger::CurrentSceneName(), "Room") << target;
        EXPECT_TRUE(KickStarter::stateHandler().IsInGameplay());
    }
}

TEST_F(SceneActions, SurvivingListContinuesEvenIfTheChangeFails) {
    for (const char* scene : {"Hall", "Nowhere"}) {
        // The shared content is const, so each round extends its own copy with a list asset that
        // names its target scene.
        auto content = scenes;
        content.emplace_back(
            "lists/trip.json",
            filled(
                R"({"class": "ActionListAsset", "canSurviveSceneChanges": true, "isSkippable": false,
                    "actions": [$1]})",
                listed(
                    {switchTo(filled(R"("chooseSceneBy": "Name", "sceneName": "$1")", scene)), say("arrived")})));
        ListGame game({}, content, byName);
        // The list comes from an asset, not from an object in Room, and may survive the change.
        // "arrived" must follow in both rounds: after Hall has opened, and after "Nowhere" could
        // not be opened.
        game.asset("lists/trip").Interact();
        game.frames(20);
        EXPECT_NE(game.said("arrived"), "") << scene;
        EXPECT_TRUE(KickStarter::stateHandler().IsInGameplay());
    }
}

TEST_F(SceneActions, PreloadOnlyWithAsyncLoading) {
    const std::string preload = switchTo(R"("sceneNumber": 1, "onlyPreload": true)");
    // The second column is a message that has to appear. Where preloading is possible that is just
    // the "ready" of the list itself; otherwise it is the reason for the refusal.
    struct {
        const char *settings, *heard;
    } const cases[] = {
        {R"("useAsyncLoading": true)", "ready"},
        {"", "To pre-load scenes, 'Load scenes asynchronously?' must be enabled in the Settings Manager."},
        {R"("useLoadingScreen": true, "loadingScene": 1)",
         "Scenes cannot be preloaded when loading scenes are used in the Settings Manager."},
    };
    for (const auto& test : cases) {
        ListGame game({{"Door", listed({preload, say("ready")})}}, scenes, test.settings);
        // No frame is advanced between Interact and the checks, so the preload action must pass
        // control on to "ready" at once, whether or not it can preload.
        game.list("Door").Interact();
        EXPECT_NE(game.said(test.heard), "");
        EXPECT_NE(game.said("ready"), "") << "it goes on all the same";
    }
}

namespace {

// Adds fields to the SceneSettings component of a scene's JSON. The 15 characters replaced are the
// class name with its two quotes, and they are put back with the fields behind them, so the fields
// land in the same object. The text must contain that name, or replace throws because find
// returned npos.
std::string withSettings(std::string scene, const std::string& fields) {
    return scene.replace(scene.find(R"("SceneSettings")"), 15, listed({R"("SceneSettings")", fields}));
}

}

TEST_F(SceneActions, OpenAndCloseAnAdditionalScene) {
    const std::string greeting =
        filled(R"({"name": "Greeting", "components": [{"class": "Cutscene", "actions": [$1]}]})", say("welcome"));
    const TestGame::Content content{
        {"game.json", R"({"scenes": ["Room", "Hall", "Cellar"]})"},
        {"scenes/Cellar.json", VekGame::scene()},
        {"scenes/Hall.json", withSettings(VekGame::scene(greeting), R"("cutsceneOnStart": "Greeting")")}};
    for (const char* settings : {byName, ""}) {
        SCOPED_TRACE(settings);
        const auto change = [](const std::string& fields) {
            return filled(R"({"class": "ActionSceneAdd", $1})", fields);
        };
        // With the second flag, adding a scene that is open already runs its start cutscene again,
        // which is why the second "Add" below is also answered by "welcome".
        const std::string flags = R"("runCutsceneOnStart": true, "runCutsceneIfAlreadyOpen": true)";
        // "Both" starts its two additions together: the endings of the parallel action lead to
        // actions 1 and 2. The first addition ends with Stop, since otherwise it would continue
        // into the second one and run it twice.
        ListGame game(
            {{"Add", listed({change(listed({flags, R"("sceneNumber": 1)"})), say("added")})},
             {"Both",
              listed({R"({"class": "ActionParallel", "endings": [{"resultAction": "Skip", "skipAction": 1},
                  {"resultAction": "Skip", "skipAction": 2}]})",
                      listed({change(listed({flags, R"("sceneNumber": 1, "endings": [{"resultAction": "Stop"}])"})),
                              change(listed({flags, R"("chooseSceneBy": "Name", "sceneName": "Cellar")"}))})})},
             {"Remove",
              listed({change(R"("sceneAddRemove": "Remove", "chooseSceneBy": "Name", "sceneName": "Hall")"),
                      say("removed")})},
             {"Nothing", listed({change(R"("chooseSceneBy": "Name")"), say("went on")})}},
            content, settings);
        // heard gives the messages since it was last asked, so each result belongs to one list
        // alone.
        const auto after = [&](const char* list) {
            game.list(list).Interact();
            game.frames(8);
            return game.heard();
        };
        EXPECT_EQ(after("Add"), "welcome added");
        EXPECT_EQ(after("Add"), "welcome added") << "it is open";
        EXPECT_EQ(after("Remove"), "removed");
        EXPECT_FALSE(Engine::Scenes::find("Hall"));
        // Hall was removed above and opens anew together with Cellar. Just Hall has a start
        // cutscene, so a second "welcome" would mean that Cellar's action had answered to Hall.
        EXPECT_EQ(after("Both"), "welcome") << "each hears of its own scene alone";
        EXPECT_TRUE(Engine::Scenes::find("Cellar"));
        EXPECT_EQ(after("Nothing"), "went on");
    }
}

TEST_F(SceneActions, SlowlyAddedSceneStillRunsItsStartCutscene) {
    const std::string greeting =
        filled(R"({"name": "Greeting", "components": [{"class": "Cutscene", "actions": [$1]}]})", say("welcome"));
    ListGame game(
        {}, {{"scenes/Hall.json", withSettings(VekGame::scene(greeting), R"("cutsceneOnStart": "Greeting")")}},
        byName);
    const auto add = ActionSceneAdd::CreateNew_Add("Hall", true);
    // The action is stepped by hand and no frame passes, so the scene can't finish loading. The
    // first Run and 49 more ask to wait, and the next one returns 0.
    EXPECT_NE(add->Run(), 0);
    int further = 0;
    while (add->Run() != 0) ++further;
    EXPECT_EQ(further, 49) << "it gives up waiting, since the scene can't open while no frame passes";
    // Now the scene can open. Its cutscene must run although the action that asked for it has
    // already ended.
    game.frames(5);
    EXPECT_EQ(game.heard(), "welcome");
}

TEST_F(SceneActions, CheckAndReturnToThePreviousScene) {
    for (const char* settings : {byName, ""}) {
        SCOPED_TRACE(settings);
        ListGame game({}, scenes, settings);
        // These actions belong to no list, so they outlive the change of scene and the same
        // objects can be asked before and after it. An empty name for the previous scene asks
        // whether this is the first scene.
        const auto isFirst = ActionSceneCheck::CreateNew("", SceneToCheck::Previous);
        const auto cameFromRoom = ActionSceneCheck::CreateNew("Room", SceneToCheck::Previous);
        const auto isInHall = ActionSceneCheck::CreateNew(1, SceneToCheck::Current);
        const auto back = ActionSceneSwitchPrevious::CreateNew(false);
        EXPECT_TRUE(isFirst->CheckCondition());
        EXPECT_FALSE(cameFromRoom->CheckCondition());
        EXPECT_NE(game.said("is this the game's first scene?"), "");
        EXPECT_FALSE(isInHall->CheckCondition());
        // There is nothing to return to yet, so this gives a message and the game stays where it
        // is.
        back->Run();
        EXPECT_NE(game.said("is this the first scene in the game?"), "");

        ActionScene::CreateNew_Switch("Hall", false, false)->Run();
        game.frames(change);
        EXPECT_FALSE(isFirst->CheckCondition());
        EXPECT_TRUE(cameFromRoom->CheckCondition());
        EXPECT_TRUE(isInHall->CheckCondition());
        // The same question with the comparison turned round: Hall is still the current scene, so
        // the answer must change to false.
        isInHall->intCondition = IntCondition::NotEqualTo;
        EXPECT_FALSE(isInHall->CheckCondition());

        back->useActivePlayer = true;  // player switching is off, so the game's previous scene is used
        back->Run();
        game.frames(change);
        EXPECT_EQ(SceneChanger::CurrentSceneName(), "Room");
    }
}

TEST_F(SceneActions, PlayerWithoutARecordHasNoPreviousScene) {
    ListGame game({}, scenes, listed({byName, R"("playerSwitching": "Allow")"}));
    const auto isFirst = ActionSceneCheck::CreateNew("", SceneToCheck::Previous);
    // Player switching is allowed in the settings, so the player's own record is asked for. ID 7
    // has none, and the answer is false even though the name asked for is empty too.
    isFirst->playerID = 7;
    EXPECT_FALSE(isFirst->CheckCondition());
    EXPECT_NE(game.said("Could not find scene data for Player ID = 7"), "");
    EXPECT_NE(game.said("The Previous scene's name is currently empty"), "");
}

TEST_F(SceneActions, CheckSceneAttributes) {
    ListGame game({}, {{"scenes/Hall.json", withSettings(VekGame::scene(), R"("attributes": [
        {"id": 1, "type": "Boolean", "val": 1}, {"id": 2, "type": "Integer", "val": 7},
        {"id": 3, "type": "Float", "floatVal": 1000}, {"id": 4, "type": "String", "textVal": "Night"}])")}});
    game.open("Hall");
    game.frames(3);
    // Drops the messages so far, so that the last check sees just those of the conditions.
    game.heard();
    using Check = ActionSceneCheckAttribute;
    // The ending is the output that the list would take: 0 if the condition holds, 1 if it
    // doesn't, and -1 if there is no attribute to compare. Floats are compared with a tolerance,
    // so 1000.0005 matches 1000 and 1001 doesn't. Text ignores case unless the last argument is
    // true.
    const struct {
        std::shared_ptr<Check> check;
        int ending;
    } cases[] = {
        {Check::CreateNew(1, true), 0},
        {Check::CreateNew(1, false), 1},
        {Check::CreateNew(2, 6, IntCondition::MoreThan), 0},
        {Check::CreateNew(2, 7, IntCondition::LessThan), 1},
        {Check::CreateNew(3, 1000.0005f), 0},
        {Check::CreateNew(3, 1001.0f), 1},
        {Check::CreateNew(4, std::string("night")), 0},
        {Check::CreateNew(4, std::string("night"), true), 1},
        {Check::CreateNew(-1, true), -1},
        {Check::CreateNew(9, true), -1},
    };
    for (const auto& one : cases) {
        one.check->AssignParentList(nullptr);
        EXPECT_EQ(one.check->GetNextOutputIndex(), one.ending) << one.check->attributeID;
    }
    // One message in all: ID 9 is reported as missing, while -1 is passed over silently.
    EXPECT_EQ(game.heard(), "Cannot find the scene attribute with an ID of 9");
}

/// Each change is made by a list, and looked for after loading a save.
TEST(SceneSettingActions, ChangesAreSaved) {
    // Each row pairs the action's options with a function that reads the setting they should
    // change. The functions return the common base type, so one table can hold settings of
    // different classes. The last row names no sceneSetting and thereby tests the default, the
    // navigation mesh.
    const struct {
        const char *options, *object;
        std::function<const Engine::Component*(const SceneSettings&)> setting;
    } cases[] = {{R"("sceneSetting": "DefaultPlayerStart", "playerStart": "Other")", "Other",
                  [](const SceneSettings& s) { return s.defaultPlayerStart.get(); }},
                 {R"("sceneSetting": "SortingMap", "sortingMap": "Other")", "Other",
                  [](const SceneSettings& s) { return s.sortingMap.get(); }},
                 {R"("sceneSetting": "TintMap", "tintMap": "Other")", "Other",
                  [](const SceneSettings& s) { return s.tintMap.get(); }},
                 {R"("sceneSetting": "OnStartCutscene", "cutscene": "Other")", "Other",
                  [](const SceneSettings& s) { return s.cutsceneOnStart.get(); }},
                 {R"("sceneSetting": "OnLoadCutscene", "cutscene": "Other")", "Other",
                  [](const SceneSettings& s) { return s.cutsceneOnLoad.get(); }},
                 {R"("newNavMesh": "Other")", "Other", [](const SceneSettings& s) { return s.navMesh.get(); }}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.options);
        // "Other" has a component for each of the settings, so one object serves all rows. Its
        // constant ID is written in the scene's file and is therefore the same before and after
        // the restart.
        SaveGame game("", {{"scenes/Room.json", VekGame::scene(filled(R"({"name": "Other", "components": [
            {"class": "ConstantID", "constantID": 7}, {"class": "PlayerStart"}, {"class": "SortingMap"}, {"class": "TintMap"},
            {"class": "Cutscene"}, {"class": "PolygonShape"}, {"class": "NavigationMesh"}]},
            {"name": "List", "components": [{"class": "Cutscene", "actions": [{"class": "ActionNavMesh", $1}]}]})",
                                                                      one.options))}});
        EXPECT_FALSE(one.setting(*KickStarter::sceneSettings()));
        Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
        game.frames(3);
        EXPECT_EQ(game.save(1), "saved 1 ");
        game.restart();
        // The setting must be empty again after the restart; otherwise the check after loading
        // could pass without the save having stored anything.
        EXPECT_FALSE(one.setting(*KickStarter::sceneSettings()));
        EXPECT_EQ(game.load(1), "loaded ");
        const Engine::Component* loaded = one.setting(*KickStarter::sceneSettings());
        // A missing setting gives an empty name, so the test fails with a readable difference
        // instead of following a null pointer.
        EXPECT_EQ(loaded ? loaded->object().name() : "", one.object);
    }
}
