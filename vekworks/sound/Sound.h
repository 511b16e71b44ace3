#pragma once
#include "engine/sound/AudioSource.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Vek {

/// Something in a scene that can be heard.
class Sound : public Registered<Sound> {
public:
    COMPONENT(Sound)

    FIELD(SoundType, soundType, SoundType::SFX);
    FIELD(bool, playWhilePaused);

    virtual void _Update() {}
    virtual void SetMaxVolume() {}
    /// Goes if it has outlived its scene and is silent.
    virtual void TryDestroy() {}

    Engine::AudioSource* audioSource() const { return get<Engine::AudioSource>(); }
    void Play(bool loop = false) {
        if (!audioSource()) return;
        audioSource()->loops = loop;
        audioSource()->play();
    }
    bool IsPlaying() const { return audioSource() && audioSource()->isPlaying(); }
};

}
