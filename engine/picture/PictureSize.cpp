#include "engine/picture/PictureSize.h"

#include "engine/picture/Bitmap.h"

namespace Engine {

namespace {

uint32_t numberAt(std::string_view file, size_t at, size_t bytes) {
    uint32_t value = 0;
    for (const char byte : file.substr(at, bytes)) value = value << 8 | uint8_t(byte);
    return value;
}

std::optional<std::pair<int, int>> sizeIf(uint32_t width, uint32_t height) {
    return isPossible(width, height) ? std::optional(std::pair(int(width), int(height))) : std::nullopt;
}

/// Goes from segment to segment until one has the size.
std::optional<std::pair<int, int>> sizeOfJpeg(std::string_view file) {
    for (size_t at = 2; at + 9 <= file.size() && file[at] == '\xff'; at += 2 + numberAt(file, at + 2, 2)) {
        const uint32_t kind = numberAt(file, at + 1, 1);
        const bool hasSize = kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
        if (hasSize) return sizeIf(numberAt(file, at + 7, 2), numberAt(file, at + 5, 2));
    }
    return std::nullopt;
}

}

bool isPossible(uint32_t width, uint32_t height) {
    constexpr uint64_t mostPixels = 8192 * 8192;  // 256 MB
    const auto longest = uint32_t(Bitmap::longestSide);
    return width > 0 && height > 0 && width <= longest && height <= longest &&
           uint64_t{width} * height <= mostPixels;
}

std::optional<std::pair<int, int>> sizeOfPicture(std::string_view file) {
    if (file.size() >= 24 && file.starts_with("\x89PNG") && file.ends_with("IEND\xae\x42\x60\x82"))
        return sizeIf(numberAt(file, 16, 4), numberAt(file, 20, 4));
    if (file.starts_with("\xff\xd8") && file.ends_with("\xff\xd9")) return sizeOfJpeg(file);
    return std::nullopt;
}

}
