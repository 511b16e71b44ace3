#pragma once
#include <functional>

#include "engine/core/Ref.h"

namespace Vek {

/// Something that an action has started and that takes time, such as a walk or a fade. It continues whether or not
/// the list waits for it, and can be finished at once when the list is skipped.
class Ongoing {
public:
    Ongoing() = default;
    /// Takes two member functions of the object: one tells whether it is still busy, the other finishes it at once.
    /// The object may be null.
    template <class T, class IsOn, class End>
    Ongoing(T* object, IsOn isOn, End end) {
        if (!object) return;
        work = [object = Engine::Ref<T>(object), isOn, end](bool ends) {
            if (!object || !std::invoke(isOn, *object)) return false;
            if (ends) std::invoke(end, *object);
            return true;
        };
    }

    bool isOn() const { return work && work(false); }
    void End() const {
        if (work) work(true);
    }

private:
    std::function<bool(bool ends)> work;
};

}
