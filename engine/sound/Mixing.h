#pragma once
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

namespace Engine {

class SoundStream;

/// Decoded sound, mono or interleaved stereo.
struct Samples {
    std::vector<int16_t> data;
    int channels = 1;
    int rate = 48000;

    /// For long sounds: the file, which is decoded while it plays.
    std::shared_ptr<const std::string> file;
    int64_t length = 0;

    int64_t count() const { return file ? length : static_cast<int64_t>(data.size()) / channels; }
};

/// One sound that is playing. Lock the mixing before reading or writing its fields.
struct Voice {
    std::shared_ptr<const Samples> samples;
    double position = 0;       // in the sound's own samples; back to 0 once it has ended
    float pitch = 1;           // its sign doesn't matter: nothing plays backwards
    float volume[2] = {1, 1};  // left and right; changes are faded over the next block to avoid clicks
    bool loops = false;
    bool isPlaying = false;
    bool ignoresPause = false;
    int64_t startsAt = 0;  // on the mixing's clock

    /// Starts at `position`. Fades in, unless that is the beginning of the sound.
    void start();

    float volumeNow[2] = {0, 0};
    int64_t age = 0;  // samples played since it started

    /// Decodes the samples, if that is done during playback.
    std::shared_ptr<SoundStream> stream;
    std::shared_ptr<const Samples> streamed;  // the output of the stream
};

/// Mixes all voices, driven by the thread of a sound card or by the game's clock.
class Mixing {
public:
    static constexpr int rate = 48000;

    /// Takes the lock itself. All other functions expect the caller to hold it.
    void mix(std::span<float> stereo);

    std::mutex lock;
    int64_t time = 0;  // samples mixed so far

    void add(const std::shared_ptr<Voice>& voice);
    void clear();  // frees voices that have ended, so don't call it on the audio thread
    void reset();  // for the next game; only the clock goes on

    /// Before a voice is cut off or moved, this fades it out within a few milliseconds, which avoids a click.
    void release(const Voice& voice);

    bool isPaused() const { return paused; }
    void setPaused(bool on) { hold(on, stopped); }  // only voices that ignore it go on
    void setStopped(bool on) { hold(paused, on); }  // nothing goes on, not even the clock

    /// Adds the samples the voice played last, with both channels averaged and the newest at the end.
    static void addLastSamples(const Voice& voice, std::span<float> to);

private:
    bool holds(const Voice& voice) const { return stopped || (paused && !voice.ignoresPause); }
    void hold(bool pauses, bool stops);

    std::vector<std::shared_ptr<Voice>> voices;
    std::vector<Voice> fading;
    bool paused = false, stopped = false;

    /// Where several loud sounds meet, all of them get softer for a moment. A single one stays as it is.
    void limit(std::span<float> stereo);
    float level = 1;
};

}
