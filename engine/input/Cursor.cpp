#include "engine/input/Cursor.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <utility>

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

void Cursor::setPicture(const Texture* picture, Vector2 hotSpot) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    SDL_Cursor* const before = std::exchange(own, nullptr);
    if (picture) {
        Bitmap image = picture->read();
        const int row = image.width * 4;
        for (int y = 0; y < image.height / 2; ++y)
            std::swap_ranges(image.pixels.begin() + y * row, image.pixels.begin() + (y + 1) * row,
                             image.pixels.begin() + (image.height - 1 - y) * row);
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(image.pixels.data(), image.width, image.height,
                                                                  32, row, SDL_PIXELFORMAT_RGBA32);
        own = SDL_CreateColorCursor(surface, static_cast<int>(hotSpot.x), static_cast<int>(hotSpot.y));
        SDL_FreeSurface(surface);
    }
    SDL_SetCursor(own ? own : SDL_GetDefaultCursor());
    if (before) SDL_FreeCursor(before);
}

}
