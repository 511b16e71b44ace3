/*
 * Starts small games from JSON texts and checks what scene startup, scene changes and restarts
 * leave behind. The tests give a VekGame its scenes, managers and settings, open scenes through it
 * and run frames so that pending changes can finish. Then they compare what KickStarter hands out
 * as the current camera, player and input with what Scenes finds in the loaded scenes. The
 * persistent scene outlives scene changes, so references into it are held across them. Startup
 * events are recorded in one list shared by all tests, which the fixture empties before each.
 */
#include <random>

#include "engine/core/ClassOf.h"
#include "engine/frame/Time.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Picture.h"
#include "engine/sound/Audio.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actions/VariableFlowActions.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;
namespace Scenes = Engine::Scenes;

namespace {

// Shared by all Audience instances, because those are created from scene JSON by class name and a
// test holds no pointer to them. The entries keep the order in which the events came.
std::vector<std::string> heard;

/// Listens from its own onStart on, as components of a scene do.
class Audience : public Engine::Component {
public:
    COMPONENT(Audience)
    void onStart() override {
        // Events raised before this point go unheard. That tells the two startup modes apart in
        // the first test: a scene that has started before its components do leaves the list empty.
        EventManager::OnInitialiseScene.add(this, &Audience::OnInitialiseScene);
        EventManager::OnStartScene.add(this, &Audience::OnStartScene);
        EventManager::OnAfterChangeScene.add(this, &Audience::OnAfterChangeScene);
    }
    void OnInitialiseScene() { heard.emplace_back("initialise"); }
    void OnStartScene() { heard.emplace_back("start"); }
    void OnAfterChangeScene(LoadingGame) { heard.emplace_back("after"); }
};

struct SceneStart : testing::Test {
    // The class has to be registered before a scene that names it is read; once for the suite is
    // enough.
    static void SetUpTestSuite() { Engine::Classes::all().add<Audience>(); }
    void SetUp() override { heard.clear(); }
    static constexpr const char* audience = R"({"name": "Audience", "components": [{"class": "Audience"}]})";
    /// A scene with the audience that starts in its first frame.
    static std::string lateScene() {
        std::string text = VekGame::scene(audience);
        // 19 is the length of MultiSceneChecker, 17 letters, with its two quotes. The new text
        // repeats the name and puts the property behind it, in the same component. If the name
        // weren't there, find would give npos and replace would throw std::out_of_range.
        return text.replace(text.find(R"("MultiSceneChecker")"), 19,
                            R"("MultiSceneChecker", "callStartupProcess": "FirstFrameUpdate")");
    }
};

}

TEST_F(SceneStart, ComponentsAreNotifiedOnlyInFirstFrameMode) {
    VekGame game({{"scenes/Late.json", lateScene()}, {"scenes/Early.json", VekGame::scene(audience)}});
    game.open("Late");
    EXPECT_EQ(heard, (std::vector<std::string>{"initialise", "start", "after"}));
    EXPECT_TRUE(KickStarter::stateHandler().CanRun());
    game.frames(3);
    EXPECT_EQ(heard.size(), 3u);
    heard.clear();
    // With the ordinary startup the same component hears nothing. As the list was cleared just
    // before, an entry from the audience of the closing scene would show here too.
    game.open("Early");
    EXPECT_TRUE(heard.empty());
    EXPECT_EQ(game.complaints, std::vector<std::string>());
    EXPECT_EQ(game.log, std::vector<std::string>());
}

TEST_F(SceneStart, MissingManagersAreReportedAndNothingStarts) {
    // Six managers are named and those for settings and speech are left out, so the message has to
    // list these two.
    VekGame game({{"References.json", R"({"class": "References", "sceneManager": "managers/scene",
        "actionsManager": "managers/actions", "variablesManager": "managers/variables",
        "inventoryManager": "managers/inventory", "cursorManager": "managers/cursor", "menuManager": "managers/menu"})"},
                  {"scenes/Room.json", lateScene()}});
    game.open("Room");
    EXPECT_NE(game.said("Settings, Speech - all Managers must be assigned"), "");
    EXPECT_TRUE(heard.empty());
    EXPECT_FALSE(KickStarter::hasStateHandler());
}

TEST_F(SceneStart, WithoutReferencesNothingStarts) {
    VekGame game(TestGame::Content{{"References.json", ""}});
    game.open("Room");
    EXPECT_NE(game.said("No References object found."), "");
    EXPECT_FALSE(KickStarter::hasStateHandler());
}

TEST_F(SceneStart, LoadingSceneStartsNothing) {
    VekGame game({{"scenes/Wait.json", lateScene()}},
                 R"("useLoadingScreen": true, "loadingSceneIs": "Name", "loadingSceneName": "Wait")");
    // The first round opens the loading scene before any game has started, the second after Room
    // has started one. The loading scene must not make a state handler, but one that exists
    // already has to survive it.
    for (const bool hasStarted : {false, true}) {
        game.messages.clear();
        game.open("Wait");
        EXPECT_TRUE(heard.empty());
        EXPECT_EQ(KickStarter::hasStateHandler(), hasStarted);
        EXPECT_NE(game.said("Bypassing regular Vek startup"), "");
        // A normal scene after the loading scene starts as usual, and leaves behind the state
        // handler that the second round expects.
        game.open("Room");
        EXPECT_TRUE(KickStarter::stateHandler().CanRun());
    }
}

TEST_F(SceneStart, FiftySceneChangesLeakNothing) {
    // The state handler lists both kinds of component. Opening A and changing 50 times makes 51
    // scenes with one of each, so entries left behind by closed scenes would push the sizes
    // checked at the end above 1.
    const std::string lights = R"({"name": "Lights", "components": [{"class": "Highlight"}, {"class": "ConstantID",
        "constantID": 7}]})";
    VekGame game({{"scenes/A.json", VekGame::scene(lights)}, {"scenes/B.json", VekGame::scene(lights)}});
    game.open("A");
    const StateHandler& first = KickStarter::stateHandler();
    for (int i = 0; i < 50; ++i) {
        // i = 0 goes to B and the names alternate, so i = 49 ends in A with B before it, as the
        // last check expects.
        ASSERT_TRUE(KickStarter::sceneChanger().ChangeScene(i % 2 ? "A" : "B", false));
        EXPECT_FALSE(KickStarter::sceneChanger().ChangeScene("A", false, true)) << "one change at a time";
        game.frames(2);
        ASSERT_EQ(SceneChanger::CurrentSceneName(), i % 2 ? "A" : "B");
        ASSERT_TRUE(KickStarter::stateHandler().CanRun());
    }
    EXPECT_EQ(&KickStarter::stateHandler(), &first);
    EXPECT_EQ(Scenes::persistent().roots().size(), 1u);
    EXPECT_EQ(first.highlights.size(), 1u);
    EXPECT_EQ(first.constantIDManager.constantIDs.size(), 1u);
    EXPECT_EQ(KickStarter::playerInput(), Scenes::findFirst<PlayerInput>());
    EXPECT_EQ(KickStarter::sceneChanger().GetPreviousSceneName(true), "B") << "the player's own record tells too";
}

TEST_F(SceneStart, PersistentObjectIsMadeWithOrWithoutATemplate) {
    for (const bool hasTemplate : {true, false}) {
        VekGame game({{"PersistentEngine.json", hasTemplate ? R"({"class": "Template", "object": {"name": "Spine",
                           "components": [{"class": "SaveSystem"}, {"class": "Highlight"}]}})"
                                                            : ""}},
                     R"("spawnPersistentEngine": true)");
        game.open("Room");
        ASSERT_EQ(Scenes::persistent().roots().size(), 1u);
        const Engine::SceneObject& made = *Scenes::persistent().roots()[0];
        EXPECT_EQ(made.name(), "PersistentEngine");
        EXPECT_EQ(made.get<Highlight>() != nullptr, hasTemplate);
        // The template brings its own SaveSystem and must not get a second one beside it, while
        // the object made without a template still needs one.
        EXPECT_EQ(made.getAll<SaveSystem>().size(), 1u);
        EXPECT_EQ(game.said("There is no template \"PersistentEngine\"").empty(), hasTemplate);
        EXPECT_TRUE(KickStarter::stateHandler().CanRun());
    }
}

TEST_F(SceneStart, PlayerPlacedInASceneBecomesItsLocalPlayer) {
    const std::string placed = R"({"name": "Ida", "components": [{"class": "Player"}]})";
    // A scene's number is its place in this list, counted from 0: Room is 0 and Third is 3.
    VekGame game({{"game.json", R"({"scenes": ["Room", "A", "B", "Third"]})"},
                  {"scenes/Third.json", VekGame::scene(placed)}},
                 R"("player": "templates/Tobias")");
    game.write("templates/Tobias.json",
               R"({"class": "Template", "object": {"name": "Tobias", "components": [{"class": "Player"}]}})");
    game.begin();
    game.open("Room");
    ASSERT_TRUE(KickStarter::player());
    EXPECT_EQ(KickStarter::player()->GetName(), "Tobias");
    EXPECT_EQ(KickStarter::player()->ID, 0);
    game.open("Third");
    EXPECT_EQ(KickStarter::player()->GetName(), "Ida");
    EXPECT_EQ(KickStarter::player()->ID, -5) << "the scene's number, 3, as -2 - 3";
    // Tobias isn't found beside Ida: the default player gives way while the scene's own one plays.
    EXPECT_EQ(Scenes::findAll<Player>().size(), 1u);
    EXPECT_NE(
        game.said(
            "Local player Ida found - this will override the default, Tobias, for the duration of scene Third"),
        "");
    game.open("Room");
    EXPECT_EQ(KickStarter::player()->GetName(), "Tobias");

    game.write("scenes/Attic.json", VekGame::scene(placed));
    game.begin();
    game.open("Attic");
    EXPECT_TRUE(KickStarter::player()->IsLocalPlayer()) << "in a scene without a number too";
}

TEST_F(SceneStart, LocalPlayerOfAnAddedSceneWaitsForTheOldSceneToClose) {
    VekGame game(
        {{"game.json", R"({"scenes": ["Room", "A", "B", "Third"]})"},
         {"scenes/B.json", VekGame::scene(R"({"name": "Tom", "components": [{"class": "Player"}]})")},
         {"scenes/Third.json", VekGame::scene(R"({"name": "Ida", "components": [{"class": "Player"}]})")}});
    game.open("Third");
    game.open("B", Scenes::Mode::Beside);
    EXPECT_EQ(Scenes::findAll<Player>(), std::vector<Player*>{KickStarter::player()});
    EXPECT_EQ(KickStarter::player()->GetName(), "Ida");
    // Closing the main scene leaves B as the one open scene; the frames after it give Tom time to
    // take over.
    KickStarter::sceneChanger().RemoveScene(Scenes::indexOf("Third"));
    game.frames(3);
    ASSERT_EQ(Scenes::findAll<Player>().size(), 1u);
    EXPECT_EQ(KickStarter::player(), Scenes::findAll<Player>()[0]);
    EXPECT_EQ(KickStarter::player()->GetName(), "Tom");
    EXPECT_EQ(KickStarter::player()->ID, -4);
}

TEST_F(SceneStart, PlayerSwitchingUsesPlayersFromTheSettings) {
    // With switching on, the settings decide who plays, so Ida is turned down. Player 1 has no
    // object and player 2 is the default with one, which makes it Tobias.
    VekGame game({{"scenes/Room.json", VekGame::scene(R"({"name": "Ida", "components": [{"class": "Player"}]})")},
                  {"templates/Tobias.json",
                   R"({"class": "Template", "object": {"name": "Tobias", "components": [{"class": "Player"}]}})"}},
                 R"("playerSwitching": "Allow", "players": [{"ID": 1},
                     {"ID": 2, "isDefault": true, "playerOb": "templates/Tobias"}])");
    game.open("Room");
    EXPECT_NE(
        game.said("Local Player Ida found in scene Room. This is not allowed when Player Switching is enabled"),
        "");
    ASSERT_TRUE(KickStarter::player());
    EXPECT_EQ(KickStarter::player()->GetName(), "Tobias");
    EXPECT_EQ(KickStarter::player()->ID, 2);
    EXPECT_EQ(&KickStarter::player()->object().scene(), &Scenes::persistent());
}

TEST_F(SceneStart, WhoeverIsInAnAddedSceneWaitsAtItsStart) {
    // Makes a scene with a start at the given x and names it as the default start, by inserting a
    // property behind the class name of the scene settings. The x values differ so that a position
    // tells whose start was used.
    const auto withStart = [](int x) {
        std::string scene = VekGame::scene(
            filled(R"({"name": "Start", "position": [$1, 0, 0], "components": [{"class": "PlayerStart"}]})", x));
        const std::string settings = R"("SceneSettings")";
        return scene.replace(scene.find(settings), settings.size(),
                             settings + R"(, "defaultPlayerStart": "Start")");
    };
    VekGame game(
        {{"scenes/Room.json", withStart(1)},
         {"scenes/Hall.json", withStart(2)},
         {"Jun.json", R"({"class": "Template", "object": {"name": "Jun", "components": [{"class": "Player"}]}})"}},
        R"("referenceScenesInSave": "Name", "playerSwitching": "Allow", "players": [{"isDefault": true},
                     {"ID": 1, "playerOb": "Jun", "chooseSceneBy": "Name", "startingSceneName": "Hall"}])");
    game.open("Room");
    game.frames(3);
    ASSERT_TRUE(KickStarter::sceneChanger().AddSubScene("Hall"));
    game.frames(3);
    ASSERT_TRUE(Scenes::findObject("Jun"));
    // 2 is the start in Hall, the added scene; 1 would mean that Jun was put at the start of Room,
    // the main one.
    EXPECT_EQ(Scenes::findObject("Jun")->transform().position().x, 2);
}

TEST_F(SceneStart, AddedSceneStaysInactiveUntilMadeTheMainOne) {
    VekGame game({{"scenes/Hall.json", VekGame::scene()}}, R"("cacheCameraMain": true)");
    // The loop further down reads a pixel of the screen, so the device has to fill pixels by the
    // time it draws.
    Engine::GraphicsDevice::fillsPixels = true;
    game.open("Room");
    MainCamera* roomCamera = KickStarter::mainCamera();
    // The setting cacheCameraMain keeps this transform, so it has to be renewed when another
    // camera takes over; the same check follows after the switch.
    EXPECT_EQ(KickStarter::CameraMainTransform(), &roomCamera->transform());
    PlayerInput* roomInput = KickStarter::playerInput();
    int added = 0;
    EventManager::OnAddSubScene.add(&roomCamera->object(), [&](SubScene*) { ++added; });

    game.open("Hall", Scenes::Mode::Beside);
    EXPECT_EQ(added, 1);
    ASSERT_TRUE(KickStarter::sceneChanger().SubScenesAreOpen());
    EXPECT_EQ(Scenes::findAll<MainCamera>(), std::vector<MainCamera*>{roomCamera});
    EXPECT_EQ(KickStarter::playerInput(), roomInput);
    EXPECT_TRUE(Scenes::findObject("SubScene -1"));

    // Taken now, because active() gives Hall after the next line and Room still has to be closed
    // at the end.
    Engine::Scene& room = Scenes::active();
    Scenes::setActive(*Scenes::find("Hall"));
    EXPECT_EQ(KickStarter::mainCamera()->overlayFrames, 4);
    EXPECT_EQ(&KickStarter::mainCamera()->object().scene(), Scenes::find("Hall"));
    EXPECT_EQ(KickStarter::CameraMainTransform(), &KickStarter::mainCamera()->transform());
    EXPECT_EQ(Scenes::findAll<MainCamera>(), std::vector<MainCamera*>{KickStarter::mainCamera()});
    EXPECT_EQ(&KickStarter::playerInput()->object().scene(), Scenes::find("Hall"));
    ASSERT_EQ(KickStarter::sceneChanger().SubScenes().size(), 1u);
    EXPECT_EQ(KickStarter::sceneChanger().SubScenes()[0]->SceneName(), "Room");
    // The count of 4 set by the switch gives three black pictures: frames 0 to 2 are black, 3 and
    // 4 show the scene. One byte of the first pixel is enough to tell, as it isn't 0 in the drawn
    // scene.
    for (int i = 0; i < 5; ++i) {
        game.frames();
        const bool isBlack = Engine::Picture::screen().read().pixels[0] == 0;
        EXPECT_EQ(isBlack, i < 3) << i;
    }
    EXPECT_TRUE(KickStarter::stateHandler().CanRun());

    Scenes::close(room);
    game.frames(2);
    EXPECT_FALSE(KickStarter::sceneChanger().SubScenesAreOpen());
}

TEST_F(SceneStart, RandomSceneChangesLeaveOneMainScene) {
    VekGame game({{"scenes/Hall.json", VekGame::scene()},
                  {"templates/Tobias.json",
                   R"({"class": "Template", "object": {"name": "Tobias", "components": [{"class": "Player"}]}})"}},
                 R"("player": "templates/Tobias", "referenceScenesInSave": "Name")");
    game.open("Room");
    // The fixed seed gives the same steps in each run, and the standard defines this generator's
    // sequence, so a failing round can be repeated.
    std::minstd_rand random(7);
    for (int i = 0; i < 150; ++i) {
        const std::string name = random() % 2 ? "Room" : "Hall";
        // Null while the scene is closed. Adding needs it closed and activating needs it open, so
        // either of these steps may do nothing in a round.
        Engine::Scene* open = Scenes::find(name);
        SceneChanger& scenes = KickStarter::sceneChanger();
        const int step = int(random() % 6);
        switch (step) {
            case 0:
                scenes.ChangeScene(name, true);
                break;
            case 1:
                if (!open) scenes.AddSubScene(name);
                break;
            case 2:
                if (open) Scenes::setActive(*open);
                break;
            case 3:
                // Not guarded like the two steps above: the scene may be closed, or be the sole
                // one open, and the checks below have to hold then too.
                scenes.RemoveScene(name);
                break;
            case 4:
                KickStarter::RestartGame(true, name, true);
                break;
            case 5:
                KickStarter::stateHandler().setEnforcePauseMode(random() % 2);
                break;
        }
        game.frames(5);
        SCOPED_TRACE(std::to_string(i) + ": " + std::to_string(step) + " " + name);
        // Holds after any step: the one main camera found is the known one and stands in the
        // active scene, as the kick starter does. Each loaded scene but the active one has a
        // SubScene, so with Room and Hall open the count is 1.
        ASSERT_EQ(Scenes::findAll<MainCamera>(), std::vector<MainCamera*>{KickStarter::mainCamera()});
        ASSERT_EQ(&KickStarter::mainCamera()->object().scene(), &Scenes::active());
        ASSERT_EQ(&KickStarter::kickStarter()->object().scene(), &Scenes::active());
        ASSERT_EQ(Scenes::findAll<Player>(), std::vector<Player*>{KickStarter::player()});
        ASSERT_EQ(KickStarter::sceneChanger().SubScenes().size(), Scenes::loaded().size() - 1);
        ASSERT_TRUE(KickStarter::stateHandler().CanRun());
    }
    // A random step may have left the pause on, through any number of scene changes. Once it is
    // lifted, neither time nor sound may remain stopped.
    KickStarter::stateHandler().setEnforcePauseMode(false);
    game.frames(10);
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
    EXPECT_EQ(Engine::Time::scale(), 1);
    EXPECT_FALSE(Engine::Audio::isPaused());
}

TEST_F(SceneStart, RestartResetsAndOpensTheNamedScene) {
    VekGame game;
    game.open("Room");
    game.frames(5);
    KickStarter::RestartGame(true, "", true);
    EXPECT_EQ(KickStarter::mainCamera()->overlayFrames, 6);
    game.frames();
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Cutscene) << "black frames are no time to play";
    EXPECT_FALSE(KickStarter::sceneChanger().IsLoading());
    KickStarter::RestartGame(true, "Room", true);
    game.frames(2);
    EXPECT_EQ(KickStarter::mainCamera()->overlayFrames, 3) << "the scene was opened anew";
    // An accepted restart sets the count to 6 at once, as seen above. No frame runs between these
    // calls and the check, so 3 shows that the unknown name and the number 99 were both refused.
    KickStarter::RestartGame(true, "Nowhere", true);
    KickStarter::RestartGame(true, 99, true);
    EXPECT_EQ(KickStarter::mainCamera()->overlayFrames, 3) << "nobody's game ends for a scene that isn't there";
}

TEST_F(SceneStart, RestartResetsTheWholeGameState) {
    VekGame game({{"lists/turns.json", R"({"class": "ActionListAsset", "actions": [{"class": "ActionVarSequence",
                       "numSockets": 3, "endings": [{"resultAction": "Stop"}, {"resultAction": "Stop"}, {}]}]})"},
                  {"lists/waits.json",
                   R"({"class": "ActionListAsset", "actions": [{"class": "ActionPause", "timeToPause": 0.01}]})"},
                  {"managers/speech.json", R"({"class": "SpeechManager", "lines": [{"lineID": 4, "text": "Once.",
                       "onlyPlaySpeechOnce": true}]})"},
                  {"managers/inventory.json", R"({"class": "InventoryManager", "objectives": [{"ID": 1, "states": [
                       {"ID": 0}, {"ID": 1}]}]})"}});
    game.open("Room");
    game.frames(5);
    // The asset isn't part of a scene, so closing the scene doesn't reset values kept in its
    // actions; the restart has to. The asset owns the action that sequence points to.
    ActionListAsset& turns = *Engine::Assets::load<ActionListAsset>("lists/turns");
    const auto* sequence = dynamic_cast<const ActionVarSequence*>(turns.actions[0].get());
    RuntimeVariables& variables = KickStarter::runtimeVariables();
    // The first round checks the fresh state, changes each part of it and restarts. The second
    // makes the same checks again, which fail for anything that the restart did not put back.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(sequence->ownVarValue, 0);
        // The call marks the line as well as answering, and gives true for a line not yet spoken.
        // True in the second round means that the record was cleared.
        EXPECT_TRUE(KickStarter::runtimeLanguages().MarkLineAsSpoken(4));
        EXPECT_EQ(variables.ConvertCustomTokens("[token:1]"), "[token:1]");
        EXPECT_EQ(variables.GetSpeechLog().size(), 0u);
        EXPECT_FALSE(KickStarter::runtimeObjectives().SelectedObjective());
        EXPECT_TRUE(KickStarter::stateHandler().GetMovementSystem());
        EXPECT_EQ(KickStarter::settingsManager().movementMethod, MovementMethod::None);
        EXPECT_EQ(KickStarter::actionListAssetManager().GetSaveData(), "");

        // This list is paused so that it is still under way three frames later and the manager has
        // something to save.
        Engine::Assets::load<ActionListAsset>("lists/waits")->Interact();
        KickStarter::actionListAssetManager().Pause(Engine::Assets::load<ActionListAsset>("lists/waits"));
        KickStarter::settingsManager().movementMethod = MovementMethod::Direct;
        turns.Interact();
        variables.SetCustomToken(1, "Mara");
        variables.AddToSpeechLog({});
        KickStarter::runtimeObjectives().SetObjectiveState(1, 1, true);
        KickStarter::stateHandler().SetMovementSystem(false);
        game.frames(3);
        EXPECT_EQ(sequence->ownVarValue, 1);
        EXPECT_NE(KickStarter::actionListAssetManager().GetSaveData(), "");
        KickStarter::RestartGame(true, "Room", true);
        game.frames(5);
    }
}
