#pragma once
#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdint>

/// Adds to a benchmark's line how often it allocated, from here to the end of its scope.
class Allocations {
public:
    explicit Allocations(benchmark::State& state) : state(state) {}
    ~Allocations() { state.counters["allocations"] = double(count - before); }
    static inline std::atomic<int64_t> count = 0;
    static inline std::atomic<int64_t> kept = 0;  // those not freed yet

private:
    benchmark::State& state;
    int64_t before = count;
};
