// The whole night, with every picture drawn. No frame should keep the main thread for longer than 33 ms, or it would be
// seen. Waiting isn't counted: without a graphics card other threads draw, many frames late.
//   longest   milliseconds
//   slow      how many take longer than 33
// The five longest are listed with what they did.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <span>
#include <string>
#include <vector>

#include "OwnFolder.h"
#include "engine/core/Log.h"
#include "engine/frame/Stream.h"
#include "engine/loop/Loop.h"
#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "game/Classes.h"
#include "game/debug/Ready.h"
#include "vekworks/Classes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/play/PlaySteps.h"

namespace {

double milliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

struct Frame {
    double length, opening, moving;  // the latter two are parts of it; the rest is for its picture
    std::string scene;
    int number;  // since the scene opened
};

void setUp() {
    Engine::Log::setEnabled(false);
    Vek::EventManager::OnDebugLog.add([](const std::string& message, auto...) {
        Engine::Log::info(message);  // the play waits for some of them
        return message;
    });
    Vek::addPlaySteps();
    AddReady();
    Vek::registerClasses();
    registerGame();
}

void longFrames(benchmark::State& state) {
    using namespace Engine;
    setUp();
    const OwnFolder own;
    Loop loop({.content = SOURCE_DIR "/content", .data = own.path, .headless = true});
    Scenes::open("Bootup");
    Play play(SOURCE_DIR "/tests/plays/road/one-night.play");

    int number = 0;
    double opened = 0, moved = 0;
    Scenes::onLoaded.add([&](Scene&) {
        opened = milliseconds();
        number = 0;
    });
    everyFrame().add([&] { moved = milliseconds(); });
    std::vector<Frame> frames;
    const auto goOnUntil = [&](auto isReached) {
        while (!isReached()) {
            const double begun = opened = milliseconds();
            loop.frame();
            frames.push_back(
                {milliseconds() - begun, opened - begun, moved - opened, Scenes::active().name(), number++});
        }
    };
    for (auto _ : state) {
        goOnUntil([] { return Scenes::active().name() == "0_Logo"; });
        play.start();
        goOnUntil([&] { return play.isOver(); });
    }
    if (!play.failure().empty()) return state.SkipWithError(play.failure().c_str());

    std::ranges::sort(frames, std::ranges::greater(), &Frame::length);
    for (const Frame& frame : std::span(frames).first(5))
        std::printf("%.1f ms in frame %d of %s: %.1f to open it, %.1f to move\n", frame.length, frame.number,
                    frame.scene.c_str(), frame.opening, frame.moving);
    state.counters["longest"] = frames[0].length;
    state.counters["slow"] =
        double(std::ranges::count_if(frames, [](const Frame& frame) { return frame.length > 33; }));
}
BENCHMARK(longFrames)->Iterations(1)->Unit(benchmark::kSecond);

}
