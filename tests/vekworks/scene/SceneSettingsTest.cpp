#include "vekworks/scene/SceneSettings.h"

#include "SoundFiles.h"
#include "engine/files/Assets.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/SaveGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/sound/Sound.h"

using namespace Vek;

TEST(SceneSettings, ScenePerspectiveOverridesTheGames) {
    VekGame game({}, R"("movingTurning": "TopDown")");
    game.open("Room");
    SceneSettings& scene = *KickStarter::sceneSettings();
    using P = CameraPerspective;
    using M = MovingTurning;
    struct {
        bool overrides;
        P perspective;
        M movingTurning;
        bool differs, isEngine2D, isTopDown, actsInScreenSpace;
    } const cases[] = {
        {false, P::TwoD, M::Engine2D, false, false, true, false},
        {true, P::TwoD, M::TopDown, false, false, true, false},
        {true, P::TwoD, M::Engine2D, true, true, false, true},
        {true, P::TwoD, M::ScreenSpace, true, false, false, true},
        {true, P::ThreeD, M::Engine2D, true, false, false, false},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(&test - cases);
        scene.overrideCameraPerspective = test.overrides;
        scene.cameraPerspective = test.perspective;
        scene.movingTurning = test.movingTurning;
        EXPECT_EQ(scene.OverridesCameraPerspective(), test.differs);
        EXPECT_EQ(SceneSettings::IsEngine2D(), test.isEngine2D);
        EXPECT_EQ(SceneSettings::IsTopDown(), test.isTopDown);
        EXPECT_EQ(SceneSettings::ActInScreenSpace(), test.actsInScreenSpace);
    }
    KickStarter::settingsManager().cameraPerspective = P::ThreeD;
    scene.movingTurning = M::TopDown;
    EXPECT_FALSE(scene.OverridesCameraPerspective()) << "both are 3D, where ways to move make no difference";
}

TEST(SceneSettings, PlayerStartsCanBeLimitedToPlayers) {
    const auto start = [](const std::string& name, const std::string& limit) {
        return filled(R"({"name": "$1", "components": [{"class": "PlayerStart", "chooseSceneBy": "Name",
            "previousSceneName": "Hall", $2}]})",
                      name, limit);
    };
    VekGame game(
        {{"scenes/Hall.json", VekGame::scene()},
         {"scenes/Room.json", VekGame::scene(listed({start("Second", R"("limitByPlayer": true, "playerIDs": [2])"),
                                                     start("Others", R"("limitByActive": "InactivePlayersOnly")"),
                                                     start("Active", R"("limitByActive": "ActivePlayerOnly")")}))}},
        R"("referenceScenesInSave": "Name", "playerSwitching": "Allow",
                     "players": [{"ID": 1, "isDefault": true}, {"ID": 2}, {"ID": 3}])");
    game.open("Room");
    for (const auto& [player, name] : {std::pair(1, "Active"), {2, "Second"}, {3, "Others"}}) {
        KickStarter::saveSystem().GetPlayerData(player)->previousSceneName = "Hall";
        const PlayerStart* found = KickStarter::sceneSettings()->GetPlayerStart(player);
        ASSERT_TRUE(found) << player;
        EXPECT_EQ(found->object().name(), name);
        KickStarter::saveSystem().GetPlayerData(player)->previousSceneName = "Attic";
        EXPECT_FALSE(KickStarter::sceneSettings()->GetPlayerStart(player)) << "there is no default one";
    }
}

TEST(SceneSettings, DefaultSoundPlaysGivenClips) {
    VekGame game(VekGame::Content{{"bell.wav", silence(1)}, {"rain.wav", silence(1)}});
    game.open("Room");
    game.frames(6);
    SceneSettings& scene = *KickStarter::sceneSettings();
    auto* bell = Engine::Assets::load<Engine::AudioClip>("bell");
    auto* rain = Engine::Assets::load<Engine::AudioClip>("rain");
    scene.PlayDefaultSound(nullptr, false);
    scene.PlayDefaultSound(bell, false);
    EXPECT_NE(game.said("Cannot play audio 'bell' since no Default Sound is defined in the scene"), "");

    auto& source = Engine::SceneObject::make("Voice").add<Engine::AudioSource>();
    scene.defaultSound = &source.object().add<Sound>();
    scene.PlayDefaultSound(rain, true);
    game.frames(90);
    EXPECT_TRUE(source.isPlaying()) << "again and again";
    scene.PlayDefaultSound(bell, false);
    EXPECT_EQ(source.clip, rain) << "a single sound leaves what plays alone";

    scene.PlayDefaultSound(bell, false, true);
    game.frames(30);
    const int position = source.position();
    scene.PlayDefaultSound(bell, false, true);
    game.frames();
    EXPECT_GT(source.position(), position) << "it is not begun anew";

    KickStarter::stateHandler().setEnforcePauseMode(true);
    scene.PlayDefaultSound(rain, false);
    EXPECT_NE(game.said("Cannot play audio 'rain' on Sound 'Voice' while the game is paused"), "");
}

TEST(SceneSettings, ListsComeFromTheSceneOrFromAssets) {
    const auto saying = [](const char* list, const char* kind, const char* words) {
        return filled(R"({"class": "$1", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionComment", "commentText": "$2 $3"}]})",
                      kind, list, words);
    };
    std::string objects = R"({"name": "Set", "components": [
        {"class": "Cutscene", "actions": [{"class": "ActionVarSet", "variableID": 1, "intValue": 5}]}]})";
    SaveGame::Content content;
    for (const char* list : {"start", "load", "change"}) {
        objects = listed(
            {objects, filled(R"({"name": "$1", "components": [$2]})", list, saying(list, "Cutscene", "here"))});
        content.emplace_back(std::string("lists/") + list + ".json", saying(list, "ActionListAsset", "there"));
    }
    for (const auto& [source, place] : {std::pair{"InScene", "here"}, {"AssetFile", "there"}}) {
        std::string room = VekGame::scene(objects);
        const std::string settings = R"("class": "SceneSettings")";
        room.replace(room.find(settings), settings.size(),
                     listed({settings, filled(R"("actionListSource": "$1",
            "cutsceneOnStart": "start", "cutsceneOnLoad": "load", "cutsceneOnVarChange": "change",
            "actionListAssetOnStart": "lists/start", "actionListAssetOnLoad": "lists/load",
            "actionListAssetOnVarChange": "lists/change")",
                                              source)}));
        content.emplace_back("scenes/Room.json", room);
        SaveGame game("", content);
        const auto heard = [&] {
            std::string all;
            for (const std::string& message : std::exchange(game.messages, {}))
                if (message.ends_with("here")) all += message + ", ";
            return all;
        };
        game.open("Room");
        game.frames(3);
        EXPECT_EQ(heard(), filled("start $1, ", place));
        game.save(1);
        game.load(1);
        EXPECT_EQ(heard(), filled("load $1, ", place));
        Engine::Scenes::findObject("Set")->get<Cutscene>()->Interact();
        game.frames(3);
        EXPECT_EQ(heard(), filled("change $1, ", place));
    }
}

TEST(SceneSettings, DistantWaysAreSlowerAsTheSceneOrTheGameSays) {
    const std::tuple<const char*, const char*, float> cases[] = {
        {"", "", 0.7f},
        {R"("verticalReductionFactor": 0.5)", "", 0.5f},
        {R"("verticalReductionFactor": 0.5)", R"("verticalReductionFactor": 0.2)", 0.5f},
        {R"("verticalReductionFactor": 0.5)",
         R"("verticalReductionFactor": 0.2, "overrideVerticalReductionFactor": true)", 0.2f}};
    for (const auto& [ofGame, ofScene, factor] : cases) {
        SCOPED_TRACE(std::string(ofGame) + ofScene);
        std::string room = VekGame::scene(listed({FiguresGame::figure("Up"), FiguresGame::figure("Aside")}));
        const std::string settings = R"("class": "SceneSettings")";
        room.replace(room.find(settings), settings.size(), listed({settings, ofScene}));
        VekGame game({{"scenes/Room.json", room}}, ofGame);
        game.open("Room");
        const auto walk = [](const char* name, Engine::Vector3 way) {
            Engine::Scenes::findObject(name)->get<NPC>()->MoveToPoint(way * 90.0f);
        };
        walk("Up", {0, 1, 0});
        walk("Aside", {1, 0, 0});
        game.seconds(2);
        const auto place = [](const char* name) {
            return Engine::Scenes::findObject(name)->transform().position();
        };
        EXPECT_NEAR(place("Up").y / place("Aside").x, factor, 0.02f);
    }
}
