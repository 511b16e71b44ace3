// The cost of running action lists. Compare each benchmark with its yardstick, if it has one.
#include "Allocations.h"
#include "Stage.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/VariableFlowActions.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

struct ListStage : Stage {
    ListStage() {
        std::vector<GVar>& variables = KickStarter::runtimeVariables().globalVars;
        for (int i = 0; i < 2; ++i) {
            variables.emplace_back().id = i;
            variables.back().type = VariableType::Integer;
        }
    }
    Cutscene& Make(int count, const std::function<std::shared_ptr<Action>()>& action) {
        Cutscene& list = Engine::SceneObject::make("List").add<Cutscene>();
        while (count-- > 0) list.actions.push_back(action());
        return list;
    }
};

/// The cheapest action that still does something.
std::shared_ptr<Action> copy() {
    return ActionVarCopy::CreateNew(VariableLocation::Global, nullptr, 0, VariableLocation::Global, nullptr, 1);
}

void thousandActions(benchmark::State& state) {
    ListStage stage;
    Cutscene& list = stage.Make(1000, copy);
    for (auto _ : state) {
        list.Interact();
        state.PauseTiming();
        stage.loop->frame();
        state.ResumeTiming();
    }
}
/// Only the actions' own work.
void thousandActionsYardstick(benchmark::State& state) {
    ListStage stage;
    Cutscene& list = stage.Make(1000, copy);
    list.Interact();
    for (auto _ : state)
        for (const auto& action : list.actions) action->Run();
}
BENCHMARK(thousandActions)->Unit(benchmark::kMicrosecond);
BENCHMARK(thousandActionsYardstick)->Unit(benchmark::kMicrosecond);

/// One frame with this many waiting lists. None shows what the frame itself costs.
void waitingLists(benchmark::State& state) {
    ListStage stage;
    for (int64_t i = 0; i < state.range(0); ++i) {
        Cutscene& list = stage.Make(1, [] { return ActionPause::CreateNew(1e9f); });
        list.actionListType = ActionListType::RunInBackground;
        list.Interact();
    }
    stage.loop->frame();
    for (auto _ : state) stage.loop->frame();
}
/// Routines with the same waits, without lists.
void waitingListsYardstick(benchmark::State& state) {
    ListStage stage;
    const auto wait = []() -> Engine::Routine { co_await Engine::seconds(1e9f); };
    for (int64_t i = 0; i < state.range(0); ++i) Engine::Tasks::start(wait());
    stage.loop->frame();
    for (auto _ : state) stage.loop->frame();
}
BENCHMARK(waitingListsYardstick)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(waitingLists)->Arg(0)->Arg(1000)->Unit(benchmark::kMicrosecond);

/// Starting a list of ten actions, including its allocations.
void beginList(benchmark::State& state) {
    ListStage stage;
    Cutscene& list = stage.Make(10, copy);
    list.Interact();
    stage.loop->frame();
    int64_t made = 0;
    for (auto _ : state) {
        const int64_t before = Allocations::count;
        list.Interact();
        made += Allocations::count - before;
        state.PauseTiming();
        stage.loop->frame();
        state.ResumeTiming();
    }
    state.counters["allocationsEach"] = double(made) / double(state.iterations());
}
BENCHMARK(beginList);

/// Ten minutes of game time with endless lists: one restarts itself, so does one in an asset, and one never waits.
void endlessLists(benchmark::State& state) {
    ActionListAsset asset;
    ListStage stage;
    const auto pause = [] { return ActionPause::CreateNew(0.05f); };
    asset.actions = {pause()};
    asset.actions[0]->SetOutput(ActionEnd(&asset));
    Cutscene& again = stage.Make(1, pause);
    again.actions[0]->SetOutput(ActionEnd(&again));
    Cutscene& busy = stage.Make(2, copy);
    busy.actions[1]->SetOutput(ActionEnd(busy.actions[0].get()));
    asset.Interact();
    again.Interact();
    busy.Interact();
    stage.loop->frames(600);
    const int64_t before = Allocations::kept;
    for (auto _ : state) stage.loop->frame();
    state.counters["allocationsKept"] = double(Allocations::kept - before);
    if (KickStarter::actionListManager()->IsGameplayBlocked() && again.IsRunning() && busy.IsRunning() &&
        asset.GetRuntimeInstances().size() == 1)
        return;
    state.SkipWithError("a list has ended");
}
BENCHMARK(endlessLists)->Iterations(36'000)->Unit(benchmark::kMicrosecond);

}
