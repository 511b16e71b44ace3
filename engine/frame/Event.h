#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Ref.h"

namespace Engine {

template <class Signature>
class Signal;

/// What signals of every signature have in common. It is compiled only once.
class Listeners {
public:
    Listeners() = default;
    Listeners(const Listeners&) = delete;
    ~Listeners();

    void remove(int number);
    void clear();
    void removeUnowned();
    bool isEmpty() const;

protected:
    /// Holds a listener, whose type depends on the signature.
    struct Call {
        virtual ~Call() = default;
    };

    int insert(Object* owner, std::unique_ptr<Call> call);
    void each(const std::function<void(Call&)>& tell);
    /// Removes the one that was added last.
    void removeLast(const std::function<bool(Call&)>& isMeant);

private:
    struct Entry {
        std::unique_ptr<Call> call;  // doesn't move when the list grows: a listener may add others while it runs
        Ref<Object> owner;
        int number;  // 0 once removed
        bool isGone() const { return !number || owner.isLost(); }
    };

    void tidy();

    std::vector<Entry> list;
    int last = 0;
    int raising = 0;
};

/// Listeners are called in the order they were added. Raising works on the list as it was at that moment and skips
/// listeners removed since. Raises can nest, and one listener's exception doesn't stop the others.
template <class R, class... A>
class Signal<R(A...)> : public Listeners {
public:
    using Listener = std::function<R(A...)>;

    /// Returns a number to remove the listener with. A listener with an owner is removed when the owner is
    /// destroyed.
    int add(Listener listener) { return add(nullptr, std::move(listener)); }
    int add(Object* owner, Listener listener) { return insert(owner, std::make_unique<Told>(std::move(listener))); }

    /// Adds an operation of an object; `remove` with the same arguments removes it.
    template <class T, class Base>
    void add(T* owner, R (Base::*operation)(A...)) {
        add(owner, Listener(Operation<Base>{owner, operation}));
    }
    template <class T, class Base>
    void remove(T* owner, R (Base::*operation)(A...)) {
        const Operation<Base> meant{owner, operation};
        removeLast([&meant](Call& call) {
            const auto* known = listenerOf(call).template target<Operation<Base>>();
            return known && *known == meant;
        });
    }
    using Listeners::remove;

    /// With a result type, returns what the last listener returned; nullopt without listeners.
    auto raise(A... arguments) {
        if constexpr (std::is_void_v<R>) {
            each([&](Call& call) { listenerOf(call)(arguments...); });
        } else {
            std::optional<R> result;
            each([&](Call& call) { result = listenerOf(call)(arguments...); });
            return result;
        }
    }

private:
    struct Told : Call {
        explicit Told(Listener listener) : listener(std::move(listener)) {}
        Listener listener;
    };
    static const Listener& listenerOf(Call& call) { return static_cast<Told&>(call).listener; }

    template <class Base>
    struct Operation {
        Base* object;
        R (Base::*operation)(A...);
        R operator()(A... arguments) const { return (object->*operation)(arguments...); }
        bool operator==(const Operation&) const = default;
    };
};

template <class... A>
using Event = Signal<void(A...)>;

}
