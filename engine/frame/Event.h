#pragma once
#include <deque>
#include <exception>
#include <functional>

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

namespace Engine {

/// Listeners in the order they came. A raise works on the list as it was when it began and skips those that have gone
/// since; raises nest, and a listener that throws does not keep the others from hearing it.
template <class... A>
class Event {
public:
    using Listener = std::function<void(A...)>;

    /// Gives a number to remove the listener with. One with an owner ends with it.
    int add(Listener listener) { return add(nullptr, std::move(listener)); }
    int add(Object* owner, Listener listener) {
        if (!raising) tidy();
        list.push_back({std::move(listener), owner, ++last, owner != nullptr});
        return last;
    }
    void remove(int number) {
        for (Entry& entry : list)
            if (entry.number == number) entry.number = 0;
        if (!raising) tidy();
    }
    void clear() {
        for (Entry& entry : list) entry.number = 0;
        if (!raising) tidy();
    }
    bool isEmpty() const { return list.empty(); }

    void raise(A... arguments) {
        ++raising;
        for (size_t i = 0, count = list.size(); i < count; ++i) {
            Entry& entry = list[i];
            if (entry.isGone()) continue;
            try {
                entry.call(arguments...);
            } catch (const std::exception& error) {
                Log::error(error.what());
            }
        }
        --raising;
    }

private:
    struct Entry {
        Listener call;
        Ref<Object> owner;
        int number;  // 0 once removed
        bool owned;
        bool isGone() const { return !number || (owned && !owner); }
    };
    void tidy() {
        std::erase_if(list, [](const Entry& entry) { return entry.isGone(); });
    }

    std::deque<Entry> list;  // adding moves nothing, so a listener may add others while it runs
    int last = 0;
    int raising = 0;
};

}
