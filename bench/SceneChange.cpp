// The cost of changing between two scenes with 1,000 objects, compared with only opening the scene.
//   slow     frames longer than 16 ms per change
//   grown    heap growth in bytes over the last 97 of 100 changes
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

#include "Content.h"
#include "engine/core/Split.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Bitmap.h"
#include "engine/scene/Scenes.h"
#include "vekworks/Classes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Vek;

namespace {

// A and B are written from the same text, so a change costs the same in both directions.
struct Rooms {
    VekContent content{R"("movementMethod": "None", "cameraPerspective": "TwoD", "referenceScenesInSave": "Name",
        "useAsyncLoading": true, "loadScenesByAddress": true)"};
    std::unique_ptr<Engine::Loop> loop;

    Rooms() {
        registerClasses();
        // 32 x 32 pixels with four bytes each make 4,096 bytes. All are 255, which gives an opaque
        // white square.
        content.write("thing.png", Engine::Bitmap{32, 32, std::vector<uint8_t>(4096, 255)}.png());
        std::vector<std::string> things;
        // x runs from -20 to 19, and y from 0 to 4 by integer division. Thing 399 lies at (19, 1).
        // These are 200 places, so five objects share each one.
        for (int i = 0; i < 1000; ++i)
            things.push_back(filled(R"({"name": "Thing $1", "position": [$2, $3, 0],
                "components": [{"class": "SpriteRenderer", "sprite": "thing"}]})",
                                    i, i % 40 - 20, i / 200));
        const std::string scene = filled(R"({"objects": [
            {"name": "Engine", "components": [{"class": "KickStarter"}, {"class": "MultiSceneChecker"},
                {"class": "SceneSettings"}, {"class": "EventManager"}, {"class": "ActionListManager"}]},
            {"name": "Camera", "tag": "MainCamera", "position": [0, 0, -10],
                "components": [{"class": "Camera"}, {"class": "MainCamera"}]}, $1]})",
                                         Engine::joined(things, ", "));
        for (const char* name : {"A", "B"}) content.write(std::string("scenes/") + name + ".json", scene);
        loop = std::make_unique<Engine::Loop>(content.settings(320, 180));
        Engine::Scenes::open("A");
        loop->frames(10);
    }

    // Looks at the scene that is really open instead of counting, so the previous change must have
    // arrived before this is asked again.
    const char* next() const { return SceneChanger::CurrentSceneName() == "A" ? "B" : "A"; }
    /// Returns the number of slow frames.
    int frames(int count) {
        int slow = 0;
        while (count-- > 0) {
            const auto begun = std::chrono::steady_clock::now();
            loop->frame();
            // The comparison adds 1 for a frame longer than 16 ms and 0 otherwise.
            slow += std::chrono::steady_clock::now() - begun > std::chrono::milliseconds(16);
        }
        return slow;
    }
};

// Both benchmarks run the same number of frames per change, so their times can be compared. It
// must be enough for a change to complete, or next() would name the same target again.
constexpr int framesOfAChange = 12;

void changeScene(benchmark::State& state) {
    Rooms rooms;
    int slow = 0, changes = 0;
    size_t afterThree = 0;
    for (auto _ : state) {
        KickStarter::sceneChanger().ChangeScene(rooms.next(), true, false, true);
        slow += rooms.frames(framesOfAChange);
        // The first three changes may still fill caches, so the heap is read only after them. With
        // 100 iterations, 97 changes remain for the growth.
        if (++changes == 3) afterThree = mallinfo2().uordblks;
    }
    state.counters["slow"] = double(slow) / changes;
    // Both values become double before the subtraction, because a heap that has shrunk would wrap
    // around in size_t instead of giving a negative number.
    state.counters["grown"] = double(mallinfo2().uordblks) - double(afterThree);
}
void changeSceneYardstick(benchmark::State& state) {
    Rooms rooms;
    int slow = 0, changes = 0;
    for (auto _ : state) {
        // Opens the scene directly, without the SceneChanger, but runs the same frames afterwards.
        Engine::Scenes::open(rooms.next());
        slow += rooms.frames(framesOfAChange);
        ++changes;
    }
    state.counters["slow"] = double(slow) / changes;
}
BENCHMARK(changeScene)->Iterations(100)->Unit(benchmark::kMillisecond);
BENCHMARK(changeSceneYardstick)->Iterations(100)->Unit(benchmark::kMillisecond);

}
