#pragma once
#include <cstdint>
#include <string>

/// Makes a mono 16-bit WAV file from raw samples.
inline std::string soundOf(const std::string& samples, uint32_t rate = 8000) {
    const auto number = [](size_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += char(value >> 8 * i);
        return text;
    };
    return "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(rate, 4) + number(rate * 2, 4) + number(2, 2) + number(16, 2) + "data" +
           number(samples.size(), 4) + samples;
}

/// Makes a silent sound file.
inline std::string silence(uint32_t seconds) {
    return soundOf(std::string(16000 * seconds, 0));
}
