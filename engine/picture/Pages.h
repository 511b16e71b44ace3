#pragma once
#include "engine/core/Math.h"

/// Large textures that small pictures share.
namespace Engine::Pages {

constexpr int longestPicture = 320;  // larger ones would gain little and leave much of a page empty

/// A number for what follows. The pixels are premultiplied RGBA.
int add(int width, int height, const uint8_t* pixels);
void remove(int slot);

struct Spot {
    unsigned texture;
    int side;  // of that texture
    int x, y, width, height;
};
const Spot& spot(int slot);

void end();

}
