/*
 * Times looking up a variable by its id among 30 and among 3000.
 */
#include <benchmark/benchmark.h>

#include "vekworks/variables/VariableIndex.h"

using namespace Vek;

namespace {

/// The time must not grow with the number of variables.
void findVariable(benchmark::State& state) {
    std::vector<GVar> variables(size_t(state.range(0)));
    for (size_t i = 0; i < variables.size(); ++i) variables[i].id = int(i);
    VariableIndex index;
    int id = 0;
    for (auto _ : state) {
        // Steps of 7 reach every id, as 7 shares no factor with 30 or 3000: 7, 14, 21, 28, 5.
        id = (id + 7) % int(variables.size());
        benchmark::DoNotOptimize(index.Find(variables, id));
    }
}
BENCHMARK(findVariable)->Arg(30)->Arg(3000);

}
