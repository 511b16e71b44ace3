#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class AudioSource;
}

namespace Vek {

class Char;

ENUMERATION(Coord, W, X, Y, Z)

/// Opens a character's jaw according to the loudness of the speech.
class AutoLipSync : public Engine::Component {
public:
    COMPONENT(AutoLipSync)
    FIELD(Engine::Ref<Engine::Transform>, jawBone);
    FIELD(Coord, coordinateToAffect, Coord::W);  // component of the jaw's rotation quaternion
    FIELD(float, rotationFactor, 10);            // speed; negative to turn the other way
    FIELD(bool, isAdditive, true);               // added to the animation
    FIELD(float, bin, 0.04f);                    // ignores smaller changes in volume
    FIELD(int, width, 64);                       // number of samples used to measure the volume

    void onCreated() override;
    void onAfterFrame() override;

private:
    void Listen();

    Engine::Ref<Engine::AudioSource> audioSource;
    Engine::Ref<Char> character;
    Engine::Quaternion originalRotation{1, 0, 0, 0};
    std::vector<float> samples;
    float volume = 0, output = 0;
    bool isOpen = false;
};

}
