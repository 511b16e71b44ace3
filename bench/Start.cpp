// From the process's start to the street's first picture: at most 1.5 times the processor time of a bare window's,
// and 60 MB more memory at the peak. The street is drawn whole in it, still behind the fade from black.
// And to the logo: through the boot it is at most 50 ms more than when that scene is opened at once.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace {

struct Cost {
    std::vector<double> seconds, megabytes;

    /// Whatever else the machine does only adds to it.
    static double least(const std::vector<double>& values) {
        return *std::min_element(values.begin(), values.end());
    }
};

bool run(const std::vector<std::string>& words, Cost& cost) {
    std::vector<char*> arguments;
    for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    for (const int output : {1, 2}) posix_spawn_file_actions_addopen(&quiet, output, "/dev/null", O_WRONLY, 0);
    pid_t process = 0;
    int status = posix_spawn(&process, arguments[0], &quiet, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&quiet);
    rusage use{};
    if (status != 0 || wait4(process, &status, 0, &use) != process || status != 0) return false;
    const auto seconds = [](timeval time) { return double(time.tv_sec) + double(time.tv_usec) * 1e-6; };
    cost.seconds.push_back(seconds(use.ru_utime) + seconds(use.ru_stime));
    cost.megabytes.push_back(double(use.ru_maxrss) / 1024);
    return true;
}

/// The programs, and a player's data for as long as it is needed.
struct Player {
    const std::filesystem::path programs = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::filesystem::path data =
        std::filesystem::temp_directory_path() / ("start-" + std::to_string(getpid()));

    Player() { std::filesystem::create_directories(data); }
    ~Player() { std::filesystem::remove_all(data); }

    std::vector<std::string> opens(const std::string& scene, const std::vector<std::string>& more) const {
        std::vector<std::string> words{programs / "play", "--headless", "--content", SOURCE_DIR "/content",
                                       "--data",          data,         "--scene",   scene};
        words.insert(words.end(), more.begin(), more.end());
        return words;
    }
};

void firstPicture(benchmark::State& state) {
    const Player player;
    Cost street, window;
    for (auto _ : state) {
        if (!run({player.programs / "bare_window"}, window) ||
            !run(player.opens("1_1_EndOfTheLine_Search", {"--seconds", "0"}), street))
            return state.SkipWithError("it did not come to a picture");
        state.SetIterationTime(street.seconds.back());
    }
    state.counters["times a window's"] = Cost::least(street.seconds) / Cost::least(window.seconds);
    state.counters["MB more"] = Cost::least(street.megabytes) - Cost::least(window.megabytes);
}
BENCHMARK(firstPicture)->UseManualTime()->Iterations(25)->Unit(benchmark::kMillisecond);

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

}
