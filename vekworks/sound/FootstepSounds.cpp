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
    std::vector<Engine::AudioClip*> others(sounds.begin(), sounds.end());
    if (others.size() > 1) std::erase(others, last);
    if (others.empty()) return;
    Engine::AudioClip* clip = last = others[size_t(Engine::Random::range(0, int(others.size())))];
    if (!clip) return;
    source->playOnce(clip);
    EventManager::Call_OnPlayFootstepSound(character, this, !isRunning, source, clip);
}

}
