#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class AudioSource;
}

namespace Vek {

class Char;

ENUMERATION(Coord, W, X, Y, Z)

/// Opens the jaw of its character as far as the voice is loud.
class AutoLipSync : public Engine::Component {
public:
    COMPONENT(AutoLipSync)
    FIELD(Engine::Ref<Engine::Transform>, jawBone);
    FIELD(Coord, coordinateToAffect, Coord::W);  // of its rotation, as a quaternion
    FIELD(float, rotationFactor, 10);            // how fast it follows; below 0 the other way
    FIELD(bool, isAdditive, true);               // beside what its animation does
    FIELD(float, bin, 0.04f);                    // smaller changes of the volume don't count
    FIELD(int, width, 64);                       // samples that the volume is taken from

    void onCreated() override;
    void onAfterFrame() override;

private:
    void Listen();

    Engine::Ref<Engine::AudioSource> audioSource;
    Engine::Ref<Char> character;
    Engine::Quaternion originalRotation{1, 0, 0, 0};
    std::vector<float> samples;
    float volume = 0, output = 0;
};

}
