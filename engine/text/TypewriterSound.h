#pragma once
#include "engine/sound/AudioSource.h"

namespace Engine {

/// Plays a sound for letters of a typewriter, on its own object or the nearest parent. On one label of a pair it is
/// heard only while that label is switched on. It uses its object's audio source.
class TypewriterSound : public Component {
public:
    COMPONENT(TypewriterSound)
    FIELD(std::vector<Ref<AudioClip>>, clips);  // chosen by the letter, but never the same twice in a row
    FIELD(bool, silent, false);
    FIELD(float, leastPause, 0.06f);  // seconds between two sounds, in real time

    void onEnabled() override;

private:
    void sound(char16_t character);

    size_t present = size_t(-1);
    double last = -1;
};

}
