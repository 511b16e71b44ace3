/*
 * Runs the actions on music, ambience, single sounds, footsteps and the mixer. Run starts the
 * change on its first call and returns Done, or Again to be called once more, perhaps after some
 * seconds; isRunning tells the later calls from the first. Skip brings about the state the action
 * would have led to without the waiting, so it has to know how far Run has come. The soundtrack
 * actions have one more stage, in which they wait for a clip to load.
 */
#include "vekworks/actions/SoundActions.h"

#include "engine/scene/Scenes.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/AlikeSounds.h"

namespace Vek {

// ---- Music and ambience

float SoundtrackAction::Perform(float time) {
    // Callers check player() first, as it is dereferenced here without a test.
    Soundtrack& track = *player();
    switch (musicAction) {
        case MusicAction::Play:
        case MusicAction::Crossfade:
            return track.Play({.trackID = trackID,
                               .trackLoop = loop,
                               .fadeTime = time,
                               .isCrossfade = musicAction == MusicAction::Crossfade,
                               .loopingOverlapTime = loopingOverlapTime,
                               .doResume = resumeIfPlayedBefore},
                              isQueued, resumesTrack());
        case MusicAction::Stop:
            return track.StopAll(time, true);
        case MusicAction::ResumeLastStopped:
            return track.ResumeLastQueue(time, resumeFromStart);
        case MusicAction::ResumeLastTrack:
            // Does nothing for ambience, and takes no time in either case.
            if (track.IsMusic()) track.PlayLastTrack();
            return 0;
    }
    return 0;
}

// A looping track has no end to wait for, a queued one may not even have begun, and the other
// music actions don't start the track in trackID.
bool SoundtrackAction::CanWaitComplete() const {
    return !loop && !isQueued && StartsTrack();
}

// Called on each run until the clip is there. The handle is released before the change, and this
// marks the loading stage as over: from then on Run goes to GoOn and Skip knows that the change
// was made. A clip that has finished loading but still gives no playable track ends the action
// with a warning, and the current music goes on.
float SoundtrackAction::Begin() {
    if (player()->IsAwaiting(clip, trackID)) return Again();
    const bool hasFailed = clip.isValid() && !player()->PlayableTrack(trackID);
    clip.release();
    if (!hasFailed) return Change();
    LogWarning("Cannot play music track " + std::to_string(trackID) + ", as its clip can't be loaded.");
    return Done();
}

// Waiting for the end of the track comes before waiting for the fade. If Perform returns 2 and
// only willWait is set, the list goes on after 2 seconds; with willWaitComplete as well, GoOn
// checks on every run whether the track still plays.
float SoundtrackAction::Change() {
    const float time = Perform(fadeTime);
    if (CanWaitComplete() && willWaitComplete) return Again();
    return time > 0 && willWait && !isQueued ? Again(time) : Done();
}

// Also reached after the wait for a fade, where `waits` is false and the action ends. If another
// track has taken over meanwhile, the IDs differ and the list isn't held up by it.
float SoundtrackAction::GoOn() {
    const bool waits = CanWaitComplete() && willWaitComplete && player()->GetCurrentTrackID() == trackID;
    return waits && player()->IsPlaying() ? Again() : Done();
}

// A valid clip while running means that it is still being loaded. Only Play and Crossfade load
// one, and only if the track isn't playable already; otherwise the empty AssetLoad lets Begin make
// the change in this same run.
float SoundtrackAction::Run() {
    if (!player()) return Done();
    if (isRunning) return clip.isValid() ? Begin() : GoOn();
    const bool lacksClip = StartsTrack() && !player()->PlayableTrack(trackID);
    clip = lacksClip ? player()->LoadClip(trackID) : Engine::AssetLoad();
    return Begin();
}

void SoundtrackAction::Skip() {
    // Running with a valid clip means that the change is still to come, so it is made here without
    // a fade. If it was already made, doing it again would restart or queue the track twice.
    const bool hasBegun = std::exchange(isRunning, false) && !clip.isValid();
    clip.release();
    if (!hasBegun && player()) Perform(0);
}

/// The action itself might start something that has already ended.
void SoundtrackAction::BringBack() {
    if (player()) KickStarter::saveSystem().BringBack(*player());
}

Soundtrack* ActionAmbience::player() const {
    return KickStarter::ambience();
}

Soundtrack* ActionMusic::player() const {
    return KickStarter::music();
}

// ---- Sounds

std::shared_ptr<ActionSound> ActionSound::CreateNew_Play(Sound* sound, Engine::AudioClip* newClip,
                                                         float fadeDuration, bool loop, bool ignoreIfAlreadyPlaying,
                                                         bool waitUntilFinish) {
    // CreateNew_Stop fills in the fields that both share; its soundAction is replaced on the next
    // line. A fadeDuration of 0 gives Play, one of 1.5 gives FadeIn.
    auto made = CreateNew_Stop(sound, fadeDuration, waitUntilFinish);
    made->soundAction = fadeDuration > 0 ? SoundAction::FadeIn : SoundAction::Play;
    made->audioClip = newClip;
    made->loop = loop;
    made->ignoreIfPlaying = ignoreIfAlreadyPlaying;
    return made;
}

std::shared_ptr<ActionSound> ActionSound::CreateNew_Stop(Sound* sound, float fadeDuration, bool waitUntilFinish) {
    auto made = std::make_shared<ActionSound>();
    made->soundAction = fadeDuration > 0 ? SoundAction::FadeOut : SoundAction::Stop;
    made->soundObject = sound;
    made->fadeTime = fadeDuration;
    made->willWait = waitUntilFinish;
    return made;
}

void ActionSound::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    const SceneSettings* scene = KickStarter::sceneSettings();
    // The default sound only stands in when there is a clip to play on it. Without both,
    // runtimeSound stays null and Run does nothing.
    if (!runtimeSound && audioClip && scene) runtimeSound = scene->defaultSound;
}

float ActionSound::Run() {
    if (!runtimeSound) return Done();
    if (!isRunning) return Begin();
    // A fade-out was already waited for in full by Again(fadeTime), so its second run ends the
    // action. A started sound is checked until it falls silent.
    return soundAction != SoundAction::FadeOut && runtimeSound->IsPlaying() ? Again() : Done();
}

/// Whether it will start a sound. With ignoreIfPlaying, not if that is already playing.
bool ActionSound::Starts() const {
    if (soundAction != SoundAction::Play && soundAction != SoundAction::FadeIn) return false;
    // With a clip, only that clip counts as already playing; the same Sound playing another one is
    // still started anew.
    return !ignoreIfPlaying || !(audioClip ? runtimeSound->IsPlaying(audioClip) : runtimeSound->IsPlaying());
}

float ActionSound::Begin() {
    if (soundAction == SoundAction::Play || soundAction == SoundAction::FadeIn) {
        if (!Starts()) return Done();
        if (audioClip && runtimeSound->audioSource()) runtimeSound->audioSource()->clip = audioClip;
        if (runtimeSound->soundType == SoundType::Music && autoEndOtherMusicWhenPlayed)
            for (Sound* sound : Engine::Scenes::findAll<Sound>()) sound->EndOld(SoundType::Music, runtimeSound);
        // A fade-in of 0 seconds becomes a plain Play, after which the list goes on at once,
        // whatever willWait says.
        if (soundAction == SoundAction::FadeIn && fadeTime > 0) {
            runtimeSound->FadeIn(fadeTime, loop);
        } else {
            runtimeSound->Play(loop);
            if (soundAction == SoundAction::FadeIn) return Done();
        }
        // A looping sound would keep Run waiting forever, so it is never waited for.
        return willWait && !loop ? Again() : Done();
    }
    // A fade-out of 0 seconds falls through to Stop below, but leaves the children alone, as
    // affectChildren only applies to SoundAction::Stop.
    if (soundAction == SoundAction::FadeOut && fadeTime > 0) {
        runtimeSound->FadeOut(fadeTime);
        return willWait ? Again(fadeTime) : Done();
    }
    runtimeSound->Stop();
    if (soundAction == SoundAction::Stop && affectChildren)
        for (const Engine::SceneObject* child : runtimeSound->object().children())
            if (Sound* sound = child->get<Sound>()) sound->Stop();
    return Done();
}

/// A sound that ends by itself would be over by now, so it is stopped.
void ActionSound::Skip() {
    // Asked before Action::Skip, since with ignoreIfPlaying the answer of Starts() depends on what
    // is playing at that moment.
    const bool isOver = runtimeSound && !isRunning && !loop && Starts();
    Action::Skip();
    if (isOver) runtimeSound->Stop();
}

Ongoing ActionSound::GoesOn() const {
    return {runtimeSound.get(), &Sound::IsFading, &Sound::EndFade};
}

std::shared_ptr<ActionSoundShot> ActionSoundShot::CreateNew(Engine::AudioClip* clip, Engine::Transform* origin,
                                                            bool waitUntilFinish) {
    auto made = std::make_shared<ActionSoundShot>();
    made->audioClip = clip;
    made->origin = origin;
    made->willWait = waitUntilFinish;
    return made;
}

// The second run only comes after the clip's length has passed, so it has nothing left to do. The
// clip really played is kept in `heard`, because its length sets the wait and Skip must look for
// that one, not for audioClip.
float ActionSoundShot::Run() {
    if (!audioClip || isRunning) return Done();
    const float volume = Options::GetSFXVolume();
    heard = AlikeSounds::InPlaceOf(audioClip);
    if (Music* music = quietsMusic ? KickStarter::music() : nullptr) music->GiveWay(heard->seconds());
    if (runtimeAudioSource) {
        runtimeAudioSource->playOnce(heard, volume);
    } else {
        // Without an origin the clip is played at the camera, and without a camera at the scene's
        // zero point.
        Engine::Vector3 place(0);
        if (runtimeOrigin)
            place = runtimeOrigin->position();
        else if (const MainCamera* camera = KickStarter::mainCamera())
            place = camera->transform().position();
        Engine::AudioSource::playAtPoint(heard, place, volume);
    }
    return willWait ? Again(heard->seconds()) : Done();
}

void ActionSoundShot::Skip() {
    isRunning = false;
    if (!heard || runtimeAudioSource) return;
    // playAtPoint leaves no source to keep hold of, so the source is found by its clip. Those with
    // a Sound component belong to other actions and are passed over; only the first match is
    // stopped.
    for (Engine::AudioSource* source : Engine::Scenes::findAll<Engine::AudioSource>())
        if (source->clip == heard && source->isPlaying() && !source->get<Sound>()) return source->stop();
}

float ActionVolume::Run() {
    if (isRunning || !runtimeSoundObject) return Done();
    runtimeSoundObject->ChangeRelativeVolume(newRelativeVolume, changeTime);
    return willWait && changeTime > 0 ? Again(changeTime) : Done();
}

Ongoing ActionVolume::GoesOn() const {
    return {runtimeSoundObject.get(), &Sound::IsChangingVolume, &Sound::EndVolumeChange};
}

void ActionFootstepSounds::AssignValues(ActionParameters* parameters) {
    // For the player, the component is looked up below the player's object and the footstepSounds
    // field is not used. If no player is found, runtimeFootstepSounds keeps its value.
    if (!isPlayer) return Action::AssignValues(parameters);
    if (const Player* player = AssignPlayer(playerID, parameters, parameterID))
        runtimeFootstepSounds = player->object().getBelow<FootstepSounds>();
}

// The list is replaced as a whole, not added to, so an empty newSounds leaves no sounds for that
// gait.
float ActionFootstepSounds::Run() {
    if (!runtimeFootstepSounds)
        LogWarning("No FootstepSounds component set.");
    else if (footstepSoundType == FootstepSoundType::Walk)
        runtimeFootstepSounds->footstepSounds = newSounds;
    else
        runtimeFootstepSounds->runSounds = newSounds;
    return Done();
}

// ---- The mixer

std::shared_ptr<ActionMixerSnapshot> ActionMixerSnapshot::CreateNew_Mix(std::vector<SnapshotMix> mixes,
                                                                        Engine::AudioMixer* mixer, float time,
                                                                        bool wait) {
    auto made = CreateNew_Single(nullptr, time, wait);
    // Any value but 1 makes Run use snapshotMixes, so the null snapshot passed above is never
    // looked at.
    made->numSnapshots = 0;
    made->snapshotMixes = std::move(mixes);
    made->audioMixer = mixer;
    return made;
}

float ActionMixerSnapshot::Run() {
    if (isRunning) return Done();
    if (numSnapshots == 1) {
        if (!snapshot) {
            LogWarning("No Audio Mixer Snapshot assigned.");
            return Done();
        }
        snapshot->changeTo(changeTime);
    } else {
        if (!audioMixer) return Done();
        std::vector<Engine::AudioMixer::Part> parts;
        // The weights are handed on as they are, without being scaled to a sum of 1.
        for (const SnapshotMix& mix : snapshotMixes) parts.push_back({mix.snapshot, mix.weight});
        audioMixer->changeTo(parts, changeTime);
    }
    return changeTime > 0 && willWait ? Again(changeTime) : Done();
}

}
