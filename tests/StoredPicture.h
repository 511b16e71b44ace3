#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/play/Look.h"

/// What is seen now looks like a stored picture. If a change is meant, what was seen takes its place.
inline void expectPicture(const std::string& name) {
    const std::string stored = SOURCE_DIR "/tests/data/" + name;
    const std::string seen = (std::filesystem::temp_directory_path() / name).string();
    Engine::Look::save(seen);
    EXPECT_LT(Engine::Look::differenceFrom(stored), Engine::Look::negligible)
        << "see " << seen << " beside " << stored;
}
