// What a play watches while it goes on: whether the picture freezes or blinks, sheets of what moves, and the memory.
#include <malloc.h>

#include <algorithm>
#include <cstdlib>
#include <deque>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Picture.h"
#include "engine/play/Film.h"
#include "engine/play/Play.h"

/// Provided by the sanitizers when they manage the memory.
extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace Engine {

Routine Play::watch(double seconds) {
    constexpr double longest = 2;
    const double end = Time::real() + seconds;
    double changed = Time::real();
    std::vector<uint8_t> last;
    while (Time::real() < end) {
        GraphicsDevice::fillsPixels = true;
        co_await endOfFrame();
        std::vector<uint8_t> present = Picture::screen().read().pixels;
        if (present != last) changed = Time::real();
        last = std::move(present);
        if (Time::real() > changed + longest)
            throw std::runtime_error("the picture hasn't changed for two seconds");
        co_await realSeconds(0.1f);
    }
}

Routine Play::tellBlinks() {
    constexpr int columns = 64, rows = 36, longest = 3;
    constexpr int clearly = 14, alike = 4;  // differences, of 255
    constexpr int many = columns * rows / 12;
    std::deque<Bitmap> seen;
    const auto differ = [&seen](size_t picture, size_t at) {
        int most = 0;
        for (size_t part = at; part < at + 3; ++part)
            most = std::max(most, std::abs(seen[picture].pixels[part] - seen[0].pixels[part]));
        return most;
    };
    for (;; co_await nextFrame()) {
        GraphicsDevice::fillsPixels = true;
        co_await endOfFrame();
        seen.push_back(Picture::screen().read().scaled(columns, rows));
        if (seen.size() < longest + 2) continue;
        for (size_t later = 2; later < seen.size(); ++later) {
            int blinking = 0;
            for (size_t at = 0; at < seen[0].pixels.size(); at += 4)
                blinking += differ(1, at) > clearly && differ(later, at) <= alike;
            if (blinking < many) continue;
            Log::warning("The picture blinks: a part of it was another for " + std::to_string(later - 1) +
                         " frames, " + std::to_string(later + 1) + " frames ago");
            seen.clear();
            break;
        }
        if (!seen.empty()) seen.pop_front();
    }
}

Routine Play::fillSheets(std::string folder) {
    Film film(std::move(folder));
    for (double due = 0;; co_await nextFrame()) {
        if (Time::real() < due) continue;
        due = Time::real() + Film::interval - Time::tolerance;
        GraphicsDevice::fillsPixels = true;  // only in these frames, which is much faster
        co_await endOfFrame();
        std::string line = std::to_string(Time::real());
        line.resize(line.find('.') + 2);
        if (at < steps.size()) {
            line += "  " + std::to_string(steps[at].line) + ":";
            for (const std::string& word : steps[at].words) line += " " + word;
        }
        film.add(Picture::screen().read(), line);
    }
}

/// Draws for a second first, because the graphics driver takes and gives back memory only as it draws. Each picture is
/// read, or the driver would hold the commands of one frame at one time and of eight at another: up to 13 MB.
Routine Play::compareMemory() {
    for (int frames = 0; frames < 60; ++frames) {
        co_await nextFrame();
        GraphicsDevice::fillsPixels = true;
        co_await endOfFrame();
        Picture::screen().read();
    }
    const struct mallinfo2 heap = mallinfo2();  // large blocks, such as backgrounds, are only in `hblkhd`
    const auto allocated = __sanitizer_get_current_allocated_bytes;
    const size_t now = allocated ? allocated() : heap.uordblks + heap.hblkhd;
    const std::string text = std::to_string(now >> 20) + " MB are in use";
    Log::info(text);
    if (memory && now > memory + memory / 10)
        throw std::runtime_error(text + ", after " + std::to_string(memory >> 20));
    memory = now;
}

}
