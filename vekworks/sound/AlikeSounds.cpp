/*
 * Swaps a clip for a random similar one if its group played it last; other clips stay as they are.
 */
#include "vekworks/sound/AlikeSounds.h"

#include "engine/core/Random.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

Engine::AudioClip* AlikeSounds::InPlaceOf(Engine::AudioClip* clip) {
    for (AlikeSounds& kind : KickStarter::settingsManager().alikeSounds) {
        std::vector<Engine::AudioClip*> others(kind.clips.begin(), kind.clips.end());
        // Erasing the clip also tells whether this kind has it; the first kind that does decides.
        if (!clip || !std::erase(others, clip)) continue;
        std::erase(others, nullptr);
        const bool isRepeated = kind.last == clip && !others.empty();
        return kind.last = isRepeated ? others[size_t(Engine::Random::range(0, int(others.size())))] : clip;
    }
    return clip;
}

}
