#pragma once
#include <optional>
#include <string_view>
#include <utility>

#include "engine/picture/Bitmap.h"

namespace Engine {

/// Whether a picture of this size can be shown.
bool isPossible(uint32_t width, uint32_t height);

/// Reads the width and height from the header of a PNG file; nullopt if only decoding can tell what to show.
std::optional<std::pair<int, int>> sizeOfPng(std::string_view file);

/// Decodes the usual kinds of PNG file, with an 8-bit palette or 8-bit RGBA, four times as fast as libpng. `image`
/// must have its size already. Returns false for other kinds and for broken files.
bool readPlainPng(std::span<const uint8_t> file, CompactBitmap& image);

}
