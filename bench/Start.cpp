// Measures the time from the start of the process to the first picture.
// The street should need at most 1.5 times the processor time of an empty window and 60 MB more peak memory; the
// title at most 3 times the time. The street is still hidden by the fade from black: its pictures only begin to load.
// Most of the difference is shader compilation, large memory pages and reading the managers' files. Without
// prepared large pages, results vary by half.
// Reaching the logo through the boot scene should take at most 50 ms longer than opening the logo directly.
// Playing the whole night should need at most 1.5 times the street's peak memory.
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
    const std::vector<std::string> toTheLogo{"--play", play, "--size", "64x36"};  // its waits are drawn too
    Cost boot, logo;
    for (auto _ : state) {
        if (!run(player.opens("Bootup", toTheLogo), boot) || !run(player.opens("0_Logo", toTheLogo), logo))
            return state.SkipWithError("it did not come to the logo");
        state.SetIterationTime(boot.seconds.back());
    }
    state.counters["ms more"] = 1000 * (Cost::least(boot.seconds) - Cost::least(logo.seconds));
}
BENCHMARK(throughTheBoot)->UseManualTime()->Iterations(25)->Unit(benchmark::kMillisecond);

/// The whole night, from the logo to the end. The pictures of one scene must not be kept in the next.
void wholeRoad(benchmark::State& state) {
    const Player player;
    Cost road, street;
    for (auto _ : state) {
        const std::string first = "1_1_EndOfTheLine_Search";  // the play itself goes to the logo
        if (!run(player.opens(first, {"--play", SOURCE_DIR "/tests/plays/road/one-night.play"}), road) ||
            !run(player.opens(first, {"--seconds", "1"}), street))
            return state.SkipWithError("it did not come to its end");
        state.SetIterationTime(road.seconds.back());
    }
    state.counters["times the street's MB"] = Cost::least(road.megabytes) / Cost::least(street.megabytes);
}
BENCHMARK(wholeRoad)->UseManualTime()->Iterations(1)->Unit(benchmark::kSecond);

}
