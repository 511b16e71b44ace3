#include "engine/video/VideoStream.h"

#include <algorithm>
#include <utility>

namespace Engine {

namespace {

constexpr size_t mostAhead = 4;

}

VideoStream::VideoStream(const std::string& file)
    : decoder(FilmLibrary::get().open(file)), thread([this] { decode(); }) {}

VideoStream::~VideoStream() {
    {
        const std::lock_guard guard(lock);
        isClosing = true;
    }
    changed.notify_all();
    thread.join();
    decoder.reset();
    FilmLibrary::rest();
}

void VideoStream::decode() {
    double from = 0;
    std::unique_lock guard(lock);
    while (true) {
        changed.wait(guard, [&] { return isClosing || wanted >= 0 || (!hasEnded && ahead.size() < mostAhead); });
        if (isClosing) return;
        const double seeks = std::exchange(wanted, -1);
        FilmReader::Picture picture;
        if (!spare.empty()) {
            picture.pixels = std::move(spare.back());
            spare.pop_back();
        }
        guard.unlock();
        if (seeks >= 0) decoder->seek(from = seeks);
        const bool isThere = decoder->next(from, picture);
        guard.lock();
        if (wanted >= 0) continue;  // a newer seek has replaced this one
        if (isThere)
            ahead.push_back(std::move(picture));
        else
            hasEnded = true;
        changed.notify_all();
    }
}

void VideoStream::seek(double time) {
    {
        const std::lock_guard guard(lock);
        wanted = std::max(time, 0.0);
        ahead.clear();
        hasEnded = false;
        takesAny = true;
    }
    changed.notify_all();
}

bool VideoStream::advance(double time, bool patiently) {
    bool isNew = false;
    std::unique_lock guard(lock);
    while (true) {
        if (patiently) changed.wait(guard, [&] { return !ahead.empty() || hasEnded; });
        if (ahead.empty() || (ahead.front().time > time + 1e-6 && !takesAny)) break;
        if (!present.pixels.empty()) spare.push_back(std::move(present.pixels));
        present = std::move(ahead.front());
        ahead.pop_front();
        takesAny = false;
        isNew = true;
        changed.notify_all();
    }
    return isNew;
}

}
