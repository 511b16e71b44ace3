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
};

}
