#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Engine {

/// A picture in memory: straight RGBA, a byte each, rows from the bottom up. Safe on worker threads.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    /// A PNG or JPEG file, whatever its name says. Throws std::runtime_error for what cannot be read.
    static Image read(const std::string& file);
    static Image parse(std::span<const uint8_t> bytes);
    std::string png() const;
};

}
