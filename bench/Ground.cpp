// What the engine's ground costs, each beside its yardstick: compare the two lines of a pair.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/frame/Loop.h"
#include "engine/frame/Routine.h"
#include "engine/scene/LifeCycle.h"
#include "engine/scene/Scenes.h"

using namespace Engine;

namespace {

class Walker : public Component {
public:
    COMPONENT(Walker)
    FIELD(float, speed, 1);
    FIELD(int, steps);
    FIELD(std::string, name);
    float way = 0;
    void onFrame() override { way += speed; }
    Routine pause() { co_await nextFrame(); }
};

struct Ground {
    std::string folder = (std::filesystem::temp_directory_path() / "ground-bench").string();
    Loop loop{{.content = folder + "/content", .data = folder + "/data", .headless = true}};
    std::vector<Ref<Walker>> walkers;
    std::vector<Walker*> bare;

    explicit Ground(int count = 0) {
        for (int i = 0; i < count; ++i) {
            Walker& walker = SceneObject::make("walker").add<Walker>();
            walkers.emplace_back(&walker);
            bare.push_back(&walker);
        }
        loop.frames(2);
    }
};

void frameCallbacks(benchmark::State& state) {
    Ground ground(10'000);
    for (auto _ : state) LifeCycle::frame();
}
void frameCallbacksYardstick(benchmark::State& state) {
    Ground ground(10'000);
    for (auto _ : state)
        for (Component* component : ground.bare) component->onFrame();
}
BENCHMARK(frameCallbacks);
BENCHMARK(frameCallbacksYardstick);

void readThroughRef(benchmark::State& state) {
    Ground ground(10'000);
    for (auto _ : state) {
        float sum = 0;
        for (const Ref<Walker>& walker : ground.walkers) sum += walker->speed;
        benchmark::DoNotOptimize(sum);
    }
}
void readThroughRefYardstick(benchmark::State& state) {
    Ground ground(10'000);
    for (auto _ : state) {
        float sum = 0;
        for (const Walker* walker : ground.bare) sum += walker->speed;
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(readThroughRef);
BENCHMARK(readThroughRefYardstick);

void startAndFinishRoutine(benchmark::State& state) {
    Ground ground(1);
    for (auto _ : state) {
        ground.bare[0]->startRoutine(ground.bare[0]->pause());
        ground.bare[0]->stopAllRoutines();
    }
}
BENCHMARK(startAndFinishRoutine);

std::string sceneOf(int64_t count) {
    std::string text = R"({"objects": [)";
    for (int64_t i = 0; i < count; ++i) {
        const std::string number = std::to_string(i);
        text += (i ? "," : "") + std::string(R"({"name": "walker )") + number + R"(", "position": [)" + number +
                R"(, 2, 0.5], "components": [{"class": "Walker", "speed": 1.5, "steps": )" + number + R"(, "name": "w"}]})";
    }
    return text + "]}";
}

void openScene(benchmark::State& state) {
    const std::string folder = (std::filesystem::temp_directory_path() / "ground-bench").string();
    std::filesystem::create_directories(folder + "/content/scenes");
    std::ofstream(folder + "/content/scenes/Many.json") << sceneOf(state.range(0));
    std::ofstream(folder + "/content/scenes/Empty.json") << R"({"objects": []})";
    Classes::all().add<Walker>();
    Ground ground;
    for (auto _ : state) {
        Scenes::open("Many");
        ground.loop.frame();
        state.PauseTiming();
        Scenes::open("Empty");
        ground.loop.frame();
        state.ResumeTiming();
    }
}
void openSceneYardstick(benchmark::State& state) {
    const std::string text = sceneOf(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
}
BENCHMARK(openScene)->Arg(10'000)->Arg(20'000)->Unit(benchmark::kMillisecond);
BENCHMARK(openSceneYardstick)->Arg(10'000)->Arg(20'000)->Unit(benchmark::kMillisecond);

}
