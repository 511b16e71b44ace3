#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class AudioClip;
}

namespace Vek {

/// The sounds of a figure's steps, one of which is heard whenever its animation calls PlaySound, and then another.
class FootstepSounds : public Engine::Component {
public:
    COMPONENT(FootstepSounds)

    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, footstepSounds);
    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, runSounds);  // none for the same as walking

    void PlaySound();

private:
    Engine::Ref<Engine::AudioClip> last;
};

}
