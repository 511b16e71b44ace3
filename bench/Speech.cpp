// The portrait window while a long line is being typed: time, allocations and text layouts per frame. The yardstick
// is the same window with the complete line.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "vekworks/Classes.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

namespace {

// Must be short enough that the line is still being typed at the end: with the 120 frames of the
// constructor, typing has then run for 720.
constexpr int frames = 600;

struct Window {
    OwnFolder own;
    Engine::Loop loop;
    int laidOut = 0;

    Window() : loop(settings(own.path)) {
        Qarn::Bootup::Bootup::PassBy();
        Engine::Scenes::open("talk");
        loop.frames(20);
        Vek::KickStarter::actionListManager()->KillAllLists();
        Vek::KickStarter::stateHandler().setEnforceCutsceneMode(true);
        // The sentence has 47 characters with its space, so it is appended 13 times and gives 611
        // characters.
        std::string text;
        while (text.size() < 600) text += "The clock here leaves nobody behind who waits. ";
        Vek::KickStarter::dialog()->StartDialog(Engine::Scenes::findObject("Girl")->get<Vek::Char>(), text);
        loop.frames(120);
        // Listens only after the line has started and 120 frames have passed, so the layouts of
        // the opening window are not counted. The listeners hold this pointer, so a Window must
        // stay where it was built.
        for (Engine::Label* label : Engine::Scenes::findAll<Engine::Label>())
            label->onLayoutChanged.add(label, [this] { ++laidOut; });
    }
    // Runs while the loop member is being initialised, so the classes are registered before the
    // loop exists. It is static because the Window is not complete at that moment.
    static Engine::Settings settings(const std::string& data) {
        Vek::registerClasses();
        registerGame();
        return {.content = SOURCE_DIR "/content", .data = data, .headless = true};
    }
    bool isTyping() const { return Vek::KickStarter::dialog()->GetLatestSpeech()->IsScrolling(); }
    void measure(benchmark::State& state) {
        const Allocations allocations(state);
        for (auto _ : state) loop.frame();
        state.counters["laid out"] = laidOut;
    }
};

void typing(benchmark::State& state) {
    Window window;
    window.measure(state);
    // Checked after the measurement: had the line ended earlier, some of the frames would have
    // shown finished text and lowered the mean.
    if (!window.isTyping()) state.SkipWithError("the line was complete too early");
}
void typingYardstick(benchmark::State& state) {
    Window window;
    // With the 120 frames of the constructor, the line has had 1,620 frames to complete.
    window.loop.frames(1500);
    if (window.isTyping()) state.SkipWithError("the line is not complete");
    window.measure(state);
}
BENCHMARK(typingYardstick)->Iterations(frames)->Unit(benchmark::kMicrosecond);
BENCHMARK(typing)->Iterations(frames)->Unit(benchmark::kMicrosecond);

}
