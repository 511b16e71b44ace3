#pragma once

// Events seen through filters:
//
//     Stream(button.onClick).filter([this] { return !isBusy; }).throttle(0.5f).listen(this, [this] { open(); });
//     Stream(everyFrame()).filter([] { return Input::isPressed("Skip"); }).listen(this, …);
//     if (co_await next(Stream(picture.onLoaded), 5)) …  // false if that takes more than five seconds
#include <deque>
#include <memory>
#include <optional>
#include <tuple>

#include "engine/core/Class.h"
#include "engine/frame/Event.h"
#include "engine/frame/Routine.h"
#include "engine/frame/Time.h"

namespace Engine {

/// The handle of a stream's listener. Calling stop() again does no harm.
class Listening {
public:
    void stop() const {
        if (tap) tap->end();
    }

private:
    template <class... A>
    friend class Stream;

    /// The owner under which the listener is added to events. It ends when stop() is called or the real owner is
    /// destroyed.
    class Tap : public Object {
    public:
        OBJECT_CLASS(Tap)
        explicit Tap(Object* owner) : owner(owner) {}
        void end() { endLife(); }
        Ref<Object> owner;
    };
    std::shared_ptr<Tap> tap;
};

template <class... A>
class Stream {
public:
    using Listener = std::function<void(A...)>;

    Stream(Event<A...>& event)  // it must still exist when listen() is called
        : connect([&event](const Listening& listening, Listener listener) {
              event.add(listening.tap.get(), [tap = listening.tap, listener = std::move(listener)](A... values) {
                  if (tap->owner.isLost()) return tap->end();
                  listener(values...);
              });
          }) {}

    /// Ends with the owner, if there is one.
    Listening listen(Object* owner, Listener listener) const {
        Listening listening;
        listening.tap = std::make_shared<Listening::Tap>(owner);
        connect(listening, std::move(listener));
        return listening;
    }

    /// Passes only values for which the condition is true.
    template <class Condition>
    Stream filter(Condition condition) const {
        return through([condition](const Listening&) {
            return [condition](const A&... values) {
                if constexpr (std::is_invocable_v<const Condition&, const A&...>)
                    return condition(values...);
                else
                    return condition();
            };
        });
    }
    Stream first() const {
        return through([](const Listening& listening) {
            return [tap = std::weak_ptr(listening.tap)](const A&...) {
                if (const auto present = tap.lock()) present->end();
                return true;
            };
        });
    }
    Stream skip(int count) const {
        return through([count](const Listening&) {
            return [left = count](const A&...) mutable { return left <= 0 || left-- <= 0; };
        });
    }
    /// Drops values equal to the one before.
    Stream distinct() const {
        return through([](const Listening&) {
            return [last = std::optional<std::tuple<std::decay_t<A>...>>()](const A&... values) mutable {
                if (last == std::tuple<std::decay_t<A>...>(values...)) return false;
                last.emplace(values...);
                return true;
            };
        });
    }
    /// Passes the first value and drops those that follow within this many seconds. Time::real counts in real time.
    Stream throttle(double seconds, double (*clock)() = &Time::now) const {
        return through([seconds, clock](const Listening&) {
            return [seconds, clock, free = std::optional<double>()](const A&...) mutable {
                if (free && clock() + Time::tolerance < *free) return false;
                free = clock() + seconds;
                return true;
            };
        });
    }
    Stream throttleFrames(int frames) const {
        return throttle(frames, [] { return double(Time::frame()); });
    }

private:
    template <class T>
    friend class Value;
    using Connect = std::function<void(const Listening&, Listener)>;
    explicit Stream(Connect connect) : connect(std::move(connect)) {}

    /// `gate` is called for each listener, and makes the function that decides whether an event passes.
    template <class Gate>
    Stream through(Gate gate) const {
        return Stream(Connect([connect = connect, gate](const Listening& listening, Listener listener) {
            connect(listening, [passes = gate(listening), listener = std::move(listener)](A... values) mutable {
                if (passes(values...)) listener(values...);
            });
        }));
    }

    Connect connect;
};

/// Raised in each frame, after the frame callbacks.
Event<>& everyFrame();

/// Gives each new listener the current value at once, and then every value that differs from the one before.
template <class T>
class Value {
public:
    Value() = default;
    Value(T initial) : value(std::move(initial)) {}
    Value(const Value&) = delete;

    const T& get() const { return value; }
    operator const T&() const { return value; }
    Value& operator=(T next) {
        if (next == value) return *this;
        value = std::move(next);
        due.push_back(value);
        if (due.size() > 1) return *this;  // a listener changes it: all still hear the one before first
        for (; !due.empty(); due.pop_front()) changed.raise(T(due.front()));
        return *this;
    }
    operator Stream<T>() { return stream(); }
    Stream<T> stream() {
        using Listener = typename Stream<T>::Listener;
        return Stream<T>(typename Stream<T>::Connect([this](const Listening& listening, Listener listener) {
            const auto shared = std::make_shared<Listener>(std::move(listener));  // it may have state of its own
            Stream<T>(changed).connect(listening, [shared](T next) { (*shared)(std::move(next)); });
            (*shared)(T(due.empty() ? value : due.front()));
        }));
    }

private:
    T value{};
    std::deque<T> due;  // the listeners haven't heard these yet, or not all of them
    Event<T> changed;
};

// ---- Waiting for one

template <class... A>
struct NextWait : Detail::Wait {
    NextWait(const Stream<A...>& stream, float limit)
        : stream(stream), due(limit < 0 ? -1 : Time::real() + limit) {}
    NextWait(const NextWait&) = delete;
    ~NextWait() override { listening.stop(); }

    bool await_ready() {
        listening = stream.first().listen(nullptr, [this](A... values) { result.emplace(values...); });
        return result.has_value();
    }
    bool isDue() override { return result || (due >= 0 && Time::real() + Time::tolerance >= due); }
    auto await_resume() {
        if constexpr (sizeof...(A) == 0)
            return result.has_value();
        else if constexpr (sizeof...(A) == 1)
            return result ? std::optional(std::get<0>(*result)) : std::nullopt;
        else
            return result;
    }

private:
    Stream<A...> stream;
    double due;
    Listening listening;
    std::optional<std::tuple<std::decay_t<A>...>> result;
};

/// `co_await next(stream)` gives the next value. After `limit` real seconds it gives nullopt, or false for an event
/// without values.
template <class... A>
NextWait<A...> next(const Stream<A...>& stream, float limit = -1) {
    return {stream, limit};
}

}
