#pragma once
#include "engine/core/Field.h"

namespace Engine {
class AudioClip;
class MixerGroup;
}

namespace Vek {

/// One track of the music or the ambience. Without a clip it can't be played.
struct MusicStorage {
    FIELD(int, ID);
    FIELD(Engine::Ref<Engine::AudioClip>, audioClip);
    FIELD(float, relativeVolume, 1);
    FIELD(Engine::Ref<Engine::MixerGroup>, overrideMixerGroup);  // none for that of all music or ambience
};

}
