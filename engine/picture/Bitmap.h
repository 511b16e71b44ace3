#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Engine {

/// A picture in memory: straight RGBA, one byte per channel, rows from bottom to top. Safe on worker threads.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    static inline int longestSide = 16384;  // the largest texture size of the graphics device

    /// Reads a PNG or JPEG file, whatever its extension. Throws std::runtime_error if it can't be read.
    static Bitmap read(const std::string& file);
    static Bitmap parse(std::span<const uint8_t> bytes);
    std::string png() const;
    /// Uses the nearest pixel, without smoothing.
    Bitmap scaled(int newWidth, int newHeight) const;
};

/// A picture with an optional palette, as PNG files store it. Most drawings have few colours, so that one byte per
/// pixel is enough: a quarter of the memory.
struct CompactBitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;   // palette indices, or RGBA if there is no palette
    std::vector<uint8_t> colours;  // the palette, as RGBA

    static CompactBitmap read(const std::string& file);
    static CompactBitmap parse(std::span<const uint8_t> bytes);
    /// Some rows as RGBA. They are written to `room` only if the picture has a palette.
    const uint8_t* rows(int first, int count, std::vector<uint8_t>& room) const;
};

}
