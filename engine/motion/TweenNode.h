#pragma once
#include <limits>

#include "engine/motion/Tween.h"

namespace Engine::Detail {

/// The data of a tween. Nodes never move and are reused, so running tweens allocate nothing.
///
/// After any call of a setter or callback, the tween may have been killed, completed or restarted. `turn` has then
/// changed, and the calling code must leave the node alone. A killed node is reused only after the frame's step.
struct alignas(64) TweenNode {
    static constexpr double never = -std::numeric_limits<double>::infinity();
    static constexpr float beforeStart = -1;  // unlike at 0, even a tween without length has not begun there
    enum class State : uint8_t { Killed, Playing, Paused, Ended };
    /// Whether it changes its value.
    enum class Phase : uint8_t {
        New,      // it has never begun; `from` and `change` aren't final yet
        Waiting,  // until its delay is over, or its sequence has come to it
        Changing,
        Replaced  // by a later tween for the same property; it only keeps its time
    };

    /// Part of a sequence: a tween or a callback.
    struct Step {
        float at = 0;
        Tween tween;
        std::function<void()> call;
        enum class Place : uint8_t { Before, Inside, Passed } place = Place::Before;
    };

    /// How the value strays from the straight way to its goal; Tween's settings explain it.
    struct Swing {
        enum class Shape : uint8_t { Line, Jump, Punch, Shake } shape = Shape::Line;
        int count = 0;       // for a jump, the number of hops
        float strength = 0;  // height of a jump, elasticity of a punch, randomness of a shake
        bool fades = true;   // only for a shake, like the next
        uint32_t seed = 0;
    };

    // What every frame reads comes first, to fit into two cache lines
    double position = 0;        // seconds since the first round began; negative during the delay
    double plainUntil = never;  // up to this position, stepPlainly() is enough
    float length = 0;           // of one round
    Ease easing = Ease::OutQuad;
    float overshoot = 0;
    float from[4] = {}, change[4] = {};  // `change` holds the goal until the tween has begun
    TweenTarget target;

    State state = State::Killed;
    Phase phase = Phase::New;
    bool unscaled = false;
    int64_t since = 0;        // the frame in which it was started
    Ref<const Object> owner;  // the tween ends with it, as it does with its target
    uint32_t life = 1;        // tells old handles that the node is used for another tween
    uint32_t turn = 0;
    int slot = -1;  // index in the list of running tweens
    int rounds = 1;
    float startDelay = 0;
    Tween::Loop loop = Tween::Loop::Restart;
    bool kept = false;              // isn't killed at its end, so that it can be restarted
    TweenNode* sequence = nullptr;  // that it is a part of, and that moves it
    std::string property;           // see replacing()

    Swing swing;
    Curve curve;  // replaces `easing` unless empty
    bool isRelative = false, isSnapped = false, isShortest = false;
    bool isSpeed = false;  // `length` still holds a speed

    std::function<void()> end;  // called when it has ended
    TweenWait* waits = nullptr;

    // For sequences
    bool isSequence = false;
    std::vector<Step> steps;  // ordered by time
    float lastAt = 0;         // start of the tween that was added last
    float reached = 0;        // position within the current round
    int64_t round = 0;

    static Tween make();
    Tween handle();
    static TweenNode* of(const Tween& tween) {
        return tween.node && tween.node->life == tween.life ? tween.node : nullptr;
    }

    double total() const {
        return rounds == Tween::endless ? std::numeric_limits<double>::infinity() : double(length) * rounds;
    }
    /// Its owner has been destroyed, or what it changes; for a sequence, everything that it changes.
    bool isOrphan() const;
    bool hasBegun() const { return phase != Phase::New; }
    bool hasEnded() const;
    bool isPlaying() const;
    void begin();
    void step(double seconds);
    void prefetch() const {
        __builtin_prefetch(this);
        __builtin_prefetch(&target);
    }
    /// A fast path for the usual step. Returns false, having done nothing, if the full step() is needed.
    bool stepPlainly(double seconds) {
        const double next = position + seconds;
        if (next >= plainUntil || !target.object) return false;
        position = next;
        const float t = float(next) / length;
        const float done = easing == Ease::OutQuad ? t * (2 - t) : eased(easing, t, overshoot);
        const float to[4] = {from[0] + change[0] * done, from[1] + change[1] * done, from[2] + change[2] * done,
                             from[3] + change[3] * done};
        target.value.set(target.self, to);
        return true;
    }
    bool restart(State next);  // false if a callback has changed the tween meanwhile
    void complete();
    void kill();
    void add(float at, Tween tween);
    void add(std::function<void()> call);

private:
    bool isOpen() const;
    void add(Step step);
    void countObjects(int& living, int& lost) const;
    void measure();
    void foreseeStart(TweenNode& child) const;
    void keepOn();
    float progress(float part) const;
    /// Rounds count from 0, parts of a round go from 0 to 1.
    struct Moment {
        int64_t round;
        float part;
    };
    Moment momentAt(double at) const;
    void replaceOthers() const;
    // `earlier` is what the rounds of an incremental sequence have added before, in multiples of the change.
    void place(double at, float earlier);
    void value(float done, float earlier, float* to) const;
    void shake(float done, float* to) const;
    bool seek(double at, bool calls, float earlier = 0);
    bool travel(float to, bool calls, float earlier);
    void arm(Step::Place place);
    void putBack();
    void supersede();
    void finish();
    void tellEnd();
    void tellWaiting(Outcome outcome);
};

}
