#pragma once
#include "engine/picture/Bitmap.h"

namespace Engine {

/// The pixels of the usual kind of PNG file, in a quarter of the time that libpng takes: a byte for each pixel's colour
/// in a palette, or four for its RGBA. The image has its size already. False for all other kinds and for broken files.
bool readPlainPng(std::span<const uint8_t> file, CompactBitmap& image);

}
