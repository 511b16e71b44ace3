#include "SoundFiles.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/ListGame.h"
#include "vekworks/actions/SoundActions.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;

namespace {

struct Noisy : ListGame {
    explicit Noisy(const std::string& action)
        : ListGame({{"List", listed({action, Written::say("over")})}},
                   {{"two.wav", silence(2)},
                    {"mixer.json", R"({"class": "AudioMixer"})"},
                    {"music.json", R"({"class": "MixerGroup", "mixer": "mixer", "parameter": "music"})"},
                    {"muffled.json", R"({"class": "MixerSnapshot", "mixer": "mixer", "levels": [
                        {"group": "music", "volume": -12}]})"}},
                   R"("musicStorages": [{"ID": 0}, {"ID": 1, "audioClip": "two"}],
                      "ambienceStorages": [{"ID": 1, "audioClip": "two"}])") {}
    /// Tenths of a second until the list continues; 99 if it never does.
    int lasts() {
        list("List").Interact();
        int tenths = 0;
        for (; tenths < 99 && said("over").empty(); ++tenths) frames(6);
        return tenths;
    }
};

}

TEST(SoundActions, ListWaitsOnlyIfWillWaitIsSet) {
    const auto music = [](const char* fields) {
        return filled(R"({"class": "ActionMusic", "willWait": true, $1})", fields);
    };
    const auto muffle = [](const char* fields) {
        return filled(R"({"class": "ActionMixerSnapshot", "changeTime": 1, $1})", fields);
    };
    const struct {
        std::string action;
        int tenths;
    } cases[] = {
        {R"({"class": "ActionSoundShot", "audioClip": "two", "willWait": true})", 20},
        {R"({"class": "ActionSoundShot", "audioClip": "two"})", 0},
        {music(R"("trackID": 1, "fadeTime": 1)"), 10},
        {music(R"("trackID": 1, "fadeTime": 1, "willWaitComplete": true)"), 20},
        {music(R"("trackID": 1, "fadeTime": 1, "isQueued": true)"), 0},
        {music(R"("trackID": 0)"), 0},  // without a clip
        {music(R"("trackID": 7)"), 0},
        {R"({"class": "ActionAmbience", "trackID": 1, "willWaitComplete": true})", 20},
        {muffle(R"("snapshot": "muffled", "willWait": true)"), 10},
        {muffle(R"("snapshot": "muffled", "willWait": false)"), 0},
        {muffle(
             R"("numSnapshots": 2, "audioMixer": "mixer", "snapshotMixes": [{"snapshot": "muffled", "weight": 1}], "willWait": true)"),
         10},
        {muffle(R"("numSnapshots": 1, "willWait": true)"), 0},
        {R"({"class": "ActionAmbience", "musicAction": "ResumeLastTrack", "willWait": true})", 0},
    };
    for (const auto& one : cases) {
        Noisy game(one.action);
        EXPECT_NEAR(game.lasts(), one.tenths, 1) << one.action;
    }
}

TEST(SoundActions, StoppedMusicResumesWhateverItsTrackIDIs) {
    Noisy game(R"({"class": "ActionMusic", "trackID": 1},
                  {"class": "ActionMusic", "musicAction": "Stop"},
                  {"class": "ActionMusic", "musicAction": "ResumeLastStopped"})");  // its trackID 0 has no clip
    game.lasts();
    EXPECT_EQ(KickStarter::music()->GetCurrentTrackID(), 1);
}
