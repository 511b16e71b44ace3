/*
 * Puts the playback state of a timeline or video player into a record and applies it again later.
 * With a saved asset ID, Load goes through findAsset, whose callback puts the asset on the player
 * before it calls LoadRemainingData; otherwise that method runs at once. The asset has to come
 * first because track bindings and the time refer to the timeline or clip that the player has by
 * then.
 */
#include "vekworks/save/remember/RememberPlayback.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/video/VideoPlayer.h"
#include "vekworks/save/remember/FindAsset.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

// ---- Timelines

void RememberTimeline::Save(TimelineData& data) {
    data.trackObjectData = data.timelineAssetID = "";
    const auto* player = get<Engine::TimelinePlayer>();
    if (!player) return;
    data.isPlaying = player->isPlaying();
    data.currentTime = player->time();
    const Engine::Timeline* timeline = player->timeline();
    if (!timeline) return;
    if (saveTimelineAsset) data.timelineAssetID = AssetLoader::GetAssetInstanceID(timeline);
    if (!saveBindings) return;
    // A track without a bound scene object still gets an entry, since loading matches entries to
    // tracks by position. Three tracks with the middle one unbound give a text such as "12,0,40".
    data.trackObjectData = Engine::joined(timeline->tracks, ",", [&](const auto& track) {
        const auto* bound = dynamic_cast<Engine::SceneObject*>(player->boundTo(*track));
        return textOfNumber(Serializer::GetConstantID(bound, false));
    });
}

void RememberTimeline::Load(const TimelineData& data) {
    if (!saveTimelineAsset || data.timelineAssetID.empty()) return LoadRemainingData(data);
    // The record is captured by value because LoadData's own copy is gone once it returns, and the
    // callback may run after that. A null timeline leaves the present one in place, and the rest
    // is still applied.
    findAsset<Engine::Timeline>(*this, data.timelineAssetID, [this, data](Engine::Timeline* timeline) {
        auto* player = get<Engine::TimelinePlayer>();
        if (timeline && player) player->setTimeline(timeline);
        LoadRemainingData(data);
    });
}

void RememberTimeline::LoadRemainingData(const TimelineData& data) {
    auto* player = get<Engine::TimelinePlayer>();
    if (!player) return;
    if (const Engine::Timeline* timeline = player->timeline(); timeline && saveBindings) {
        const auto ids = Engine::split(data.trackObjectData.text(), ',');
        // Stops at the shorter list, in case the timeline has gained or lost tracks since saving.
        // An entry that isn't a number counts as 0, and a track whose object isn't found keeps its
        // present binding.
        for (size_t i = 0; i < std::min(ids.size(), timeline->tracks.size()); ++i)
            if (const ConstantID* one =
                    ConstantID::GetComponent(numberOfText<int>(ids[i]).value_or(0), object().scene(), true))
                player->bind(*timeline->tracks[i], &one->object());
    }
    player->stop();
    player->restore(data.currentTime, data.isPlaying);
    if (!data.isPlaying && evaluateWhenStopped) player->evaluate();
}

// ---- Videos

void RememberVideoPlayer::Save(VideoPlayerData& data) {
    const auto* player = get<Engine::VideoPlayer>();
    if (!player) return;
    data.isPlaying = player->isPlaying();
    data.currentFrame = player->frame();
    data.currentTime = player->time();
    if (saveClipAsset && player->clip) data.clipAssetID = AssetLoader::GetAssetInstanceID(player->clip);
}

void RememberVideoPlayer::Load(const VideoPlayerData& data) {
    if (!saveClipAsset || data.clipAssetID.empty()) return LoadRemainingData(data);
    findAsset<Engine::VideoClip>(*this, data.clipAssetID, [this, data](Engine::VideoClip* clip) {
        auto* player = get<Engine::VideoPlayer>();
        if (clip && player) player->clip = clip;
        LoadRemainingData(data);
    });
}

/// The player remembers the time and whether to play until the video is ready.
void RememberVideoPlayer::LoadRemainingData(const VideoPlayerData& data) {
    auto* player = get<Engine::VideoPlayer>();
    if (!player) return;
    // An idle video at the very start is stopped and needs no preparation. One that was paused at
    // 3.5 instead gets its time set, then is paused and prepared.
    if (!data.isPlaying && data.currentTime <= 0) return player->stop();
    player->setTime(data.currentTime);
    if (data.isPlaying) return player->play();
    player->pause();
    player->prepare();
}

}
