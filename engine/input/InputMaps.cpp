/*
 * Turns the state of input devices into named actions, once per frame. finish() makes one Action
 * for each bound name and add() applies the maps to each matching device, as readings that point
 * straight at those actions. In step(), begin() clears the sums, read() samples a map, take()
 * merges its readings into the actions, and settle() compares the result with the last frame. The
 * queries only look up what settle() left behind, so answers stay the same between steps.
 */
#include "engine/input/InputMaps.h"

#include <algorithm>
#include <cmath>

#include "engine/core/ClassOf.h"
#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/input/Pads.h"

namespace Engine {

namespace {

// Not owned. finish() adds an instance and its destructor removes it, so the order is that of
// loading.
std::vector<InputMaps*> inForce;
Ref<InputMaps> table;  // see buttons()

constexpr const char* tableAddress = "input/buttons";

}

/// The combined state of one action over all enabled maps.
struct InputMaps::Action {
    struct Direction {
        float value = 0;                    // of the input that is pushed farthest
        bool rises = false, falls = false;  // an input crossed the dead zone
        bool isHeld = false, isPressed = false, isReleased = false;
        float heldFor = 0;
    };
    // Index 0 is the positive side and 1 the negative. Both on() and the sign flips in take() rely
    // on this order.
    Direction directions[2];
    // The axis value farthest from 0, and the clamped sum of all inputs that aren't axes.
    float stick = 0, keys = 0;
    float smoothed = 0;  // follows `keys` gradually

    const Direction& on(Side side) const { return directions[side == Side::Negative]; }
    // The source pushed farther wins, and keys win a tie: a stick at 0.4 with keys at -1 gives -1.
    float raw() const { return std::abs(stick) > std::abs(keys) ? stick : keys; }
    float axis() const { return std::abs(stick) > std::abs(smoothed) ? stick : smoothed; }

    // Leaves isHeld, heldFor and smoothed alone, since settle() needs them from the last frame.
    void begin() {
        stick = keys = 0;
        for (Direction& direction : directions) {
            direction.value = 0;
            direction.rises = direction.falls = false;
        }
    }
    /// True if this input has just pressed it, in either direction.
    bool take(float before, float now, bool isAxis, float deadZone) {
        // Opposite keys cancel out, 1 and -1 giving 0, while two keys for the same side stop at 1.
        if (!isAxis)
            keys = std::clamp(keys + now, -1.0f, 1.0f);
        else if (std::abs(now) > std::abs(stick))
            stick = now;
        bool rises = false;
        for (Direction& direction : directions) {
            // The signs flip after the first pass, so the same code serves both sides. An input at
            // -0.8 leaves the positive side at 0 and raises the negative one to 0.8.
            direction.value = std::max(direction.value, now);
            // With a dead zone of 0.5, going from 0.3 to 0.7 rises. Exactly 0.5 still counts as
            // not pushed.
            const bool risesNow = before <= deadZone && now > deadZone;
            direction.rises |= risesNow;
            direction.falls |= before > deadZone && now <= deadZone;
            rises |= risesNow;
            before = -before;
            now = -now;
        }
        return rises;
    }
    // Has to run after the readings of all maps are taken. A second key for an action that is
    // already held therefore causes no new press, and letting go of one of two keys no release.
    void settle(float deadZone, float axisSpeed) {
        for (Direction& direction : directions) {
            const bool was = direction.isHeld;
            direction.isHeld = direction.value > deadZone;
            // Enabling or disabling a map while a button is held doesn't count as a press or release.
            direction.isPressed = direction.isHeld && !was && direction.rises;
            direction.isReleased = !direction.isHeld && was && direction.falls;
            // The frame of the press counts as 0 seconds. At 0.02 seconds a frame, the third held
            // frame has 0.04.
            direction.heldFor = direction.isHeld && was ? direction.heldFor + Time::unscaledDelta() : 0;
        }
        // When the keys reverse, the axis starts again from 0 instead of first running back
        // through the old side.
        if (smoothed * keys < 0) smoothed = 0;
        // At a speed of 3 and 0.02 seconds a frame, a step is at most 0.06, so a key needs 17
        // frames to get from 0 to 1.
        const float most = axisSpeed * Time::unscaledDelta();
        smoothed += std::clamp(keys - smoothed, -most, most);
    }
};

InputMaps::InputMaps() = default;
InputMaps::~InputMaps() {
    std::erase(inForce, this);
}

// The engine's own map is skipped, as it has a player number too. If several maps name the same
// player, the one loaded first is returned.
InputMaps* InputMaps::ofPlayer(int player) {
    for (InputMaps* maps : inForce)
        if (maps->player == player && maps != table) return maps;
    return nullptr;
}

const InputMaps& InputMaps::buttons() {
    // This one never goes through finish(), so it has no actions and is never stepped: each query
    // answers false or 0.
    static const InputMaps none;
    return table ? *table : none;
}

// ---- Actions

const InputMaps::Action* InputMaps::find(std::string_view action) const {
    const auto found = actions.find(action);
    return found == actions.end() ? nullptr : found->second.get();
}

bool InputMaps::has(std::string_view action) const {
    return find(action);
}
bool InputMaps::isPressed(std::string_view name, Side side) const {
    const Action* action = find(name);
    return action && action->on(side).isPressed;
}
bool InputMaps::isReleased(std::string_view name, Side side) const {
    const Action* action = find(name);
    return action && action->on(side).isReleased;
}
bool InputMaps::isHeld(std::string_view name, Side side) const {
    const Action* action = find(name);
    return action && action->on(side).isHeld;
}
bool InputMaps::isHeldFor(std::string_view name, float seconds) const {
    const Action* action = find(name);
    // Without the check of isHeld, an untouched action would pass for 0 seconds, since its heldFor
    // is 0.
    return action && action->on(Side::Positive).isHeld && action->on(Side::Positive).heldFor >= seconds;
}
bool InputMaps::isAnyPressed(Side side) const {
    return std::ranges::any_of(actions, [&](const auto& action) { return action.second->on(side).isPressed; });
}
float InputMaps::axis(std::string_view name) const {
    const Action* action = find(name);
    return action ? action->axis() : 0;
}
float InputMaps::rawAxis(std::string_view name) const {
    const Action* action = find(name);
    return action ? action->raw() : 0;
}

// ---- Maps and devices

void InputMaps::setEnabled(std::string_view category, bool on) {
    // Reaches only maps already applied to a device. A pad that is plugged in later starts with
    // the setting from the asset.
    for (LiveMap& map : live)
        if (map.category == category) map.isEnabled = on;
}
void InputMaps::setAllEnabled(bool on) {
    for (LiveMap& map : live) map.isEnabled = on;
}

InputController* InputMaps::controller(ControllerKind kind, int number) const {
    for (const auto& one : controllers)
        if (one->kind == kind && one->number == number) return one.get();
    return nullptr;
}
CustomController* InputMaps::customController(int number) const {
    // The cast holds because finish() makes the controllers of this kind as CustomController. Null
    // stays null.
    return static_cast<CustomController*>(controller(ControllerKind::Custom, number));
}

void InputMaps::finish() {
    // All actions must exist before the first add(), which fetches them with at() and would throw
    // otherwise.
    for (const InputMap& map : maps)
        for (const InputBinding& binding : map.bindings)
            if (!find(binding.action)) actions.emplace(binding.action, std::make_unique<Action>());
    add(keyboardController());
    add(mouseController());
    // Several maps may share one custom controller, so it is made only for the first that names
    // its number.
    for (const InputMap& map : maps)
        if (map.controller == ControllerKind::Custom && !customController(map.custom))
            add(std::make_unique<CustomController>(map.custom));
    for (const Pad& pad : Pads::all()) add(padController(pad));
    inForce.push_back(this);
}

void InputMaps::add(std::unique_ptr<InputController> made) {
    // Held by pointer, so a device keeps its address when the list grows.
    InputController& controller = *controllers.emplace_back(std::move(made));
    for (const InputMap& map : maps) {
        if (map.controller != controller.kind) continue;
        if (map.controller == ControllerKind::Custom && map.custom != controller.number) continue;
        LiveMap& added = live.emplace_back();
        added.category = map.category;
        added.controller = &controller;
        added.isEnabled = map.enabled;
        for (const InputBinding& binding : map.bindings) {
            std::string_view name = binding.input;
            int half = 0;  // "+x" and "-x" are the halves of an axis; "+" and "-" are keys
            // "-leftx" becomes half -1 of "leftx". The length check keeps a lone "+" or "-" whole.
            if (name.size() > 1 && name[0] == '+') half = 1;
            if (name.size() > 1 && name[0] == '-') half = -1;
            const int input = controller.find(half ? name.substr(1) : name);
            if (input < 0)
                Log::warning(address() + ": " + binding.action + ": there is no input \"" + binding.input + "\"");
            else
                added.readings.push_back({input, half, binding.scale, actions.at(binding.action).get()});
        }
        read(added);  // inputs that are already held don't count as pressed
    }
}

void InputMaps::followPads() {
    for (const Pad& pad : Pads::all()) {
        if (controller(ControllerKind::Pad, pad.number)) continue;
        add(padController(pad));
        onConnected.raise(*controllers.back());
    }
}

void InputMaps::read(LiveMap& map) {
    InputController& controller = *map.controller;
    for (LiveMap::Reading& reading : map.readings) {
        // Done for disabled maps as well, so that a button held while its map is enabled shows no
        // crossing of the dead zone.
        reading.before = reading.now;
        // A disabled device reads 0, so unlike with a disabled map, what was held on it is
        // released.
        float value = controller.isEnabled ? controller.value(reading.input) : 0;
        // Values beyond the dead zone aren't rescaled: with 0.1, a stick at 0.05 reads 0 and one
        // at 0.2 stays 0.2.
        if (controller.kind == ControllerKind::Pad && std::abs(value) < axisDeadZone) value = 0;
        // For half -1, a stick at -0.7 gives 0.7 and one at 0.7 gives 0. The scale comes
        // afterwards and may turn the result to the negative side.
        if (reading.half) value = std::max(value * static_cast<float>(reading.half), 0.0f);
        reading.now = value * reading.scale;
    }
}

void InputMaps::step() {
    // Comes first, so that a new pad already takes part in this frame.
    followPads();
    for (const auto& controller : controllers)
        if (controller->kind == ControllerKind::Custom) static_cast<CustomController&>(*controller).step();
    for (const auto& [name, action] : actions) action->begin();
    for (LiveMap& map : live) {
        read(map);
        if (!map.isEnabled) continue;
        // Only a fresh press makes a device the last active one; holding a button doesn't.
        for (const LiveMap::Reading& reading : map.readings)
            if (reading.action->take(reading.before, reading.now, map.controller->isAxis(reading.input),
                                     buttonDeadZone))
                lastActive = map.controller;
    }
    for (const auto& [name, action] : actions) action->settle(buttonDeadZone, axisSpeed);

    // Only now, since what was held on a pad that is gone had to be released.
    const auto isGone = [](const auto& controller) {
        return controller->kind == ControllerKind::Pad &&
               !std::ranges::count(Pads::all(), controller->number, &Pad::number);
    };
    // The devices go first, because their maps are then recognized by a reference that has become
    // null.
    if (std::erase_if(controllers, isGone)) std::erase_if(live, [](const LiveMap& map) { return !map.controller; });
}

void InputMaps::stepAll() {
    // Tried again each frame for as long as the file isn't there.
    if (!table && Assets::contains(tableAddress)) table = Assets::load<InputMaps>(tableAddress);
    for (size_t i = 0; i < inForce.size(); ++i) inForce[i]->step();  // a listener may load or unload others
}

}
