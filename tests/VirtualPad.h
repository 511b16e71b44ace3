#pragma once
#include <SDL2/SDL.h>

/// SDL's own idea of a pad, plugged in and pressed by the test.
class VirtualPad {
public:
    VirtualPad() {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // the hidden window never has the focus
        SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
        device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                           SDL_CONTROLLER_BUTTON_MAX, 0);
        joystick = SDL_JoystickOpen(device);
    }
    ~VirtualPad() {
        unplug();
        SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    }
    void press(SDL_GameControllerButton button, bool down) { SDL_JoystickSetVirtualButton(joystick, button, down); }
    void push(SDL_GameControllerAxis axis, int to) {
        SDL_JoystickSetVirtualAxis(joystick, axis, static_cast<Sint16>(to));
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
