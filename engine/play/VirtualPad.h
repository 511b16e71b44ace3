#pragma once
#include <SDL2/SDL.h>

namespace Engine {

/// A virtual gamepad of SDL, used by tests and plays.
class VirtualPad {
public:
    /// An unknown model by default.
    explicit VirtualPad(Uint16 vendor = 0, Uint16 product = 0) {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // the hidden window never has the focus
        SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
        SDL_VirtualJoystickDesc kind{};
        kind.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        kind.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
        kind.naxes = SDL_CONTROLLER_AXIS_MAX;
        kind.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        kind.vendor_id = vendor;
        kind.product_id = product;
        device = SDL_JoystickAttachVirtualEx(&kind);
        joystick = SDL_JoystickOpen(device);
    }
    ~VirtualPad() {
        unplug();
        SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    }
    void press(SDL_GameControllerButton button, bool down) { SDL_JoystickSetVirtualButton(joystick, button, down); }
    /// From -1 to 1, right and down being positive; triggers from 0 to 1.
    void push(SDL_GameControllerAxis axis, float to) {
        const bool isTrigger = axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT || axis == SDL_CONTROLLER_AXIS_TRIGGERRIGHT;
        const float whole = isTrigger ? 2 * to - 1 : to;
        SDL_JoystickSetVirtualAxis(joystick, axis, static_cast<Sint16>(whole * SDL_JOYSTICK_AXIS_MAX));
    }
    void unplug() {
        if (!joystick) return;
        SDL_JoystickDetachVirtual(device);
        SDL_JoystickClose(joystick);
        joystick = nullptr;
    }

private:
    int device;
    SDL_Joystick* joystick;
};

}
