/*
 * Keeps a sliding window of decoded samples around the place a voice is playing. provide() moves
 * the window and fills it up to the wanted end; recent() looks back into what is left of the past.
 */
#include "engine/sound/SoundStream.h"

#include <algorithm>

namespace Engine {

namespace {

constexpr int64_t keptSamples = 8192;  // of the past, for recent()

}

void SoundStream::startAt(int64_t index) {
    ready.clear();
    start = index;
    next = std::clamp<int64_t>(index, 0, length);
    file.seek(next);
    // A start before 0 is filled with silence up to the first real sample.
    if (index < next) ready.resize(static_cast<size_t>((next - index) * file.channels()));
}

void SoundStream::provide(int64_t from, int64_t to, bool loops) {
    // With length 1000 and a window from 600 to 1100, a request from 50 is found at 1050, so start
    // becomes -400 and nothing is decoded twice.
    if (loops && from < start && from + length >= start && from + length <= end())
        start -= length;  // the loop has started again
    if (from < start || from > end()) startAt(from);
    // Waits until twice the kept amount has piled up, so the remaining samples are rarely moved.
    if (const int64_t old = from - start - keptSamples; old > keptSamples) {
        ready.erase(ready.begin(), ready.begin() + old * file.channels());
        start += old;
    }
    while (end() < to) {
        const int64_t missing = to - end();
        const int64_t got = next < length ? file.read(ready, std::min(missing, length - next)) : 0;
        next += got;
        if (got > 0) continue;
        // If nothing can be read even from the beginning, next is still 0 and silence follows
        // instead of an endless loop.
        if (loops && next > 0) {
            next = 0;
            file.seek(0);
        } else {
            ready.resize(ready.size() + static_cast<size_t>(missing * file.channels()));
        }
    }
}

float SoundStream::recent(int64_t index, int channel) const {
    if (index >= end()) index -= length;
    return index >= start && index < end() ? ready[static_cast<size_t>((index - start) * file.channels() + channel)]
                                           : 0;
}

}
