#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/play/Look.h"

/// Compares the current picture with a reference image. If the difference is intended, replace that with the
/// picture saved.
inline void expectPicture(const std::string& name) {
    const std::string stored = SOURCE_DIR "/tests/data/" + name;
    const std::string seen = (std::filesystem::temp_directory_path() / name).string();
    Engine::Look::save(seen);
    EXPECT_LT(Engine::Look::differenceFrom(stored), Engine::Look::negligible)
        << "see " << seen << " beside " << stored;
}
