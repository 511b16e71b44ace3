#pragma once
#include <limits>

#include "engine/motion/TweenChange.h"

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
        New,      // it has never begun, so its way and length aren't final yet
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

    // What every frame reads comes first, to fit into two cache lines
    double position = 0;        // seconds since the first round began; negative during the delay
    double plainUntil = never;  // up to this position, stepPlainly() is enough
    float length = 0;           // of one round
    TweenChange change;

    State state = State::Killed;
    Phase phase = Phase::New;
    bool unscaled = false;
    bool isSpeed = false;     // `length` still holds a speed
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

    std::function<void()> end;  // called when it has ended
    TweenWait* waits = nullptr;

    // For sequences
    bool isSequence = false;
    std::vector<Step> steps;  // ordered by time
    float lastAt = 0;         // start of the tween that was added last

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
    void step(double seconds);
    void prefetch() const {
        __builtin_prefetch(this);
        __builtin_prefetch(&change.target);
    }
    /// A fast path for the usual step. Returns false, having done nothing, if the full step() is needed.
    bool stepPlainly(double seconds) {
        const double next = position + seconds;
        if (next >= plainUntil || !change.target.object) return false;
        position = next;
        change.showStraight(float(next) / length);
        return true;
    }
    bool restart(State next);  // false if a callback has changed the tween meanwhile
    void complete();
    void kill();

    bool isOpen() const;  // whether the sequence can still be filled; if not, warns
    void add(float at, Tween tween);
    void add(std::function<void()> call);

private:
    void countObjects(int& living, int& lost) const;
    void begin();
    void measure();
    void replaceOthers() const;

    // `at` is a position. Rounds count from 0, parts of a round go from 0 to 1
    struct Moment {
        int64_t round;
        float part;
    };
    Moment momentAt(double at) const;
    bool isBackwards(int64_t round) const { return loop == Tween::Loop::Yoyo && round % 2; }
    Vector4 valueAt(double at) const;
    void show();
    bool seek(double to, bool calls);

    // For sequences
    void add(Step step);
    void foreseeStart(TweenNode& child) const;
    float timeInRound(double at) const;
    bool travel(float from, float to, bool calls);
    bool addsUp() const;
    void carryOn(bool forwards);
    void arm(Step::Place place);

    void putBack();
    void supersede();
    void finish();
    void tellEnd();
    void tellWaiting(Outcome outcome);
};

}
