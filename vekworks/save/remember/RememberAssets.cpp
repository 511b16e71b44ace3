/*
 * Saves footstep sounds, a material, a sound, a timeline and a video by writing asset IDs and
 * playback values into records. On loading, the IDs go to findAssets, whose callback puts the
 * found assets into the component. Sounds, timelines and videos then get their remaining data,
 * which has to wait because it applies to the new asset; if no asset is wanted or named, it is
 * applied at once. Callbacks fetch their component again and hold copies of what they need, as
 * they may run after Load has returned.
 */
#include "vekworks/save/remember/RememberAssets.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/picture/Material.h"
#include "engine/sound/AudioClip.h"
#include "engine/video/VideoPlayer.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/remember/FindAssets.h"
#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Soundtrack.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

// ---- Footsteps and materials

namespace {

// Empty slots are left out, so the clips a, null, b become "a|b".
std::string textOf(const std::vector<Engine::Ref<Engine::AudioClip>>& clips) {
    std::string text;
    for (size_t i = 0; i < clips.size(); ++i)
        if (clips[i]) text += AssetLoader::GetAssetInstanceID(clips[i]) + (i + 1 < clips.size() ? "|" : "");
    return text;
}

// Copies the pieces into strings of their own, so that the names don't depend on the text they
// were split from.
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
    // Walking and running sounds are looked up together in one list, and this count tells them
    // apart again. With two walking and three running names, indices 0 and 1 are for walking and 2
    // to 4 for running.
    const size_t walking = names.size();
    for (const std::string& name : namesIn(data.runSounds)) names.push_back(name);
    findAssets<Engine::AudioClip>(*this, names, [this, walking](const FoundAssets& found) {
        auto* steps = get<FootstepSounds>();
        if (!steps) return;
        std::vector<Engine::Ref<Engine::AudioClip>> walk, run;
        for (size_t i = 0; i < found.size(); ++i)
            if (auto* clip = dynamic_cast<Engine::AudioClip*>(found[i].get()))
                (i < walking ? walk : run).emplace_back(clip);
        // If no clip was found for a list, the component keeps the sounds it has.
        if (!walk.empty()) steps->footstepSounds = walk;
        if (!run.empty()) steps->runSounds = run;
    });
}

void RememberMaterial::Save(MaterialData& data) {
    const auto* shown = get<Engine::UsesMaterial>();
    if (!shown) return;
    // Saved as a list with a single entry, which is an empty string if there is no material.
    data._materialIDs = ConstantID::ArrayToString(
        std::vector<std::string>{shown->material ? AssetLoader::GetAssetInstanceID(shown->material) : ""});
}

void RememberMaterial::Load(const MaterialData& data) {
    const auto names = ConstantID::StringToStringArray(data._materialIDs);
    if (!names) return;
    findAssets<Engine::Material>(*this, {names->front()}, [this](const FoundAssets& found) {
        auto* shown = get<Engine::UsesMaterial>();
        // An asset that is missing or of another type gives null here, and the object keeps its
        // present material.
        if (auto* material = dynamic_cast<Engine::Material*>(found[0].get()); material && shown)
            shown->material = material;
    });
}

// ---- Sounds

void RememberSound::Save(SoundData& data) {
    if (auto* sound = get<Sound>()) sound->GetSaveData(data);
}

void RememberSound::Load(const SoundData& data) {
    auto* sound = get<Sound>();
    // Such a sound is left alone when only the scene changes, since restoring it would disturb
    // what is being heard. While a save is being loaded, it is restored like the others.
    const bool playsOn = sound && sound->surviveSceneChange && !KickStarter::saveSystem().isLoadingSave;
    // Music is never restored here, whatever its settings.
    if (!sound || playsOn || dynamic_cast<Music*>(sound)) return;
    // A sound that wasn't playing, or has no saved clip, needs no lookup and gets its data at
    // once.
    if (!data.isPlaying || data.clipID.empty()) return sound->LoadData(data);
    findAssets<Engine::AudioClip>(*this, {data.clipID}, [this, data](const FoundAssets& found) {
        auto* own = get<Sound>();
        if (!own) return;
        // The clip is set before LoadData, so that playback resumes with the saved clip.
        if (auto* clip = dynamic_cast<Engine::AudioClip*>(found[0].get()); clip && own->audioSource())
            own->audioSource()->clip = clip;
        own->LoadData(data);
    });
}

// ---- Timelines

void RememberTimeline::Save(TimelineData& data) {
    // Cleared first, so that the early returns below leave no bindings or asset from an earlier
    // save in the record.
    data.trackObjectData = data.timelineAssetID = "";
    const auto* player = get<Engine::TimelinePlayer>();
    if (!player) return;
    data.isPlaying = player->isPlaying();
    data.currentTime = player->time();
    const Engine::Timeline* timeline = player->timeline();
    if (!timeline) return;
    if (saveTimelineAsset) data.timelineAssetID = AssetLoader::GetAssetInstanceID(timeline);
    if (!saveBindings) return;
    data.trackObjectData = Engine::joined(timeline->tracks, ",", [&](const auto& track) {
        // A track bound to something other than a scene object gives null here, but still takes
        // its place in the list. With objects 12 and 7 on the first and third of three tracks, the
        // text is "12,0,7".
        const auto* bound = dynamic_cast<Engine::SceneObject*>(player->boundTo(*track));
        return textOfNumber(Serializer::GetConstantID(bound, false));
    });
}

void RememberTimeline::Load(const TimelineData& data) {
    if (!saveTimelineAsset || data.timelineAssetID.empty()) return LoadRemainingData(data);
    findAssets<Engine::Timeline>(*this, {data.timelineAssetID}, [this, data](const FoundAssets& found) {
        auto* player = get<Engine::TimelinePlayer>();
        if (auto* timeline = dynamic_cast<Engine::Timeline*>(found[0].get()); timeline && player)
            player->setTimeline(timeline);
        LoadRemainingData(data);
    });
}

// Runs once the right timeline is set, because the saved IDs are matched to its tracks by index.
void RememberTimeline::LoadRemainingData(const TimelineData& data) {
    auto* player = get<Engine::TimelinePlayer>();
    if (!player) return;
    if (const Engine::Timeline* timeline = player->timeline(); timeline && saveBindings) {
        const auto ids = Engine::split(data.trackObjectData.text(), ',');
        // IDs that can't be read count as 0. Where no object is found for an ID, the track keeps
        // its present binding.
        for (size_t i = 0; i < std::min(ids.size(), timeline->tracks.size()); ++i)
            if (const ConstantID* one =
                    ConstantID::GetComponent(numberOfText<int>(ids[i]).value_or(0), object().scene(), true))
                player->bind(*timeline->tracks[i], &one->object());
    }
    player->stop();
    // The time is set after stopping and before playing or evaluating, so that either of these
    // uses the saved time.
    player->setTime(data.currentTime);
    if (data.isPlaying)
        player->play();
    else if (evaluateWhenStopped)
        player->evaluate();
}

// ---- Videos

void RememberVideoPlayer::Save(VideoPlayerData& data) {
    const auto* player = get<Engine::VideoPlayer>();
    if (!player) return;
    data.isPlaying = player->isPlaying();
    data.currentFrame = player->frame();
    data.currentTime = player->time();
    // Left empty if there is no clip or it isn't to be saved; Load then keeps the player's own
    // clip.
    if (saveClipAsset && player->clip) data.clipAssetID = AssetLoader::GetAssetInstanceID(player->clip);
}

void RememberVideoPlayer::Load(const VideoPlayerData& data) {
    if (!saveClipAsset || data.clipAssetID.empty()) return LoadRemainingData(data);
    findAssets<Engine::VideoClip>(*this, {data.clipAssetID}, [this, data](const FoundAssets& found) {
        auto* player = get<Engine::VideoPlayer>();
        if (auto* clip = dynamic_cast<Engine::VideoClip*>(found[0].get()); clip && player) player->clip = clip;
        LoadRemainingData(data);
    });
}

/// The player remembers the time and whether to play until the video is ready.
void RememberVideoPlayer::LoadRemainingData(const VideoPlayerData& data) {
    auto* player = get<Engine::VideoPlayer>();
    if (!player) return;
    // A video that was stopped at its beginning needs no preparing. One that was paused at 12.5
    // seconds goes on to the lines below.
    if (!data.isPlaying && data.currentTime <= 0) return player->stop();
    player->setTime(data.currentTime);
    if (data.isPlaying) return player->play();
    // Paused before it is prepared, so that it waits at the saved time and doesn't start playing.
    player->pause();
    player->prepare();
}

}
