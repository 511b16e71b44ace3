#pragma once

// Values that change over a time. Tweens.h has the usual ones:
//
//     moveTo(door, {0, 2, 0}, 0.5f).ease(Ease::OutBack).onEnd([this] { isOpen = true; });
//
//     Sequence()                       // one after the other,
//         .append(scaleTo(card, {0, 1, 1}, 0.2f))
//         .call([this] { turnPicture(); })
//         .append(scaleTo(card, {1, 1, 1}, 0.2f))
//         .join(fadeTo(glow, 0, 0.2f).delay(0.1f))  // or together with the last one
//         .loops(3);
//
// They run by themselves from the frame they are made in. Anything may be done to any of them from inside the calls
// they make. A tween ends without a call when what it changes, or what it was bound to, is destroyed.
#include <functional>
#include <memory>

#include "engine/core/Accessor.h"
#include "engine/frame/Routine.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Ease.h"

namespace Engine {

struct TweenWait;
namespace Detail {
struct TweenNode;
}

/// A tween that was started, or none. Once it has ended or was killed, all this does nothing.
class Tween {
public:
    static constexpr int endless = -1;
    /// Incremental goes on from where the last round ended.
    enum class Loop : uint8_t { Restart, Yoyo, Incremental };

    // ---- How it goes, said where it is made

    /// OutQuad unless said; Linear for a sequence as a whole.
    Tween ease(Ease ease, float overshoot = 1.70158f) const;
    Tween ease(const Curve& done) const;  // from time 0 to 1
    Tween delay(float seconds) const;     // before the first round
    Tween loops(int rounds, Loop loop = Loop::Restart) const;
    Tween relative() const;              // the goal counts from the value at the start
    Tween bySpeed() const;               // the time given is a speed, in units a second
    Tween snapped() const;               // to whole numbers
    Tween shortestTurn() const;          // for angles: never more than half a turn
    Tween unscaled() const;              // in real time, whatever the time scale
    Tween keep() const;                  // stays after its end, to be restarted until it is killed
    Tween boundTo(Object* owner) const;  // ends with it, too
    Tween onEnd(std::function<void()> call) const;

    /// Hops up on the way.
    Tween jump(float height, int count = 1) const;
    /// Swings by the goal, ever less, and comes back to the start.
    Tween punch(int swings = 10, float elasticity = 1) const;
    /// The same in random directions; 0 is no randomness, 90 is much.
    Tween shake(int swings = 10, float randomness = 90, bool fades = true) const;

    // ---- What can be done with it
    bool isAlive() const;    // not killed; one that is kept lives on after its end
    bool isPlaying() const;  // neither paused nor at its end; a delay counts
    void pause() const;
    void resume() const;
    void restart() const;   // with its delay, from the values it found at its first start
    void rewind() const;    // the same, and paused there
    void complete() const;  // jumps to its end, with the calls that are still due; an endless one stays as it is
    void kill(bool complete = false) const;

protected:
    friend struct Detail::TweenNode;
    friend struct TweenWait;
    Detail::TweenNode* node = nullptr;
    uint32_t life = 0;  // a node serves one tween after the other
};

/// Tweens, pauses and calls in an order of their own, which together are one tween. To be filled before it starts.
class Sequence : public Tween {
public:
    Sequence();
    Sequence append(Tween next) const;
    Sequence join(Tween beside) const;  // begins with the tween added before; its delay counts from there
    Sequence insert(float at, Tween tween) const;
    Sequence wait(float seconds) const;
    Sequence call(std::function<void()> call) const;
};

/// The owner (none for a call that depends on nothing) takes the call with it when it is destroyed.
Tween callAfter(float seconds, Object* owner, std::function<void()> call);

namespace Tweens {

/// What the object's tweens do ends here; sequences go on without them.
void kill(const Object* target, bool complete = false);

// For the loop
void step();
void end();

}

// ---- Anything can be tweened: a property by its reader and writer, or by its member,
//
//     inline Tween scaleTo(Transform& target, Vector3 to, float seconds) {
//         return tween<&Transform::localScale, &Transform::setLocalScale>(target, to, seconds);
//     }
//
// and what has neither by two functions, as materialTo() in Tweens.h.

namespace Detail {

struct TweenTarget {
    const Object* object;  // whose end is the tween's, too
    void* self;
    Accessor value;
    std::shared_ptr<void> functions = nullptr;
};
Tween makeTween(TweenTarget target, const float* to, float seconds);

template <class V>
Tween startTween(TweenTarget target, V to, float seconds) {
    float parts[4] = {};
    Accessor::write(to, parts);
    return makeTween(std::move(target), parts, seconds);
}

template <auto get, class T>
using Tweened = std::decay_t<std::invoke_result_t<decltype(get), T&>>;

}

template <auto get, auto set, class T>
Tween tween(T& target, Detail::Tweened<get, T> to, float seconds) {
    return Detail::startTween({&target, &target, Accessor::of<T, get, set>()}, to, seconds);
}

template <auto member, class T>
Tween tween(T& target, Detail::Tweened<member, T> to, float seconds) {
    return Detail::startTween({&target, &target, Accessor::of<T, member>()}, to, seconds);
}

/// One coordinate (0 is x) of a value; the others are left to whatever else changes them.
template <auto get, auto set, int part, class T>
Tween tweenPart(T& target, float to, float seconds) {
    static constexpr auto getPart = [](T& target) {
        float parts[4];
        Accessor::write(Detail::Tweened<get, T>(std::invoke(get, target)), parts);
        return parts[part];
    };
    static constexpr auto setPart = [](T& target, float value) {
        float parts[4];
        Accessor::write(Detail::Tweened<get, T>(std::invoke(get, target)), parts);
        parts[part] = value;
        std::invoke(set, target, Accessor::read<Detail::Tweened<get, T>>(parts));
    };
    return tween<getPart, setPart>(target, to, seconds);
}

template <class Get, class Set>
Tween tween(const Object* owner, Get get, Set set, std::decay_t<std::invoke_result_t<Get>> to, float seconds) {
    struct Functions {
        Get get;
        Set set;
        auto value() { return get(); }
        void setValue(std::decay_t<std::invoke_result_t<Get>> value) { set(value); }
    };
    const auto functions = std::make_shared<Functions>(std::move(get), std::move(set));
    return Detail::startTween(
        {owner, functions.get(), Accessor::of<Functions, &Functions::value, &Functions::setValue>(), functions}, to,
        seconds);
}

// ---- Waiting for one

/// `co_await tween` gives Outcome::Done when it has completed, Cancelled when it was killed before.
struct TweenWait : Detail::Wait {
    explicit TweenWait(Tween tween) : tween(tween) {}
    TweenWait(const TweenWait&) = delete;
    ~TweenWait() override;
    bool await_ready();
    bool isDue() override { return outcome != Outcome::Running; }
    Outcome await_resume() { return outcome; }

private:
    friend struct Detail::TweenNode;
    Tween tween;
    Outcome outcome = Outcome::Running;
    TweenWait* next = nullptr;
};
inline TweenWait operator co_await(const Tween& tween) {
    return TweenWait(tween);
}

}
