#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/frame/Routine.h"

namespace Engine {

class VirtualPad;

/// The fingers, keys and pad of a play.
class Hands {
public:
    Hands();
    ~Hands();

    Routine tap(Vector2 place);
    Routine drag(Vector2 from, Vector2 to, float seconds);
    Routine key(const std::string& name, float seconds = 0);
    /// By the names in Pads.h.
    Routine press(const std::string& button, float seconds = 0);
    Routine hold(const std::string& button, bool down);
    Routine push(const std::string& stick, float to);
    /// Taps, drags, keys and buttons at random, and leaves the sticks in the middle. By "pad", "keys" or "finger" alone,
    /// by "turns" with each for a while, else with all at once.
    Routine playWildly(unsigned seed, const std::string& by, const std::function<bool()>& goesOn);

private:
    Routine plugIn();

    std::unique_ptr<VirtualPad> pad;  // plugged in as soon as it is needed
};

}
