/*
 * Works out how loud a mixer group is: decibels are added up, then turned into a factor. A
 * snapshot change just stores start levels, target levels and the time; levelOf() derives the
 * present level whenever gain() asks. Gains multiply up the chain of parents, so that chain must
 * not be a circle, which finish() sees to.
 */
#include "engine/sound/AudioMixer.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

namespace Engine {

namespace {

constexpr float silence = -80;  // decibels

float at(const std::map<std::string, float>& levels, const std::string& group) {
    const auto level = levels.find(group);
    return level == levels.end() ? 0 : level->second;
}

}

void AudioMixer::setParameter(std::string_view name, float decibels) {
    parameters.insert_or_assign(std::string(name), decibels);
}

float AudioMixer::parameter(std::string_view name) const {
    const auto found = parameters.find(name);
    return found == parameters.end() ? 0 : found->second;
}

float AudioMixer::progress() const {
    return duration > 0 ? clamp01(static_cast<float>(Time::unscaled() - changedAt) / duration) : 1;
}

float AudioMixer::levelOf(const std::string& group) const {
    return lerp(at(from, group), at(to, group), progress());
}

void AudioMixer::changeTo(const std::vector<Part>& parts, float seconds) {
    Levels present = from;
    present.insert(to.begin(), to.end());
    // The new fade starts from the present levels, even in the middle of another fade. levelOf()
    // still needs the old from, to and duration, so they are replaced only at the end.
    for (auto& [group, level] : present) level = levelOf(group);

    Levels wanted;
    float whole = 0;
    for (const Part& part : parts)
        if (part.snapshot) whole += part.weight;
    for (const Part& part : parts) {
        // Weights count relative to their sum: -8 dB at weight 1, beside a snapshot of weight 3
        // that doesn't name the group, gives -2 dB. Without a positive sum the fade leads to 0 dB.
        if (!part.snapshot || whole <= 0) continue;
        for (const MixerLevel& level : part.snapshot->levels)
            if (level.group) wanted[level.group->address()] += level.volume * part.weight / whole;
    }
    from = std::move(present);
    to = std::move(wanted);
    changedAt = Time::unscaled();
    duration = seconds;
}

float MixerGroup::gain() const {
    float decibels = volume;
    if (mixer) decibels += mixer->levelOf(address()) + (parameter.empty() ? 0 : mixer->parameter(parameter));
    // -20 dB gives 0.1. At -80 dB and below it is exactly 0 instead of a tiny rest.
    const float own = decibels <= silence ? 0 : std::pow(10.0f, decibels / 20);
    return parent ? own * parent->gain() : own;
}

/// Of groups that lie within each other, the last one to be loaded leaves the circle.
void MixerGroup::finish() {
    for (const MixerGroup* above = parent; above; above = above->parent) {
        if (above != this) continue;
        Log::warning("The mixer group \"" + address() + "\" lies within itself, so its parent is left out");
        parent = nullptr;
        return;
    }
}

void MixerSnapshot::changeTo(float seconds) {
    if (mixer) mixer->changeTo({{this, 1}}, seconds);
}

}
