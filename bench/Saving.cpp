// Saving and loading a game whose scene has 1,000 remembered objects.
//   saveGame   how long the game is blocked while a worker thread writes, compared with the worker's minimum
//   loadGame   from the request to the first frame in the scene, compared with entering it for the first time
//   autosave   the longest frame in the waiting room while it saves: should be below 16.7 ms
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "Stage.h"
#include "engine/core/Split.h"
#include "engine/files/Preferences.h"
#include "engine/picture/GraphicsDevice.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Vek;

namespace {

// Adds a second scene, Home, to the base's Stage. Home holds the 1,000 objects, and Stage serves
// as the place to go to before each measured return.
struct LivedIn : Stage {
    LivedIn() : Stage({}, R"("referenceScenesInSave": "Name", "loadScenesByAddress": true, "maxSaves": 20)") {
        std::vector<std::string> things;
        // Counting starts at 1, and the same number goes into the name and the constantID, so each
        // object is remembered under its own number: Thing 7 has constantID 7.
        for (int i = 1; i <= 1000; ++i)
            things.push_back(filled(R"({"name": "Thing $1", "components": [{"class": "Variables", "vars":
                [{"id": 0, "label": "Used"}, {"id": 1, "label": "Count", "type": "Integer", "val": 3}]},
                {"class": "RememberVariables", "constantID": $1}]})",
                                    i));
        content.write("scenes/Home.json", filled(R"({"objects": [{"name": "Engine", "components": [
            {"class": "KickStarter"}, {"class": "MultiSceneChecker"}, {"class": "SceneSettings"},
            {"class": "EventManager"}, {"class": "PlayerInput"}, {"class": "PlayerInteraction"},
            {"class": "ActionListManager"}]},
            {"name": "Camera", "components": [{"class": "MainCamera"}]}, $1]})",
                                                 Engine::joined(things, ", ")));
        // The base constructor has already started a loop. It is destroyed first because a plain
        // assignment would build the new loop while the old one still exists. The new loop also
        // comes after Home.json has been written.
        loop.reset();
        loop = std::make_unique<Engine::Loop>(content.settings());
        Engine::Scenes::open("Home");
        loop->frames(3);
        // With this on, SaveGame can return before the file is written, so callers need
        // FinishSaving before they rely on the save.
        KickStarter::settingsManager().saveWithThreading = true;
    }
    /// Leaves the scene without remembering it, and returns how long coming back took.
    template <class Event, class Function>
    double secondsOf(Event& arrival, const Function& go) {
        // The way out is not timed. Twelve frames let the change to Stage finish before the clock
        // starts.
        KickStarter::sceneChanger().ChangeScene("Stage", false);
        loop->frames(12);
        // Drops the level data held in memory, so that the return to Home does not also restore
        // what an earlier round left there.
        KickStarter::levelStorage().ClearAllLevelData();
        bool isThere = false;
        // The listener refers to a local variable, while the event lives on after this call. It
        // must therefore be removed before returning.
        const int listener = arrival.add([&] { isThere = true; });
        const auto begun = std::chrono::steady_clock::now();
        go();
        // Gives up after 60 frames, so a failed load cannot hang the benchmark. The frame in which
        // the event arrives is counted in full; if the event already arrives inside go(), no frame
        // is run.
        for (int most = 60; !isThere && most > 0; --most) loop->frame();
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - begun;
        arrival.remove(listener);
        // The event alone does not tell which scene was reached, so the name is checked too.
        // Callers take the -1 as failure.
        return isThere && SceneChanger::CurrentSceneName() == "Home" ? passed.count() : -1;
    }
};

void saveGame(benchmark::State& state) {
    LivedIn game;
    SaveSystem& saves = KickStarter::saveSystem();
    const auto now = std::chrono::steady_clock::now;
    for (auto _ : state) {
        const auto asked = now();
        SaveSystem::SaveGame(1);
        const auto goesOn = now();
        std::this_thread::sleep_for(std::chrono::seconds(1));  // the disk may be slow
        const auto written = now();
        // The save is finished inside the iteration, so that the next SaveGame does not meet one
        // still being written. If the writing takes longer than the pause, the remaining wait
        // counts as blocked time.
        saves.FinishSaving();
        // Adds the two spans in which the game stands still and leaves out the pause between them.
        // If SaveGame takes 4 ms and FinishSaving 1 ms, the result is 5 ms, not 1,005 ms.
        state.SetIterationTime(std::chrono::duration<double>(goesOn - asked + (now() - written)).count());
    }
    // The iterations all save under the same number 1, so exactly one file is expected afterwards,
    // not ten.
    if (saves.foundSaveFiles.size() != 1) state.SkipWithError("nothing was saved");
}
void saveGameYardstick(benchmark::State& state) {
    LivedIn game;
    LevelStorage& levels = KickStarter::levelStorage();
    // The data is collected once before the loop, so the iterations time only its serialisation.
    // The check below makes sure that all 1,000 objects are part of it.
    levels.StoreAllOpenLevelData();
    if (levels.allLevelData.at(0).allScriptData.size() != 1000) state.SkipWithError("not all is remembered");
    for (auto _ : state)
        benchmark::DoNotOptimize(SaveSystem::FileFormatHandler().SerializeAllRoomData(levels.allLevelData));
}
// The count is fixed because the library would otherwise choose it from the few reported
// milliseconds, although each iteration really lasts more than a second.
BENCHMARK(saveGame)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);
BENCHMARK(saveGameYardstick)->Unit(benchmark::kMillisecond);

void loadGame(benchmark::State& state) {
    LivedIn game;
    // One save serves all iterations. It must be complete before the first LoadGame reads it.
    SaveSystem::SaveGame(1);
    KickStarter::saveSystem().FinishSaving();
    for (auto _ : state) {
        const double seconds = game.secondsOf(EventManager::OnFinishLoading, [] { SaveSystem::LoadGame(1); });
        if (seconds < 0) return state.SkipWithError("nothing was loaded");
        state.SetIterationTime(seconds);
    }
}
void loadGameYardstick(benchmark::State& state) {
    LivedIn game;
    for (auto _ : state) {
        // Waits for the start of the scene instead of the end of loading, because no save is
        // involved here.
        const double seconds = game.secondsOf(EventManager::OnStartScene,
                                              [] { KickStarter::sceneChanger().ChangeScene("Home", false); });
        if (seconds < 0) return state.SkipWithError("the scene did not open");
        state.SetIterationTime(seconds);
    }
}
BENCHMARK(loadGame)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);
BENCHMARK(loadGameYardstick)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);

void autosave(benchmark::State& state) {
    registerClasses();
    registerGame();
    const OwnFolder own;
    Engine::Loop loop({.content = SOURCE_DIR "/content", .data = own.path, .headless = true});
    // This switch is static and shared with the other benchmarks of the process, so it is set back
    // to true at the end.
    Engine::GraphicsDevice::fillsPixels = false;
    Qarn::Bootup::Bootup::PassBy();
    SaveFileHandler_Mobile::forceComplete();
    Engine::Preferences::set(SaveFileHandler_Mobile::timestampKey_g_, "1");  // the cloud has a copy
    Engine::Scenes::open("1_2_WaitingRoom_Search");
    loop.frames(30);
    KickStarter::actionListManager()->EndCutscene();
    loop.frames(120);
    int coins = 0;
    // Returns the longest of six frames. The request to save falls into the first timed span and
    // the pauses fall outside, so frames of 5, 3, 12, 3, 3 and 3 ms give 12 ms. The long pause
    // after the first frame gives the writing time to end, so that work left for a later frame is
    // caught too.
    const auto longest = [&](bool saves) {
        const auto now = std::chrono::steady_clock::now;
        double most = 0;
        for (int i = 0; i < 6; ++i) {
            const auto begun = now();
            if (saves && i == 0) SaveSystem::SaveAutoSave();
            loop.frame();
            most = std::max(most, std::chrono::duration<double>(now() - begun).count());
            std::this_thread::sleep_for(std::chrono::milliseconds(i == 0 ? 300 : 1));  // the disk may be slow
        }
        return most;
    };
    double usual = 0, worst = 0;
    for (auto _ : state) {
        // Adds 40 and 41 in turn. This comes before the round without saving, so the first frame
        // after the change is not charged to the save.
        KickStarter::runtimeInventory().Add(40 + coins++ % 2);  // so that there is something new to save
        usual += longest(false);
        const double time = longest(true);
        worst = std::max(worst, time);
        state.SetIterationTime(time);
    }
    state.counters["without it ms"] = 1000 * usual / double(state.iterations());
    // The largest value of all iterations, while the reported time is their mean.
    state.counters["worst ms"] = 1000 * worst;
    Engine::GraphicsDevice::fillsPixels = true;
}
BENCHMARK(autosave)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(30);

}
