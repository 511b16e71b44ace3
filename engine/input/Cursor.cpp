/*
 * Remembers whether the pointer is shown and locked, and passes changes on to SDL only while its
 * video is running; otherwise just the remembered values change. A picture isn't remembered then.
 */
#include "engine/input/Cursor.h"

#include <SDL2/SDL.h>

#include <utility>

#include "engine/picture/Surface.h"
#include "engine/picture/Texture.h"

namespace Engine {

namespace {

bool visible = true, locked = false;
SDL_Cursor* own = nullptr;

}

bool Cursor::isVisible() {
    return visible;
}
void Cursor::setVisible(bool on) {
    visible = on;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_ShowCursor(on ? SDL_ENABLE : SDL_DISABLE);
}

bool Cursor::isLocked() {
    return locked;
}
void Cursor::setLocked(bool on) {
    if (on == locked) return;
    locked = on;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetRelativeMouseMode(on ? SDL_TRUE : SDL_FALSE);
}

// The new cursor is set before the old one is freed, as SDL may still be showing the old one. If
// SDL can't make a cursor, the default one appears.
void Cursor::setPicture(const Texture* picture, Vector2 hotSpot) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    SDL_Cursor* const before = std::exchange(own, nullptr);
    if (picture) own = SDL_CreateColorCursor(surfaceOf(picture->read()).get(), int(hotSpot.x), int(hotSpot.y));
    SDL_SetCursor(own ? own : SDL_GetDefaultCursor());
    if (before) SDL_FreeCursor(before);
}

}
