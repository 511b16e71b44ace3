#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "SoundFiles.h"
#include "engine/sound/Audio.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/Classes.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/VekGame.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/sound/Soundtrack.h"

using namespace Vek;

namespace {

/// A click followed by a second of silence.
std::string click() {
    return soundOf(std::string(1600, '\x40') + std::string(96000 - 1600, '\0'), 48000);
}

/// A cue that can be noticed in the log.
std::string cueThatLogs(const std::string& text) {
    return filled(R"({"class": "ActionListAsset", "actionListType": "RunInBackground", "actions": [
        {"class": "ActionComment", "commentText": "$1"}]})",
                  text);
}

std::string textOf(const std::filesystem::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// The names that the game's code passes to PlayCue and InteractActionList. Only the source text has them all.
std::set<std::string> cuesInCode() {
    const std::regex call("(PlayCue|InteractActionList)\\(([^;]*)\\);"), quoted("\"([^\"]+)\"");
    std::set<std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/game")) {
        if (file.path().extension() != ".cpp") continue;
        const std::string source = textOf(file.path());
        for (std::sregex_iterator at(source.begin(), source.end(), call), end; at != end; ++at) {
            const std::string arguments = (*at)[2];
            for (std::sregex_iterator name(arguments.begin(), arguments.end(), quoted); name != end; ++name)
                names.insert((*name)[1]);
        }
    }
    return names;
}

struct SoundCuesTest : testing::Test {
    VekGame game{
        {{"cues/PageTurn.json", cueThatLogs("a page turns")},
         {"others/PageTurn.json", cueThatLogs("another page turns")},
         {"cues/ButtonOnClick.json", cueThatLogs("a button")},
         {"click.wav", click()},
         {"tracks.json", R"({"class": "MusicAssetData", "musicAssetEntries": [{"trackID": 0, "reference": "click"},
                      {"trackID": 1, "reference": "click"}, {"trackID": 2, "reference": "none"},
                      {"trackID": 9, "reference": "click"}]})"},
         {"VekSoundSupporter.json", R"({"class": "Template", "object": {"name": "Sounds", "components": [
                      {"class": "AudioSource", "playsOnCreation": false},
                      {"class": "MusicAssetManager", "data": "tracks", "preloadTrackIdList": [1],
                       "unloadSceneNameArray": ["Nowhere", "Roo"]},
                      {"class": "VekSoundSupporter", "source": "Sounds", "musicAssetManager": "Sounds",
                       "soundActionLists": ["cues/PageTurn", "others/PageTurn", "cues/ButtonOnClick"]}]}})"}},
        R"("musicStorages": [{"ID": 0}, {"ID": 1}, {"ID": 2}],
                     "ambienceStorages": [{"ID": 31, "audioClip": "click", "relativeVolume": 0.5}])"};

    SoundCuesTest() {
        registerGame();
        game.open("Room");
        VekSoundSupporter::OnAfterSceneLoadRuntimeMethod();
        VekSoundSupporter::s_Instance()->setup();
        game.frames(3);
    }
    ~SoundCuesTest() { game.begin(); }

    VekSoundSupporter& sounds() { return *VekSoundSupporter::s_Instance(); }
    /// The tracks that have a clip, such as "01".
    static std::string loaded() {
        std::string all;
        for (const MusicStorage& track : KickStarter::settingsManager().musicStorages)
            if (track.audioClip) all += std::to_string(track.ID);
        return all;
    }
    static float heard() {
        float most = 0;
        for (const float sample : Engine::Audio::lastFrame()) most = std::max(most, sample);
        return most;
    }
};

}

TEST_F(SoundCuesTest, UsesTheFirstCueOfAName) {
    EXPECT_TRUE(sounds().IsActionListExist("PageTurn"));
    EXPECT_FALSE(sounds().IsActionListExist("pageturn"));
    sounds().InteractActionList("PageTurn");
    sounds().InteractActionList("pageturn");
    game.frames(2);
    EXPECT_NE(game.said("a page turns"), "");
    EXPECT_EQ(game.said("another page"), "");
}

TEST_F(SoundCuesTest, ButtonsWithoutACuePlayTheDefault) {
    auto& button = Engine::SceneObject::make("Button").add<Engine::Button>();
    button.click();
    game.frames(2);
    EXPECT_NE(game.said("a button"), "");
    game.messages.clear();
    button.onClick.add([] { VekSoundSupporter::PlayCue("PageTurn"); });
    button.click();
    game.frames(2);
    EXPECT_NE(game.said("a page turns"), "");
    EXPECT_EQ(game.said("a button"), "");
    Engine::SceneObject::make("Toggle").add<Engine::Toggle>().onSubmit();
    game.frames(2);
    EXPECT_NE(game.said("a button"), "");
}

/// A cue that isn't listed would be silent.
TEST(SoundCues, ExistForEveryNameUsedInCode) {
    const std::string listed = textOf(SOURCE_DIR "/content/VekSoundSupporter.json");
    const std::set<std::string> names = cuesInCode();
    EXPECT_GT(names.size(), 20u);
    for (const std::string& name : names) {
        const std::string address = "lists/cues/" + name;
        EXPECT_NE(listed.find('"' + address + '"'), listed.npos) << address;
        EXPECT_TRUE(std::filesystem::exists(SOURCE_DIR "/content/" + address + ".json")) << address;
    }
}

TEST_F(SoundCuesTest, PlaysOneShotAmbienceWhilePaused) {
    Engine::Audio::setPaused(true);
    sounds().AmbiencePlayAsOneShot(AmbienceSounds::SE_sentaku);  // there is no such track
    game.frames();
    EXPECT_EQ(heard(), 0);
    sounds().AmbiencePlayAsOneShot(AmbienceSounds::SE_tetyoOpen);
    game.frames();
    EXPECT_NEAR(heard(), 0.25f, 0.01f);
    game.frames(70);
    sounds().AmbiencePlayAsOneShot(31, true);
    game.frames();
    EXPECT_NEAR(heard(), 0.5f, 0.01f);
    Engine::Audio::setPaused(false);
}

TEST_F(SoundCuesTest, MusicIsLoadedOnlyWhileNeeded) {
    expectWarning("There is no");
    MusicAssetManager& music = *sounds().MusicAssetManager();
    EXPECT_EQ(loaded(), "");
    music.LoadAll();
    game.frames(4);
    EXPECT_EQ(loaded(), "01");
    EXPECT_TRUE(
        std::ranges::any_of(game.log, [](const std::string& line) { return line.find("track 9") != line.npos; }));
    music.UnloadAll();
    EXPECT_EQ(loaded(), "1");
    music.Load(0);
    music.Load(7);
    game.frames(4);
    EXPECT_EQ(loaded(), "01");
    EventManager::Call_OnBeforeChangeScene("Elsewhere");  // out of "Room"
    EXPECT_EQ(loaded(), "1");
    music.Unload(1);
    EXPECT_EQ(loaded(), "");
    music.Preload();
    game.frames(4);
    EXPECT_EQ(loaded(), "1");
    music.setEnabled(false);
    EXPECT_EQ(loaded(), "");
}
