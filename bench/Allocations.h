#pragma once
#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdint>

/// Reports how many allocations a benchmark made while this object was alive.
class Allocations {
public:
    explicit Allocations(benchmark::State& state) : state(state) {}
    ~Allocations() { state.counters["allocations"] = double(count - before); }
    static inline std::atomic<int64_t> count = 0;
    static inline std::atomic<int64_t> kept = 0;  // not freed yet

private:
    benchmark::State& state;
    int64_t before = count;
};
