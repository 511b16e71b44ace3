#pragma once
#include "engine/sound/AudioSource.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Vek {

class SoundData;

/// A sound in the scene. Its loudness depends on the player's options and its own volume. It needs an AudioSource
/// on the same object.
class Sound : public Registered<Sound> {
public:
    COMPONENT(Sound)

    FIELD(SoundType, soundType, SoundType::SFX);
    FIELD(bool, playWhilePaused);
    FIELD(float, relativeVolume, 1);
    FIELD(bool, surviveSceneChange);  // replaces a copy of the same object in the next scene

    float maxVolume = 1;                       // from the options and its own volume; lower during speech
    float smoothVolume = 1;                    // moves towards maxVolume
    float smoothUpdateSpeed = 20;              // 0 is instant
    float fadeTime = 0, originalFadeTime = 0;  // remaining and total time of a fade
    FadeType fadeType = FadeType::fadeIn;
    float otherVolume = 1;  // for the type Other

    Engine::AudioSource* audioSource();

    // ---- Playing

    /// Continues a paused sound. All others start it from the beginning or at the given sample.
    void Play();
    void Play(bool loop);
    void Play(Engine::AudioClip* clip, bool loop, int timeSamples = 0);
    void PlayAtPoint(bool loop, int samplePoint);
    void Interact();
    void TurnOn();
    void TurnOff();  // fades out quickly; Stop doesn't
    void Stop();
    void Kill() { Stop(); }
    void FadeIn(float time, bool loop, int timeSamples = 0);
    void FadeOut(float time);
    /// Fades out quickly if it is playing and has this type. Does nothing for `ignoreSound`.
    void EndOld(SoundType type, const Sound* ignoreSound);

    bool IsFading() const { return fadeTime > 0; }
    void EndFade();
    bool IsFadingOut() const { return IsFading() && fadeType == FadeType::fadeOut; }
    bool IsPlaying();
    bool IsPlaying(const Engine::AudioClip* clip);

    // ---- Volume

    void SetMaxVolume();           // after a change of the options or its own volume
    void SetVolume(float volume);  // in place of the options' volume; only lasts for the type Other
    void ChangeRelativeVolume(float newRelativeVolume, float changeTime = 0);  // its own volume, within that
    bool IsChangingVolume() const { return relativeChangeTime > 0; }
    void EndVolumeChange() { ChangeRelativeVolume(targetRelativeVolume); }
    void SnapSmoothVolume() { smoothVolume = maxVolume; }

    // ---- Updates and saving

    virtual void _Update();
    /// Destroys it if it comes from a previous scene and has stopped playing.
    virtual void TryDestroy();
    SoundData& GetSaveData(SoundData& soundData);
    void LoadData(const SoundData& soundData);

    void onEnabled() override;
    void onPaused(bool paused) override { applicationIsPaused = paused; }

protected:
    void OnInitialiseScene();
    void RemoveCopies(bool isNew);
    bool gameIsPaused = false;

private:
    void OnChangeVolume(SoundType type, float volume);
    void OnEnterGameState(GameState gameState) { gameIsPaused = gameState == GameState::Paused; }
    void SetFinalVolume();
    void BeginVolume();
    void SetSmoothVolume(float seconds);
    void UpdateRelativeVolume(float seconds);
    void UpdateFade(float seconds);
    float FadeLevel() const;  // the part of its volume that a fade lets through
    bool IsOfPlayer() const;

    Engine::Ref<Engine::AudioSource> source;
    float originalRelativeVolume = 0, targetRelativeVolume = 0;
    float relativeChangeTime = 0, originalRelativeChangeTime = 0;
    bool applicationIsPaused = false;
    bool wasHere = false;    // already existed when the current scene was opened
    bool isLeaving = false;  // about to be destroyed, so it must not destroy copies of itself
};

}
