// Converting the scenes of a save, about 5 MB of text, compared with only converting its bytes to Base64 and back.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>

#include "engine/core/ClassOf.h"
#include "vekworks/save/records/SingleLevelData.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/savetext/Base64.h"
#include "vekworks/savetext/RecordText.h"

using namespace Vek;

namespace {

/// The scenes of a long game. Most objects are remembered, each with its own record text.
std::vector<SingleLevelData> playedScenes(size_t length) {
    ColliderData remembered;
    remembered.isOn = true;
    const std::string text = RecordText::write(remembered);
    std::vector<SingleLevelData> scenes(40);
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
const std::string text = RecordText::write(scenes);
const std::string bytes = *Base64::decode(text);

size_t residentBytes(const std::string& name) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(name)) return std::stoul(line.substr(name.size())) * 1024;
    return 0;
}

/// The peak memory of one call per byte of text, including its result.
template <class F>
double peakPerByte(F call) {
    malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5;  // resets the recorded peak
    const size_t before = residentBytes("VmRSS:");
    call();
    return double(residentBytes("VmHWM:") - before) / double(text.size());
}

void encodeBase64(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Base64::encode(bytes));
}
void decodeBase64(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Base64::decode(text));
}
void encodeSave(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(RecordText::write(scenes));
    state.counters["peak"] = peakPerByte([] { benchmark::DoNotOptimize(RecordText::write(scenes)); });
}
void decodeSave(benchmark::State& state) {
    const auto decode = [&state] {
        std::vector<SingleLevelData> read;
        if (RecordText::read(text, read)) state.SkipWithError("refused");
        benchmark::DoNotOptimize(read);
    };
    for (auto _ : state) decode();
    state.counters["peak"] = peakPerByte(decode);
}
BENCHMARK(encodeBase64)->Unit(benchmark::kMillisecond);
BENCHMARK(encodeSave)->Unit(benchmark::kMillisecond);
BENCHMARK(decodeBase64)->Unit(benchmark::kMillisecond);
BENCHMARK(decodeSave)->Unit(benchmark::kMillisecond);

}
