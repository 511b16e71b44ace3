#pragma once
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

namespace Engine {

class SoundStream;

/// A sound, one or two channels side by side.
struct Samples {
    std::vector<int16_t> data;
    int channels = 1;
    int rate = 48000;

    /// A long one keeps its file instead and is decoded while it plays.
    std::shared_ptr<const std::string> file;
    int64_t length = 0;

    int64_t count() const { return file ? length : static_cast<int64_t>(data.size()) / channels; }
};

/// One playing of a sound. Its fields are read and written under the mixing's lock.
struct Voice {
    std::shared_ptr<const Samples> samples;
    double position = 0;  // in the sound's own samples; 0 again once it has ended
    float pitch = 1;
    float volume[2] = {1, 1};  // left and right; reached within the next block, so that no step is heard
    bool loops = false;
    bool isPlaying = false;
    bool ignoresPause = false;
    int64_t startsAt = 0;  // of the mixing's time

    /// From the position on. Where the sound itself begins it has its full volume at once.
    void start();

    float volumeNow[2] = {0, 0};
    int64_t age = 0;  // samples given out since it started

    /// Where its samples come from if they are decoded while it plays.
    std::shared_ptr<SoundStream> stream;
    std::shared_ptr<const Samples> streamed;  // what the stream gives
};

/// Adds up all voices. Either a sound card's thread asks for its next samples, or the game's own clock does.
class Mixing {
public:
    static constexpr int rate = 48000;

    /// Takes the lock, as nothing else here does.
    void mix(std::span<float> stereo);

    std::mutex lock;
    int64_t time = 0;  // samples mixed so far

    void add(const std::shared_ptr<Voice>& voice);
    void clear();  // frees what has ended, so it is not for the mixing's thread

    /// Lets a voice that is about to be cut off or moved fade within a few milliseconds, which avoids a click.
    void release(const Voice& voice);

    bool isPaused() const { return paused; }
    void setPaused(bool on);  // only voices that ignore it go on

    /// Adds what the voice gave out last, both channels averaged, the newest sample at the end.
    static void addLastSamples(const Voice& voice, std::span<float> to);

private:
    std::vector<std::shared_ptr<Voice>> voices;
    std::vector<Voice> fading;
    bool paused = false;
};

}
