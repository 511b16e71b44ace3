/*
 * Gives keyboard, mouse, pads and game-driven controllers one interface: find() turns an input's
 * name into a number, and value() reads that number for the current frame. A number is valid only
 * for the controller that gave it, and a failed find() must not be passed on to value(). Keyboard,
 * Mouse and PluggedPad keep no input state and ask Input or Pads each time, while CustomController
 * has its own buttons, which step() samples.
 */
#include "engine/input/InputController.h"

#include <SDL2/SDL.h>

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/input/Input.h"
#include "engine/input/Pads.h"

namespace Engine {

namespace {

bool isDown(const Switch& button) {
    return button.down;
}
bool isPressed(const Switch& button) {
    return button.isPressed();
}

class Keyboard : public InputController {
public:
    Keyboard() : InputController(ControllerKind::Keyboard) {}

    bool isAnyHeld() const override { return Input::isAnyKeyHeld(); }
    bool isAnyPressed() const override { return Input::isAnyKeyPressed(); }
    int find(std::string_view key) override {
        if (!Input::isKey(key)) return -1;
        // The number is the key's place in this list. Nothing is removed, so numbers stay valid;
        // finding the same key twice gives two numbers that both work.
        keys.emplace_back(key);
        return static_cast<int>(keys.size()) - 1;
    }
    float value(int key) const override { return Input::isKeyHeld(keys[static_cast<size_t>(key)]) ? 1 : 0; }

private:
    std::vector<std::string> keys;
};

class Mouse : public InputController {
public:
    Mouse() : InputController(ControllerKind::Mouse) {}

    bool isAnyHeld() const override {
        return Input::isMouseHeld(0) || Input::isMouseHeld(1) || Input::isMouseHeld(2);
    }
    bool isAnyPressed() const override {
        return Input::isMousePressed(0) || Input::isMousePressed(1) || Input::isMousePressed(2);
    }
    int find(std::string_view input) override {
        // The name must match exactly, in small letters.
        const auto found = std::find(std::begin(names), std::end(names), input);
        return found == std::end(names) ? -1 : static_cast<int>(found - std::begin(names));
    }
    // The buttons are 0 to 2, so everything from X on is an axis.
    bool isAxis(int input) const override { return input >= X; }
    float value(int input) const override {
        switch (input) {
            case X:
                // Axes give the frame's movement in pixels or notches, so they aren't limited to
                // 1.
                return Input::mouseMovement().x;
            case Y:
                return Input::mouseMovement().y;
            case Wheel:
                return Input::wheel().y;
            default:
                return Input::isMouseHeld(input) ? 1 : 0;
        }
    }

private:
    static constexpr std::string_view names[] = {"left", "right", "middle", "x", "y", "wheel"};
    enum { X = 3, Y, Wheel };  // indices of the names; the buttons before them have the numbers of Input
};

// Keeps the pad's number instead of a pointer and looks the pad up for each query. A pad that has
// been unplugged reads as 0 and as not held.
class PluggedPad : public InputController {
public:
    explicit PluggedPad(const Pad& pad) : InputController(ControllerKind::Pad, pad.number, pad.model) {}

    bool isAnyHeld() const override { return any(isDown); }
    bool isAnyPressed() const override { return any(isPressed); }
    int find(std::string_view input) override {
        const int button = Pad::buttonOf(input), axis = Pad::axisOf(input);
        if (button >= 0) return button;
        // Buttons and axes share one range of numbers: axis 2 becomes 102, and value() subtracts
        // 100 again.
        return axis >= 0 ? firstAxis + axis : -1;
    }
    bool isAxis(int input) const override { return input >= firstAxis; }
    float value(int input) const override {
        const Pad* pad = here();
        if (!pad) return 0;
        if (isAxis(input)) return pad->axes[input - firstAxis];
        return pad->buttons[input].down ? 1 : 0;
    }

private:
    static constexpr int firstAxis = 100;  // smaller inputs are buttons

    const Pad* here() const {
        for (const Pad& pad : Pads::all())
            if (pad.number == number) return &pad;
        return nullptr;
    }
    bool any(bool (*test)(const Switch&)) const {
        const Pad* pad = here();
        return pad && std::any_of(std::begin(pad->buttons), std::end(pad->buttons), test);
    }
};

}

const Class& InputController::type() const {
    return classOf<InputController>();
}

// Only notes the wish; the button changes in the next step(). Numbers out of range are ignored.
void CustomController::setButton(int button, bool held) {
    if (button >= 0 && button < static_cast<int>(std::size(wanted))) wanted[button] = held;
}

void CustomController::step() {
    // Raised first, so that a handler's calls to setButton() count in this very step.
    onSample.raise();
    for (size_t i = 0; i < std::size(buttons); ++i) {
        // Cleared before set(), so that a press shows as changed for one step. If a button is set
        // to held and back between two steps, only the last wish is seen and there is no press.
        buttons[i].changed = false;
        buttons[i].set(wanted[i]);
    }
}

bool CustomController::isAnyHeld() const {
    return std::any_of(std::begin(buttons), std::end(buttons), isDown);
}
bool CustomController::isAnyPressed() const {
    return std::any_of(std::begin(buttons), std::end(buttons), isPressed);
}

int CustomController::find(std::string_view input) {
    // Inputs are named by their numbers: "3" gives 3, while text that isn't a number gives -1.
    const int button = numberOfText<int>(input).value_or(-1);
    return button < static_cast<int>(std::size(buttons)) ? button : -1;
}

float CustomController::value(int input) const {
    return buttons[input].down ? 1 : 0;
}

std::unique_ptr<InputController> keyboardController() {
    return std::make_unique<Keyboard>();
}
std::unique_ptr<InputController> mouseController() {
    return std::make_unique<Mouse>();
}
std::unique_ptr<InputController> padController(const Pad& pad) {
    return std::make_unique<PluggedPad>(pad);
}

}
