// The cost of the engine's basic functions. Compare each benchmark with its yardstick, if it has one.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "Allocations.h"
#include "Content.h"
#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/frame/Routine.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/LifeCycle.h"
#include "engine/scene/Scenes.h"

using namespace Engine;

namespace {

// Does a single addition per frame, so that what is measured is mostly the engine's way of calling
// it.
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

// A running loop with `count` walkers, which can be reached through a Ref and through a plain
// pointer, so that a benchmark and its yardstick visit the same objects. `content` has to be
// declared before `loop`: the settings are made from its folder, and the folder must outlast the
// loop.
struct Ground {
    Content content;
    Loop loop{content.settings()};
    std::vector<Ref<Walker>> walkers;
    std::vector<Walker*> bare;

    explicit Ground(int count = 0) {
        for (int i = 0; i < count; ++i) {
            Walker& walker = SceneObject::make("walker").add<Walker>();
            walkers.emplace_back(&walker);
            bare.push_back(&walker);
        }
        // Gets the work of the first frames over with before anything is measured.
        loop.frames(2);
    }
};

void frameCallbacks(benchmark::State& state) {
    Ground ground(10'000);
    for (auto _ : state) LifeCycle::frame();
}
// The bare virtual calls, without the engine's bookkeeping.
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
        // Without a use of the sum the compiler could drop the whole loop.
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
    // One routine in advance, so that allocations needed only for the first one aren't counted.
    ground.bare[0]->startRoutine(ground.bare[0]->pause()).stop();
    const int64_t before = Allocations::count;
    for (auto _ : state) {
        ground.bare[0]->startRoutine(ground.bare[0]->pause());
        // No frame passes inside the loop, so the routine can't get beyond its wait. Stopping it
        // here keeps routines from piling up from round to round.
        ground.bare[0]->stopAllRoutines();
    }
    state.counters["allocationsEach"] = double(Allocations::count - before) / double(state.iterations());
}
BENCHMARK(startAndFinishRoutine);

// Each walker gets its index as part of its name, as its x and as its steps: number 2 is "walker
// 2" at (2, 2, 0.5) with 2 steps.
std::string sceneOf(int64_t count) {
    std::vector<std::string> walkers;
    for (int64_t i = 0; i < count; ++i)
        walkers.push_back(filled(R"({"name": "walker $1", "position": [$1, 2, 0.5], "components": [
            {"class": "Walker", "speed": 1.5, "steps": $1, "name": "w"}]})",
                                 i));
    return filled(R"({"objects": [$1]})", joined(walkers, ","));
}

void openScene(benchmark::State& state) {
    // The scene file gives the class as text, so it has to be registered before the scene is
    // opened.
    Classes::all().add<Walker>();
    const Content content;
    content.write("scenes/Many.json", sceneOf(state.range(0)));
    content.write("scenes/Empty.json", R"({"objects": []})");
    Loop loop(content.settings());
    for (auto _ : state) {
        Scenes::open("Many");
        // Belongs to the measurement, since opening a scene isn't done until a frame has run.
        loop.frame();
        state.PauseTiming();
        // Clears the walkers away while the clock stands still, so that each round opens the large
        // scene from an empty one.
        Scenes::open("Empty");
        loop.frame();
        state.ResumeTiming();
    }
}
// Only parses the same text, which is built before the clock starts. The rest of the time in
// openScene goes into reading the file, making the objects and running the frame.
void openSceneYardstick(benchmark::State& state) {
    const std::string text = sceneOf(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
}
// Two sizes, to show whether twice the objects take more than twice the time.
BENCHMARK(openScene)->Arg(10'000)->Arg(20'000)->Unit(benchmark::kMillisecond);
BENCHMARK(openSceneYardstick)->Arg(10'000)->Arg(20'000)->Unit(benchmark::kMillisecond);

/// Draws a background and a character. One frame is 1/60 s of game time.
void smallScene(benchmark::State& state) {
    // The content comes from the source folder, so only the data needs a folder that is removed
    // again.
    const OwnFolder own;
    Loop loop({.content = SOURCE_DIR "/content", .data = own.path, .width = 640, .height = 360, .headless = true});
    SceneObject& eye = SceneObject::make("camera");
    eye.transform().setPosition({0, 0, -10});
    eye.add<Camera>();
    for (const char* picture : {"pictures/stop/background", "pictures/mara/stand"})
        SceneObject::make(picture).add<SpriteRenderer>().sprite = Assets::load<Sprite>(picture);
    loop.frames(3);
    for (auto _ : state) {
        loop.frame();
        // Waits until everything is drawn. Otherwise the commands might only be queued, and the
        // time would leave out the drawing.
        glFinish();
    }
    // A rate is divided by the elapsed time: 600 frames are 10 s of game time, and if they take 2
    // s, this shows 5.
    state.counters["timesRealTime"] =
        benchmark::Counter(double(state.iterations()) / 60, benchmark::Counter::kIsRate);
}
// Real time, because drawing may happen outside this thread, where its processor time doesn't show
// it.
BENCHMARK(smallScene)->Unit(benchmark::kMillisecond)->UseRealTime();

}
