/*
 * Checks the actions for single sounds, music, ambience and mixer snapshots: how long they hold up
 * their list, which track plays afterwards, and from which position. The clips are silent files of
 * known length, so time and positions can be compared with plain numbers. The music tests use
 * Noisy, a game with one list that says "over" when the tested actions are done. The last test
 * builds a scene of its own, with two sound objects that compete for the music.
 */
#include "SoundFiles.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/ListGame.h"
#include "vekworks/actions/SoundActions.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;

namespace {

// A game whose list runs the given JSON and then says "over". The text may hold several actions
// separated by commas, as it is put into the list as it stands. Track 0 has no clip, while tracks
// 1 and 2 share the clip of two seconds, so they differ in their ID and not in their length.
struct Noisy : ListGame {
    explicit Noisy(const std::string& action)
        : ListGame({{"List", listed({action, Written::say("over")})}},
                   {{"two.wav", silence(2)},
                    {"mixer.json", R"({"class": "AudioMixer"})"},
                    {"music.json", R"({"class": "MixerGroup", "mixer": "mixer", "parameter": "music"})"},
                    {"muffled.json", R"({"class": "MixerSnapshot", "mixer": "mixer", "levels": [
                        {"group": "music", "volume": -12}]})"}},
                   R"("musicStorages": [{"ID": 0}, {"ID": 1, "audioClip": "two"}, {"ID": 2, "audioClip": "two"}],
                      "ambienceStorages": [{"ID": 1, "audioClip": "two"}])") {}
    /// Tenths of a second until the list continues; 99 if it never does.
    int lasts() {
        list("List").Interact();
        int tenths = 0;
        // Six frames are a tenth of a second. The message is looked for before any frame passes,
        // so a list that ends within Interact gives 0.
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
    // Waiting lasts as long as the fade (1 second, 10 tenths) or, with willWaitComplete, as long
    // as the clip (2 seconds, 20 tenths). Queued music, a track without a clip, an unknown track,
    // a missing snapshot and a resume with nothing to resume must not hold up the list, even with
    // willWait set.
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
        // A difference of one tenth is allowed, because the length is measured in steps of that
        // size.
        EXPECT_NEAR(game.lasts(), one.tenths, 1) << one.action;
    }
}

TEST(SoundActions, StoppedMusicResumesWhateverItsTrackIDIs) {
    Noisy game(R"({"class": "ActionMusic", "trackID": 1},
                  {"class": "ActionMusic", "musicAction": "Stop"},
                  {"class": "ActionMusic", "musicAction": "ResumeLastStopped"})");  // its trackID 0 has no clip
    game.lasts();
    // Resuming must go by the track that was stopped. If the action's own default trackID counted,
    // this would be 0.
    EXPECT_EQ(KickStarter::music()->GetCurrentTrackID(), 1);
}

TEST(SoundActions, MusicGoesOnWhereItsOptionsSay) {
    const std::string
        play =
            R"({"class": "ActionMusic", "trackID": 1, "loop": true}, {"class": "ActionPause", "timeToPause": 1})",
        stop = R"({"class": "ActionMusic", "musicAction": "Stop"})",
        back = R"({"class": "ActionMusic", "musicAction": "ResumeLastTrack"})";
    // In the last row the overlap of 1.5 leaves 0.5 seconds of the 2-second clip before the next
    // pass begins. After 0.7 seconds the new pass is 0.2 seconds in, and that is the source which
    // must be reported.
    const struct {
        std::string actions;
        int track;
        float seconds;  // into the track
    } cases[] = {
        {listed({play, stop, R"({"class": "ActionMusic", "musicAction": "ResumeLastStopped"})"}), 1, 0},
        {listed({play, stop,
                 R"({"class": "ActionMusic", "musicAction": "ResumeLastStopped", "resumeFromStart": false})"}),
         1, 1},
        {listed({play, R"({"class": "ActionMusic", "trackID": 2})", back}), 1, 1},
        {listed({play, R"({"class": "ActionMusic", "trackID": 2, "resumeTrack": true})", back}), 1, 1},
        {listed(
             {play,
              R"({"class": "ActionMusic", "trackID": 2, "resumeTrack": true}, {"class": "ActionMusic", "trackID": 2, "resumeTrack": true})",
              back, back}),
         1, 1},
        {listed(
             {R"({"class": "ActionMusic", "trackID": 1, "loop": true, "loopingOverlapTime": 1.5}, {"class": "ActionPause", "timeToPause": 0.7})"}),
         1, 0.2f}};
    for (const auto& one : cases) {
        Noisy game(one.actions);
        game.lasts();
        EXPECT_EQ(KickStarter::music()->GetCurrentTrackID(), one.track) << one.actions;
        const Engine::AudioSource& source = *KickStarter::music()->audioSource();
        // The share of samples played, times the clip's length of 2 seconds, gives the position in
        // seconds.
        EXPECT_NEAR(float(source.position()) / float(source.clip->samples()) * 2, one.seconds, 0.15f)
            << one.actions;
    }
}

TEST(SoundActions, SoundsPlayBesideOthersOrInsteadOfThem) {
    // Both objects are of type Music, so by default starting the organ ends the radio. With
    // ignoreIfPlaying the radio plays on from where it is, unless the action names a different
    // clip: "five" replaces "two" and begins at 0.
    const struct {
        const char* options;
        const char* heard;  // after a second in which the radio has played "two"
    } cases[] = {{R"("soundObject": "Organ")", "Organ:two@0 "},
                 {R"("soundObject": "Organ", "autoEndOtherMusicWhenPlayed": false)", "Organ:two@0 Radio:two@1 "},
                 {R"("soundObject": "Radio")", "Radio:two@0 "},
                 {R"("soundObject": "Radio", "ignoreIfPlaying": true)", "Radio:two@1 "},
                 {R"("soundObject": "Radio", "ignoreIfPlaying": true, "audioClip": "two")", "Radio:two@1 "},
                 {R"("soundObject": "Radio", "ignoreIfPlaying": true, "audioClip": "five")", "Radio:five@0 "},
                 {R"("soundObject": "Organ", "ignoreIfPlaying": true)", "Organ:two@0 "}};
    for (const auto& one : cases) {
        // Neither source plays on creation, so what is heard comes from the list alone: the radio,
        // a second's pause, and then the tested action.
        VekGame game({{"two.wav", silence(2)},
                      {"five.wav", silence(5)},
                      {"scenes/Room.json", VekGame::scene(filled(R"(
            {"name": "Organ", "components": [{"class": "AudioSource", "clip": "two", "playsOnCreation": false}, {"class": "Sound", "soundType": "Music"}]},
            {"name": "Radio", "components": [{"class": "AudioSource", "clip": "two", "playsOnCreation": false}, {"class": "Sound", "soundType": "Music"}]},
            {"name": "List", "components": [{"class": "Cutscene", "actions": [{"class": "ActionSound", "soundObject": "Radio"},
                {"class": "ActionPause", "timeToPause": 1}, {"class": "ActionSound", $1}]}]})",
                                                                 one.options))}});
        game.open("Room");
        Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
        // Ends 0.2 seconds after the second sound action. Positions are cut to whole seconds
        // below, so a sound that went on shows 1 (from about 1.2) and one that has just begun
        // shows 0 (from about 0.2).
        game.seconds(1.2f);
        std::string heard;
        for (const char* name : {"Organ", "Radio"}) {
            const auto& source = *Engine::Scenes::findObject(name)->get<Engine::AudioSource>();
            if (source.isPlaying())
                heard +=
                    filled("$1:$2@$3 ", name, source.clip->name(),
                           int(float(source.position()) * source.clip->seconds() / float(source.clip->samples())));
        }
        EXPECT_EQ(heard, one.heard) << one.options;
    }
}
