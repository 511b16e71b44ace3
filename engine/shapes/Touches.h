#pragma once
#include "engine/shapes/TouchShape.h"

namespace Engine {

/// A component that derives from this too hears, in the physics steps, of what its object's shapes touch; on the
/// object of a body, of what any shape touches that the body carries. Told are pairs of which a body carries one
/// and at least one is a trigger. What is switched off touches nothing any more; what was destroyed has no exit.
class TouchListener {
public:
    virtual void onEnter(TouchShape& /*other*/) {}
    virtual void onStay(TouchShape& /*other*/) {}  // in every further step
    virtual void onExit(TouchShape& /*other*/) {}

protected:
    ~TouchListener() = default;
};

class Touches {
public:
    /// Moves the bodies, then tells of touches. For the loop alone, in each physics step.
    static void step();

private:
    struct Pair;
    using Callback = void (TouchListener::*)(TouchShape& other);

    static void find(std::vector<Pair>& pairs);
    static void tell(const Pair& pair, Callback callback);
    static void tell(const Ref<TouchShape>& own, const Ref<TouchShape>& other, Callback callback);
};

}
