#pragma once
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace Engine {

struct Samples;

/// The pictures of a video file, decoded a little ahead on a thread of its own.
class VideoStream {
public:
    struct Facts {
        int width = 0, height = 0;
        double seconds = 0;
        double rate = 0;  // frames a second
    };
    /// Throws std::runtime_error for a file that is no video.
    static Facts factsOf(const std::string& file);
    /// Its whole sound track; none if it has no sound.
    static std::shared_ptr<const Samples> soundOf(const std::string& file);

    explicit VideoStream(const std::string& file);  // throws as well
    ~VideoStream();

    /// Moves on to the picture of that time, or as near as decoding has come; patiently, it waits for the right
    /// one. True when another picture is there than before. Before the present picture it goes by seek() alone.
    bool advance(double time, bool patiently);
    void seek(double time);

    const std::vector<uint8_t>& pixels() const { return present.pixels; }  // RGBA, rows from the bottom up

private:
    struct Picture {
        double time = 0;
        std::vector<uint8_t> pixels;
    };
    class Decoder;
    void decode();

    std::unique_ptr<Decoder> decoder;  // the thread's
    Picture present;
    bool takesAny = true;  // after a seek the first picture counts, whatever its time

    std::mutex lock;
    std::condition_variable changed;
    std::deque<Picture> ahead;
    std::vector<std::vector<uint8_t>> spare;
    double wanted = -1;  // where to seek to
    bool hasEnded = false, isClosing = false;
    std::thread thread;
};

}
