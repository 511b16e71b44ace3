/*
 * Times finding an item by its id in the InventoryManager and in an std::unordered_map with the
 * same ids, each with 30 and with 3000 items.
 */
#include <benchmark/benchmark.h>

#include <unordered_map>

#include "vekworks/managers/InventoryManager.h"

using namespace Vek;

namespace {

/// The time must not grow with the number of items.
void findItem(benchmark::State& state) {
    InventoryManager manager;
    manager.items.resize(size_t(state.range(0)));
    for (size_t i = 0; i < manager.items.size(); ++i) manager.items[i].id = int(i);
    int id = 0;
    for (auto _ : state) {
        // 7 has no factor in common with 30 or 3000, so every id has its turn, out of order: 7,
        // 14, 21, 28, 5 with 30 items.
        id = (id + 7) % int(manager.items.size());
        benchmark::DoNotOptimize(manager.GetItem(id));
    }
}
BENCHMARK(findItem)->Arg(30)->Arg(3000);

/// The yardstick.
void findInMap(benchmark::State& state) {
    std::unordered_map<int, InvItem> items;
    for (int i = 0; i < state.range(0); ++i) items[i].id = i;
    int id = 0;
    for (auto _ : state) {
        id = (id + 7) % int(items.size());
        benchmark::DoNotOptimize(&items.at(id));
    }
}
BENCHMARK(findInMap)->Arg(30)->Arg(3000);

}
