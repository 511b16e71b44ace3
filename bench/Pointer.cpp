// The cost per frame of the player's input while nothing is touched. Must not allocate.
#include "Allocations.h"
#include "Stage.h"
#include "engine/input/Input.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerMovement.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;

namespace {

void stillPointer(benchmark::State& state) {
    Stage stage;
    SettingsManager& settings = KickStarter::settingsManager();
    // The two arguments choose the input and the interaction method by number, 0 to 2 each, so
    // nine combinations are measured.
    settings.inputMethod = InputMethod(state.range(0));
    settings.interactionMethod = Vek_InteractionMethod(state.range(1));
    settings.movementMethod = MovementMethod::PointAndClick;
    for (int i = 0; i < 12; ++i) {
        CursorIcon& icon = KickStarter::cursorManager().cursorIcons.emplace_back();
        icon.id = i;
        // Its 19 characters are more than libstdc++ keeps inside a string, so a copy of the label
        // in a step would show up as an allocation.
        icon.label = "A word that is long";
    }
    // Fed once and never again, so the pointer stays where it is in all the steps.
    Engine::Input::feedMouse({300, 200});
    stage.loop->frames(10);
    // Input comes first, because the calls after it work with what it has found out for this
    // frame.
    const auto step = [&] {
        KickStarter::playerInput()->UpdateInput();
        KickStarter::playerInput()->UpdateDirectInput(true);
        KickStarter::playerQTE()->UpdateQTE();
        KickStarter::playerCursor()->UpdateCursor();
        KickStarter::playerMovement()->UpdatePlayerMovement();
    };
    // One step before the counting, so that buffers which grow on first use are not counted.
    step();
    const Allocations allocations(state);
    for (auto _ : state) step();
}
/// Includes everything else that a frame does.
void frameWithStillPointer(benchmark::State& state) {
    Stage stage;
    Engine::Input::feedMouse({300, 200});
    // Gives the scene a second's worth of frames at 60 per second to settle before the counting
    // starts.
    stage.loop->frames(60);
    const Allocations allocations(state);
    for (auto _ : state) stage.loop->frame();
}
BENCHMARK(frameWithStillPointer)->Unit(benchmark::kMicrosecond);
BENCHMARK(stillPointer)->ArgsProduct({{0, 1, 2}, {0, 1, 2}})->ArgNames({"input", "interaction"});

}
