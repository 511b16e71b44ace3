#pragma once
#include <stdlib.h>

#include <filesystem>
#include <string>

/// A temporary folder for one test, since two games can't share one.
struct OwnFolder {
    std::string path = (std::filesystem::temp_directory_path() / "game-test-XXXXXX").string();
    OwnFolder() { mkdtemp(path.data()); }
    ~OwnFolder() { std::filesystem::remove_all(path); }
    OwnFolder(const OwnFolder&) = delete;
};
