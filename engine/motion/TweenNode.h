#pragma once
#include <limits>

#include "engine/motion/TweenChange.h"
#include "engine/motion/TweenSteps.h"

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
    bool kept = false;                  // isn't killed at its end, so that it can be restarted
    std::string property;               // see replacing()
    std::unique_ptr<TweenSteps> steps;  // if it is a sequence; then it changes nothing itself
    TweenNode* sequence = nullptr;      // that it is a step of, and that moves it

    std::function<void()> end;  // called when it has ended
    TweenWait* waits = nullptr;

    static Tween make();
    Tween handle();
    static TweenNode* of(const Tween& tween) {
        return tween.node && tween.node->life == tween.life ? tween.node : nullptr;
    }

    double total() const {
        return rounds == Tween::endless ? std::numeric_limits<double>::infinity() : double(length) * rounds;
    }
    /// Its owner has been destroyed, or what it changes; for a sequence, everything that it changes.
    bool isOrphan() const { return isLost() == true; }
    std::optional<bool> isLost() const;  // the same; nullopt if it changes nothing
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

    // For the steps of sequences
    /// Goes there from the present position. False if a callback changed the tween meanwhile.
    bool seek(double to, bool calls);
    void measure();    // turns a speed into a length
    void putBack();    // to the value at its start
    void supersede();  // whatever is going through it
    void tellEnd();
    static void run(std::function<void()>& callback);

    // Rounds count from 0, parts of a round go from 0 to 1
    struct Moment {
        int64_t round;
        float part;
    };
    Moment momentAt(double position) const;
    bool isBackwards(int64_t round) const { return loop == Tween::Loop::Yoyo && round % 2; }
    bool addsUp() const;  // each round goes on from where the last one has ended
    void carryOn(bool forwards);

private:
    void begin();
    void replaceOthers() const;
    Vector4 valueAt(double position) const;
    void show();
    void finish();
    void tellWaiting(Outcome outcome);
};

}
