#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/Switch.h"

union SDL_Event;

namespace Engine {

/// A game controller. Its inputs have SDL's names: "a", "b", "x", "y", "start", "leftshoulder", "dpup", "leftx",
/// "lefttrigger" …
struct Pad {
    int number = 0;  // a new one each time it is plugged in
    std::string name;
    std::string model;  // the same for all pads of one model
    Switch buttons[21];
    float axes[6] = {};  // -1 to 1, right and down positive; triggers 0 to 1

    static int buttonOf(std::string_view name);  // -1 for none
    static int axisOf(std::string_view name);
    static std::string names();  // of all inputs: "a, b, x, …"
};

/// The connected pads, in the order they were plugged in, as one sample per frame.
namespace Pads {

const std::vector<Pad>& all();

// ---- For Input, which keeps all input events in order

struct Change {
    enum class Kind { Came, Left, Button, Axis };
    Kind kind;
    int pad;
    int input = 0;
    float value = 0;
};
/// Reads a pad's event; false if the event is something else.
bool read(const SDL_Event& event, Change& change);
bool take(const Change& change);  // false: it has to wait for the next frame
void beginFrame();
void letGo();  // of everything that is held; the pads stay
void close();

}

}
