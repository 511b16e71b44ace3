#pragma once
#include <functional>

#include "engine/core/Ref.h"

namespace Vek {

class ActionList;

/// A figure waits at a point of its path: for a while, and then for the end of a list.
class NodePause {
public:
    using List = std::function<ActionList*()>;

    void Start(float seconds, List runList = nullptr);
    void End() { *this = {}; }
    bool IsOn() const { return isOn; }
    /// Asked once a frame while it is on: the list begins when its time has come.
    bool IsOver();

private:
    bool isOn = false;
    double end = 0;
    List runList;
    Engine::Ref<ActionList> list;
};

}
