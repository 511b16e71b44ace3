#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Object.h"
#include "engine/frame/Event.h"
#include "engine/input/Switch.h"

namespace Engine {

struct Pad;

ENUMERATION(ControllerKind, Keyboard, Mouse, Pad, Custom)

/// An input device, as the maps of one player read it. References to a gamepad read as null once it is unplugged.
class InputController : public Object {
public:
    static constexpr const char* className = "InputController";
    const Class& type() const override;

    const ControllerKind kind;
    const int number;         // a pad's or a custom controller's
    const std::string model;  // the same for all pads of one model

    bool isEnabled = true;  // if not, it reads as untouched
    virtual bool isAnyHeld() const = 0;
    virtual bool isAnyPressed() const = 0;

    /// Finds an input by its name in the maps; -1 if there is none.
    virtual int find(std::string_view input) = 0;
    virtual bool isAxis(int /*input*/) const { return false; }
    virtual float value(int input) const = 0;

protected:
    InputController(ControllerKind kind, int number = 0, std::string model = {})
        : kind(kind), number(number), model(std::move(model)) {}
};

/// Has buttons "0" to "31", which the game itself presses and releases.
class CustomController : public InputController {
public:
    explicit CustomController(int number) : InputController(ControllerKind::Custom, number) {}

    void setButton(int button, bool held);  // takes effect in the next frame,
    Event<> onSample;                       // or in this one if it is set in a listener of this event

    void step();  // called once a frame by the maps
    bool isAnyHeld() const override;
    bool isAnyPressed() const override;
    int find(std::string_view input) override;
    float value(int input) const override;

private:
    bool wanted[32] = {};
    Switch buttons[32];
};

std::unique_ptr<InputController> keyboardController();
std::unique_ptr<InputController> mouseController();
std::unique_ptr<InputController> padController(const Pad& pad);

}
