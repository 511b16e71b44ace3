#include "game/ui/CanvasGroupAlphaTrack.h"

#include "engine/ui/CanvasGroup.h"

using namespace Engine;

namespace {

struct CanvasGroupAlphaBehaviour : TimelineBehaviour {
    explicit CanvasGroupAlphaBehaviour(float alpha) : alpha(alpha) {}
    const float alpha;
};

struct CanvasGroupAlphaMixerBehaviour : TimelineMixer {
    void onFrame(const TimelineFrame& frame) override {
        auto* group = frame.get<CanvasGroup>();
        if (!group) return;
        group->alpha = 0;
        for (const TimelineInput& input : frame.inputs)
            if (const auto* clip = dynamic_cast<const CanvasGroupAlphaBehaviour*>(input.behaviour))
                group->alpha += input.weight * clip->alpha;
    }
};

}

std::unique_ptr<TimelineBehaviour> CanvasGroupAlphaClip::makeBehaviour(TimelinePlayer&) {
    return std::make_unique<CanvasGroupAlphaBehaviour>(alpha);
}

std::unique_ptr<TimelineMixer> CanvasGroupAlphaTrack::makeMixer(TimelinePlayer&) {
    return std::make_unique<CanvasGroupAlphaMixerBehaviour>();
}
