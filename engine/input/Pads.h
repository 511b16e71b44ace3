#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/Switch.h"

union SDL_Event;

namespace Engine {

/// A game controller. Its inputs bear SDL's names: "a", "b", "x", "y", "start", "leftshoulder", "dpup", "leftx",
/// "lefttrigger" …
struct Pad {
    int number = 0;  // another one each time it is plugged in
    std::string name;
    std::string model;  // an id that all pads of a kind share
    Switch buttons[21];
    float axes[6] = {};  // -1 to 1, right and down positive; triggers 0 to 1

    static int buttonOf(std::string_view name);  // -1 for none
    static int axisOf(std::string_view name);
};

/// Those plugged in, in the order in which they came, as one sample a frame.
namespace Pads {

const std::vector<Pad>& all();
/// All motors of the first pad; without one, or without motors, nothing happens.
void vibrate(float strength, float seconds);

// ---- For Input, which keeps the order of all that happens

struct Change {
    enum class Kind { Came, Left, Button, Axis };
    Kind kind;
    int pad;
    int input = 0;
    float value = 0;
};
/// What the event means, if it is one of a pad's.
bool read(const SDL_Event& event, Change& change);
bool take(const Change& change);  // false: not in this frame any more
void beginFrame();
void reset();

}

}
