#pragma once

// Code asks for actions by name. Maps in data say which keys, buttons and sticks trigger them:
//
//     {"class": "InputMaps", "player": 0, "maps": [
//         {"category": "Menu", "controller": "Keyboard", "bindings": [
//             {"action": "UISubmit", "input": "return"}, {"action": "UIVertical", "input": "down", "scale": -1}]},
//         {"category": "Menu", "controller": "Pad", "bindings": [
//             {"action": "UISubmit", "input": "a"}, {"action": "UIVertical", "input": "lefty", "scale": -1}]}]}
//
// Keys are named as in Input.h, pad inputs as in Pads.h. The mouse has "left", "right", "middle", "x", "y" (pixels
// moved) and "wheel"; custom controllers have "0" to "31". "+leftx" is the right half of an axis, "-leftx" the
// left.
#include <map>

#include "engine/files/Assets.h"
#include "engine/frame/Event.h"
#include "engine/input/InputController.h"
#include "engine/scene/Component.h"

namespace Engine {

struct InputBinding {
    FIELD(std::string, action);
    FIELD(std::string, input);
    FIELD(float, scale, 1);  // below 0: the negative side of the action
};

struct InputMap {
    FIELD(std::string, category);
    FIELD(ControllerKind, controller);
    FIELD(int, custom, 0);  // the number of the custom controller
    FIELD(bool, enabled, true);
    FIELD(std::vector<InputBinding>, bindings);
};

/// The maps of one player. Each is applied to every device it is meant for. They are active for as long as the
/// asset is loaded.
class InputMaps : public Asset {
    struct Action;

public:
    OBJECT_CLASS(InputMaps)
    InputMaps();
    ~InputMaps() override;

    FIELD(int, player, 0);
    FIELD(float, buttonDeadZone, 0.5f);  // how far a stick must be pushed to count as a pressed button
    FIELD(float, axisDeadZone, 0.1f);    // smaller values of a stick are read as 0
    FIELD(float, axisSpeed, 3);          // how fast keys move an axis, per second
    FIELD(float, longPress, 1);          // seconds
    FIELD(std::vector<InputMap>, maps);

    static InputMaps* ofPlayer(int player);
    /// The engine's own map, active whichever maps the players use: content/input/buttons.json. Empty without that
    /// file.
    static const InputMaps& buttons();

    enum class Side { Positive, Negative };
    bool has(std::string_view action) const;
    bool isPressed(std::string_view action, Side side = Side::Positive) const;
    bool isReleased(std::string_view action, Side side = Side::Positive) const;
    bool isHeld(std::string_view action, Side side = Side::Positive) const;
    bool isHeldFor(std::string_view action, float seconds) const;  // on its positive side
    bool isLongPressed(std::string_view action) const { return isHeldFor(action, longPress); }
    bool isAnyPressed(Side side = Side::Positive) const;
    float axis(std::string_view action) const;     // keys move it gradually,
    float rawAxis(std::string_view action) const;  // or here at once

    /// A map applied to one device. The order is keyboard, mouse, custom controllers, then pads as they were
    /// plugged in.
    struct LiveMap {
        std::string category;
        Ref<InputController> controller;
        /// Takes effect in the next frame. A button that is already down then is held, not pressed.
        bool isEnabled;

    private:
        friend class InputMaps;
        struct Reading {
            int input;
            int half;  // 1 or -1 if only that half of an axis counts
            float scale;
            Action* action;
            float before = 0, now = 0;
        };
        std::vector<Reading> readings;
    };
    std::vector<LiveMap>& liveMaps() { return live; }
    void setEnabled(std::string_view category, bool on);
    void setAllEnabled(bool on);

    InputController* controller(ControllerKind kind, int number = 0) const;
    CustomController* customController(int number) const;
    InputController* lastActiveController() const { return lastActive; }
    /// A pad was plugged in and its maps are ready.
    Event<InputController&> onConnected;

    void finish() override;
    static void stepAll();  // called by Input once it has taken the frame's sample

private:
    const Action* find(std::string_view action) const;
    void add(std::unique_ptr<InputController> controller);
    void followPads();
    void read(LiveMap& map);
    void step();

    std::map<std::string, std::unique_ptr<Action>, std::less<>> actions;
    std::vector<std::unique_ptr<InputController>> controllers;
    std::vector<LiveMap> live;
    Ref<InputController> lastActive;
};

/// Keeps the players' maps loaded, and thus active.
class InputManager : public Component {
public:
    COMPONENT(InputManager)
    FIELD(std::vector<Ref<InputMaps>>, players);
};

}
