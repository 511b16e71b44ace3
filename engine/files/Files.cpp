#include "engine/files/Files.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <filesystem>
#include <mutex>

#include "engine/core/Log.h"
#include "engine/files/Unwritten.h"
#include "engine/frame/Job.h"
#include "engine/frame/Time.h"

namespace fs = std::filesystem;

namespace Engine {

namespace {

std::string root = ".";
std::atomic<int> held = -1;  // the folder, locked so that no second instance writes there
constexpr std::string_view unfinished = ".unfinished";

/// False if the player has deleted or replaced the folder meanwhile.
bool isStillHeld() {
    struct stat ours = {}, present = {};
    return held >= 0 && ::fstat(held, &ours) == 0 && ::stat(root.c_str(), &present) == 0 &&
           ours.st_ino == present.st_ino && ours.st_dev == present.st_dev;
}

/// Creates the folder if necessary. False if another game uses it.
bool hold() {
    static std::mutex writers;
    const std::lock_guard lock(writers);
    if (isStillHeld()) return true;
    std::error_code error;
    fs::create_directories(root, error);
    if (held >= 0) ::close(held);
    held = ::open(root.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool isTaken = held >= 0 && ::flock(held, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (isTaken) ::close(held.exchange(-1));
    return !isTaken;
}

std::optional<std::string> pathOf(std::string_view name) {
    if (name.empty() || name[0] == '.' || name.find('/') != name.npos || name.find('\0') != name.npos) {
        Log::warning("\"" + std::string(name) + "\" is no name for a file");
        return std::nullopt;
    }
    return root + "/" + std::string(name);
}

std::vector<std::string> filesIn(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator at(folder, error); !error && at != fs::directory_iterator(); at.increment(error))
        if (at->is_regular_file(error)) names.push_back(at->path().filename());
    return names;
}

bool isUnfinished(const std::string& name) {
    return name.ends_with(unfinished);
}

void flushFolder(const std::string& path) {
    const int folder = ::open(path.c_str(), O_RDONLY | O_DIRECTORY);
    if (folder < 0) return;
    ::fsync(folder);
    ::close(folder);
}

bool writeNow(std::string_view name, std::string_view text) {
    const auto path = pathOf(name);
    return path && hold() && Files::writePath(*path, text);
}

Unwritten unwritten(writeNow);

}

// ---- The folder

void Files::setFolder(std::string folder) {
    finishWriting();
    root = std::move(folder);
    if (held >= 0) ::close(held.exchange(-1));
    if (!hold()) throw Taken("Another game is running with the folder " + root);
    if (held < 0) return Log::error("The folder " + root + " cannot be used: " + std::strerror(errno));
    std::error_code error;
    for (const std::string& name : filesIn(root))
        if (isUnfinished(name)) fs::remove(root + "/" + name, error);
}

void Files::sweep(const std::string& folder) {
    std::error_code error;
    for (const std::string& name : filesIn(folder)) {
        if (!isUnfinished(name)) continue;
        const size_t before = name.rfind('.', name.size() - unfinished.size() - 1);
        const int writer = before == name.npos ? 0 : std::atoi(name.c_str() + before + 1);
        if (writer > 0 && ::kill(writer, 0) != 0 && errno == ESRCH) fs::remove(folder + "/" + name, error);
    }
}

const std::string& Files::folder() {
    return root;
}
bool Files::isFolderUsable() {
    return held >= 0 && ::access(root.c_str(), W_OK | X_OK) == 0;
}

std::vector<std::string> Files::list() {
    finishWriting();
    std::vector<std::string> names = filesIn(root);
    std::erase_if(names, isUnfinished);
    std::ranges::sort(names);
    return names;
}

bool Files::remove(std::string_view name) {
    finishWriting();
    const auto path = pathOf(name);
    std::error_code error;
    return path && fs::is_regular_file(*path, error) && fs::remove(*path, error);
}

std::string Files::setAside(std::string_view name) {
    finishWriting();
    const auto path = pathOf(name);
    if (!path) return {};
    std::string aside;
    for (int number = 1; aside.empty() || exists(aside); ++number)
        aside = fs::path(*path).stem().string() + "-" + std::to_string(number) + ".damaged";
    if (::rename(path->c_str(), (root + "/" + aside).c_str()) != 0) return {};
    flushFolder(root);
    return aside;
}

// ---- Reading

namespace {

struct Reading {
    std::optional<std::string> text;
    bool hasFailed = false;  // another try may succeed
};

Reading tryToRead(const std::string& path, size_t most) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);  // a pipe would block
    if (file < 0) return {.text = {}, .hasFailed = errno != ENOENT};
    struct stat info {};
    if (::fstat(file, &info) != 0 || !S_ISREG(info.st_mode) || size_t(info.st_size) > most) {
        ::close(file);
        return {};
    }
    std::string text(static_cast<size_t>(info.st_size) + 1, '\0');  // the size is only a hint
    size_t length = 0;
    ssize_t got = 1;
    while (got > 0 || (got < 0 && errno == EINTR)) {
        if (length == text.size()) text.resize(2 * length);
        got = ::read(file, text.data() + length, text.size() - length);
        if (got > 0) length += static_cast<size_t>(got);
    }
    ::close(file);
    if (got < 0) return {.text = {}, .hasFailed = true};
    text.resize(length);
    return {.text = std::move(text)};
}

/// A storage device can fail once.
Reading readPatiently(const std::string& path, size_t most) {
    Reading reading = tryToRead(path, most);
    for (int again = 0; again < 2 && reading.hasFailed; ++again) reading = tryToRead(path, most);
    return reading;
}

}

std::optional<std::string> Files::readPath(const std::string& path, size_t most) {
    return readPatiently(path, most).text;
}

// What is unwritten comes first in these, as it may be written at any moment.

bool Files::exists(std::string_view name) {
    if (unwritten.contains(name)) return true;
    const auto path = pathOf(name);
    std::error_code error;
    return path && fs::is_regular_file(*path, error);
}

std::optional<std::string> Files::read(std::string_view name) {
    if (auto text = unwritten.latest(name)) return text;
    const auto path = pathOf(name);
    return path ? readPath(*path, mostKept) : std::nullopt;
}

bool Files::isUnreadable(std::string_view name) {
    if (unwritten.contains(name) || !exists(name)) return false;
    return readPatiently(root + "/" + std::string(name), mostKept).hasFailed;
}

int64_t Files::lastWriteTicks(std::string_view name) {
    if (unwritten.contains(name)) finishWriting();
    const auto path = pathOf(name);
    struct stat info;
    if (!path || ::stat(path->c_str(), &info) != 0) return 0;
    return Time::year1970 + info.st_mtim.tv_sec * 10'000'000 + info.st_mtim.tv_nsec / 100;
}

void Files::setLastWriteTicks(std::string_view name, int64_t ticks) {
    if (unwritten.contains(name)) finishWriting();
    const auto path = pathOf(name);
    const int64_t since = std::clamp(ticks, Time::year1970, Time::utcTicks()) - Time::year1970;
    const timespec time{since / 10'000'000, since % 10'000'000 * 100}, times[] = {time, time};
    if (path) ::utimensat(AT_FDCWD, path->c_str(), times, 0);
}

// ---- Writing

namespace {

bool writeAll(int file, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = ::write(file, text.data(), text.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        text.remove_prefix(size_t(written));
    }
    return true;
}

}

bool Files::writePath(const std::string& path, std::string_view text) {
    static std::atomic<int> number = 0;  // if two threads write the same file, the later rename wins
    const std::string beside =
        path + "." + std::to_string(::getpid()) + "-" + std::to_string(++number) + std::string(unfinished);
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    bool written = file >= 0 && writeAll(file, text) && ::fsync(file) == 0;
    if (file >= 0) written = ::close(file) == 0 && written;
    written = written && ::rename(beside.c_str(), path.c_str()) == 0;
    if (written) {
        flushFolder(fs::path(path).parent_path().string());
    } else {
        Log::warnOnce("\"" + fs::path(path).filename().string() +
                      "\" could not be written: " + std::strerror(errno));
        ::unlink(beside.c_str());
    }
    return written;
}

bool Files::write(std::string_view name, std::string_view text) {
    finishWriting();
    return writeNow(name, text);
}

Job<bool> Files::writeLater(std::string_view name, std::string_view text) {
    return Jobs::start([file = unwritten.add(name, text)] {
        finishWriting();
        return file->wasSuccessful;
    });
}

void Files::finishWriting() {
    unwritten.writeAll();
}

bool Files::appendLine(std::string_view name, std::string_view line) {
    finishWriting();
    const auto path = pathOf(name);
    if (!path || !hold()) return false;
    const int file = ::open(path->c_str(), O_RDWR | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (file < 0) return false;
    const off_t end = ::lseek(file, 0, SEEK_END);
    char last = '\n';
    const bool isTorn = end > 0 && ::pread(file, &last, 1, end - 1) == 1 && last != '\n';  // by a power failure
    const bool written = writeAll(file, (isTorn ? "\n" : "") + std::string(line) + "\n") && ::fsync(file) == 0;
    if (end == 0) flushFolder(root);
    if (!written && ::ftruncate(file, end) != 0)
        Log::error("\"" + std::string(name) + "\" ends with half a line: " + std::strerror(errno));
    return ::close(file) == 0 && written;
}

}
