#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Engine {

/// A picture in memory: straight RGBA, a byte each, rows from the bottom up. Safe on worker threads.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    static inline int longestSide = 16384;  // what the device can show

    /// A PNG or JPEG file, whatever its name says. Throws std::runtime_error for what cannot be read.
    static Bitmap read(const std::string& file);
    static Bitmap parse(std::span<const uint8_t> bytes);
    std::string png() const;
    /// Each pixel is the nearest one.
    Bitmap scaled(int newWidth, int newHeight) const;
};

/// A picture as its file holds it: most drawn ones have few colours and a byte for each pixel, a quarter of the room.
struct CompactBitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;   // numbers of colours; RGBA itself where there are none
    std::vector<uint8_t> colours;  // RGBA

    static CompactBitmap read(const std::string& file);
    static CompactBitmap parse(std::span<const uint8_t> bytes);
    /// Their RGBA, in the given room if they must be written out.
    const uint8_t* rows(int first, int count, std::vector<uint8_t>& room) const;
};

}
