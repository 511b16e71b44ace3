#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/files/Assets.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

class MainData;
class SavedText;
struct MusicStorage;

/// A track that plays, or waits for those before it to end.
struct QueuedSoundtrack {
    int trackID = 0;
    bool trackLoop = false;
    float fadeTime = 0;        // in which it follows the track before it
    bool isCrossfade = false;  // else that one is faded out first
    float loopingOverlapTime = 0;
    // Where it begins. Not kept in saves, nor for a later resume.
    bool doResume = false;  // where it was left
    int newTimeSamples = 0;
};

/// Where a track was left.
struct SoundtrackSample {
    int trackID = 0;
    int timeSample = 0;
};

/// What is still heard of a track while the next one fades in.
class MusicCrossfade : public Engine::Component {
public:
    COMPONENT(MusicCrossfade)

    Engine::Ref<Engine::AudioSource> audioSource;
    float fadeTime = 0, originalFadeTime = 0, originalVolume = 0;

    void _Update(float seconds);
};

/// Plays the numbered tracks of the settings one after another, across scenes. All starts tell after how many
/// seconds the new track is fully in.
class Soundtrack : public Sound {
public:
    using Sound::Play;
    /// Nothing happens when the track plays already. With `isQueued` it follows the last one that waits.
    float Play(int trackID, bool loop, bool isQueued, float fadeTime, bool resumeIfPlayedBefore = false,
               int newTrackTimeSamples = 0, float loopingOverlapTime = 0, bool resumeLastTrack = false);
    float Crossfade(int trackID, bool loop, bool isQueued, float fadeTime, bool resumeIfPlayedBefore = false,
                    int newTrackTimeSamples = 0, float loopingOverlapTime = 0, bool resumeLastTrack = false);
    float PlayLastTrack();
    /// Goes on with what StopAll ended.
    float ResumeLastQueue(float fadeTime, bool playFromStart);
    float StopAll(float fadeTime, bool storeCurrentIndex = true);

    int GetCurrentTrackID() const { return queuedSoundtrack.empty() ? -1 : queuedSoundtrack[0].trackID; }
    const MusicStorage* GetSoundtrack(int ID) const;
    int LastTimeSamples() const { return lastTimeSamples; }
    bool IsCrossfading() const;
    /// The track will begin where the present one is now.
    void SyncTrackWithCurrent(int trackID, int sampleOffset = 0);
    void SetSoundtrackSample(int trackID, int timeSample);
    void SetRelativeVolume(float newRelativeVolume);

    // ---- Saves

    virtual void SaveMainData(MainData& /*mainData*/) {}
    virtual void LoadMainData(const MainData& /*mainData*/) {}
    /// Notes the position for a save that is written beside the frame.
    void PrepareSaveBeforeThreading() { timeSamplesBackup = GetTimeSamplesToSave(); }

    // ---- What music and ambience differ in

    virtual bool EndsOthers() const { return false; }
    virtual const std::vector<MusicStorage>* Storages() const { return nullptr; }
    virtual bool IsMusic() const { return false; }
    /// For a track that has no clip yet.
    virtual Engine::AssetLoad LoadClip(int /*trackID*/) const { return Engine::AssetLoad(); }
    virtual float LoadFadeTime() const { return 0; }
    virtual bool CrossfadeWhenLoading() const { return false; }
    virtual bool RestartTrackWhenLoading() const { return false; }

    void _Update() override;
    void TryDestroy() override {}
    void onEnabled() override;

protected:
    /// The texts of a player's part of a save.
    struct Saved {
        const SavedText &queue, &lastQueue;
        int timeSamples, lastTimeSamples;
        const SavedText& oldSamples;
    };
    void SetUp(SoundType type, bool playsWhilePaused);
    void Load(const Saved& saved);
    std::string CreateTimesampleString() const;
    std::string CreateLastSoundtrackString() const;
    std::string CreateOldTimesampleString() const;
    int TakeTimeSamples();

private:
    using Queue = std::vector<QueuedSoundtrack>;

    float HandlePlay(QueuedSoundtrack track, bool isQueued);
    float Replace(QueuedSoundtrack track, const MusicStorage* storage, const Engine::AssetLoad& clip);
    float Begin(const MusicStorage& track, float time, bool isCrossfade, bool loop, int from);
    void FollowBy(const QueuedSoundtrack& next);
    void FadeOutThenIn(const MusicStorage& track, float time, const QueuedSoundtrack& next);
    void AfterDelay();
    void UpdateQueue();
    bool IsPast(float secondsBeforeEnd);
    void Resume(int timeSamples, float time);
    void PlayLoaded(int timeSamples);
    bool WaitsForClip();
    float ForceStopAll(float time, bool storeCurrentIndex);
    void ClearSoundtrackQueue();
    void CreateNewCrossfade(float time);
    void EndCrossfades();
    void SetupAudioSourceForSoundtrack(const MusicStorage& track);
    void FadeInTrack(const MusicStorage& track, float time, bool loop, int from);
    const MusicStorage* PlayableTrack(int trackID) const;  // one that has a clip
    const MusicStorage* HeardTrack();
    int GetTimeSamplesToSave();
    void StoreSoundtrackSample();
    int StartOf(const QueuedSoundtrack& track) const;
    int GetSoundtrackSample(int trackID) const;
    void ClearSoundtrackSample(int trackID);
    void EndOthers();
    void Forget();
    void OnRestartGame() { Forget(); }

    Queue queuedSoundtrack;  // the first one plays now
    Queue lastQueuedSoundtrack;
    /// The first one, where a save knows it before its clip is there.
    struct Awaited {
        int trackID, timeSamples;
        Engine::AssetLoad clip;
    };
    std::optional<Awaited> awaited;
    std::vector<Engine::Ref<MusicCrossfade>> crossfades;
    std::vector<SoundtrackSample> oldSoundtrackSamples;
    int lastTimeSamples = 0;
    int lastTrackID = -1;
    int resumeTrackID = -1;
    std::vector<int> resumeTrackStack;
    // The track that begins once the one before it has faded out
    float delayTime = 0, delayFadeTime = 0;
    int delayAudioID = -1;
    bool delayLoop = false, delayResumeIfPlayedBefore = false;
    int delayNewTrackTimeSamples = 0;
    bool wasPlayingLastFrame = false;
    int timeSamplesBackup = -1;
};

class Music : public Soundtrack {
public:
    COMPONENT(Music)

    /// Begins to load the clip of a track that has none yet, and puts it among the settings' tracks.
    inline static std::function<Engine::AssetLoad(int trackID)> LoadTrack;

    void onCreated() override;
    bool EndsOthers() const override;
    const std::vector<MusicStorage>* Storages() const override;
    bool IsMusic() const override { return true; }
    Engine::AssetLoad LoadClip(int trackID) const override {
        return LoadTrack ? LoadTrack(trackID) : Engine::AssetLoad();
    }
    float LoadFadeTime() const override;
    bool CrossfadeWhenLoading() const override;
    bool RestartTrackWhenLoading() const override;
    void SaveMainData(MainData& mainData) override;
    void LoadMainData(const MainData& mainData) override;
};

/// As loud as other effects.
class Ambience : public Soundtrack {
public:
    COMPONENT(Ambience)

    void onCreated() override;
    const std::vector<MusicStorage>* Storages() const override;
    float LoadFadeTime() const override;
    bool CrossfadeWhenLoading() const override;
    bool RestartTrackWhenLoading() const override;
    void SaveMainData(MainData& mainData) override;
    void LoadMainData(const MainData& mainData) override;
};

}
