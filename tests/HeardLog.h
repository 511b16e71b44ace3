#pragma once
#include <string>
#include <vector>

#include "engine/core/Log.h"

/// All that is logged for as long as it stands.
struct HeardLog {
    std::vector<std::string> lines;

    HeardLog() = default;
    ~HeardLog() { Engine::Log::stopListening(listener); }
    HeardLog(const HeardLog&) = delete;

private:
    int listener =
        Engine::Log::listen([this](Engine::Log::Level, std::string_view text) { lines.emplace_back(text); });
};
