// From the process's start to the first picture: the street's should take at most 1.5 times the processor time of a bare
// window's and 60 MB more memory at the peak, the title's at most 3 times that time. The street is drawn whole in it,
// still behind the fade from black. Most of what it takes beyond the window goes into the driver's compiler, large pages
// of memory and the managers' files: on a machine that has no such pages ready, it varies by half.
// To the logo: through the boot it is at most 50 ms more than when that scene is opened at once.
// To the end of the night: it should be at most 1.5 times the street's memory at the peak.
#include <benchmark/benchmark.h>

#include <fstream>

#include "Programs.h"

namespace {

void firstPicture(benchmark::State& state, const char* scene) {
    const Player player;
    Cost game, window;
    for (auto _ : state) {
        if (!run({player.programs / "bare_window"}, window) || !run(player.opens(scene, {"--seconds", "0"}), game))
            return state.SkipWithError("it did not come to a picture");
        state.SetIterationTime(game.seconds.back());
    }
    state.counters["times a window's"] = Cost::least(game.seconds) / Cost::least(window.seconds);
    state.counters["MB more"] = Cost::least(game.megabytes) - Cost::least(window.megabytes);
}
BENCHMARK_CAPTURE(firstPicture, street, "1_1_EndOfTheLine_Search")
    ->UseManualTime()
    ->Iterations(25)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(firstPicture, title, "0_Title")->UseManualTime()->Iterations(25)->Unit(benchmark::kMillisecond);

void throughTheBoot(benchmark::State& state) {
    const Player player;
    const std::string play = player.data / "logo.play";
    std::ofstream(play) << "until log \"into scene 0_Logo\" 5\n";
    const std::vector<std::string> toTheLogo{"--play", play, "--size", "64x36"};  // its waits draw pictures too
    Cost boot, logo;
    for (auto _ : state) {
        if (!run(player.opens("Bootup", toTheLogo), boot) || !run(player.opens("0_Logo", toTheLogo), logo))
            return state.SkipWithError("it did not come to the logo");
        state.SetIterationTime(boot.seconds.back());
    }
    state.counters["ms more"] = 1000 * (Cost::least(boot.seconds) - Cost::least(logo.seconds));
}
BENCHMARK(throughTheBoot)->UseManualTime()->Iterations(25)->Unit(benchmark::kMillisecond);

/// The one night from the logo to its end. What a scene has shown is not kept for the next ones.
void wholeRoad(benchmark::State& state) {
    const Player player;
    Cost road, street;
    for (auto _ : state) {
        const std::string first = "1_1_EndOfTheLine_Search";  // the play goes to the logo itself
        if (!run(player.opens(first, {"--play", SOURCE_DIR "/tests/plays/road/one-night.play"}), road) ||
            !run(player.opens(first, {"--seconds", "1"}), street))
            return state.SkipWithError("it did not come to its end");
        state.SetIterationTime(road.seconds.back());
    }
    state.counters["times the street's MB"] = Cost::least(road.megabytes) / Cost::least(street.megabytes);
}
BENCHMARK(wholeRoad)->UseManualTime()->Iterations(1)->Unit(benchmark::kSecond);

}
