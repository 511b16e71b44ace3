#pragma once
#include <SDL2/SDL_surface.h>

#include <algorithm>
#include <memory>

#include "engine/picture/Bitmap.h"

namespace Engine {

/// The picture as the system wants it for icons and pointers, whose rows go from top to bottom.
inline std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surfaceOf(const Bitmap& picture) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32);
    const size_t row = 4 * size_t(picture.width);
    for (int y = 0; surface && y < picture.height; ++y)
        std::copy_n(&picture.pixels[size_t(picture.height - 1 - y) * row], row,
                    static_cast<uint8_t*>(surface->pixels) + size_t(y) * size_t(surface->pitch));
    return {surface, SDL_FreeSurface};
}

}
