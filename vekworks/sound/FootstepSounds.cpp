#include "vekworks/sound/FootstepSounds.h"

#include "engine/core/Random.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"

namespace Vek {

void FootstepSounds::PlaySound() {
    Char* character = object().getAbove<Char>();
    const bool isRunning = character && character->isRunning && !runSounds.empty();
    const auto& sounds = isRunning ? runSounds : footstepSounds;
    auto* source = get<Engine::AudioSource>();
    if (sounds.empty() || !source) return;
    last = Engine::Random::other(last, int(sounds.size()));
    Engine::AudioClip* clip = sounds[last];
    if (!clip) return;
    source->playOnce(clip);
    EventManager::Call_OnPlayFootstepSound(character, this, !isRunning, source, clip);
}

}
