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

/// Decodes the frames of a video slightly ahead, on its own thread.
class VideoStream {
public:
    /// Throws std::runtime_error if the file isn't a video.
    explicit VideoStream(const std::string& file);
    ~VideoStream();

    /// Moves on to the frame for this time, or the latest one decoded so far; with `patiently` it waits for the
    /// right one. Returns true if the frame has changed. To go back, use seek().
    bool advance(double time, bool patiently);
    void seek(double time);

    const std::vector<uint8_t>& pixels() const { return present.pixels; }  // RGBA, rows from bottom to top

private:
    void decode();

    std::unique_ptr<FilmReader> decoder;  // used only by the thread
    FilmReader::Picture present;
    bool takesAny = true;  // after a seek, the first frame is accepted whatever its time

    std::mutex lock;
    std::condition_variable changed;
    std::deque<FilmReader::Picture> ahead;
    std::vector<std::vector<uint8_t>> spare;
    double wanted = -1;  // the time to seek to; -1 for none
    bool hasEnded = false, isClosing = false;
    std::thread thread;
};

}
