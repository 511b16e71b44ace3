/*
 * Keeps the list of connected pads up to date from SDL's controller events, in two steps. read()
 * translates an event into a Change, and take() applies it to the list or refuses it, in which
 * case the caller has to offer it again in a later frame. beginFrame() must run in between, since
 * it clears the marks that make a button refuse a second change. Handles aren't stored: a pad is
 * known by SDL's instance id, from which handleOf() gets the handle.
 */
#include "engine/input/Pads.h"

#include <SDL2/SDL.h>

#include <algorithm>

namespace Engine {

namespace {

std::vector<Pad> pads;

SDL_GameController* handleOf(int number) {
    return SDL_GameControllerFromInstanceID(number);
}

/// The usual pads have ids that the game knows. SDL's own differ by maker and by cable or radio, even for the same kind
/// of pad.
std::string modelOf(SDL_GameController* pad) {
    switch (SDL_GameControllerGetType(pad)) {
        case SDL_CONTROLLER_TYPE_XBOX360:
        case SDL_CONTROLLER_TYPE_XBOXONE:
            return "19002688-7406-4f4a-8340-8d25335406c8";
        case SDL_CONTROLLER_TYPE_PS3:  // has the same signs
        case SDL_CONTROLLER_TYPE_PS4:
            return "cd9718bf-a87a-44bc-8716-60a0def28a9f";
        case SDL_CONTROLLER_TYPE_PS5:
            return "5286706d-19b4-4a45-b635-207ce78d8394";
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_PRO:
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_JOYCON_LEFT:
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_JOYCON_RIGHT:
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_JOYCON_PAIR:
            return "switch";
        default:
            break;
    }
    // 32 hexadecimal digits and the closing zero.
    char text[33];
    SDL_JoystickGetGUIDString(SDL_JoystickGetGUID(SDL_GameControllerGetJoystick(pad)), text, sizeof text);
    return text;
}

auto find(int number) {
    return std::ranges::find_if(pads, [&](const Pad& pad) { return pad.number == number; });
}

}

int Pad::buttonOf(std::string_view name) {
    // The copy is needed because SDL expects a closing zero, which a string_view doesn't promise.
    return SDL_GameControllerGetButtonFromString(std::string(name).c_str());
}
int Pad::axisOf(std::string_view name) {
    return SDL_GameControllerGetAxisFromString(std::string(name).c_str());
}

std::string Pad::names() {
    std::string all;
    const auto add = [&all](const char* name) { all += (all.empty() ? "" : ", ") + std::string(name); };
    for (int i = 0; i < SDL_CONTROLLER_BUTTON_MAX; ++i)
        add(SDL_GameControllerGetStringForButton(SDL_GameControllerButton(i)));
    for (int i = 0; i < SDL_CONTROLLER_AXIS_MAX; ++i)
        add(SDL_GameControllerGetStringForAxis(SDL_GameControllerAxis(i)));
    return all;
}

const std::vector<Pad>& Pads::all() {
    return pads;
}

bool Pads::read(const SDL_Event& event, Change& change) {
    switch (event.type) {
        case SDL_CONTROLLERDEVICEADDED: {
            // Here "which" is a device index, but in the other events it is the instance id. So
            // the id has to be asked of the opened pad.
            SDL_GameController* opened = SDL_GameControllerOpen(event.cdevice.which);
            if (!opened) return false;
            change = {Change::Kind::Came, SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(opened))};
            return true;
        }
        case SDL_CONTROLLERDEVICEREMOVED:
            change = {Change::Kind::Left, event.cdevice.which};
            return true;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            change = {Change::Kind::Button, event.cbutton.which, event.cbutton.button,
                      event.type == SDL_CONTROLLERBUTTONDOWN ? 1.0f : 0.0f};
            return true;
        case SDL_CONTROLLERAXISMOTION:
            // SDL's range is lopsided: -32768 / 32767 is slightly below -1 and is raised to it,
            // while 32767 gives exactly 1.
            change = {Change::Kind::Axis, event.caxis.which, event.caxis.axis,
                      std::max(static_cast<float>(event.caxis.value) / 32767, -1.0f)};
            return true;
        default:
            return false;
    }
}

bool Pads::take(const Change& change) {
    const auto pad = find(change.pad);
    if (change.kind == Change::Kind::Came) {
        SDL_GameController* handle = handleOf(change.pad);
        // A pad that is already listed, or that has no open handle any more, is passed over. The
        // change still counts as dealt with.
        if (pad != pads.end() || !handle) return true;
        const char* name = SDL_GameControllerName(handle);
        pads.push_back({.number = change.pad, .name = name ? name : "", .model = modelOf(handle)});
        return true;
    }
    // Late events of a pad that isn't listed are dropped. Answering false would make them wait for
    // nothing.
    if (pad == pads.end()) return true;
    if (change.kind == Change::Kind::Left) {
        SDL_GameControllerClose(handleOf(change.pad));
        pads.erase(pad);
    } else if (change.kind == Change::Kind::Button) {
        // The only case that can answer false: if a button goes down and up within one frame, the
        // release has to wait for the next. Buttons beyond the array are ignored.
        if (change.input < static_cast<int>(std::size(pad->buttons)))
            return pad->buttons[change.input].set(change.value > 0);
    } else if (change.input < static_cast<int>(std::size(pad->axes))) {
        // Axes never wait; the last value within a frame wins.
        pad->axes[change.input] = change.value;
    }
    return true;
}

void Pads::beginFrame() {
    for (Pad& pad : pads)
        for (Switch& button : pad.buttons) button.changed = false;
}

void Pads::letGo() {
    for (Pad& pad : pads) {
        // A fresh Switch is up and unchanged, so letting go this way doesn't show as a release in
        // isReleased().
        std::ranges::fill(pad.buttons, Switch());
        std::ranges::fill(pad.axes, 0.0f);
    }
}

void Pads::close() {
    // The numbers are the only way to the handles, so closing comes before clearing the list.
    for (const Pad& pad : pads) SDL_GameControllerClose(handleOf(pad.number));
    pads.clear();
}

}
