// From the process's start to the street's first picture: at most 1.5 times the processor time of a bare window's,
// and 60 MB more memory at the peak. The street is drawn whole in it, still behind the fade from black.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

namespace {

struct Cost {
    std::vector<double> seconds, megabytes;

    /// Whatever else the machine does only adds to it.
    static double least(const std::vector<double>& values) { return *std::min_element(values.begin(), values.end()); }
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

void firstPicture(benchmark::State& state) {
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const auto data = std::filesystem::temp_directory_path() / ("start-" + std::to_string(getpid()));
    const std::vector<std::string> game{folder / "play", "--headless", "--content", SOURCE_DIR "/content",
                                        "--data",        data,         "--seconds", "0", "--scene", "1_1_EndOfTheLine"};
    Cost street, window;
    for (auto _ : state) {
        if (!run({folder / "bare_window"}, window) || !run(game, street))
            return state.SkipWithError("it did not come to a picture");
        state.SetIterationTime(street.seconds.back());
    }
    std::filesystem::remove_all(data);
    state.counters["times a window's"] = Cost::least(street.seconds) / Cost::least(window.seconds);
    state.counters["MB more"] = Cost::least(street.megabytes) - Cost::least(window.megabytes);
}
BENCHMARK(firstPicture)->UseManualTime()->Iterations(25)->Unit(benchmark::kMillisecond);

}
