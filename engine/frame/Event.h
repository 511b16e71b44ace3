#pragma once
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Ref.h"

namespace Engine {

template <class Signature>
class Signal;

/// What signals of every signature have in common.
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
    struct Call {
        virtual ~Call() = default;
    };

    /// Compares member functions. Pointers to them can be compared only where their class is known.
    struct Operation {
        Operation() = default;
        template <class Base, class Function>
        Operation(Base* object, Function Base::*operation) : object(object) {
            static_assert(sizeof operation <= sizeof bytes);
            std::memcpy(bytes.data(), &operation, sizeof operation);
        }
        bool operator==(const Operation&) const = default;
        const void* object = nullptr;
        std::array<char, 2 * sizeof(void*)> bytes{};
    };

    int insert(Object* owner, const Operation& operation, std::unique_ptr<Call> call);
    void remove(const Operation& operation);
    void each(void (*visit)(Call& call, void* arguments), void* arguments);

private:
    struct Entry {
        std::unique_ptr<Call> call;  // doesn't move when the list grows: a listener may add others while it runs
        Ref<Object> owner;
        Operation operation;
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
    int add(Object* owner, Listener listener) {
        return insert(owner, {}, std::make_unique<Told>(std::move(listener)));
    }

    /// Adds an operation of an object; `remove` with the same arguments removes it.
    template <class T, class Base>
    void add(T* owner, R (Base::*operation)(A...)) {
        Base* object = owner;
        insert(owner, Operation(object, operation), std::make_unique<Told>([object, operation](A... arguments) {
                   return (object->*operation)(arguments...);
               }));
    }
    template <class T, class Base>
    void remove(T* owner, R (Base::*operation)(A...)) {
        Listeners::remove(Operation(static_cast<Base*>(owner), operation));
    }
    using Listeners::remove;

    /// With a result type, returns what the last listener returned; nullopt without listeners.
    auto raise(A... arguments) {
        if constexpr (std::is_void_v<R>) {
            auto tell = [&](const Listener& listener) { listener(arguments...); };
            each(&visit<decltype(tell)>, &tell);
        } else {
            std::optional<R> result;
            auto ask = [&](const Listener& listener) { result = listener(arguments...); };
            each(&visit<decltype(ask)>, &ask);
            return result;
        }
    }

private:
    struct Told : Call {
        explicit Told(Listener listener) : listener(std::move(listener)) {}
        Listener listener;
    };
    template <class F>
    static void visit(Call& call, void* tell) {
        (*static_cast<F*>(tell))(static_cast<Told&>(call).listener);
    }
};

template <class... A>
using Event = Signal<void(A...)>;

}
