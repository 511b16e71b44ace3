#pragma once
#include <string>
#include <vector>

#include "engine/core/Log.h"

/// Collects all log messages while it is alive.
struct HeardLog {
    std::vector<std::string> lines;

    HeardLog() = default;
    ~HeardLog() { Engine::Log::stopListening(listener); }
    HeardLog(const HeardLog&) = delete;

private:
    int listener =
        Engine::Log::listen([this](Engine::Log::Level, std::string_view text) { lines.emplace_back(text); });
};
