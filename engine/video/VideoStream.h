#pragma once
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/video/FilmLibrary.h"

namespace Engine {

/// The pictures of a video file, decoded a little ahead on a thread of its own.
class VideoStream {
public:
    /// Throws std::runtime_error for a file that is no video.
    explicit VideoStream(const std::string& file);
    ~VideoStream();

    /// Moves on to the picture of that time, or as near as decoding has come; patiently, it waits for the right
    /// one. True when another picture is there than before. Before the present picture it goes by seek() alone.
    bool advance(double time, bool patiently);
    void seek(double time);

    const std::vector<uint8_t>& pixels() const { return present.pixels; }  // RGBA, rows from the bottom up

private:
    void decode();

    std::unique_ptr<FilmReader> decoder;  // the thread's
    FilmReader::Picture present;
    bool takesAny = true;  // after a seek the first picture counts, whatever its time

    std::mutex lock;
    std::condition_variable changed;
    std::deque<FilmReader::Picture> ahead;
    std::vector<std::vector<uint8_t>> spare;
    double wanted = -1;  // where to seek to
    bool hasEnded = false, isClosing = false;
    std::thread thread;
};

}
