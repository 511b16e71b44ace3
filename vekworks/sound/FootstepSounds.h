#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class AudioClip;
}

namespace Vek {

/// A character's footstep sounds. Each time its animation calls PlaySound, a different one is played.
class FootstepSounds : public Engine::Component {
public:
    COMPONENT(FootstepSounds)

    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, footstepSounds);
    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, runSounds);  // if empty, the walking sounds are used

    void PlaySound();

private:
    Engine::Ref<Engine::AudioClip> last;
};

}
