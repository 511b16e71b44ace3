#include "engine/platform/WebRequest.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <vector>

extern char** environ;

namespace Engine::WebRequest {

namespace {

/// If the reader exits before it has read everything, SIGPIPE must not end the game.
void writeAll(int file, const std::string& text) {
    sigset_t pipeSignal;
    sigemptyset(&pipeSignal);
    sigaddset(&pipeSignal, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &pipeSignal, nullptr);
    for (size_t written = 0; written < text.size();) {
        const ssize_t count = write(file, text.data() + written, text.size() - written);
        if (count <= 0) break;
        written += size_t(count);
    }
    const timespec now{};
    while (sigtimedwait(&pipeSignal, nullptr, &now) > 0) {
    }
    pthread_sigmask(SIG_UNBLOCK, &pipeSignal, nullptr);
}

/// Runs the system's curl, so that the game needn't link a network library.
std::optional<std::string> run(std::vector<std::string> words, const std::string& input) {
    int to[2], from[2];
    if (pipe2(to, O_CLOEXEC) != 0) return {};
    if (pipe2(from, O_CLOEXEC) != 0) {
        close(to[0]);
        close(to[1]);
        return {};
    }
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, to[0], 0);
    posix_spawn_file_actions_adddup2(&files, from[1], 1);
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    const bool runs = posix_spawnp(&process, arguments[0], &files, nullptr, arguments.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&files);
    close(to[0]);
    close(from[1]);

    if (runs) writeAll(to[1], input);
    close(to[1]);
    std::string answer;
    char part[4096];
    for (ssize_t count; runs && (count = read(from[0], part, sizeof part)) > 0;) answer.append(part, size_t(count));
    close(from[0]);
    int status = 0;
    if (!runs || waitpid(process, &status, 0) != process || !WIFEXITED(status) || WEXITSTATUS(status) != 0)
        return {};
    return answer;
}

}

Job<std::optional<std::string>> post(const std::string& address, const std::string& contentType, std::string body) {
    return Jobs::start([address, contentType, body = std::move(body)]() -> std::optional<std::string> {
        if (!address.starts_with("https://")) return {};
        return run({"curl", "--silent", "--fail", "--proto", "=https", "--max-time", "30", "--header",
                    "Content-Type: " + contentType, "--data-binary", "@-", "--url", address},
                   body);
    });
}

}
