#pragma once
#include "engine/core/Field.h"

namespace Engine {
class AudioClip;
class MixerGroup;
}

namespace Vek {

/// A music or ambience track. It can't be played without a clip.
struct MusicStorage {
    FIELD(int, ID);
    FIELD(Engine::Ref<Engine::AudioClip>, audioClip);
    FIELD(float, relativeVolume, 1);
    FIELD(Engine::Ref<Engine::MixerGroup>, overrideMixerGroup);  // null for the default one
};

}
