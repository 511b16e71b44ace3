#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/play/Look.h"

/// Compares the current picture with a reference image. If the difference is intended, replace that with the
/// picture saved.
inline void expectPicture(const std::string& name) {
    const std::string stored = SOURCE_DIR "/tests/data/" + name;
    if (Engine::Look::differenceFrom(stored) < Engine::Look::negligible) return;
    std::string folder = (std::filesystem::temp_directory_path() / "seen-XXXXXX").string();
    const std::string seen = std::string(mkdtemp(folder.data()) ? folder : ".") + "/" + name;
    Engine::Look::save(seen);
    ADD_FAILURE() << "see " << seen << " beside " << stored;
}
