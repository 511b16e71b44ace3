#include "vekworks/save/remember/RememberSounds.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/remember/FindAssets.h"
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
    if (!sound || playsOn || dynamic_cast<Music*>(sound)) return;
    if (!data.isPlaying || data.clipID.empty()) return sound->LoadData(data);
    findAssets<Engine::AudioClip>(*this, {data.clipID}, [this, data](const FoundAssets& found) {
        auto* own = get<Sound>();
        if (!own) return;
        if (auto* clip = dynamic_cast<Engine::AudioClip*>(found[0].get()); clip && own->audioSource())
            own->audioSource()->clip = clip;
        own->LoadData(data);
    });
}

// ---- Footsteps

namespace {

std::string textOf(const std::vector<Engine::Ref<Engine::AudioClip>>& clips) {
    std::string text;
    for (size_t i = 0; i < clips.size(); ++i)
        if (clips[i]) text += AssetLoader::GetAssetInstanceID(clips[i]) + (i + 1 < clips.size() ? "|" : "");
    return text;
}

std::vector<std::string> namesIn(const std::string& text) {
    const auto parts = Engine::split(text, '|');
    return {parts.begin(), parts.end()};
}

}

void RememberFootstepSounds::Save(FootstepSoundData& data) {
    const auto* steps = get<FootstepSounds>();
    if (!steps) return;
    data.walkSounds = textOf(steps->footstepSounds);
    data.runSounds = textOf(steps->runSounds);
}

void RememberFootstepSounds::Load(const FootstepSoundData& data) {
    std::vector<std::string> names = namesIn(data.walkSounds);
    const size_t walking = names.size();
    for (const std::string& name : namesIn(data.runSounds)) names.push_back(name);
    findAssets<Engine::AudioClip>(*this, names, [this, walking](const FoundAssets& found) {
        auto* steps = get<FootstepSounds>();
        if (!steps) return;
        std::vector<Engine::Ref<Engine::AudioClip>> walk, run;
        for (size_t i = 0; i < found.size(); ++i)
            if (auto* clip = dynamic_cast<Engine::AudioClip*>(found[i].get()))
                (i < walking ? walk : run).emplace_back(clip);
        if (!walk.empty()) steps->footstepSounds = walk;
        if (!run.empty()) steps->runSounds = run;
    });
}

}
