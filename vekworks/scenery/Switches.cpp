/*
 * Turns a light or a particle system on the same object on or off, starting with the state in
 * enableOnStart; without such a part nothing happens, except that the particle switch logs a
 * warning.
 */
#include "vekworks/scenery/Switches.h"

#include "engine/picture/Light.h"
#include "engine/picture/ParticleSystem.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

void LightSwitch::Switch(bool turnOn) {
    if (auto* light = get<Engine::Light>()) light->isOn = turnOn;
}

Engine::ParticleSystem* ParticleSwitch::Particles() {
    // Looked up on each call, so the warning is repeated with each message while there is none.
    auto* particles = get<Engine::ParticleSystem>();
    if (!particles) VekDebug::LogWarning("No Particle System attached to Particle Switch!", this);
    return particles;
}

void ParticleSwitch::Switch(bool turnOn) {
    auto* particles = Particles();
    if (!particles) return;
    if (turnOn)
        particles->play();
    else
        particles->stop();
}

void ParticleSwitch::Pause() {
    if (auto* particles = Particles()) particles->pause();
}

void ParticleSwitch::Interact() {
    if (auto* particles = Particles()) particles->emit(particles->maximum);
}

}
