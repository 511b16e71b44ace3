#pragma once
#include "engine/files/Assets.h"
#include "engine/sound/AudioMixer.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Soundtrack.h"

// Actions on music, ambience and sounds.
namespace Vek {

ENUMERATION(MusicAction, Play, Stop, Crossfade, ResumeLastStopped, ResumeLastTrack)
ENUMERATION(SoundAction, Play, FadeIn, FadeOut, Stop)
ENUMERATION(FootstepSoundType, Walk, Run)

/// What ActionMusic and ActionAmbience have in common.
class SoundtrackAction : public Action {
public:
    using Self = SoundtrackAction;

    /// In the settings' musicStorages or ambienceStorages. The id of a piece of music must also be its index there.
    INPUT(int, trackID, trackIDParameterID);
    INPUT(float, fadeTime, fadeTimeParameterID);  // seconds
    FIELD(bool, loop);
    FIELD(bool, isQueued);               // starts after the current tracks, and the list doesn't wait
    FIELD(bool, resumeFromStart, true);  // for ResumeLastStopped
    FIELD(bool, resumeIfPlayedBefore);   // continues where the track was last stopped
    /// Waits for the end of the track instead of the end of the fade, even without willWait. Not if it loops.
    FIELD(bool, willWaitComplete);
    FIELD(MusicAction, musicAction, MusicAction::Play);
    FIELD(float, loopingOverlapTime);  // seconds before its end at which a looping track starts again

    /// Makes the change and returns the seconds it takes.
    float Perform(float time);
    bool CanWaitComplete() const;
    float Run() override;
    void Skip() override;
    void BringBack() override;
    bool ChangesScene() const override { return true; }

protected:
    virtual Soundtrack* player() const = 0;
    virtual bool resumesTrack() const { return false; }

private:
    bool StartsTrack() const { return musicAction == MusicAction::Play || musicAction == MusicAction::Crossfade; }
    float Begin();
    float Change();
    float GoOn();

    Engine::AssetLoad clip;  // that has to be loaded before the change
};

#define SOUNDTRACK_FACTORIES(Name)                                                                           \
    static std::shared_ptr<Name> CreateNew_Play(int trackID, bool loop, bool addToQueue, float time,         \
                                                bool doCrossfade, bool waitUntilFinish) {                    \
        auto made = CreateNew_Stop(time, waitUntilFinish);                                                   \
        made->musicAction = doCrossfade ? MusicAction::Crossfade : MusicAction::Play;                        \
        made->trackID = trackID;                                                                             \
        made->loop = loop;                                                                                   \
        made->isQueued = addToQueue;                                                                         \
        return made;                                                                                         \
    }                                                                                                        \
    static std::shared_ptr<Name> CreateNew_Stop(float time, bool waitUntilFinish) {                          \
        auto made = std::make_shared<Name>();                                                                \
        made->musicAction = MusicAction::Stop;                                                               \
        made->fadeTime = time;                                                                               \
        made->willWait = waitUntilFinish;                                                                    \
        return made;                                                                                         \
    }                                                                                                        \
    static std::shared_ptr<Name> CreateNew_ResumeLastTrack(float time, bool restart, bool waitUntilFinish) { \
        auto made = CreateNew_Stop(time, waitUntilFinish);                                                   \
        made->musicAction = MusicAction::ResumeLastStopped;                                                  \
        made->resumeFromStart = restart;                                                                     \
        return made;                                                                                         \
    }

class ActionMusic final : public SoundtrackAction {
public:
    ACTION(ActionMusic, Sound, "Play music", "Plays or queues music clips.")
    FIELD(bool, resumeTrack);  // makes the current track the one for ResumeLastTrack
    SOUNDTRACK_FACTORIES(ActionMusic)

private:
    Soundtrack* player() const override;
    bool resumesTrack() const override { return resumeTrack; }
};

class ActionAmbience final : public SoundtrackAction {
public:
    ACTION(ActionAmbience, Sound, "Play ambience", "Plays or queues ambience clips.")
    SOUNDTRACK_FACTORIES(ActionAmbience)

private:
    Soundtrack* player() const override;
};

class ActionSound final : public Action {
public:
    ACTION(ActionSound, Sound, "Play",
           "Triggers a Sound object to start playing. Can be used to fade sounds in or out.")
    OBJECT(Sound, soundObject, constantID, parameterID, runtimeSound);  // null for the scene's default sound
    INPUT(Engine::Ref<Engine::AudioClip>, audioClip, audioClipParameterID);
    FIELD(float, fadeTime);  // seconds
    FIELD(bool, loop);       // the list doesn't wait for a looping sound
    FIELD(bool, ignoreIfPlaying);
    FIELD(SoundAction, soundAction, SoundAction::Play);
    FIELD(bool, affectChildren);                     // for Stop
    FIELD(bool, autoEndOtherMusicWhenPlayed, true);  // if the sound is music

    static std::shared_ptr<ActionSound> CreateNew_Play(Sound* sound, Engine::AudioClip* newClip, float fadeDuration,
                                                       bool loop, bool ignoreIfAlreadyPlaying,
                                                       bool waitUntilFinish);
    static std::shared_ptr<ActionSound> CreateNew_Stop(Sound* sound, float fadeDuration, bool waitUntilFinish);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeSound); }
    void Skip() override;
    Ongoing GoesOn() const override;

private:
    bool Starts() const;
    float Begin();
};

class ActionSoundShot final : public Action {
public:
    ACTION(ActionSoundShot, Sound, "Play one-shot", "Plays a clip once, without the need for a Sound object.")
    /// Where it is heard from; null for the camera. With an audioSource, that one plays it instead.
    OBJECT(Engine::Transform, origin, constantID, parameterID, runtimeOrigin);
    OBJECT(Engine::AudioSource, audioSource, audioSourceConstantID, audioSourceParameterID, runtimeAudioSource);
    INPUT(Engine::Ref<Engine::AudioClip>, audioClip, audioClipParameterID);
    FIELD(bool, quietsMusic);  // for clips with notes of their own, which may not fit the music's

    static std::shared_ptr<ActionSoundShot> CreateNew(Engine::AudioClip* clip, Engine::Transform* origin = nullptr,
                                                      bool waitUntilFinish = false);
    float Run() override;
    void Skip() override;

private:
    Engine::Ref<Engine::AudioClip> heard;  // audioClip or a similar one (AlikeSounds)
};

class ActionVolume final : public Action {
public:
    ACTION(ActionVolume, Sound, "Change volume", "Alters the 'relative volume' of any Sound object.")
    OBJECT(Sound, soundObject, constantID, parameterID, runtimeSoundObject);
    INPUT(float, newRelativeVolume, newRelativeVolumeParameterID, 1);
    INPUT(float, changeTime, changeTimeParameterID);  // seconds
    FACTORY(CreateNew, soundObject, newRelativeVolume, changeTime, willWait)

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeSoundObject); }
    Ongoing GoesOn() const override;
};

class ActionFootstepSounds final : public Action {
public:
    ACTION(ActionFootstepSounds, Sound, "Change footsteps",
           "Changes the sounds used by a FootstepSounds component.")
    FIELD(bool, isPlayer);
    FIELD(int, playerID, -1);
    OBJECT(FootstepSounds, footstepSounds, constantID, parameterID, runtimeFootstepSounds);
    FIELD(FootstepSoundType, footstepSoundType, FootstepSoundType::Walk);
    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, newSounds);
    FACTORY(CreateNew, footstepSounds, footstepSoundType, newSounds)

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
};

struct SnapshotMix {
    FIELD(Engine::Ref<Engine::MixerSnapshot>, snapshot);
    FIELD(float, weight);
};

class ActionMixerSnapshot final : public Action {
public:
    ACTION(ActionMixerSnapshot, Sound, "Set Mixer snapshot",
           "Transitions to a single or multiple Audio Mixer snapshots.")
    FIELD(int, numSnapshots, 1);  // 1 uses `snapshot`, anything else `snapshotMixes`
    FIELD(Engine::Ref<Engine::AudioMixer>, audioMixer);
    FIELD(Engine::Ref<Engine::MixerSnapshot>, snapshot);
    FIELD(std::vector<SnapshotMix>, snapshotMixes);
    FIELD(float, changeTime, 0.1f);  // seconds
    FACTORY(CreateNew_Single, snapshot, changeTime, willWait)
    static std::shared_ptr<ActionMixerSnapshot> CreateNew_Mix(std::vector<SnapshotMix> mixes,
                                                              Engine::AudioMixer* mixer, float time, bool wait);

    float Run() override;
    bool ChangesScene() const override { return true; }
};

}
