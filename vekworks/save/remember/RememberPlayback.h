#pragma once
#include "vekworks/save/remember/RememberRecord.h"

namespace Vek {

class TimelineData : public RememberData {
public:
    FIELD(bool, isPlaying);
    FIELD(double, currentTime);
    FIELD(SavedText, trackObjectData);  // constant ID of each track's object, or 0
    FIELD(SavedText, timelineAssetID);
};

/// The object's timeline player.
class RememberTimeline : public RememberRecord<TimelineData> {
public:
    COMPONENT(RememberTimeline)
    FIELD(bool, saveBindings);
    FIELD(bool, saveTimelineAsset);
    FIELD(bool, evaluateWhenStopped);  // applies the saved time, even if it isn't playing

private:
    void Save(TimelineData& data) override;
    void Load(const TimelineData& data) override;
    void LoadRemainingData(const TimelineData& data);
};

class VideoPlayerData : public RememberData {
public:
    FIELD(bool, isPlaying);
    FIELD(int64_t, currentFrame);
    FIELD(double, currentTime);
    FIELD(SavedText, clipAssetID);
};

/// The object's video player.
class RememberVideoPlayer : public RememberRecord<VideoPlayerData> {
public:
    COMPONENT(RememberVideoPlayer)
    FIELD(bool, saveClipAsset);

private:
    void Save(VideoPlayerData& data) override;
    void Load(const VideoPlayerData& data) override;
    void LoadRemainingData(const VideoPlayerData& data);
};

}
