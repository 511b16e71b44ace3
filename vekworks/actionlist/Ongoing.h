#pragma once
#include <functional>

#include "engine/core/Ref.h"

namespace Vek {

/// What an action has begun and what takes its time, such as a walk or a fade. It goes on whether a list waits for
/// it or not, and whoever skips the list can bring it to its end.
class Ongoing {
public:
    Ongoing() = default;
    /// Two operations of the object: whether it is still at it, and to be done with it at once. None for no object.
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
