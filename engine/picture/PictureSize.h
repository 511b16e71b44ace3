#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

namespace Engine {

/// Whether a picture of this size can be shown.
bool isPossible(uint32_t width, uint32_t height);

/// Reads the width and height from the header of a picture file; nullopt if only decoding can tell what to show.
std::optional<std::pair<int, int>> sizeOfPicture(std::string_view file);

}
