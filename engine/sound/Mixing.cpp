/*
 * Adds up the playing voices into interleaved stereo, resampled by their pitch and the rate of
 * their file. mix() clears the block, renders the voices that aren't held, then the short tails of
 * released ones, and finally lowers the peaks. Within a block a voice's volume moves in a straight
 * line from its last value to the wanted one, so that changes don't click. mix() takes the lock
 * itself; the functions that change the lists leave that to their caller.
 */
#include "engine/sound/Mixing.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/SoundStream.h"

namespace Engine {

namespace {

constexpr int fadingSamples = Mixing::rate / 200;  // 5 ms
// Brings 16-bit samples into the range from -1 to 1.
constexpr float fullScale = 1.0f / 32768;

constexpr float loudest = 0.98f;

/// What little is still above that. Cut off, it would crackle.
float pressed(float sample) {
    constexpr float room = 1 - loudest;
    // The excess is squeezed into the room below 1: a sample of 1.0 is 0.02 over and becomes 0.98
    // + 0.02 * 0.02 / 0.04 = 0.99.
    const float over = std::abs(sample) - loudest;
    return over <= 0 ? sample : std::copysign(loudest + room * over / (over + room), sample);
}

// How far the position moves for each mixed sample: 0.5 for a file of 24,000 Hz at pitch 1. A
// negative pitch plays forwards too.
double stepOf(const Voice& voice) {
    return static_cast<double>(std::abs(voice.pitch)) * voice.samples->rate / Mixing::rate;
}

/// Interpolates between two samples by a curve that also uses their outer neighbours.
float between(float before, float from, float to, float after, float part) {
    // A Catmull-Rom curve: part 0 gives from and part 1 gives to, so neighbouring pieces join
    // without a jump.
    return from + 0.5f * part *
                      (to - before +
                       part * (2 * before - 5 * from + 4 * to - after + part * (3 * (from - to) + after - before)));
}

float sampleAt(const Samples& samples, int64_t index, int channel, bool loops) {
    const int64_t count = samples.count();
    if (index < 0 || index >= count) {
        if (!loops) return 0;
        // The second remainder is for negative indices: of 100 samples, -1 becomes 99.
        index = (index % count + count) % count;
    }
    return samples.data[static_cast<size_t>(index * samples.channels + channel)];
}

float sampleAt(const Voice& voice, double position, int channel) {
    const auto index = static_cast<int64_t>(position);
    const auto part = static_cast<float>(position - static_cast<double>(index));
    const auto at = [&](int64_t i) {
        return voice.stream ? voice.stream->recent(i, channel) : sampleAt(*voice.samples, i, channel, voice.loops);
    };
    return part == 0 ? at(index) : between(at(index - 1), at(index), at(index + 1), at(index + 2), part);
}

/// The volume of both channels, changing linearly from sample to sample.
struct Ramp {
    float left, right, leftStep, rightStep;

    float leftAt(int i) const { return left + leftStep * static_cast<float>(i); }
    float rightAt(int i) const { return right + rightStep * static_cast<float>(i); }
    void advance(int count) {
        left = leftAt(count);
        right = rightAt(count);
    }
};

// Adds count samples without moving the voice. render() chooses count so that no position in the
// run reaches the sound's end.
template <int channels>
void addRun(const Voice& voice, const Ramp& ramp, double step, float* out, int count) {
    const auto from = static_cast<int64_t>(voice.position);
    // The curve needs one sample before a position and two after it, hence the margin on both
    // sides.
    if (voice.stream)
        voice.stream->provide(from - 1, static_cast<int64_t>(voice.position + step * count) + 3, voice.loops);
    const int64_t first = voice.stream ? voice.stream->first() : 0;  // index of the first available sample
    const int64_t end = voice.stream ? voice.stream->end() : voice.samples->count();
    const int16_t* data = voice.stream ? voice.stream->data() : voice.samples->data.data();
    // On whole samples at the mixer's own rate nothing has to be interpolated. For mono, channels
    // - 1 is 0, so both sides get the same sample.
    if (step == 1 && static_cast<double>(from) == voice.position) {
        data += (from - first) * channels;
        for (int i = 0; i < count; ++i) {
            out[2 * i] += data[i * channels] * ramp.leftAt(i);
            out[2 * i + 1] += data[i * channels + channels - 1] * ramp.rightAt(i);
        }
        return;
    }
    for (int i = 0; i < count; ++i) {
        // Calculated from i instead of added up, so rounding errors don't accumulate.
        const double position = voice.position + step * i;
        const auto index = static_cast<int64_t>(position);
        float left, right;
        // Here all four neighbours lie in the data and can be read directly. At the edges
        // sampleAt() fetches them one by one.
        if (index > first && index + 2 < end) {
            const auto part = static_cast<float>(position - static_cast<double>(index));
            const int16_t* at = data + (index - first) * channels;
            left = between(at[-channels], at[0], at[channels], at[2 * channels], part);
            right = left;
            if constexpr (channels == 2) right = between(at[-1], at[1], at[3], at[5], part);
        } else {
            left = sampleAt(voice, position, 0);
            right = channels == 2 ? sampleAt(voice, position, 1) : left;
        }
        out[2 * i] += left * ramp.leftAt(i);
        out[2 * i + 1] += right * ramp.rightAt(i);
    }
}

void render(Voice& voice, float* out, int count) {
    const auto end = static_cast<double>(voice.samples->count());
    const double step = stepOf(voice);
    // At its very beginning a sound has its volume at once, so its attack isn't softened. One that
    // starts elsewhere rises from 0.
    if (voice.age == 0 && voice.position == 0) std::ranges::copy(voice.volume, voice.volumeNow);
    const float scale = fullScale / static_cast<float>(count);
    Ramp ramp{voice.volumeNow[0] * fullScale, voice.volumeNow[1] * fullScale,
              (voice.volume[0] - voice.volumeNow[0]) * scale, (voice.volume[1] - voice.volumeNow[1]) * scale};
    voice.volumeNow[0] = voice.volume[0];
    voice.volumeNow[1] = voice.volume[1];
    voice.age += count;

    while (count > 0 && voice.isPlaying) {
        // Samples until the end is reached: at 98.5 of 100 with step 0.5 these are 3, for 98.5, 99
        // and 99.5. At pitch 0 the position stands still, so the run fills the block.
        const double left = step > 0 ? std::ceil((end - voice.position) / step) : count;
        const int run = static_cast<int>(std::min<double>(left, count));
        if (run > 0) {
            (voice.samples->channels == 2 ? addRun<2> : addRun<1>)(voice, ramp, step, out, run);
            ramp.advance(run);
            voice.position += step * run;
            out += 2 * run;
            count -= run;
        }
        if (voice.position < end) continue;
        voice.isPlaying = voice.loops && end > 0;
        // A loop keeps what it went beyond the end: 100.5 of 100 becomes 0.5. A finished voice
        // returns to 0, by which updateAll() tells it from a paused one.
        voice.position = voice.isPlaying ? std::fmod(voice.position, end) : 0;
    }
}

}

void Voice::start() {
    // The stream is kept as long as the samples are the same, so going on after a pause doesn't
    // open it again.
    if (streamed != samples) {
        streamed = samples;
        stream = samples && samples->file ? std::make_shared<SoundStream>(samples->file, samples->length) : nullptr;
    }
    isPlaying = samples != nullptr;
    age = 0;
    volumeNow[0] = volumeNow[1] = 0;
}

void Mixing::mix(std::span<float> stereo) {
    const std::lock_guard guard(lock);
    std::ranges::fill(stereo, 0.0f);
    const auto count = static_cast<int>(stereo.size() / 2);
    for (const auto& voice : voices) {
        if (!voice->isPlaying || holds(*voice)) continue;
        // With time at 48,000 and a start at 48,100, a block of 512 leaves 100 samples untouched
        // and renders 412. A start beyond the block waits; one in the past begins at once.
        const auto late = static_cast<int>(std::clamp<int64_t>(voice->startsAt - time, 0, count));
        if (late < count) render(*voice, stereo.data() + 2 * late, count - late);
    }
    for (Voice& voice : fading) {
        if (!voice.isPlaying) continue;
        // A single pass of up to 240 samples brings the tail to volume 0. holds() isn't asked,
        // since tails must be heard just when a pause begins.
        render(voice, stereo.data(), std::min(count, fadingSamples));
        voice.isPlaying = false;
    }
    limit(stereo);
    if (!stopped) time += count;
}

void Mixing::limit(std::span<float> stereo) {
    constexpr float recovery = 20.0f / rate;  // for each sample
    const auto isLoud = [](float sample) { return std::abs(sample) > loudest; };
    const auto firstLoud = std::ranges::find_if(stereo, isLoud) - stereo.begin();
    float peak = loudest;
    for (const float sample : stereo) peak = std::max(peak, std::abs(sample));
    const float wanted = loudest / peak;
    // The level sinks evenly and arrives with the first loud sample. With a peak of 1.96, wanted
    // is 0.5; from level 1, with the first loud sample in stereo pair 99, each of 100 pairs lowers
    // it by 0.005.
    const float softer = (level - wanted) / static_cast<float>(firstLoud / 2 + 1);
    for (size_t i = 0; i < stereo.size(); i += 2) {
        level = level > wanted ? std::max(level - softer, wanted) : std::min(level + recovery, wanted);
        stereo[i] = pressed(stereo[i] * level);
        stereo[i + 1] = pressed(stereo[i + 1] * level);
    }
}

void Mixing::release(const Voice& voice) {
    // Such a voice can't be heard at the moment, so there is nothing to fade out.
    if (!voice.isPlaying || voice.age == 0 || holds(voice)) return;
    Voice& faded = fading.emplace_back(voice);
    faded.volume[0] = faded.volume[1] = 0;
}

void Mixing::add(const std::shared_ptr<Voice>& voice) {
    // A voice listed twice would be rendered twice in each block and run at double speed.
    if (std::ranges::find(voices, voice) == voices.end()) voices.push_back(voice);
}

void Mixing::clear() {
    voices.clear();
    // Tails that weren't mixed yet stay, or their sounds would break off.
    std::erase_if(fading, [](const Voice& voice) { return !voice.isPlaying; });
}

void Mixing::reset() {
    voices.clear();
    fading.clear();  // or the next game would begin with the end of these sounds
    paused = stopped = false;
    level = 1;
}

void Mixing::hold(bool pauses, bool stops) {
    for (const auto& voice : voices) {
        const bool willHold = stops || (pauses && !voice->ignoresPause);
        if (!voice->isPlaying || willHold == holds(*voice)) continue;
        // Works by the old paused and stopped, which are therefore set after the loop: a voice
        // about to be held leaves a tail, while one that was held leaves none and then rises from
        // volume 0.
        release(*voice);
        voice->volumeNow[0] = voice->volumeNow[1] = 0;
    }
    paused = pauses;
    stopped = stops;
}

void Mixing::addLastSamples(const Voice& voice, std::span<float> to) {
    if (!voice.isPlaying) return;
    const double step = stepOf(voice);
    const auto end = static_cast<double>(voice.samples->count());
    double position = voice.position;
    // Walks back from the present position, at most as far as the voice has played since its
    // start, and fills the span from its end.
    for (size_t i = 0; i < std::min(to.size(), static_cast<size_t>(voice.age)); ++i) {
        position -= step;
        if (position < 0 && voice.loops) position += end;
        if (position < 0) break;
        const float left = sampleAt(voice, position, 0);
        const float right = voice.samples->channels == 2 ? sampleAt(voice, position, 1) : left;
        to[to.size() - 1 - i] += (left * voice.volumeNow[0] + right * voice.volumeNow[1]) * 0.5f * fullScale;
    }
}

}
