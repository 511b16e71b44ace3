#pragma once
#include "engine/shapes/TouchShape.h"

namespace Engine {

/// Derive a component from this too, and it is told in the physics steps what its object's shapes touch. On the
/// object of a Body it hears of all shapes of that body. One of the two shapes must belong to a body, and at least
/// one must be a trigger. A shape that is switched off touches nothing; one that was destroyed gives no exit.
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
    /// Moves the bodies, then reports touches. Only the loop calls it, in each physics step.
    static void step();

private:
    struct Pair;
    using Callback = void (TouchListener::*)(TouchShape& other);

    static void find(std::vector<Pair>& pairs);
    static void tell(const Pair& pair, Callback callback);
    static void tell(const Ref<TouchShape>& own, const Ref<TouchShape>& other, Callback callback);
};

}
