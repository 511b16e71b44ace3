// How long a save holds the game up while a worker thread writes it, beside what the worker does at least.
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "Stage.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/RememberObjects.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/Variables.h"

using namespace Vek;

namespace {

/// A scene of 1,000 things that are remembered, and three more that were left like it.
struct LivedIn : Stage {
    LivedIn() {
        for (int i = 1; i <= 1000; ++i) {
            Engine::SceneObject& object = Engine::SceneObject::make("Thing");
            auto& variables = object.add<Variables>();
            variables.vars.resize(2);
            variables.vars[1].id = 1;
            object.add<RememberVariables>().constantID = i;
        }
        loop->frames(2);
        KickStarter::settingsManager()->saveWithThreading = true;
        LevelStorage& levels = *KickStarter::levelStorage();
        levels.StoreAllOpenLevelData();
        SingleLevelData left = levels.allLevelData.empty() ? SingleLevelData() : levels.allLevelData[0];
        if (left.allScriptData.empty())
            for (RememberVariables* one : Engine::Scenes::findAll<RememberVariables>()) {
                ScriptData& data = left.allScriptData.emplace_back();
                data.objectID = one->constantID;
                data.data = one->SaveData();
            }
        for (int i = 1; i < 4; ++i) {
            left.sceneNumber = 100 + i;
            left.sceneName = "Left" + std::to_string(i);
            levels.allLevelData.push_back(left);
        }
    }
};

void saveGame(benchmark::State& state) {
    LivedIn game;
    SaveSystem& saves = *KickStarter::saveSystem();
    const auto now = std::chrono::steady_clock::now;
    for (auto _ : state) {
        const auto asked = now();
        SaveSystem::SaveGame(1);
        const auto goesOn = now();
        std::this_thread::sleep_for(std::chrono::seconds(1));  // the disk may be slow
        const auto written = now();
        saves.FinishSaving();
        state.SetIterationTime(std::chrono::duration<double>(goesOn - asked + (now() - written)).count());
    }
    if (saves.foundSaveFiles.size() != 1) state.SkipWithError("nothing was saved");
}
void saveGameYardstick(benchmark::State& state) {
    LivedIn game;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            SaveSystem::FileFormatHandler().SerializeAllRoomData(KickStarter::levelStorage()->allLevelData));
}
BENCHMARK(saveGame)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);
BENCHMARK(saveGameYardstick)->Unit(benchmark::kMillisecond);

}
