#include "SoundFiles.h"
#include "engine/frame/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/VekGame.h"
#include "vekworks/actions/SoundActions.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/save/remember/SoundData.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/Dialog.h"

using namespace Vek;

namespace {

Engine::AudioClip& tone(float seconds) {
    auto samples = std::make_shared<Engine::Samples>();
    samples->channels = 1;
    samples->rate = 1000;
    samples->data.resize(size_t(seconds * 1000));
    static std::vector<std::unique_ptr<Engine::AudioClip>> clips;
    return *clips.emplace_back(std::make_unique<Engine::AudioClip>(std::move(samples)));
}

/// Music tracks 3, 4 and 5 of ten seconds each; 6 has no clip.
class Concert : public VekGame {
public:
    Concert() : VekGame({{"late.wav", silence(1)}}) {
        open("Room");
        frames(3);
        for (const int ID : {3, 4, 5}) addTrack(ID, &tone(10));
        addTrack(6, nullptr);
        Options::optionsData->musicVolume = 0.8f;
        music().SetMaxVolume();
    }
    void addTrack(int ID, Engine::AudioClip* clip) {
        MusicStorage track;
        track.ID = ID;
        track.audioClip = clip;
        track.relativeVolume = 0.5f;
        KickStarter::settingsManager().musicStorages.push_back(track);
    }
    Music& music() { return *KickStarter::music(); }
    float volume() { return music().audioSource()->volume; }
    float position() { return float(music().audioSource()->position()) / 1000; }
};

/// The clip of track 6 is being loaded, until the test sets it.
class LateConcert : public Concert {
public:
    LateConcert() {
        Music::LoadTrack = [](int) { return Engine::Assets::loadAsync("late"); };
    }
    ~LateConcert() { Music::LoadTrack = nullptr; }
    void setClip(Engine::AudioClip* clip) { KickStarter::settingsManager().musicStorages.back().audioClip = clip; }
};

}

TEST(Soundtrack, TrackFadesOutBeforeTheNextFadesIn) {
    Concert game;
    EXPECT_FLOAT_EQ(game.music().Play(3, true, false, 0), 0.001f);
    game.seconds(1);
    EXPECT_NEAR(game.volume(), 0.4f, 1e-4f);
    EXPECT_EQ(game.music().Play(3, true, false, 2), 0) << "it plays already";
    EXPECT_NEAR(game.position(), 1, 0.05f);

    EXPECT_EQ(game.music().Play(4, true, false, 2), 4);
    const float expected[] = {0.2f, 0, 0.2f, 0.4f};
    for (int second = 0; second < 4; ++second) {
        game.seconds(1);
        EXPECT_NEAR(game.volume(), expected[second], 0.01f) << second;
    }
    EXPECT_EQ(game.music().GetCurrentTrackID(), 4);
    EXPECT_NEAR(game.position(), 2, 0.1f);

    EXPECT_EQ(game.music().Crossfade(5, true, false, 1), 1);
    game.seconds(0.5f);
    auto* fading = game.music().object().getBelow<MusicCrossfade>();
    ASSERT_TRUE(fading);
    EXPECT_NEAR(fading->audioSource->volume + game.volume(), 0.4f, 0.02f);
    game.seconds(0.6f);
    EXPECT_FALSE(game.music().IsCrossfading());
    EXPECT_FALSE(game.music().object().getBelow<MusicCrossfade>());

    EXPECT_EQ(game.music().Play(6, true, false, 1), 0);
    EXPECT_NE(game.said("no AudioClip assigned to track 6!"), "");
}

TEST(Soundtrack, NewTrackReplacesAPendingOne) {
    Concert game;
    game.music().Play(3, true, false, 0);
    game.frames(5);
    game.music().Play(4, true, false, 2);
    game.seconds(1);
    game.music().Crossfade(5, true, false, 0.5f);
    game.seconds(3);
    EXPECT_EQ(game.music().GetCurrentTrackID(), 5);
    EXPECT_EQ(game.music().audioSource()->clip, game.music().GetSoundtrack(5)->audioClip);
    EXPECT_NEAR(game.volume(), 0.4f, 0.01f);

    game.music().ChangeRelativeVolume(0, 2);
    game.seconds(1);
    game.music().Play(3, true, false, 0);
    game.seconds(3);
    EXPECT_NEAR(game.volume(), 0.4f, 0.01f) << "only the one before died away";
}

TEST(Soundtrack, QueuedTracksFollowAndOverlap) {
    Concert game;
    game.music().Play(3, false, true, 0);
    game.music().Crossfade(4, false, true, 2);
    game.music().Play(5, true, true, 0, false, 0, 1);
    game.seconds(7.8f);
    EXPECT_EQ(game.music().GetCurrentTrackID(), 3);
    game.seconds(0.5f);
    EXPECT_EQ(game.music().GetCurrentTrackID(), 4);
    EXPECT_TRUE(game.music().IsCrossfading());
    game.seconds(10);
    EXPECT_EQ(game.music().GetCurrentTrackID(), 5) << "without a fade, once the one before it has ended";
    const float before = game.position();
    game.seconds(9.2f - before);
    EXPECT_TRUE(game.music().IsCrossfading()) << "into its own beginning";
    EXPECT_LT(game.position(), 1);

    game.music().Crossfade(3, true, false, 0, false, 0, 10);  // overlaps for its whole length
    game.seconds(1);
    EXPECT_NEAR(game.position(), 1, 0.05f);
    EXPECT_FALSE(game.music().IsCrossfading());
}

TEST(Soundtrack, ResumesWhereStoppedOrSaved) {
    Concert game;
    game.music().Play(3, true, false, 0);
    game.music().Crossfade(4, false, true, 1.5f);
    game.seconds(2);
    MainData saved;
    game.music().SaveMainData(saved);
    EXPECT_EQ(saved.musicQueueData.text(), "3:1:0:0:0|4:0:1.5:1:0");
    EXPECT_NEAR(saved.musicTimeSamples, 2000, 50);

    EXPECT_EQ(game.music().StopAll(1, true), 1);
    game.seconds(0.1f);
    game.music().StopAll(1, true);  // by another list
    game.seconds(1.1f);
    EXPECT_FALSE(game.music().IsPlaying());
    EXPECT_EQ(game.music().ResumeLastQueue(1, false), 1);
    game.seconds(0.5f);
    EXPECT_NEAR(game.position(), 2.5f, 0.1f);
    EXPECT_NEAR(game.volume(), 0.2f, 0.02f);
    EXPECT_EQ(game.music().ResumeLastQueue(1, false), 0);
    EXPECT_NE(game.said("as a track is already playing."), "");

    game.music().Play(5, true, false, 0);
    game.frames(2);
    game.music().LoadMainData(saved);
    game.frames(2);
    EXPECT_EQ(game.music().GetCurrentTrackID(), 3);
    EXPECT_NEAR(game.position(), 2, 0.1f);
    saved.musicQueueData = "4:1:x:1|y";
    game.music().LoadMainData(saved);
    game.music().SaveMainData(saved);
    EXPECT_EQ(saved.musicQueueData.text(), "4:1:0:0:0|0:0:0:0:0");
}

TEST(Soundtrack, AnotherTrackCanFollowAStoppedOne) {
    for (const float fadeTime : {0.0f, 1.0f}) {
        Concert game;
        game.music().Play(3, true, false, 0);
        game.seconds(1);
        const int listener = EventManager::OnStopMusic.add([&](float) { game.music().Play(4, true, false, 0); });
        EXPECT_EQ(game.music().StopAll(fadeTime), fadeTime);
        EventManager::OnStopMusic.remove(listener);
        game.seconds(2);
        EXPECT_TRUE(game.music().IsPlaying());
        EXPECT_EQ(game.music().audioSource()->clip, game.music().GetSoundtrack(4)->audioClip);
    }
}

TEST(Soundtrack, ReturnsToWhatPlayedBefore) {
    for (const bool isLoaded : {false, true}) {
        Concert game;
        const auto playForAWhile = [&](int track) {
            game.music().Play(track, true, false, 0, false, 0, 0, true);
            game.frames(2);
        };
        game.music().Play(3, true, false, 0);
        playForAWhile(4);
        playForAWhile(4);  // the list has run twice
        playForAWhile(6);  // has no clip
        playForAWhile(5);
        if (isLoaded) {
            MainData saved;
            game.music().SaveMainData(saved);
            game.music().Play(3, true, false, 0);
            game.music().LoadMainData(saved);
        }
        for (const int track : {4, 3}) {
            game.music().PlayLastTrack();
            EXPECT_EQ(game.music().GetCurrentTrackID(), track) << isLoaded;
        }
        EventManager::Call_OnRestartGame();  // what plays goes on
        playForAWhile(5);
        game.music().PlayLastTrack();
        EXPECT_EQ(game.music().GetCurrentTrackID(), 3);
    }
}

TEST(Soundtrack, ChangesAsConfiguredWhenASaveIsLoaded) {
    struct Fields {
        float fadeTime;
        bool crossfades, restarts;
    };
    const struct {
        Fields settings;
        bool hasSavedMusic;
        float volumeSoon, volumeLater, positionLater;
    } cases[]{
        {{0, false, false}, true, 0.4f, 0.4f, 4.5f}, {{0, false, true}, true, 0.4f, 0.4f, 2.5f},
        {{2, false, false}, true, 0.1f, 0.4f, 4.5f}, {{2, true, false}, true, 0.1f, 0.4f, 4.5f},
        {{0, true, false}, true, 0.4f, 0.4f, 4.5f},  {{0, false, false}, false, 0, 0, 0},
        {{2, true, false}, false, 0.3f, 0, 0},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        Concert game;
        SettingsManager& settings = KickStarter::settingsManager();
        settings.loadMusicFadeTime = one.settings.fadeTime;
        settings.crossfadeMusicWhenLoading = one.settings.crossfades;
        settings.restartMusicTrackWhenLoading = one.settings.restarts;
        if (one.hasSavedMusic) game.music().Play(3, true, false, 0);
        game.seconds(2);
        MainData saved;
        game.music().SaveMainData(saved);
        game.music().Play(5, true, false, 0);
        game.seconds(1);
        game.music().LoadMainData(saved);
        game.seconds(0.5f);
        EXPECT_NEAR(game.music().IsPlaying() ? game.volume() : 0, one.volumeSoon, 0.03f);
        game.seconds(2);
        EXPECT_NEAR(game.music().IsPlaying() ? game.volume() : 0, one.volumeLater, 0.03f);
        EXPECT_EQ(game.music().IsPlaying(), one.hasSavedMusic);
        if (one.hasSavedMusic) {
            EXPECT_NEAR(game.position(), one.positionLater, 0.1f);
        }
    }
}

/// Just after the start, hardly any clips are loaded.
TEST(Soundtrack, RestartCancelsARunningTrackChange) {
    for (const bool isCrossfade : {true, false}) {
        Concert game;
        game.music().Play(3, true, false, 0);
        game.seconds(1);
        isCrossfade ? game.music().Crossfade(4, true, false, 5) : game.music().Play(4, true, false, 2);
        game.seconds(1);
        KickStarter::RestartGame(true, "Room", true);
        game.seconds(0.1f);
        EXPECT_FALSE(game.music().object().getBelow<MusicCrossfade>());
        game.music().Play(5, true, false, 0);
        game.seconds(3);
        EXPECT_EQ(game.music().audioSource()->clip, game.music().GetSoundtrack(5)->audioClip);
    }
}

TEST(Soundtrack, SavedTrackPlaysOnceItsClipHasLoaded) {
    LateConcert game;
    MainData saved;
    saved.musicQueueData = "6:1:0:0:0";
    saved.musicTimeSamples = 2000;
    game.music().Play(5, true, false, 0);
    game.music().LoadMainData(saved);
    game.frames(3);
    EXPECT_FALSE(game.music().IsPlaying());
    game.music().SaveMainData(saved);
    EXPECT_EQ(saved.musicQueueData.text(), "6:1:0:0:0");
    game.setClip(&tone(10));
    game.frames(3);
    EXPECT_TRUE(game.music().IsPlaying());
    EXPECT_NEAR(game.position(), 2, 0.1f);

    // Another track was requested before this one was loaded.
    game.setClip(nullptr);
    game.music().LoadMainData(saved);
    game.music().Play(5, true, false, 0);
    game.setClip(&tone(10));
    game.frames(3);
    EXPECT_EQ(game.music().GetCurrentTrackID(), 5);
    EXPECT_NEAR(game.position(), 0, 0.1f);
}

TEST(Soundtrack, FollowingTrackWaitsForItsClip) {
    for (const float fadeTime : {0.0f, 2.0f}) {
        LateConcert game;
        game.music().Play(5, false, false, 0);
        game.music().Crossfade(6, false, true, fadeTime);
        game.seconds(10.5f);
        EXPECT_FALSE(game.music().IsPlaying());
        game.setClip(&tone(10));
        game.seconds(2.1f);
        EXPECT_EQ(game.music().GetCurrentTrackID(), 6);
        EXPECT_NEAR(game.position(), 2, 0.2f);
        EXPECT_NEAR(game.volume(), 0.4f, 0.01f);

        game.music().StopAll(0);
        game.setClip(nullptr);
        game.music().ResumeLastQueue(fadeTime, false);
        game.frames(3);
        EXPECT_FALSE(game.music().IsPlaying());
        game.setClip(&tone(10));
        game.seconds(2);
        EXPECT_NEAR(game.position(), 4, 0.2f) << fadeTime;
    }
}

TEST(Soundtrack, SkippedActionPlaysItsTrackOnceLoaded) {
    LateConcert game;
    for (const bool isWaiting : {false, true}) {
        game.setClip(nullptr);
        game.music().Play(5, true, false, 0);
        const auto action = ActionMusic::CreateNew_Play(6, true, false, 0, false, false);
        if (isWaiting) action->Run();
        EXPECT_EQ(action->isRunning, isWaiting);
        action->Skip();
        game.frames(3);
        EXPECT_TRUE(game.music().IsPlaying()) << "the one before";
        game.setClip(&tone(10));
        game.frames(30);
        EXPECT_EQ(game.music().GetCurrentTrackID(), 6) << isWaiting;
        EXPECT_LT(game.position(), 0.6f);
        EXPECT_TRUE(game.music().IsPlaying());
    }
}

TEST(Soundtrack, ListDoesNotWaitForAFileThatIsNoSound) {
    LateConcert game;
    const auto action = ActionMusic::CreateNew_Play(6, true, false, 0, false, false);
    action->Run();
    EXPECT_TRUE(action->isRunning);
    Music::LoadTrack = [](int) { return Engine::Assets::loadAsync("managers/scene"); };
    action->Reset(nullptr);
    for (int frame = 0; frame < 10 && (!frame || action->isRunning); ++frame) {
        action->Run();
        game.frames();
    }
    EXPECT_FALSE(action->isRunning);
    EXPECT_NE(game.said("its clip can't be loaded"), "");
}

TEST(Sound, FadesAndChangesItsVolume) {
    Concert game;
    Engine::SceneObject& object = Engine::SceneObject::make("Bell");
    object.add<Engine::AudioSource>().clip = &tone(10);
    Sound& bell = object.add<Sound>();
    Options::SetVolume(SoundType::SFX, 0.5f);
    bell.FadeIn(2, true);
    game.seconds(1);
    EXPECT_NEAR(bell.audioSource()->volume, 0.25f, 0.01f);
    bell.ChangeRelativeVolume(0.5f, 2);
    game.seconds(2.5f);
    EXPECT_NEAR(bell.audioSource()->volume, 0.25f, 0.01f);
    bell.ChangeRelativeVolume(1);
    game.seconds(1);
    EXPECT_NEAR(bell.audioSource()->volume, 0.5f, 0.01f);
    bell.FadeOut(1);
    game.seconds(0.5f);
    EXPECT_TRUE(bell.IsFadingOut());
    EXPECT_TRUE(bell.IsPlaying());
    game.seconds(0.6f);
    EXPECT_FALSE(bell.IsPlaying());

    bell.FadeIn(2, true);
    game.seconds(0.4f);
    bell.FadeOut(1);
    game.frames(2);
    EXPECT_NEAR(bell.audioSource()->volume, 0.1f, 0.02f) << "it fades from where it had come to";
}

TEST(Sound, SurvivingSoundReplacesItsCopyInTheNextScene) {
    const std::string bell = R"({"name": "Bell", "components": [{"class": "AudioSource", "playsOnCreation": false},
        {"class": "Sound", "surviveSceneChange": true}, {"class": "ConstantID", "constantID": 77}]})";
    VekGame game({{"scenes/Room.json", VekGame::scene(bell)}, {"scenes/Next.json", VekGame::scene(bell)}});
    game.open("Room");
    game.frames(3);
    Engine::Ref<Sound> first = Engine::Scenes::findFirst<Sound>();
    ASSERT_TRUE(first);
    first->Play(&tone(20), true);
    for (const char* next : {"Next", "Room"}) {
        game.open(next);
        game.frames(5);
        ASSERT_TRUE(first) << next;
        EXPECT_TRUE(first->IsPlaying());
        int bells = 0;
        for (const Sound* sound : Engine::Scenes::findAll<Sound>()) bells += sound->object().name() == "Bell";
        EXPECT_EQ(bells, 1);
    }
    first->Stop();
    first->TryDestroy();
    EXPECT_FALSE(first);
}

TEST(Sound, PausesWithTheGameUnlessSetToPlayOn) {
    Concert game;
    const auto make = [](const char* name, bool playsWhilePaused) -> Sound& {
        Engine::SceneObject& object = Engine::SceneObject::make(name);
        object.add<Engine::AudioSource>().clip = &tone(10);
        Sound& sound = object.add<Sound>();
        sound.soundType = SoundType::Other;
        sound.playWhilePaused = playsWhilePaused;
        return sound;
    };
    Sound &bell = make("Bell", false), &menu = make("Menu", true);
    for (Sound* sound : {&bell, &menu}) sound->FadeIn(2, true);
    game.seconds(0.5f);
    KickStarter::stateHandler().setEnforcePauseMode(true);
    game.seconds(1);
    EXPECT_NEAR(bell.audioSource()->volume, 0.25f, 0.02f);
    EXPECT_NEAR(bell.audioSource()->position(), 500, 40);
    EXPECT_TRUE(bell.IsPlaying()) << "what stands still plays all the same";
    EXPECT_NEAR(menu.audioSource()->volume, 0.75f, 0.02f);
    KickStarter::stateHandler().setEnforcePauseMode(false);
    game.seconds(0.5f);
    EXPECT_NEAR(bell.audioSource()->volume, 0.5f, 0.02f);
}

TEST(Sound, MusicIsLoweredDuringSpeech) {
    Concert game;
    KickStarter::speechManager().musicDucking = 0.5f;
    Engine::Scenes::findObject("Engine")->add<Dialog>();
    game.music().Play(3, true, false, 0);
    game.seconds(0.5f);
    EXPECT_NEAR(game.volume(), 0.4f, 0.01f);
    KickStarter::dialog()->StartDialog(nullptr, "Hm", true, -1, false, false, &tone(2));
    game.seconds(1);
    EXPECT_NEAR(game.volume(), 0.2f, 0.01f);
    game.seconds(2);
    EXPECT_NEAR(game.volume(), 0.4f, 0.01f);
}

TEST(Sound, ResumesFromASave) {
    Concert game;
    Engine::SceneObject& object = Engine::SceneObject::make("Bell");
    object.add<Engine::AudioSource>().clip = &tone(10);
    Sound& bell = object.add<Sound>();
    bell.soundType = SoundType::Other;
    bell.Play(true);
    game.seconds(2);
    bell.ChangeRelativeVolume(0, 2);
    game.seconds(1);
    SoundData saved;
    bell.GetSaveData(saved);
    game.seconds(2);
    bell.Stop();
    bell.LoadData(saved);
    game.frames(1);
    EXPECT_NEAR(bell.audioSource()->position(), 3000, 50);
    EXPECT_NEAR(bell.audioSource()->volume, 0.5f, 0.02f);
    game.seconds(0.5f);
    EXPECT_NEAR(bell.audioSource()->volume, 0.25f, 0.02f);

    bell.ChangeRelativeVolume(1);
    bell.FadeIn(4, true);
    game.seconds(1);
    bell.GetSaveData(saved);
    bell.Stop();
    bell.LoadData(saved);
    EXPECT_NEAR(bell.audioSource()->volume, 0.25f, 0.02f) << "from its first sample on";
}

TEST(Sound, LoadedSoundRespectsTheCurrentOptions) {
    Concert game;
    Engine::SceneObject& object = Engine::SceneObject::make("Bell");
    object.add<Engine::AudioSource>().clip = &tone(10);
    Sound& bell = object.add<Sound>();
    bell.Play(true);
    SoundData saved;
    bell.GetSaveData(saved);
    Options::SetSFXVolume(0);
    bell.LoadData(saved);
    game.frames(1);
    EXPECT_EQ(bell.audioSource()->volume, 0) << "the player has turned it off since";
}
