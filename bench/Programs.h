#pragma once
#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <string>
#include <vector>

#include "OwnFolder.h"

/// The cost of running a whole program several times.
struct Cost {
    std::vector<double> seconds, megabytes;

    /// Uses the smallest value, since other processes can only add to it.
    static double least(const std::vector<double>& values) { return *std::ranges::min_element(values); }
};

inline bool run(const std::vector<std::string>& words, Cost& cost) {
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
    rusage own{};  // a process starts with its parent's peak memory, so the result is useless if that was higher
    getrusage(RUSAGE_SELF, &own);
    cost.megabytes.push_back(use.ru_maxrss > own.ru_maxrss ? double(use.ru_maxrss) / 1024 : NAN);
    return true;
}

/// The programs, and temporary data of a player.
struct Player {
    const std::filesystem::path programs = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const OwnFolder own;
    const std::filesystem::path data = own.path;

    std::vector<std::string> opens(const std::string& scene, const std::vector<std::string>& more) const {
        std::vector<std::string> words{programs / "play", "--headless", "--content", SOURCE_DIR "/content",
                                       "--data",          data,         "--scene",   scene};
        words.insert(words.end(), more.begin(), more.end());
        return words;
    }
};
