#pragma once
#include <cstdint>
#include <string>

/// A sound file in which nothing is heard.
inline std::string silence(uint32_t seconds) {
    const auto number = [](uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += char(value >> 8 * i);
        return text;
    };
    const uint32_t size = 16000 * seconds;
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(8000, 4) + number(16000, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) +
           std::string(size, 0);
}
