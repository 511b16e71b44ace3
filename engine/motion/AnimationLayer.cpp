/*
 * Keeps the runs of one layer as a stack, the newest last, and moves them on in time. start() puts
 * a run on top, advance() fades in the top one and tells the events passed, and endCovered() then
 * drops what can no longer be seen. addTo() hands the runs to the pose with their visible shares.
 * The first run is the base once its `faded` is 1; leaving that one is what gets reported.
 */
#include "engine/motion/AnimationLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"

namespace Engine {

using Time::tolerance;

namespace {
constexpr float almostNothing = 1e-5f;  // of a fade, whose parts are added up in single precision
}

const AnimationLayer::Run* AnimationLayer::latest() const {
    return runs.empty() ? nullptr : &runs.back();
}
const AnimationLayer::Run* AnimationLayer::there() const {
    return !runs.empty() && runs.front().faded >= 1 ? &runs.front() : nullptr;
}
const AnimationLayer::Run* AnimationLayer::alone() const {
    // On an empty layer both are null, and so is the result.
    return there() == latest() ? latest() : nullptr;
}

// ---- Beginning and ending

/// Ends the first ones.
int AnimationLayer::leave(size_t count) {
    // A first run that was still fading in was never there, so its end gives -1.
    const Run* left = count > 0 ? there() : nullptr;
    const int state = left ? left->state : -1;
    runs.erase(runs.begin(), runs.begin() + ptrdiff_t(count));
    return state;
}

int AnimationLayer::start(Run run, float fadeSeconds, bool isOverOthers) {
    if (!runs.empty() && runs.back().faded <= 0) runs.pop_back();  // nothing of it has been seen
    int left = -1;
    if (fadeSeconds > 0 && (!runs.empty() || isOverOthers)) {
        run.fadeSeconds = fadeSeconds;
        run.faded = 0;
    } else {
        // Without a fade, or with nothing to fade over, all others end at once.
        left = leave(runs.size());
    }
    runs.push_back(std::move(run));
    return left;
}

int AnimationLayer::endCovered() {
    float seen = 1;  // of what lies below
    for (size_t i = runs.size(); i-- > 0;) {
        // For runs faded 1, 0.5 and 1, the top one leaves 0 to be seen, so the two below it go. If
        // only the first run covers fully, leave(0) removes nothing.
        seen *= 1 - runs[i].faded;
        if (seen <= almostNothing) return leave(i);
    }
    return -1;
}

void AnimationLayer::stop(const AnimationClip& clip) {
    const bool wasThere = there() && there()->clip == &clip;
    std::erase_if(runs, [&](const Run& run) { return run.clip == &clip; });
    if (wasThere && !runs.empty()) runs.front().faded = 1;  // nothing is left for it to cover
}

// ---- Time

void AnimationLayer::advance(float seconds, float speed, int64_t frame, const Tell& tell) {
    // The speed applies to the clips alone; the fade below takes its own seconds at any speed.
    for (Run& run : runs) run.advance(seconds * speed, frame, tell);
    if (runs.empty() || runs.back().faded >= 1 || runs.back().since == frame) return;
    float& faded = runs.back().faded;
    faded += seconds / runs.back().fadeSeconds;
    if (faded >= 1 - almostNothing) faded = 1;
}

void AnimationLayer::Run::advance(float passed, int64_t frame, const Tell& tell) {
    // In its first step, include events at the very start.
    const double from = time - (std::exchange(isFresh, false) ? 2 * tolerance : 0);
    const float length = seconds();
    // Time counts runs: 0.5 s of a 2 s clip add 0.25. A clip without length finishes a run in each
    // step, so it can still end or be left.
    if (since != frame) time += length > 0 ? passed * speed / length : 1;
    if (!clip) return;
    for (const AnimationClip::Cue& cue : clip->events) {
        const double moment = length > 0 ? cue.time / length : 0;
        const auto timesUntil = [&](double end) {
            // How often the event has come up to `end`. For a looping clip with an event at 0.5,
            // going from 0.4 to 1.6 gives 2 - 0, so it is told twice.
            const double times = std::max(std::floor(end - moment + tolerance) + 1, 0.0);
            return loops ? times : std::min(times, 1.0);
        };
        for (double times = timesUntil(time) - timesUntil(from); times > 0; --times) tell(cue);
    }
}

void AnimationLayer::addTo(AnimationPose& pose, SceneObject& object, float cover) {
    if (cover > 0) {
        for (size_t at = 0; at < runs.size(); ++at) {
            float share = runs[at].faded;
            // Runs faded 1, 0.5 and 0.5 get the shares 0.25, 0.25 and 0.5, which add up to 1.
            for (size_t over = at + 1; over < runs.size(); ++over) share *= 1 - runs[over].faded;
            pose.add(object, runs[at], share, cover);
        }
        pose.endLayer(cover);
    }
    // Also for a hidden layer, so that root motion doesn't catch up in one jump when it is shown
    // again.
    for (Run& run : runs) run.before = run.time;
}

}
