#pragma once
#include <vector>

#include "engine/core/Field.h"
#include "engine/sound/AudioClip.h"

namespace Vek {

/// Similar clips that can replace each other, so that the same one isn't played twice in a row.
struct AlikeSounds {
    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, clips);
    Engine::Ref<Engine::AudioClip> last;

    /// Returns the clip to play instead of this one. It is the same clip, unless that was also the last one played.
    static Engine::AudioClip* InPlaceOf(Engine::AudioClip* clip);
};

}
