/*
 * Plays one AudioSource and works out its volume in three stages. SetMaxVolume multiplies the
 * sound's own volume by the options and lowers it during speech, smoothVolume follows maxVolume,
 * and a fade scales the result through FadeLevel. _Update advances the last two and writes the
 * volume to the source. Starting and stopping set fadeTime, which _Update counts down. When a
 * scene opens, copies with the same ConstantID are removed; saving and loading carry the volume
 * and fade state over.
 */
#include "vekworks/sound/Sound.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/remember/SoundData.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

namespace {

bool mixerHoldsVolume() {
    return KickStarter::settingsManager().volumeControl == VolumeControl::AudioMixerGroups;
}

}

// Finds the source on first use and sets it up. After this, playsOnCreation is only true if
// something has set it again, which OnChangeVolume relies on.
Engine::AudioSource* Sound::audioSource() {
    if (source) return source;
    source = get<Engine::AudioSource>();
    if (!source) return nullptr;
    source->playsOnCreation = false;
    source->ignoresPause = playWhilePaused;
    AdvGame::AssignMixerGroup(source, soundType);
    return source;
}

// ---- Playing

void Sound::Play() {
    if (!audioSource()) return;
    // Ends a fade, so that the source starts at full volume. The position stays, which is what
    // continues a paused sound.
    fadeTime = 0;
    SetMaxVolume();
    SnapSmoothVolume();
    source->volume = smoothVolume;
    source->play();
    EventManager::Call_OnPlaySound(this, source, source->clip, 0);
}

void Sound::Play(bool loop) {
    PlayAtPoint(loop, 0);
}

void Sound::Play(Engine::AudioClip* clip, bool loop, int timeSamples) {
    if (audioSource()) source->clip = clip;
    PlayAtPoint(loop, timeSamples);
}

void Sound::PlayAtPoint(bool loop, int samplePoint) {
    if (!audioSource()) return;
    source->loops = loop;
    // Before Play, which starts from wherever the source stands.
    source->setPosition(samplePoint);
    Play();
}

void Sound::Interact() {
    fadeTime = 0;
    SetMaxVolume();
    if (audioSource()) Play(source->loops);
}

void Sound::TurnOn() {
    if (audioSource()) source->setPosition(0);
    Play();
}

void Sound::TurnOff() {
    FadeOut(0.2f);
}

void Sound::Stop() {
    fadeTime = 0;
    if (!audioSource()) return;
    source->stop();
    EventManager::Call_OnStopSound(this, source, source->clip, 0);
}

void Sound::FadeIn(float time, bool loop, int timeSamples) {
    if (!audioSource() || !source->clip) return;
    source->loops = loop;
    fadeTime = originalFadeTime = time;
    fadeType = FadeType::fadeIn;
    SetMaxVolume();
    // Silent until the next frame update, which raises it by FadeLevel.
    source->volume = 0;
    source->setPosition(timeSamples);
    source->play();
    EventManager::Call_OnPlaySound(this, source, source->clip, time);
}

void Sound::FadeOut(float time) {
    // Read before the fade's times are overwritten. With 1 second left of a 2-second fade-in the
    // level is 0.5; FadeOut(1) then sets originalFadeTime to 1 / 0.5 = 2, and 1 / 2 is 0.5 again,
    // so the volume doesn't jump.
    const float level = FadeLevel();
    if (time <= 0 || level <= 0 || !audioSource() || !source->isPlaying()) return Stop();
    fadeTime = time;
    originalFadeTime = time / level;  // starts at the current volume
    fadeType = FadeType::fadeOut;
    SetMaxVolume();
    EventManager::Call_OnStopSound(this, source, source->clip, time);
}

void Sound::EndFade() {
    // Ending a fade-out means silence, so the sound stops; a fade-in jumps to its full volume.
    if (IsFadingOut()) return Stop();
    fadeTime = 0;
    SnapSmoothVolume();
}

void Sound::EndOld(SoundType type, const Sound* ignoreSound) {
    if (soundType == type && this != ignoreSound && IsPlaying() && !IsFadingOut()) FadeOut(0.1f);
}

// While paused, the position replaces the source's own answer, so a sound paused at sample 0
// counts as not playing.
bool Sound::IsPlaying() {
    if (!audioSource()) return false;
    // A paused sound counts as playing.
    if ((gameIsPaused && !playWhilePaused) || applicationIsPaused) return source->position() > 0;
    return source->isPlaying();
}

bool Sound::IsPlaying(const Engine::AudioClip* clip) {
    return clip && audioSource() && source->clip == clip && source->isPlaying();
}

// ---- Volume

void Sound::SetMaxVolume() {
    maxVolume = relativeVolume;
    // With mixer groups the options act in the mixer and would count twice here. Otherwise a
    // relative volume of 0.5 and an SFX option of 0.8 give 0.4.
    if (!mixerHoldsVolume()) {
        if (soundType == SoundType::SFX) maxVolume *= Options::GetSFXVolume();
        if (soundType == SoundType::Music) maxVolume *= Options::GetMusicVolume();
        if (soundType == SoundType::Speech) maxVolume *= Options::GetSpeechVolume();
        if (soundType == SoundType::Other) maxVolume *= otherVolume;
    }
    SetFinalVolume();
}

// Multiplies maxVolume in place, so it may only follow a fresh calculation; a second call would
// lower it again. A musicDucking of 0.6 leaves 40% of the volume.
void Sound::SetFinalVolume() {
    const Dialog* dialog = KickStarter::dialog();
    const SpeechManager& speech = KickStarter::speechManager();
    if (!dialog || !dialog->AudioIsPlaying()) return;
    if (soundType == SoundType::Music) maxVolume *= 1 - speech.musicDucking;
    if (soundType == SoundType::SFX) maxVolume *= 1 - speech.sfxDucking;
}

/// The audio source may already be playing.
void Sound::BeginVolume() {
    SetMaxVolume();
    SnapSmoothVolume();
    // Not audioSource(), which would switch playsOnCreation off on its first call.
    auto* own = get<Engine::AudioSource>();
    if (own && !IsFading()) own->volume = smoothVolume;
}

void Sound::SetVolume(float volume) {
    if (mixerHoldsVolume()) volume = 1;
    maxVolume = relativeVolume * volume;
    // Kept for the next SetMaxVolume, which uses it for the type Other; the other types go back to
    // the options there.
    otherVolume = volume;
    SetFinalVolume();
}

void Sound::ChangeRelativeVolume(float newRelativeVolume, float changeTime) {
    originalRelativeVolume = relativeVolume;
    targetRelativeVolume = newRelativeVolume;
    // A time of 0 also cancels a change that is still running; EndVolumeChange uses this to jump
    // to the target.
    relativeChangeTime = originalRelativeChangeTime = std::max(changeTime, 0.0f);
    if (changeTime > 0) return;
    relativeVolume = newRelativeVolume;
    SetMaxVolume();
}

void Sound::SetSmoothVolume(float seconds) {
    if (std::abs(smoothVolume - maxVolume) < 1e-6f) return;
    // At speed 20 a frame of 0.02 seconds covers 0.4 of the remaining distance, and one of 0.05 or
    // more reaches the target. While paused, the physics step is the share itself.
    const float way = gameIsPaused ? Engine::Time::physicsStep : seconds * smoothUpdateSpeed;
    smoothVolume = smoothUpdateSpeed > 0 ? Engine::lerp(smoothVolume, maxVolume, Engine::clamp01(way)) : maxVolume;
}

// ---- Frame updates

void Sound::_Update() {
    if (gameIsPaused && !playWhilePaused) return;
    const float seconds = gameIsPaused ? Engine::Time::unscaledDelta() : Engine::Time::delta();
    if (relativeChangeTime > 0) UpdateRelativeVolume(seconds);
    // Noted before UpdateFade, which may stop the sound: the last line must not set the full
    // volume in the frame in which a fade-out ends.
    const bool fades = IsFading() && audioSource() && source->isPlaying();
    if (fades) UpdateFade(seconds);
    SetSmoothVolume(seconds);
    if (!fades && audioSource()) source->volume = smoothVolume;
}

void Sound::UpdateRelativeVolume(float seconds) {
    relativeChangeTime = std::max(relativeChangeTime - seconds, 0.0f);
    // Goes by the time left: in a 2-second change from 1 to 0.5, with 0.5 seconds left, the share
    // is 0.25 and the volume 0.625.
    relativeVolume =
        Engine::lerp(targetRelativeVolume, originalRelativeVolume, relativeChangeTime / originalRelativeChangeTime);
    SetMaxVolume();
}

void Sound::UpdateFade(float seconds) {
    // A fade scales the full volume, without smoothing on top.
    SnapSmoothVolume();
    fadeTime -= seconds;
    if (fadeTime <= 0 && fadeType == FadeType::fadeOut) return Stop();
    fadeTime = std::max(fadeTime, 0.0f);
    source->volume = smoothVolume * FadeLevel();
}

float Sound::FadeLevel() const {
    if (!IsFading()) return 1;
    // With 0.5 seconds left of 2, a fade-out lets 0.25 through and a fade-in 0.75.
    const float left = originalFadeTime > 0 ? fadeTime / originalFadeTime : 0;
    return IsFadingOut() ? left : 1 - left;
}

// ---- Scene changes

void Sound::onEnabled() {
    Registered::onEnabled();
    hear(EventManager::OnInitialiseScene, &Sound::OnInitialiseScene);
    hear(EventManager::OnChangeVolume, &Sound::OnChangeVolume);
    hear(EventManager::OnEnterGameState, &Sound::OnEnterGameState);
    gameIsPaused = KickStarter::stateHandler().IsPaused();
    BeginVolume();
}

void Sound::OnChangeVolume(SoundType type, float /*volume*/) {
    if (type != soundType) return;
    if (!audioSource())
        return VekDebug::LogWarning("Sound object " + object().name() + " has no AudioSource component.", this);
    source->ignoresPause = playWhilePaused;
    if (source->playsOnCreation && source->clip)  // only if a game has set it again
        FadeIn(0.5f, source->loops);
    else
        SetMaxVolume();
    SnapSmoothVolume();
}

bool Sound::IsOfPlayer() const {
    return object().getAbove<Player>();
}

void Sound::OnInitialiseScene() {
    if (isLeaving) return;
    if (surviveSceneChange) {
        if (object().parent()) object().setParent(nullptr);
        Engine::Scenes::keep(object());
    }
    if (audioSource()) {
        source->playsOnCreation = false;
        source->ignoresPause = playWhilePaused;
    }
    BeginVolume();  // in the first scene, options are loaded after the sounds
    // wasHere is false only the first time, so a sound counts as new just in the scene it came
    // with.
    RemoveCopies(!std::exchange(wasHere, true));
}

/// Removes sounds with the same constant ID. If one has survived the scene change, it stays instead of this one.
void Sound::RemoveCopies(bool isNew) {
    const ConstantID* id = get<ConstantID>();
    SceneChanger& changer = KickStarter::sceneChanger();
    if (!id || !id->constantID || IsOfPlayer()) return;
    for (Sound* other : KickStarter::stateHandler().sounds) {
        const ConstantID* others = other->get<ConstantID>();
        if (other == this || other->isLeaving || !others || others->constantID != id->constantID ||
            other->IsOfPlayer())
            continue;
        // The result doesn't depend on who hears the event first: a new sound finds wasHere set on
        // the survivor and leaves, while a survivor isn't new and removes the other.
        const bool isSurvivor = isNew && other->wasHere && other->surviveSceneChange;
        Sound* leaves = isSurvivor ? this : other;
        leaves->isLeaving = true;
        changer.ScheduleForDeletion(&leaves->object());
        if (isSurvivor || other->IsPlaying()) return;
    }
}

void Sound::TryDestroy() {
    if (!surviveSceneChange || IsPlaying() || IsOfPlayer() || object().getBelow<Player>(true)) return;
    VekDebug::Log("Deleting Sound object '" + object().name() + "' as it is not currently playing any sound.",
                  this);
    Engine::destroyNow(&object());
}

// ---- Saving

SoundData& Sound::GetSaveData(SoundData& soundData) {
    soundData.isPlaying = IsPlaying();
    if (audioSource()) {
        soundData.isLooping = source->loops;
        soundData.samplePoint = source->position();
        if (source->clip) soundData.clipID = AssetLoader::GetAssetInstanceID(source->clip);
    }
    soundData.relativeVolume = relativeVolume;
    soundData.maxVolume = maxVolume;
    soundData.smoothVolume = smoothVolume;
    soundData.fadeTime = fadeTime;
    soundData.originalFadeTime = originalFadeTime;
    soundData.fadeType = int(fadeType);
    soundData.otherVolume = otherVolume;
    soundData.targetRelativeVolume = targetRelativeVolume;
    soundData.originalRelativeVolume = originalRelativeVolume;
    soundData.relativeChangeTime = relativeChangeTime;
    soundData.originalRelativeChangeTime = originalRelativeChangeTime;
    return soundData;
}

void Sound::LoadData(const SoundData& soundData) {
    // This comes first, because both calls set fadeTime to 0 and Play also sets the volumes; the
    // stored values below would be lost.
    if (soundData.isPlaying)
        PlayAtPoint(soundData.isLooping, soundData.samplePoint);
    else
        Stop();
    relativeVolume = soundData.relativeVolume;
    fadeTime = soundData.fadeTime;
    originalFadeTime = soundData.originalFadeTime;
    fadeType = soundData.fadeType == int(FadeType::fadeOut) ? FadeType::fadeOut : FadeType::fadeIn;
    otherVolume = soundData.otherVolume;
    targetRelativeVolume = soundData.targetRelativeVolume;
    originalRelativeVolume = soundData.originalRelativeVolume;
    relativeChangeTime = soundData.relativeChangeTime;
    originalRelativeChangeTime = soundData.originalRelativeChangeTime;
    SetMaxVolume();  // not the stored one, because the player may have changed the options since
    // The stored volume may be louder than the options now allow.
    smoothVolume = std::min(soundData.smoothVolume, maxVolume);
    if (audioSource()) source->volume = smoothVolume * FadeLevel();
}

}
