// The cost of the framework's core, compared with yardsticks.
#include <benchmark/benchmark.h>

#include "Stage.h"
#include "engine/core/ClassOf.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/sound/Sound.h"

using namespace Vek;

namespace {

void lookUp(benchmark::State& state) {
    Stage stage;
    for (auto _ : state) benchmark::DoNotOptimize(KickStarter::playerInput());
}
PlayerInput* plain = nullptr;
// The least that a lookup can cost: reading a global pointer. ClobberMemory makes the compiler
// assume that memory has changed, so it can't keep the value from one round to the next.
void lookUpYardstick(benchmark::State& state) {
    for (auto _ : state) {
        benchmark::DoNotOptimize(plain);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(lookUp);
BENCHMARK(lookUpYardstick);

int heard = 0;
class Ear : public Engine::Component {
public:
    COMPONENT(Ear)
    void OnChangeLanguage(int language) { heard += language; }
};

void raiseToTen(benchmark::State& state) {
    Stage stage;
    for (int i = 0; i < 10; ++i)
        EventManager::OnChangeLanguage.add(&Engine::SceneObject::make("Ear").add<Ear>(), &Ear::OnChangeLanguage);
    for (auto _ : state) EventManager::Call_OnChangeLanguage(1);
}
// The same ten calls through std::function, without the event and without a stage.
void raiseToTenYardstick(benchmark::State& state) {
    Ear ear;
    std::vector<std::function<void(int)>> functions(10, [&ear](int language) { ear.OnChangeLanguage(language); });
    for (auto _ : state)
        for (const auto& function : functions) function(1);
}
BENCHMARK(raiseToTen);
BENCHMARK(raiseToTenYardstick);

/// Should take at most 0.1 ms per thousand.
void frameOfTwoThousand(benchmark::State& state) {
    // Four kinds of component, 500 of each, make the two thousand. The limit is therefore 0.2 ms
    // for one round.
    Stage stage;
    for (int i = 0; i < 500; ++i) {
        Engine::SceneObject::make("Hotspot").add<Hotspot>();
        Engine::SceneObject::make("Highlight").add<Highlight>();
        Engine::SceneObject::make("Character").add<Char>();
        Engine::SceneObject::make("Sound").add<Sound>();
    }
    StateHandler& states = KickStarter::stateHandler();
    // A handler that may not run, or that doesn't know the characters, would have little to do and
    // look fast.
    if (!states.CanRun() || states.characters.size() != 500) return state.SkipWithError("the scene did not start");
    for (auto _ : state) {
        // Called directly instead of through the loop, so that the rest of a frame isn't measured.
        states.onFrame();
        states.onAfterFrame();
    }
}
BENCHMARK(frameOfTwoThousand)->Unit(benchmark::kMillisecond);

}
