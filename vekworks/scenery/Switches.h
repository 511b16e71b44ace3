#pragma once
#include "engine/scene/Component.h"

// Components that let action lists turn something on and off with the messages "TurnOn" and "TurnOff".
namespace Engine {
class Light;
class ParticleSystem;
}

namespace Vek {

class LightSwitch : public Engine::Component {
public:
    COMPONENT(LightSwitch)

    FIELD(bool, enableOnStart);

    void Switch(bool turnOn);
    void TurnOn() { Switch(true); }
    void TurnOff() { Switch(false); }
    void onCreated() override { Switch(enableOnStart); }
};

class ParticleSwitch : public Engine::Component {
public:
    COMPONENT(ParticleSwitch)

    FIELD(bool, enableOnStart);

    void Switch(bool turnOn);
    void TurnOn() { Switch(true); }
    void TurnOff() { Switch(false); }
    void Pause();
    void Interact();  // emits the maximum number of particles at once
    void onCreated() override { Switch(enableOnStart); }

private:
    Engine::ParticleSystem* Particles();
};

}
