#pragma once
#include "engine/motion/Timeline.h"

namespace Vek {

/// The clips of a timeline track that matter in this frame: the first two that are active and have a behaviour.
template <class Behaviour>
struct ActiveClips {
    struct Clip {
        const Behaviour* behaviour = nullptr;
        float weight = 0;
        double time = 0, duration = 0;
        const Behaviour* operator->() const { return behaviour; }
        explicit operator bool() const { return behaviour; }
    };
    Clip previous, current;  // if there is only one, it is `current`

    explicit ActiveClips(const Engine::TimelineFrame& frame) {
        if (!frame.isPlaying) return;
        for (const Engine::TimelineInput& input : frame.inputs) {
            const auto* behaviour = dynamic_cast<const Behaviour*>(input.behaviour);
            if (!behaviour || !behaviour->IsValid() || input.weight <= 0.0001f) continue;
            previous = current;
            current = {behaviour, input.weight, input.time, input.duration};
            if (previous) return;
        }
    }
};

}
