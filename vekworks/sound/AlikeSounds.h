#pragma once
#include <vector>

#include "engine/core/Field.h"
#include "engine/sound/AudioClip.h"

namespace Vek {

/// Clips that stand for one another, so that none of them is heard twice in a row, whichever is asked for.
struct AlikeSounds {
    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, clips);
    Engine::Ref<Engine::AudioClip> last;

    /// What is heard in place of this clip: itself, unless it was the last one of its kind.
    static Engine::AudioClip* InPlaceOf(Engine::AudioClip* clip);
};

}
