#pragma once

// Tweens change values over time. Tweens.h has the usual ones:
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
// They start by themselves in the frame they are made in. Their callbacks may do anything to any tween. A tween
// ends without a callback when its target, or the object it was bound to, is destroyed.
#include <functional>
#include <memory>
#include <string>

#include "engine/core/Accessor.h"
#include "engine/core/Curve.h"
#include "engine/frame/Routine.h"
#include "engine/motion/Ease.h"

namespace Engine {

struct TweenWait;
namespace Detail {
struct TweenNode;
}

/// A handle to a tween, or an empty one. Once the tween has ended or was killed, calls on the handle do nothing.
class Tween {
public:
    static constexpr int endless = -1;
    /// Restart begins each round anew, Yoyo goes back and forth, Incremental continues from where the last round
    /// ended.
    enum class Loop : uint8_t { Restart, Yoyo, Incremental };

    // ---- Settings, to be made right after creating it

    /// The default is OutQuad, or Linear for a whole sequence.
    Tween ease(Ease ease, float overshoot = 1.70158f) const;
    Tween ease(const Curve& done) const;  // the curve's time goes from 0 to 1
    Tween delay(float seconds) const;     // before the first round
    Tween loops(int rounds, Loop loop = Loop::Restart) const;
    Tween relative() const;              // the goal is added to the value at the start
    Tween bySpeed() const;               // `seconds` is a speed instead, in units per second
    Tween snapped() const;               // rounds to whole numbers
    Tween shortestTurn() const;          // for angles: turns at most half a circle
    Tween unscaled() const;              // ignores the time scale
    Tween keep() const;                  // isn't destroyed at its end, so it can be restarted until it is killed
    Tween boundTo(Object* owner) const;  // ends with this object too
    /// Gives the changed property a name. Of several tweens for one property of an object, only the one that started
    /// last changes it. The others keep their time, so their callbacks still come when they would have.
    Tween replacing(std::string property) const;
    Tween onEnd(std::function<void()> call) const;

    /// Hops up on the way to the goal.
    Tween jump(float height, int count = 1) const;
    /// Swings around the start, ever less, and ends there.
    Tween punch(int swings = 10, float elasticity = 1) const;
    /// The same in random directions; a randomness of 0 is none, 90 is much.
    Tween shake(int swings = 10, float randomness = 90, bool fades = true) const;

    // ---- Control
    bool isAlive() const;    // not killed; with keep() it stays alive after its end
    bool isPlaying() const;  // not paused and not at its end, also as a step; true during a delay
    void pause() const;
    void resume() const;
    void restart() const;   // including the delay, from the values of its first start
    void rewind() const;    // the same, but paused at the start
    void complete() const;  // jumps to the end and makes the remaining callbacks; does nothing to an endless one
    void kill(bool complete = false) const;

protected:
    friend struct Detail::TweenNode;
    friend struct TweenWait;
    Detail::TweenNode* node = nullptr;
    uint32_t life = 0;  // tells apart the tweens that reuse one node
};

/// Combines tweens, pauses and callbacks in any order into one tween. Fill it before it starts.
class Sequence : public Tween {
public:
    Sequence();
    Sequence append(Tween next) const;
    Sequence join(Tween beside) const;  // starts together with the tween added before; a delay counts from there
    Sequence insert(float at, Tween tween) const;
    Sequence wait(float seconds) const;
    Sequence call(std::function<void()> call) const;
};

/// Calls a function after some time, unless the owner has been destroyed by then. The owner can be null.
Tween callAfter(float seconds, Object* owner, std::function<void()> call);

namespace Tweens {

/// Ends the tweens of this object; sequences continue without them.
void kill(const Object* target, bool complete = false);

// For the loop
void step();
void end();

}

// ---- Anything can be tweened: a property with a getter and a setter, or a plain member,
//
//     inline Tween scaleTo(Transform& target, Vector3 to, float seconds) {
//         return tween<&Transform::localScale, &Transform::setLocalScale>(target, to, seconds);
//     }
//
// or with two functions, like materialTo() in Tweens.h.

namespace Detail {

/// What a tween changes.
struct TweenTarget {
    Ref<const Object> object;  // the tween ends when it is destroyed
    void* self = nullptr;      // for the accessor
    Accessor value;
    std::shared_ptr<void> functions;  // what `self` points to, if the value is reached through functions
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

/// Changes one coordinate (0 is x) and leaves the others alone.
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

// ---- Awaiting a tween

/// `co_await tween` gives Outcome::Done when it has completed, or Cancelled if it was killed.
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
