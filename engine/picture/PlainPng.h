#pragma once
#include "engine/picture/Bitmap.h"

namespace Engine {

/// Decodes the usual kinds of PNG file, with an 8-bit palette or 8-bit RGBA, four times as fast as libpng. `image`
/// must have its size already. Returns false for other kinds and for broken files.
bool readPlainPng(std::span<const uint8_t> file, CompactBitmap& image);

}
