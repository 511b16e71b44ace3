/*
 * Restores sounds and footstep clips, whose audio assets may have to be found first. Clips are
 * saved as asset IDs, and the findAsset callbacks look up the component again before they touch
 * it, as it may have gone in the meantime. A sound gets its clip before the rest of its data,
 * while footstep lists are filled in as their clips arrive.
 */
#include "vekworks/save/remember/RememberSounds.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/remember/FindAsset.h"
#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Soundtrack.h"

namespace Vek {

// ---- Sounds

void RememberSound::Save(SoundData& data) {
    if (auto* sound = get<Sound>()) sound->GetSaveData(data);
}

void RememberSound::Load(const SoundData& data) {
    auto* sound = get<Sound>();
    const bool playsOn = sound && sound->surviveSceneChange && !KickStarter::saveSystem().isLoadingSave;
    // Music is left alone here, whether a game is being loaded or not.
    if (!sound || playsOn || dynamic_cast<Music*>(sound)) return;
    // The clip only matters for a sound that was playing. In other cases the data is applied at
    // once, without looking for an asset.
    if (!data.isPlaying || data.clipID.empty()) return sound->LoadData(data);
    findAsset<Engine::AudioClip>(*this, data.clipID, [this, data](Engine::AudioClip* clip) {
        auto* own = get<Sound>();
        if (!own) return;
        if (clip && own->audioSource()) own->audioSource()->clip = clip;
        own->LoadData(data);
    });
}

// ---- Footsteps

namespace {

using Clips = std::vector<Engine::Ref<Engine::AudioClip>>;

std::string textOf(const Clips& clips) {
    std::string text;
    // Empty slots are dropped together with their separator, so clips a, none and b give the IDs
    // of a and b with one "|" between them.
    for (size_t i = 0; i < clips.size(); ++i)
        if (clips[i]) text += AssetLoader::GetAssetInstanceID(clips[i]) + (i + 1 < clips.size() ? "|" : "");
    return text;
}

}

void RememberFootstepSounds::Save(FootstepSoundData& data) {
    const auto* steps = get<FootstepSounds>();
    if (!steps) return;
    data.walkSounds = textOf(steps->footstepSounds);
    data.runSounds = textOf(steps->runSounds);
}

/// Unknown ones are left out. If there are no others, the present ones stay.
void RememberFootstepSounds::Load(const FootstepSoundData& data) {
    const auto load = [this](const std::string& text, Clips FootstepSounds::*clips) {
        const auto names = Engine::split(text, '|');
        // The callbacks share this list, which keeps it alive until the last one is done. Each has
        // a fixed slot, so the saved order holds however the clips arrive.
        const auto found = std::make_shared<Clips>(names.size());
        for (size_t i = 0; i < names.size(); ++i)
            findAsset<Engine::AudioClip>(*this, std::string(names[i]), [=, this](Engine::AudioClip* clip) {
                auto* steps = get<FootstepSounds>();
                if (!clip || !steps) return;
                (*found)[i] = clip;
                // Gaps are removed from the copy, never from the shared list, whose indices must
                // stay valid. If the third of three clips comes first, the component has one clip;
                // once the first arrives, it has both in the right order.
                steps->*clips = *found;
                std::erase(steps->*clips, nullptr);
            });
    };
    load(data.walkSounds, &FootstepSounds::footstepSounds);
    load(data.runSounds, &FootstepSounds::runSounds);
}

}
