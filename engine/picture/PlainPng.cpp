#include "engine/picture/PlainPng.h"

#include <libdeflate.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string_view>

namespace Engine {

namespace {

uint32_t numberAt(std::span<const uint8_t> bytes, size_t at) {
    return uint32_t(bytes[at]) << 24 | uint32_t(bytes[at + 1]) << 16 | uint32_t(bytes[at + 2]) << 8 | bytes[at + 3];
}

/// The contents of the file's chunks, still compressed.
struct Parts {
    std::vector<uint8_t> colours;  // RGBA
    std::vector<uint8_t> packed;
};

bool collect(std::span<const uint8_t> file, Parts& parts) {
    // Other chunks could change the meaning of the colours.
    constexpr std::string_view known = "IHDR PLTE tRNS IDAT IEND bKGD pHYs sRGB tEXt tIME";
    constexpr size_t signature = 8, around = 12;  // length, type and checksum of each chunk
    for (size_t at = signature; at + around <= file.size();) {
        const size_t length = numberAt(file, at);
        if (length > file.size() - at - around) return false;
        const auto named = file.subspan(at + 4, length + 4), data = named.subspan(4);
        const std::string_view type(reinterpret_cast<const char*>(named.data()), 4);
        if (known.find(type) == known.npos) return false;
        if (libdeflate_crc32(0, named.data(), named.size()) != numberAt(file, at + 8 + length)) return false;
        if (type == "IEND") return true;
        if (type == "IDAT") parts.packed.insert(parts.packed.end(), data.begin(), data.end());
        if (type == "PLTE" && length <= 256 * 3) {
            parts.colours.resize(256 * 4);
            for (size_t part = 0; part < length; ++part) parts.colours[part / 3 * 4 + part % 3] = data[part];
            for (size_t colour = 0; colour < length / 3; ++colour) parts.colours[colour * 4 + 3] = 255;
        }
        if (type == "tRNS" && length * 4 <= parts.colours.size())
            for (size_t colour = 0; colour < length; ++colour) parts.colours[colour * 4 + 3] = data[colour];
        at += around + length;
    }
    return false;
}

uint8_t nearest(int left, int above, int corner) {
    const int guess = left + above - corner;
    const int toLeft = std::abs(guess - left), toAbove = std::abs(guess - above),
              toCorner = std::abs(guess - corner);
    if (toLeft <= toAbove && toLeft <= toCorner) return uint8_t(left);
    return uint8_t(toAbove <= toCorner ? above : corner);
}

/// What a row filter expects instead of 0.
int expected(int way, int left, int above, int corner) {
    if (way == 1) return left;
    if (way == 2) return above;
    return way == 3 ? (left + above) / 2 : nearest(left, above, corner);
}

/// Undoes one of PNG's five row filters, which store only differences from neighbouring pixels.
bool restore(int way, const uint8_t* from, uint8_t* row, const uint8_t* above, size_t length, size_t pixel) {
    if (way == 0) std::copy(from, from + length, row);
    for (size_t at = 0; way != 0 && at < length; ++at) {
        const int left = at < pixel ? 0 : row[at - pixel], corner = at < pixel ? 0 : above[at - pixel];
        row[at] = uint8_t(from[at] + expected(way, left, above[at], corner));
    }
    return way <= 4;
}

}

bool readPlainPng(std::span<const uint8_t> file, CompactBitmap& image) {
    const int depth = file[24], kind = file[25], interlace = file[28];
    constexpr int palette = 3, rgba = 6;
    Parts parts;
    if (depth != 8 || (kind != palette && kind != rgba) || interlace != 0 || !collect(file, parts)) return false;
    if (parts.colours.empty() != (kind == rgba)) return false;

    const size_t pixel = kind == rgba ? 4 : 1, length = size_t(image.width) * pixel, rows = size_t(image.height);
    std::vector<uint8_t> pixels((length + 1) * rows);  // each row begins with the number of its filter
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    if (!decompressor || libdeflate_zlib_decompress(decompressor.get(), parts.packed.data(), parts.packed.size(),
                                                    pixels.data(), pixels.size(), nullptr) != LIBDEFLATE_SUCCESS)
        return false;

    const std::vector<uint8_t> nothing(length);
    // Compact the rows in place; each moves forward, over data that has already been read.
    for (size_t at = 0; at < rows; ++at) {
        const uint8_t* from = pixels.data() + at * (length + 1);
        uint8_t* row = pixels.data() + at * length;
        if (!restore(*from, from + 1, row, at ? row - length : nothing.data(), length, pixel)) return false;
    }
    pixels.resize(length * rows);
    for (size_t top = 0, bottom = rows - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(pixels.begin() + top * length, pixels.begin() + (top + 1) * length,
                         pixels.begin() + bottom * length);
    image.pixels = std::move(pixels);
    image.colours = std::move(parts.colours);
    return true;
}

}
