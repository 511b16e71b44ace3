/*
 * Times writing and reading a large made-up save as record text, next to only converting the same
 * bytes to Base64 and back, so that the difference shows the cost of the records. The data is
 * built once, before the benchmarks start: the scenes give the text, and the text gives the bytes.
 * The benchmarks only read it, so each can run alone or in any order.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "vekworks/save/RememberData.h"
#include "vekworks/save/SingleLevelData.h"
#include "vekworks/savetext/Base64.h"
#include "vekworks/savetext/RecordText.h"

using namespace Vek;

namespace {

/// The scenes of a long game: mostly remembered objects, each with a record text of its own.
std::vector<SingleLevelData> playedScenes(size_t length) {
    ColliderData remembered;
    remembered.isOn = true;
    const std::string text = RecordText::write(remembered);
    std::vector<SingleLevelData> scenes(40);
    // Base64 turns 3 bytes into 4 characters, hence 3/4 of the length, shared among 40 scenes. An
    // object is estimated as its text plus 40 bytes.
    const size_t objects = length * 3 / 4 / scenes.size() / (text.size() + 40);
    for (SingleLevelData& scene : scenes) {
        scene.sceneName = "1_2_TramDepot";
        for (size_t i = 0; i < objects; ++i) {
            ScriptData& data = scene.allScriptData.emplace_back();
            data.objectID = int(i);
            data.data = text;
            if (i % 4 == 0) scene.allTransformData.emplace_back().LocX = float(i);
        }
    }
    return scenes;
}

const auto scenes = playedScenes(5 << 20);
// These constants are initialised in the order they are declared, and each needs the one before
// it.
const std::string text = RecordText::write(scenes);
const std::string bytes = *Base64::decode(text);

void encodeBase64(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Base64::encode(bytes));
    state.counters["MB"] = double(text.size()) / 1e6;
}
void decodeBase64(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Base64::decode(text));
}
void encodeSave(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(RecordText::write(scenes));
}
void decodeSave(benchmark::State& state) {
    for (auto _ : state) {
        std::vector<SingleLevelData> read;
        // A true result means failure.
        if (RecordText::read(text, read)) state.SkipWithError("refused");
        benchmark::DoNotOptimize(read);
    }
}
BENCHMARK(encodeBase64)->Unit(benchmark::kMillisecond);
BENCHMARK(encodeSave)->Unit(benchmark::kMillisecond);
BENCHMARK(decodeBase64)->Unit(benchmark::kMillisecond);
BENCHMARK(decodeSave)->Unit(benchmark::kMillisecond);

}
