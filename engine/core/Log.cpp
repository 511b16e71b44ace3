#include "engine/core/Log.h"

#include <cstdio>
#include <map>
#include <mutex>
#include <set>
#include <thread>
#include <vector>

namespace Engine::Log {

namespace {
bool enabled = true;
int lastListener = 0;
std::map<int, Listener> listeners;
std::set<std::string, std::less<>> said;  // messages of warnOnce()
bool isClean = true;

const std::thread::id mainThread = std::this_thread::get_id();
std::mutex lateLock;                              // also for `said`
std::vector<std::pair<Level, std::string>> late;  // from other threads

void tell(Level level, std::string_view text) {
    isClean &= level == Level::Info;
    if (enabled) std::fprintf(stderr, "%s%.*s\n", markOf(level), int(text.size()), text.data());
    const auto present = listeners;  // a listener may log, or stop listening
    for (const auto& [number, listener] : present) listener(level, text);
}

void write(Level level, std::string_view text) {
    if (std::this_thread::get_id() != mainThread) {
        const std::lock_guard lock(lateLock);
        late.emplace_back(level, text);
        return;
    }
    tellLate();
    tell(level, text);
}
}

void tellLate() {
    std::vector<std::pair<Level, std::string>> present;
    {
        const std::lock_guard lock(lateLock);
        present.swap(late);
    }
    for (const auto& [level, text] : present) tell(level, text);
}

const char* markOf(Level level) {
    if (level == Level::Error) return "error: ";
    return level == Level::Warning ? "warning: " : "";
}

void info(std::string_view text) {
    write(Level::Info, text);
}
void warning(std::string_view text) {
    write(Level::Warning, text);
}
void warnOnce(std::string_view text) {
    {
        const std::lock_guard lock(lateLock);
        if (!said.emplace(text).second) return;
    }
    warning(text);
}
bool hasWarned() {
    return !isClean;
}
void forgetSaid() {
    said.clear();
    isClean = true;
}
void error(std::string_view text) {
    write(Level::Error, text);
}

bool isEnabled() {
    return enabled;
}
void setEnabled(bool on) {
    enabled = on;
}
bool isHeard() {
    return enabled || !listeners.empty();
}

int listen(Listener listener) {
    listeners.emplace(++lastListener, std::move(listener));
    return lastListener;
}

void stopListening(int number) {
    listeners.erase(number);
}

}
