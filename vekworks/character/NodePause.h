#pragma once
#include <functional>

#include "engine/core/Ref.h"

namespace Vek {

class ActionList;

/// A pause at a path node: for some time, and then until a list has ended.
class NodePause {
public:
    using List = std::function<ActionList*()>;

    void Start(float seconds, List runList = nullptr);
    void End() { *this = {}; }
    bool IsOn() const { return isOn; }
    bool HasToRun() const { return bool(runList); }  // its list hasn't begun
    /// Call it once a frame during the pause. Starts the list when the time is up; returns true when all is over.
    bool Update();

private:
    bool isOn = false;
    double end = 0;
    List runList;
    Engine::Ref<ActionList> list;
};

}
