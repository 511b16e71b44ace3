/*
 * Tells which picture of a strip is due at a given second, and how long a whole clip lasts.
 */
#include "engine/motion/AnimationClip.h"

#include <algorithm>

namespace Engine {

int AnimationClip::Sprites::frameAt(float time) const {
    constexpr float tolerance = 1e-4f;  // summed frame times have small rounding errors
    const int count = int(frames.size());
    // At a rate of 8, 0.3 s gives int(2.4), frame 2. Times past the end stay on the last frame.
    if (times.empty()) return std::clamp(int(time * rate + tolerance), 0, count - 1);
    const auto begun = std::ranges::upper_bound(times, time + tolerance) - times.begin();
    // With times 0, 0.2, 0.4 and two frames, 0.3 s has two begun: frame 1. At 0.4 s three have
    // begun, and 2 % 2 is frame 0 again.
    return std::max(int(begun) - 1, 0) % count;
}

float AnimationClip::seconds() const {
    if (length > 0) return length;
    float end = 0;
    for (const Sprites& strip : sprites)
        if (!strip.times.empty())
            end = std::max(end, strip.times.back());
        else if (strip.rate > 0)
            end = std::max(end, float(strip.frames.size()) / strip.rate);
    for (const Change& change : curves) end = std::max(end, change.keys.end());
    for (const Cue& cue : events) end = std::max(end, cue.time);
    return end;
}

}
