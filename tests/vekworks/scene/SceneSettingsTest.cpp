#include "vekworks/scene/SceneSettings.h"

#include "SoundFiles.h"
#include "engine/files/Assets.h"
#include "vekworks/VekGame.h"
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
