#include "engine/input/OnScreenKeyboard.h"

#include <SDL2/SDL.h>

#include <vector>

#include "engine/input/Input.h"
#include "engine/text/Utf.h"

namespace Engine::OnScreenKeyboard {

namespace {

bool opened = false;
std::string written;

void eraseLast() {
    const std::u16string units = Utf::toUtf16(written);
    std::vector<int> starts;
    Utf::findClusters(units, starts);
    if (starts.size() > 1) written = Utf::toUtf8(std::u16string_view(units).substr(0, starts[starts.size() - 2]));
}

}

void open(std::string text) {
    written = std::move(text);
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
const std::string& text() {
    return written;
}

void step() {
    if (!opened) return;
    for (const std::string& key : Input::keyStrokes())
        if (key == "backspace") eraseLast();
    written += Input::text();
    if (Input::isKeyPressed("return") || Input::isKeyPressed("escape")) close();
}

}
