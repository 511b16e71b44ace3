/*
 * Plays a random footstep on the object's AudioSource, avoiding the clip played last, and then
 * tells the listeners. The running sounds are chosen if a Char above it is running and their list
 * isn't empty.
 */
#include "vekworks/sound/FootstepSounds.h"

#include <algorithm>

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
    std::vector<Engine::AudioClip*> clips(sounds.begin(), sounds.end());
    std::erase(clips, nullptr);
    if (clips.empty()) return;
    // False if the clips left are all the last one; erasing it then would leave nothing to choose
    // from.
    const bool hasOthers = std::ranges::count(clips, last.get()) < std::ssize(clips);
    if (hasOthers) std::erase(clips, last);
    Engine::AudioClip* clip = last = clips[size_t(Engine::Random::range(0, int(clips.size())))];
    source->playOnce(clip);
    EventManager::Call_OnPlayFootstepSound(character, this, !isRunning, source, clip);
}

}
