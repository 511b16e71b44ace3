/*
 * Feeds made-up touches, mouse moves, keys and pad buttons into the game, as coroutines that let
 * frames pass between a press and its release so that the game can notice both. Touches, mouse and
 * keys go through Input, while pad moves go through one VirtualPad that is made on first need and
 * then kept. A finger left down by one drag is remembered for the next. playWildly() is built from
 * the other routines: it awaits one move at a time and draws its choices from its own seeded
 * generator.
 */
#include "engine/play/Hands.h"

#include <algorithm>
#include <array>
#include <random>
#include <stdexcept>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/input/Pads.h"
#include "engine/platform/Screen.h"
#include "engine/play/Look.h"
#include "engine/play/VirtualPad.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Selectable.h"

namespace Engine {

// Defined here, where VirtualPad is complete: the header only declares it, and unique_ptr needs
// the whole type to delete it.
Hands::Hands() = default;
Hands::~Hands() = default;

Routine Hands::tap(Vector2 place) {
    Input::feedTouch(0, Touch::Phase::Began, place);
    for (int i = 0; i < 3; ++i) co_await nextFrame();  // as short as a quick tap
    Input::feedTouch(0, Touch::Phase::Ended, place);
    co_await nextFrame();
    co_await nextFrame();
}

Routine Hands::point(Vector2 place) {
    Input::feedMouse(place);
    for (int i = 0; i < 3; ++i) co_await nextFrame();
}

Routine Hands::click(int button) {
    for (const bool down : {true, false}) {
        Input::feedMouseButton(button, down);
        for (int i = 0; i < 3; ++i) co_await nextFrame();
    }
}

Routine Hands::drag(Vector2 from, Vector2 to, float seconds, bool staysDown) {
    // A finger still down from the last drag gets no second Began, so both drags are one touch to
    // the game. isDown takes the new wish at the same time.
    if (!std::exchange(isDown, staysDown)) Input::feedTouch(0, Touch::Phase::Began, from);
    const double begun = Time::real();
    for (float done = 0; done < 1;) {
        co_await nextFrame();
        // With 0.5 seconds and 0.1 passed, done is 0.2, a fifth of the way. The limit of 1 ends
        // the movement exactly at `to`, and zero seconds jump there after one frame.
        done = seconds > 0 ? std::min(float(Time::real() - begun) / seconds, 1.0f) : 1;
        Input::feedTouch(0, Touch::Phase::Moved, lerp(from, to, done));
    }
    co_await nextFrame();
    if (staysDown) co_return;
    Input::feedTouch(0, Touch::Phase::Ended, to);
    co_await nextFrame();
    co_await nextFrame();
}

Routine Hands::key(const std::string& name, float seconds) {
    if (!Input::isKey(name)) throw std::runtime_error("a keyboard has no \"" + name + "\"");
    Input::feedKey(name, true);
    if (seconds > 0) co_await realSeconds(seconds);
    for (int i = 0; i < 3; ++i) co_await nextFrame();
    Input::feedKey(name, false);
    co_await nextFrame();
    co_await nextFrame();
}

Routine Hands::plugIn() {
    if (pad) co_return;
    pad = std::make_unique<VirtualPad>();
    for (int i = 0; i < 3; ++i) co_await nextFrame();  // until the game has noticed it
}

Routine Hands::press(const std::string& button, float seconds) {
    co_await hold(button, true);
    if (seconds > 0) co_await realSeconds(seconds);
    // Even with zero seconds the button is down for at least three frames: two pass inside hold()
    // and one here.
    co_await nextFrame();
    co_await hold(button, false);
}

Routine Hands::hold(const std::string& button, bool down) {
    const int number = Pad::buttonOf(button);
    // Checked before plugIn(), so a wrong name doesn't connect a pad.
    if (number < 0) throw std::runtime_error("a pad has no \"" + button + "\", only " + Pad::names());
    co_await plugIn();
    pad->press(SDL_GameControllerButton(number), down);
    co_await nextFrame();
    co_await nextFrame();
}

Routine Hands::push(const std::string& stick, float to) {
    const int axis = Pad::axisOf(stick);
    if (axis < 0) throw std::runtime_error("a pad has no \"" + stick + "\", only " + Pad::names());
    co_await plugIn();
    pad->push(SDL_GameControllerAxis(axis), to);
    co_await nextFrame();
    co_await nextFrame();
}

namespace {

// key() throws for a name that Input doesn't know, so a name added here must be one that it knows.
constexpr std::array keys{"up", "down", "left", "right", "return", "escape", "space", "tab", "a", "b",
                          "c",  "d",    "e",    "f",     "i",      "j",      "l",     "m",   "o", "p",
                          "q",  "r",    "s",    "w",     "x",      "z",      "1",     "2",   "3", "f1"};
constexpr std::array buttons{"a",     "b",    "x",    "y",      "leftshoulder", "rightshoulder",
                             "start", "back", "dpup", "dpdown", "dpleft",       "dpright"};
constexpr std::array sticks{"leftx", "lefty", "rightx", "righty"};

/// Which of a hundred numbers belong to each device. playWildly() makes its move by such a number.
struct Share {
    const char* by;
    size_t from, to;
};
// The ranges must agree with the limits in playWildly(): fingers below 70, keys below 85, the pad
// from there to 99.
constexpr std::array shares{Share{"finger", 0, 70}, Share{"keys", 70, 85}, Share{"pad", 85, 100}};

}

Routine Hands::playWildly(unsigned seed, const std::string& by, const std::function<bool()>& goesOn) {
    std::mt19937 random(seed);  // separate, so the game's random numbers don't change
    const auto below = [&](size_t most) { return random() % most; };
    const auto place = [&] {
        // x gets a statement of its own because C++ leaves the order of two arguments open, and a
        // seed must give the same places everywhere.
        const float x = float(below(size_t(Screen::width())));
        return Vector2(x, below(size_t(Screen::height())));
    };
    auto share = std::ranges::find(shares, by, &Share::by);
    for (int moves = 0; goesOn(); ++moves) {
        // Draws a device anew for every ten moves, so the same one may come twice in a row. Move 0
        // draws too.
        if (by == "turns" && moves % 10 == 0) share = shares.begin() + below(shares.size());
        // For "keys" this is 70 plus 0 to 14, which the branches below take as a key. A `by` that
        // names no device leaves share at the end and allows all hundred numbers.
        const size_t what = share == shares.end() ? below(100) : share->from + below(share->to - share->from);
        if (what < 35) {
            co_await tap(place());
        } else if (what < 60) {  // most of a picture doesn't react, so aim at a control
            const auto controls = Scenes::findAll<Selectable>();
            const Selectable* control = controls.empty() ? nullptr : controls[below(controls.size())];
            const auto seen =
                control && control->isInteractable() ? Look::placeOnScreen(control->object()) : std::nullopt;
            if (!seen) continue;
            co_await tap(*seen);
        } else if (what < 70) {
            const Vector2 from = place(), to = place();
            co_await drag(from, to, float(below(10)) / 10);
        } else if (what < 85) {
            const std::string name = keys[below(keys.size())];
            co_await key(name);
        } else if (what < 95) {
            const std::string name = buttons[below(buttons.size())];
            co_await press(name);
        } else {
            const std::string stick = sticks[below(sticks.size())];
            // Gives -1, 0 or 1.
            co_await push(stick, float(below(3)) - 1);
        }
        // Waits 0 to 59 frames, so some moves follow at once and others after a pause.
        for (size_t frames = below(60); frames > 0; --frames) co_await nextFrame();
    }
    for (const std::string stick : sticks) co_await push(stick, 0);
}

}
