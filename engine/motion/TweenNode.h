#pragma once
#include <limits>

#include "engine/motion/Tween.h"

namespace Engine::Detail {

/// What a tween is made of. Nodes never move and are used again, so a frame of running tweens allocates nothing.
///
/// Everything that runs foreign code (setters, calls) may find the tween killed, completed or restarted afterwards:
/// `turn` then differs, and whoever was at work leaves the node alone. A killed node is used again only after the
/// frame's step.
struct alignas(64) TweenNode {
    static constexpr double never = -std::numeric_limits<double>::infinity();
    enum class State : uint8_t { Killed, Playing, Paused, Ended };
    enum class Shape : uint8_t { Line, Jump, Punch, Shake };

    /// Something in a sequence: a tween, or a call.
    struct Step {
        float at = 0;
        Tween tween;
        std::function<void()> call;
        enum class Place : uint8_t { Before, Inside, Passed } place = Place::Before;
    };

    // What every frame reads comes first
    double position = 0;        // seconds since the first round began; below 0 during the delay
    double plainUntil = never;  // before this position, to go on is nothing but the line from here to there
    float perLength = 0;
    Ease easing = Ease::OutQuad;
    float overshoot = 0;
    void (*set)(void* self, const float* from) = nullptr;
    void* self = nullptr;
    Ref<const Object> object;
    float from[4] = {}, change[4] = {};  // the change is the goal until it has begun

    float length = 0;  // of a round
    State state = State::Killed;
    bool unscaled = false;
    int64_t since = 0;  // the frame in which it was started
    void (*get)(void* self, float* to) = nullptr;
    std::shared_ptr<void> functions;
    Ref<const Object> owner;
    uint32_t life = 1, turn = 0;
    int slot = -1;  // in the list of those that run
    int rounds = 1;
    int parts = 0;
    float startDelay = 0;
    float base = 0;  // what earlier rounds of an incremental sequence have added, in times of the change
    Tween::Loop loop = Tween::Loop::Restart;
    Shape shape = Shape::Line;
    bool begun = false, nested = false, kept = false;
    bool isRelative = false, isSpeed = false, isSnapped = false, isShortest = false, fades = true;
    int swings = 0;      // of a punch or shake; of a jump how many
    float strength = 0;  // a jump's height, a punch's elasticity, a shake's randomness
    uint32_t seed = 0;
    Curve curve;
    std::function<void()> end;
    TweenWait* waits = nullptr;

    // Of a sequence
    bool isSequence = false;
    std::vector<Step> steps;  // in order of time
    float lastAt = 0;         // where the last tween added begins
    float reached = 0;        // within the present round
    int64_t round = 0;

    static Tween make();
    Tween handle();
    static TweenNode* of(const Tween& tween) {
        return tween.node && tween.node->life == tween.life ? tween.node : nullptr;
    }

    double total() const {
        return rounds == Tween::endless ? std::numeric_limits<double>::infinity() : double(length) * rounds;
    }
    bool isOrphan() const;
    void begin();
    void step(double seconds);
    void prefetch() const {
        __builtin_prefetch(this);
        __builtin_prefetch(from);
    }
    /// The usual step at a fraction of the cost; false, with nothing done, when there is more to it.
    bool stepPlainly(double seconds) {
        const double next = position + seconds;
        if (next >= plainUntil || !object) return false;
        position = next;
        const float t = float(next) * perLength;
        const float done = easing == Ease::OutQuad ? t * (2 - t) : eased(easing, t, overshoot);
        const float to[4] = {from[0] + change[0] * done, from[1] + change[1] * done, from[2] + change[2] * done,
                             from[3] + change[3] * done};
        set(self, to);
        return true;
    }
    bool restart(State next);  // false when foreign code took control meanwhile
    void complete();
    void kill();
    void add(float at, Tween tween);
    void add(std::function<void()> call);

private:
    bool isOpen() const;
    void add(Step step);
    void countObjects(int& living, int& lost) const;
    void measure();
    void keepOn();
    float progress(float part) const;
    void place(double at);
    void value(float done, float earlier, float* to) const;
    bool seek(double at, bool calls);
    bool travel(float to, bool calls);
    void arm(Step::Place place);
    void putBack();
    void supersede();
    void finish();
    void tellWaiting(Outcome outcome);
};

}
