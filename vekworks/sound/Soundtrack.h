#pragma once
#include <algorithm>
#include <functional>
#include <optional>
#include <string>

#include "engine/files/Assets.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/sound/TrackMemory.h"

namespace Vek {

class MainData;
class SavedText;
struct MusicStorage;

/// A track that is playing or waiting for the previous ones to end.
struct QueuedSoundtrack {
    int trackID = 0;
    bool trackLoop = false;
    float fadeTime = 0;            // of the transition from the previous track
    bool isCrossfade = false;      // otherwise the previous track fades out first
    float loopingOverlapTime = 0;  // for how long the end of a loop overlaps its start
    // Start position. Only used once, and not saved.
    bool doResume = false;  // continue where it last stopped
    int newTimeSamples = 0;
};

/// The end of a track while it fades out during a crossfade.
class MusicCrossfade : public Engine::Component {
public:
    COMPONENT(MusicCrossfade)

    Engine::Ref<Engine::AudioSource> audioSource;
    float fadeTime = 0, originalFadeTime = 0, originalVolume = 0;

    void _Update(float seconds);
};

/// Plays the numbered tracks from the settings, across scenes. Functions that start a track return the seconds
/// until it has faded in completely; 0 if it has to wait for other tracks or its clip.
class Soundtrack : public Sound {
public:
    using Sound::Play;
    /// Does nothing if the track is already playing. With `isQueued` it is added to the end of the queue. With
    /// `resumeLastTrack`, PlayLastTrack returns to the previous track.
    float Play(QueuedSoundtrack track, bool isQueued = false, bool resumeLastTrack = false);
    // The same, with the track's fields in a row
    float Play(int trackID, bool loop, bool isQueued, float fadeTime, bool resumeIfPlayedBefore = false,
               int newTrackTimeSamples = 0, float loopingOverlapTime = 0, bool resumeLastTrack = false);
    float Crossfade(int trackID, bool loop, bool isQueued, float fadeTime, bool resumeIfPlayedBefore = false,
                    int newTrackTimeSamples = 0, float loopingOverlapTime = 0, bool resumeLastTrack = false);
    float PlayLastTrack();
    /// Resumes the queue that StopAll has ended.
    float ResumeLastQueue(float fadeTime, bool playFromStart);
    /// Stores the track's position by default, so that Play can resume it there.
    float StopAll(float fadeTime, bool storeCurrentIndex = true);

    int GetCurrentTrackID() const { return queuedSoundtrack.empty() ? -1 : queuedSoundtrack[0].trackID; }
    const MusicStorage* GetSoundtrack(int ID) const;
    const MusicStorage* PlayableTrack(int trackID) const;  // null if it has no clip
    int LastTimeSamples() const { return lastTimeSamples; }
    bool IsCrossfading() const;
    /// The track will start at the current track's position.
    void SyncTrackWithCurrent(int trackID, int sampleOffset = 0);
    void SetSoundtrackSample(int trackID, int timeSample) { positions.Set(trackID, timeSample); }
    void SetRelativeVolume(float newRelativeVolume);
    /// It becomes much softer for so many seconds, and returns during the last one.
    void GiveWay(float seconds) { givesWay = std::max(givesWay, seconds); }

    // ---- Saves

    virtual void SaveMainData(MainData& mainData);
    virtual void LoadMainData(const MainData& mainData);
    bool HasChangedSinceLoading() const { return CreateTimesampleString() != loadedQueue; }
    /// Stores the position for a save that is written on another thread.
    void PrepareSaveBeforeThreading() { timeSamplesBackup = GetTimeSamplesToSave(); }

    // ---- Differences between music and ambience

    virtual bool EndsOthers() const { return false; }
    virtual const std::vector<MusicStorage>* Storages() const { return nullptr; }
    virtual bool IsMusic() const { return false; }
    /// Loads the clip of a track that doesn't have one yet.
    virtual Engine::AssetLoad LoadClip(int /*trackID*/) const { return Engine::AssetLoad(); }
    /// True while the track will get the clip that LoadClip has begun to load.
    bool IsAwaiting(const Engine::AssetLoad& clip, int trackID) const;
    virtual float LoadFadeTime() const { return 0; }
    virtual bool CrossfadeWhenLoading() const { return false; }
    virtual bool RestartTrackWhenLoading() const { return false; }

    void _Update() override;
    void TryDestroy() override {}
    void onEnabled() override;

protected:
    /// The fields of MainData for music or for ambience.
    struct SavedFields {
        SavedText MainData::*queue, MainData::*lastQueue;
        int MainData::*timeSamples, MainData::*lastTimeSamples;
        SavedText MainData::*oldSamples;
    };
    virtual const SavedFields* Fields() const { return nullptr; }
    void SetUp(SoundType type, bool playsWhilePaused);
    std::string CreateTimesampleString() const;
    std::string CreateLastSoundtrackString() const;

    TracksBefore before;  // for PlayLastTrack

private:
    using Queue = std::vector<QueuedSoundtrack>;

    void UpdateGivingWay(float seconds);
    float Replace(QueuedSoundtrack track);
    float Start(const QueuedSoundtrack& track);
    float Resume(int timeSamples, float time);
    void UpdateNext(float seconds);
    void UpdateQueue();
    void OverlapLoop();
    bool IsPast(float secondsBeforeEnd);
    float ForceStopAll(float time, bool storeCurrentIndex);
    void ClearSoundtrackQueue();
    void CreateNewCrossfade(float time);
    void EndCrossfades();
    void SetupAudioSourceForSoundtrack(const MusicStorage& track);
    const MusicStorage* HeardTrack();
    int GetTimeSamplesToSave();
    void StoreSoundtrackSample();
    int StartOf(const QueuedSoundtrack& track) const;
    void EndOthers();
    void Forget();
    void OnRestartGame() { Forget(); }

    Queue queuedSoundtrack;  // the first one is playing, or is the next one
    Queue lastQueuedSoundtrack;
    std::string loadedQueue;  // as in a save
    /// The first track in the queue, until it starts.
    struct Next {
        QueuedSoundtrack track;
        float seconds = 0;                             // for which the previous one still fades out
        Engine::AssetLoad clip = Engine::AssetLoad();  // while it is being loaded
    };
    std::optional<Next> next;
    std::vector<Engine::Ref<MusicCrossfade>> crossfades;
    TrackPositions positions;
    int lastTimeSamples = 0;  // of the last queue
    float givesWay = 0;       // for so many seconds
    bool wasPlayingLastFrame = false;
    int timeSamplesBackup = -1;
};

class Music : public Soundtrack {
public:
    COMPONENT(Music)

    /// Set by the game. Loads the clip of a track that has none yet and adds it to the settings' tracks.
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

protected:
    const SavedFields* Fields() const override;
};

/// Uses the volume of sound effects.
class Ambience : public Soundtrack {
public:
    COMPONENT(Ambience)

    void onCreated() override;
    const std::vector<MusicStorage>* Storages() const override;
    float LoadFadeTime() const override;
    bool CrossfadeWhenLoading() const override;
    bool RestartTrackWhenLoading() const override;

protected:
    const SavedFields* Fields() const override;
};

}
