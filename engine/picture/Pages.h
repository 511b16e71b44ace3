#pragma once
#include "engine/core/Math.h"

/// Texture atlases that small pictures share.
namespace Engine::Pages {

constexpr int longestPicture = 320;  // larger pictures would gain little and waste much of a page

/// Returns a slot number for the functions below.
int add(int width, int height);
void write(int slot, const uint8_t* pixels);  // premultiplied RGBA
void remove(int slot);
void dropEmpty();  // pages; while something is drawn, a picture may have left its page just now

struct Spot {
    unsigned texture;
    int side;  // of the page's texture
    int x, y, width, height;
};
const Spot& spot(int slot);

void end();

}
