#pragma once
#include "vekworks/save/remember/RememberRecord.h"
#include "vekworks/save/remember/SoundData.h"

namespace Engine {
class Asset;
class VideoPlayer;
}

// Components that save the state of animators, sounds, timelines and other assets. Assets that are loaded by
// address are applied a moment later, when they have arrived.
namespace Vek {

class AnimatorData : public RememberData {
public:
    FIELD(SavedText, controllerID);
    FIELD(SavedText, parameterData);    // "1|0.5|", in the controller's order
    FIELD(SavedText, layerWeightData);  // for all layers except the first
    FIELD(SavedText, stateData);        // "hash,time|" for each layer
};
struct DefaultAnimParameter {
    FIELD(int, intValue);  // 1 means true
    FIELD(float, floatValue);
};
class RememberAnimator : public RememberRecord<AnimatorData> {
public:
    COMPONENT(RememberAnimator)
    FIELD(bool, saveController);
    FIELD(bool, setDefaultParameterValues);
    FIELD(std::vector<DefaultAnimParameter>, defaultAnimParameters);
    void onEnabled() override;

private:
    void Save(AnimatorData& data) override;
    void Load(const AnimatorData& data) override;
};

class FootstepSoundData : public RememberData {
public:
    FIELD(SavedText, walkSounds);
    FIELD(SavedText, runSounds);
};
class RememberFootstepSounds : public RememberRecord<FootstepSoundData> {
public:
    COMPONENT(RememberFootstepSounds)

private:
    void Save(FootstepSoundData& data) override;
    void Load(const FootstepSoundData& data) override;
};

class MaterialData : public RememberData {
public:
    FIELD(SavedText, _materialIDs);
};
class RememberMaterial : public RememberRecord<MaterialData> {
public:
    COMPONENT(RememberMaterial)

private:
    void Save(MaterialData& data) override;
    void Load(const MaterialData& data) override;
};

/// Sounds that survive scene changes keep playing when a scene is reopened, so their data is only restored when
/// loading a game.
class RememberSound : public RememberRecord<SoundData> {
public:
    COMPONENT(RememberSound)

private:
    void Save(SoundData& data) override;
    void Load(const SoundData& data) override;
};

class TimelineData : public RememberData {
public:
    FIELD(bool, isPlaying);
    FIELD(double, currentTime);
    FIELD(SavedText, trackObjectData);  // constant ID of each track's object, or 0
    FIELD(SavedText, timelineAssetID);
};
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
