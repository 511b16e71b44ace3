#pragma once
#include <map>

#include "engine/files/Assets.h"

namespace Engine {

class MixerSnapshot;

/// Holds what its groups have in common: their parameters, and the snapshot or mix of snapshots in force.
class AudioMixer : public Asset {
public:
    OBJECT_CLASS(AudioMixer)

    /// Sets the volume of the groups that bear this parameter, in decibels.
    void setParameter(std::string_view name, float decibels);
    float parameter(std::string_view name) const;  // 0 until set

    struct Part {
        Ref<MixerSnapshot> snapshot;
        float weight = 1;
    };
    /// Reached evenly within the time, which goes on while the game stands still.
    void changeTo(const std::vector<Part>& parts, float seconds);

private:
    friend class MixerGroup;
    using Levels = std::map<int, float>;  // decibels by a group's instance id; one that is missing has 0

    float progress() const;
    float levelOf(int group) const;

    std::map<std::string, float, std::less<>> parameters;
    Levels from, to;
    double changedAt = 0;
    float duration = 0;
};

/// What sources play into. Its volume is its own, that of its parameter and that of the snapshot together.
class MixerGroup : public Asset {
public:
    OBJECT_CLASS(MixerGroup)

    FIELD(Ref<AudioMixer>, mixer);
    FIELD(Ref<MixerGroup>, parent);
    FIELD(float, volume, 0);  // decibels
    FIELD(std::string, parameter);

    float gain() const;  // a factor, with all groups above it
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
