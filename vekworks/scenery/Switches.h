#pragma once
#include "engine/scene/Component.h"

// Let lists switch by a message, "TurnOn" or "TurnOff", what their object does.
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
    void Interact();  // as many particles at once as there may be
    void onCreated() override { Switch(enableOnStart); }

private:
    Engine::ParticleSystem* Particles();
};

}
