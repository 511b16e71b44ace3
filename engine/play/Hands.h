#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/frame/Routine.h"

namespace Engine {

class VirtualPad;

/// Simulates fingers, a mouse, keys and a gamepad for plays.
class Hands {
public:
    Hands();
    ~Hands();

    Routine tap(Vector2 place);
    Routine point(Vector2 place);   // with a mouse
    Routine click(int button = 0);  // of it, where it points
    /// A finger that stays down goes on with the next drag.
    Routine drag(Vector2 from, Vector2 to, float seconds, bool staysDown = false);
    Routine key(const std::string& name, float seconds = 0);
    /// Uses the names in Pads.h.
    Routine press(const std::string& button, float seconds = 0);
    Routine hold(const std::string& button, bool down);
    Routine push(const std::string& stick, float to);
    /// Taps, drags and presses keys and buttons at random, then centres the sticks. `by` is "pad", "keys" or
    /// "finger" for only one of them, "turns" for one after the other, else all are used together.
    Routine playWildly(unsigned seed, const std::string& by, const std::function<bool()>& goesOn);

private:
    Routine plugIn();

    std::unique_ptr<VirtualPad> pad;  // connected when it is first needed
    bool isDown = false;              // the finger
};

}
