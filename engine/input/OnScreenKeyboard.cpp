/*
 * Remembers whether text entry is open and starts SDL's text input only where the system has a
 * screen keyboard, so isOpen() works the same without one.
 */
#include "engine/input/OnScreenKeyboard.h"

#include <SDL2/SDL.h>

#include "engine/input/Input.h"
#include "engine/text/Utf.h"

namespace Engine::OnScreenKeyboard {

namespace {
bool opened = false;
}

void open() {
    opened = true;
    if (SDL_HasScreenKeyboardSupport()) SDL_StartTextInput();
}

void close() {
    opened = false;
    if (SDL_HasScreenKeyboardSupport()) SDL_StopTextInput();
}

bool isOpen() {
    return opened;
}

std::string edited(std::string text) {
    // Removals come before the new text, whatever their order within the frame.
    for (const std::string& key : Input::keyStrokes())
        if (key == "backspace") Utf::removeLast(text);
    return text + Input::text();
}

void step() {
    if (opened && (Input::isKeyPressed("return") || Input::isKeyPressed("escape"))) close();
}

}
