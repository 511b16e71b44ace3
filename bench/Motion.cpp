// The cost of animation. Compare each benchmark with its yardstick, if it has one.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "Content.h"
#include "engine/core/ClassOf.h"
#include "engine/loop/Loop.h"
#include "engine/motion/Tween.h"

using namespace Engine;

namespace {

// Each of the ten thousand tweens needs a float of its own to write to, and this object is no more
// than that.
class Gauge : public Object {
public:
    OBJECT_CLASS(Gauge)
    float value = 0;
};

struct Gauges {
    Content content;
    Loop loop{content.settings()};
    std::vector<std::unique_ptr<Gauge>> list;
    Gauges() {
        for (int i = 0; i < 10'000; ++i) list.push_back(std::make_unique<Gauge>());
        loop.frames(2);
    }
};

/// One frame with ten thousand tweens. Must not allocate.
void runningTweens(benchmark::State& state) {
    Gauges gauges;
    // A length of 1e6 at 1/60 per step lasts 60 million steps, so no tween is meant to end while
    // it is measured.
    for (auto& gauge : gauges.list) tween<&Gauge::value>(*gauge, 1, 1e6f);
    // The first step runs before the counting starts, so that one-time work does not count as an
    // allocation per frame.
    Tweens::step();
    const Allocations allocations(state);
    for (auto _ : state) Tweens::step();
}
void runningTweensYardstick(benchmark::State& state) {
    struct Change {
        float* value;
        float from, change, elapsed, length;
    };
    Gauges gauges;
    std::vector<Change> changes;
    for (auto& gauge : gauges.list) changes.push_back({&gauge->value, 0, 1, 0, 1e6f});
    for (auto _ : state) {
        for (Change& change : changes) {
            change.elapsed += 1.0f / 60;
            // Eases out: halfway, at t = 0.5, the value has already covered 0.5 * 1.5 = 0.75 of
            // the change.
            const float t = change.elapsed / change.length;
            *change.value = change.from + change.change * t * (2 - t);
        }
        // Makes the compiler treat the written floats as read, or it could drop the stores.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(runningTweens);
BENCHMARK(runningTweensYardstick);

}
