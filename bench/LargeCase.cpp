// What players do in a case 100 times as large as the one that comes with the game (large-case), compared with that
// one. Both walks and doors should take at most twice as long there, and reading all of it for mistakes one minute.
// Saving while every item is held should stay far below a frame's 16.7 ms.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <ctime>

#include "OwnFolder.h"
#include "Programs.h"
#include "engine/loop/Loop.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/scene/Scenes.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/mistakes/Mistakes.h"
#include "vekworks/Classes.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

using Vek::KickStarter;

namespace {

/// Written only once, since that takes a minute.
const std::string& caseOf(int times) {
    static const OwnFolder own;
    static std::map<int, std::string> written;
    std::string& path = written[times];
    if (path.empty()) {
        path = own.path + "/" + std::to_string(times);
        if (std::system((SOURCE_DIR "/bench/large-case " + path + " " + std::to_string(times)).c_str()) != 0)
            throw std::runtime_error("the case can't be written");
    }
    return path;
}

struct Case {
    const OwnFolder own;
    Engine::Loop loop;

    explicit Case(int times) : loop({.content = contentOf(times), .data = own.path, .headless = true}) {
        WatchForMistakes();  // as main.cpp does
        Qarn::Bootup::Bootup::PassBy();
        Engine::Scenes::open("1_1_EndOfTheLine_Search");
        Engine::GraphicsDevice::fillsPixels = false;
        loop.frames(300);
    }
    ~Case() { Engine::GraphicsDevice::fillsPixels = true; }
    static const std::string& contentOf(int times) {
        Vek::registerClasses();
        registerGame();
        return caseOf(times);
    }
    double processorTime(int frames) {
        const auto now = [](clockid_t clock) {
            timespec time{};
            clock_gettime(clock, &time);
            return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
        };
        const double begun = now(CLOCK_PROCESS_CPUTIME_ID);
        for (int i = 0; i < frames; ++i) {
            const double frame = now(CLOCK_THREAD_CPUTIME_ID);
            loop.frame();
            longest = std::max(longest, now(CLOCK_THREAD_CPUTIME_ID) - frame);
        }
        return now(CLOCK_PROCESS_CPUTIME_ID) - begun;
    }
    double longest = 0;  // of its own thread, without the writing of files
};

/// To the other end of the street, where pictures come into view.
void walk(benchmark::State& state) {
    Case all(int(state.range(0)));
    for (float x = 5; auto _ : state) {
        KickStarter::player()->MoveToPoint({x, -3, 0});
        state.SetIterationTime(all.processorTime(150));
        x = -x;
    }
    state.counters["longest frame ms"] = 1000 * all.longest;
}
void door(benchmark::State& state) {
    Case all(int(state.range(0)));
    bool isInside = false;
    for (auto _ : state) {
        isInside = !isInside;
        KickStarter::sceneChanger().ChangeScene(isInside ? "1_2_WaitingRoom_Search" : "1_1_EndOfTheLine_Search",
                                                true);
        state.SetIterationTime(all.processorTime(60));
    }
    state.counters["longest frame ms"] = 1000 * all.longest;
}
void autosave(benchmark::State& state) {
    Case all(int(state.range(0)));
    for (const Vek::InvItem& item : KickStarter::inventoryManager().items)
        KickStarter::runtimeInventory().Add(item.id);
    all.loop.frames(60);
    all.longest = 0;
    for (auto _ : state) {
        Vek::SaveSystem::SaveAutoSave();
        state.SetIterationTime(all.processorTime(60));
    }
    state.counters["items"] = KickStarter::runtimeInventory().GetNumberOfItemsCarried();
    state.counters["longest frame ms"] = 1000 * all.longest;
}
#define CASES UseManualTime()->Unit(benchmark::kMillisecond)->Arg(1)->Arg(10)->Arg(104)->ArgName("times")
BENCHMARK(walk)->Iterations(20)->CASES;
BENCHMARK(door)->Iterations(20)->CASES;
BENCHMARK(autosave)->Iterations(20)->CASES;

}
