#pragma once
#include "engine/sound/AudioSource.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Vek {

class SoundData;

/// Something in a scene that can be heard, as loud as the player's options and its own volume say. Without an
/// AudioSource beside it, it stays silent.
class Sound : public Registered<Sound> {
public:
    COMPONENT(Sound)

    FIELD(SoundType, soundType, SoundType::SFX);
    FIELD(bool, playWhilePaused);
    FIELD(float, relativeVolume, 1);
    FIELD(bool, surviveSceneChange);  // in place of the copy of itself that the next scene may bring

    float maxVolume = 1;           // what the options and its own volume make together, less while a voice is heard
    float smoothVolume = 1;        // what is on its way there
    float smoothUpdateSpeed = 20;  // 0 for at once
    float fadeTime = 0, originalFadeTime = 0;  // what is left of a fade, and its whole
    FadeType fadeType = FadeType::fadeIn;
    float otherVolume = 1;  // of the type Other

    Engine::AudioSource* audioSource();

    // ---- Playing

    void Play();
    void Play(bool loop);
    void Play(Engine::AudioClip* clip, bool loop, int timeSamples = 0);
    void PlayAtPoint(bool loop, int samplePoint);
    void Interact();
    void TurnOn();
    void TurnOff();
    void Stop();
    void Kill() { Stop(); }
    void FadeIn(float time, bool loop, int timeSamples = 0);
    void FadeOut(float time);
    /// Fades out at once if it plays, is of this type and is not the other one.
    void EndOld(SoundType type, const Sound* ignoreSound);

    bool IsFading() const { return fadeTime > 0; }
    void EndFade();
    bool IsFadingOut() const { return IsFading() && fadeType == FadeType::fadeOut; }
    bool IsPlaying();
    bool IsPlaying(const Engine::AudioClip* clip);

    // ---- Volume

    void SetMaxVolume();
    void SetVolume(float volume);
    void ChangeRelativeVolume(float newRelativeVolume, float changeTime = 0);
    bool IsChangingVolume() const { return relativeChangeTime > 0; }
    void EndVolumeChange() { ChangeRelativeVolume(targetRelativeVolume); }
    void SnapSmoothVolume() { smoothVolume = maxVolume; }

    // ---- Others

    virtual void _Update();
    /// Goes if it has outlived its scene and is silent.
    virtual void TryDestroy();
    SoundData& GetSaveData(SoundData& soundData);
    void LoadData(const SoundData& soundData);

    void onEnabled() override;
    void onPaused(bool paused) override { applicationIsPaused = paused; }

protected:
    void OnInitialiseScene();
    bool gameIsPaused = false;

private:
    void OnChangeVolume(SoundType type, float volume);
    void OnEnterGameState(GameState gameState) { gameIsPaused = gameState == GameState::Paused; }
    void SetFinalVolume();
    void BeginVolume();
    void SetSmoothVolume(float seconds);
    void UpdateRelativeVolume(float seconds);
    void UpdateFade(float seconds);
    bool IsOfPlayer() const;

    Engine::Ref<Engine::AudioSource> source;
    float originalRelativeVolume = 0, targetRelativeVolume = 0;
    float relativeChangeTime = 0, originalRelativeChangeTime = 0;
    bool applicationIsPaused = false;
    bool wasHere = false;    // when the present scene was opened
    bool isLeaving = false;  // to be deleted, so it deletes no other
};

}
