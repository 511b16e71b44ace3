#pragma once
#include <map>

#include "engine/files/Assets.h"

namespace Engine {

class MixerSnapshot;

/// Holds what its groups share: their parameters, and the current snapshot or blend of snapshots.
class AudioMixer : public Asset {
public:
    OBJECT_CLASS(AudioMixer)

    /// Sets the volume, in decibels, of all groups with this parameter.
    void setParameter(std::string_view name, float decibels);
    float parameter(std::string_view name) const;  // 0 by default

    struct Part {
        Ref<MixerSnapshot> snapshot;
        float weight = 1;
    };
    /// Fades evenly to this blend of snapshots, in real time, so also while the game is paused.
    void changeTo(const std::vector<Part>& parts, float seconds);

    /// Once something has been set it stays loaded, or what the player or the story has chosen would be forgotten.
    bool isUsed() const override { return !parameters.empty() || !to.empty() || Asset::isUsed(); }

private:
    friend class MixerGroup;
    using Levels = std::map<std::string, float>;  // decibels by a group's address, as groups come and go; else 0

    float progress() const;
    float levelOf(const std::string& group) const;

    std::map<std::string, float, std::less<>> parameters;
    Levels from, to;
    double changedAt = 0;
    float duration = 0;
};

/// What sources play into. Its volume is the sum of its own, its parameter's and the snapshot's.
class MixerGroup : public Asset {
public:
    OBJECT_CLASS(MixerGroup)

    FIELD(Ref<AudioMixer>, mixer);
    FIELD(Ref<MixerGroup>, parent);
    FIELD(float, volume, 0);  // decibels
    FIELD(std::string, parameter);

    float gain() const;  // a factor, including all parent groups
    void finish() override;
};

struct MixerLevel {
    FIELD(Ref<MixerGroup>, group);
    FIELD(float, volume, 0);  // decibels
};

class MixerSnapshot : public Asset {
public:
    OBJECT_CLASS(MixerSnapshot)

    FIELD(Ref<AudioMixer>, mixer);
    FIELD(std::vector<MixerLevel>, levels);

    void changeTo(float seconds);
};

}
