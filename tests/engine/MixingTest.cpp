#include "engine/sound/Mixing.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

using namespace Engine;

namespace {

/// A tone of 500 Hz at half volume.
std::shared_ptr<Samples> tone(int rate, int channels = 1, double seconds = 1) {
    auto samples = std::make_shared<Samples>();
    samples->rate = rate;
    samples->channels = channels;
    for (int i = 0; i < seconds * rate; ++i)
        for (int c = 0; c < channels; ++c)
            samples->data.push_back(static_cast<int16_t>(16384 * std::sin(2 * std::numbers::pi * 500 * i / rate)));
    return samples;
}

std::shared_ptr<Voice> playing(std::shared_ptr<const Samples> samples, bool loops = false) {
    auto voice = std::make_shared<Voice>();
    voice->samples = std::move(samples);
    voice->loops = loops;
    voice->start();
    return voice;
}

std::vector<float> mixed(Mixing& mixing, int count, int block = 800) {
    std::vector<float> all(static_cast<size_t>(2 * count));
    for (int i = 0; i < count; i += block)
        mixing.mix({all.data() + 2 * i, static_cast<size_t>(2 * std::min(block, count - i))});
    return all;
}

}

TEST(MixingTest, KeepsPitchAtAnySampleRateAndBlockSize) {
    const struct {
        int rate, channels;
        float pitch;
    } cases[] = {{48000, 1, 1}, {48000, 2, 1}, {44100, 1, 1}, {22050, 2, 1}, {48000, 1, 0.5f}, {44100, 2, 1.5f}};
    for (const auto& one : cases) {
        Mixing mixing;
        const auto voice = playing(tone(one.rate, one.channels), true);  // 500 waves, no seam
        voice->pitch = one.pitch;
        mixing.add(voice);
        const auto out = mixed(mixing, 150000, 777);
        double worst = 0;
        for (int i = 0; i < 150000; ++i) {
            const double wanted = 0.5 * std::sin(2 * std::numbers::pi * 500 * one.pitch * i / Mixing::rate);
            worst = std::max({worst, std::abs(out[2 * i] - wanted), std::abs(out[2 * i + 1] - wanted)});
        }
        EXPECT_LT(worst, 0.0015) << one.rate << " x" << one.channels << " at " << one.pitch;
    }
}

TEST(MixingTest, StartsAndEndsOnTheExactSample) {
    Mixing mixing;
    const auto samples = std::make_shared<Samples>();
    samples->data.assign(1000, 16384);
    const auto voice = playing(samples);
    voice->startsAt = 1234;
    mixing.add(voice);
    const auto out = mixed(mixing, 3000, 500);
    for (int i = 0; i < 3000; ++i) ASSERT_EQ(out[2 * i], i >= 1234 && i < 2234 ? 0.5f : 0.0f) << i;
    EXPECT_FALSE(voice->isPlaying);
    EXPECT_EQ(voice->position, 0);
}

TEST(MixingTest, LoudSoundsTogetherKeepTheirRoundPeaks) {
    Mixing mixing;
    std::vector<std::shared_ptr<Voice>> voices;
    for (int i = 0; i < 4; ++i) mixing.add(voices.emplace_back(playing(tone(Mixing::rate))));
    mixed(mixing, Mixing::rate / 500);  // a wave, in which they get softer
    mixing.clear();                     // each frame lists them anew
    for (const auto& voice : voices) mixing.add(voice);
    const auto out = mixed(mixing, Mixing::rate / 500);
    for (size_t i = 2; i < 48; i += 2) EXPECT_GT(out[i], out[i - 2]) << i;
    EXPECT_NEAR(out[48], 0.98f, 0.005f);
    EXPECT_NEAR(out[8], 0.98 * std::sin(std::numbers::pi / 12), 0.005) << "they stay as soft as they were";
}

TEST(MixingTest, StopPauseAndVolumeChangesMakeNoClicks) {
    Mixing mixing;
    const auto samples = std::make_shared<Samples>();
    samples->data.assign(48000, 32767);
    const auto voice = playing(samples);
    mixing.add(voice);
    std::vector<float> out = mixed(mixing, 800);
    const auto more = [&] {
        const auto next = mixed(mixing, 800);
        out.insert(out.end(), next.begin(), next.end());
    };
    voice->volume[0] = 0.2f;
    more();
    mixing.setPaused(true);
    more();
    EXPECT_EQ(out.back(), 0);
    mixing.setPaused(false);
    more();
    EXPECT_EQ(voice->position, 2400);  // it didn't move while paused
    voice->ignoresPause = true;
    mixing.setStopped(true);
    more();
    EXPECT_EQ(out.back(), 0);
    mixing.setStopped(false);
    more();
    EXPECT_EQ(voice->position, 3200);
    mixing.release(*voice);
    voice->isPlaying = false;
    more();
    EXPECT_EQ(out.back(), 0);
    for (size_t i = 2; i < out.size(); ++i) ASSERT_NEAR(out[i], out[i - 2], 0.006) << i;
}

TEST(MixingTest, ReturnsLastSamplesOfAVoice) {
    Mixing mixing;
    const auto voice = playing(tone(44100));
    voice->volume[0] = voice->volume[1] = 0.5f;
    voice->start();
    mixing.add(voice);
    std::vector<float> last(64);
    const auto out = mixed(mixing, 40);
    Mixing::addLastSamples(*voice, last);
    for (int i = 0; i < 64; ++i) ASSERT_NEAR(last[i], i < 24 ? 0 : out[2 * (i - 24)], 1e-5) << i;
}
