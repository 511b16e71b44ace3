// Mixing 32 sources should use less than 5 % of one core: below 50 ms for one second of sound.
#include <benchmark/benchmark.h>

#include "engine/sound/Mixing.h"

using namespace Engine;

namespace {

std::shared_ptr<Samples> noise(int rate, int channels) {
    auto samples = std::make_shared<Samples>();
    samples->rate = rate;
    samples->channels = channels;
    for (int i = 0; i < 10 * rate * channels; ++i)
        samples->data.push_back(static_cast<int16_t>((i * 7919) % 20011));
    return samples;
}

/// One second, in blocks as a sound card requests them.
void mixASecond(benchmark::State& state) {
    const auto samples = noise(static_cast<int>(state.range(0)), 2);
    Mixing mixing;
    for (int i = 0; i < 32; ++i) {
        const auto voice = std::make_shared<Voice>();
        voice->samples = samples;
        voice->loops = true;
        voice->position = i * 1000;
        voice->start();
        mixing.add(voice);
    }
    std::vector<float> block(2 * 512);
    for (auto _ : state)
        for (int i = 0; i < Mixing::rate; i += 512) {
            mixing.mix(block);
            benchmark::DoNotOptimize(block.data());
        }
    state.counters["percent of a core"] = benchmark::Counter(
        static_cast<double>(state.iterations()) / 100, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(mixASecond)->Arg(48000)->Arg(44100)->Unit(benchmark::kMillisecond);

}
