#pragma once
#include "engine/sound/AudioSource.h"

namespace Engine {

/// Lets the letters be heard that a typewriter types, the one of its own object or the nearest above. Beside a
/// label of a pair it sounds only while that label is switched on. It plays through its object's audio source.
class TypewriterSound : public Component {
public:
    COMPONENT(TypewriterSound)
    FIELD(std::vector<Ref<AudioClip>>, clips);  // by the letter, and never the same twice in a row
    FIELD(bool, silent, false);
    FIELD(float, leastPause, 0.06f);  // seconds from one sound to the next, in real time

    void onEnabled() override;

private:
    void sound(char16_t character);

    size_t present = size_t(-1);
    double last = -1;
};

}
