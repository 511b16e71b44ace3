#pragma once
#include <array>
#include <cstring>
#include <deque>
#include <exception>
#include <functional>
#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

namespace Engine {

template <class Signature>
class Signal;

/// Listeners are called in the order they were added. Raising works on the list as it was at that moment and skips
/// listeners removed since. Raises can nest, and one listener's exception doesn't stop the others.
template <class R, class... A>
class Signal<R(A...)> {
public:
    using Listener = std::function<R(A...)>;

    /// Returns a number to remove the listener with. A listener with an owner is removed when the owner is
    /// destroyed.
    int add(Listener listener) { return add(nullptr, std::move(listener)); }
    int add(Object* owner, Listener listener) { return insert(owner, {}, std::move(listener)); }
    void remove(int number) {
        for (Entry& entry : list)
            if (entry.number == number) entry.number = 0;
        if (!raising) tidy();
    }

    /// Adds an operation of an object; `remove` with the same arguments removes it.
    template <class T, class Base>
    void add(T* owner, R (Base::*operation)(A...)) {
        Base* object = owner;
        insert(owner, Operation(object, operation),
               [object, operation](A... arguments) { return (object->*operation)(arguments...); });
    }
    template <class T, class Base>
    void remove(T* owner, R (Base::*operation)(A...)) {
        const Operation sought(static_cast<Base*>(owner), operation);
        for (auto entry = list.rbegin(); entry != list.rend(); ++entry) {
            if (entry->number && entry->operation == sought) {
                remove(entry->number);
                return;
            }
        }
    }

    void clear() {
        for (Entry& entry : list) entry.number = 0;
        if (!raising) tidy();
    }
    void removeUnowned() {
        for (Entry& entry : list)
            if (!entry.owner) entry.number = 0;
        if (!raising) tidy();
    }
    bool isEmpty() const {
        for (const Entry& entry : list)
            if (!entry.isGone()) return false;
        return true;
    }

    /// With a result type, returns what the last listener returned; nullopt without listeners.
    auto raise(A... arguments) {
        if constexpr (std::is_void_v<R>) {
            each([&](const Listener& call) { call(arguments...); });
        } else {
            std::optional<R> result;
            each([&](const Listener& call) { result = call(arguments...); });
            return result;
        }
    }

private:
    /// Compares member functions. Pointers to them can be compared only where their class is known.
    struct Operation {
        Operation() = default;
        template <class Base>
        Operation(Base* object, R (Base::*operation)(A...)) : object(object) {
            static_assert(sizeof operation <= sizeof bytes);
            std::memcpy(bytes.data(), &operation, sizeof operation);
        }
        bool operator==(const Operation&) const = default;
        const void* object = nullptr;
        std::array<char, 2 * sizeof(void*)> bytes{};
    };
    struct Entry {
        Listener call;
        Ref<Object> owner;
        Operation operation;
        int number;  // 0 once removed
        bool owned;
        bool isGone() const { return !number || (owned && !owner); }
    };

    template <class F>
    void each(const F& visit) {
        ++raising;
        for (size_t i = 0, count = list.size(); i < count; ++i) {
            if (list[i].isGone()) continue;
            try {
                visit(list[i].call);
            } catch (const std::exception& error) {
                Log::error(error.what());
            }
        }
        --raising;
    }
    int insert(Object* owner, Operation operation, Listener listener) {
        if (!raising) tidy();
        list.push_back({std::move(listener), owner, operation, ++last, owner != nullptr});
        return last;
    }
    void tidy() {
        std::erase_if(list, [](const Entry& entry) { return entry.isGone(); });
    }

    std::deque<Entry> list;  // a deque, since adding moves no entry: a listener may add others while it runs
    int last = 0;
    int raising = 0;
};

template <class... A>
using Event = Signal<void(A...)>;

}
