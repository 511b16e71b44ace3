#pragma once
#include <filesystem>
#include <fstream>
#include <string>

#include "vekworks/core/KickStarter.h"

/// A content folder with everything the framework needs to start.
struct Content {
    explicit Content(const std::string& name, const std::string& settings = "")
        : folder((std::filesystem::temp_directory_path() / name).string()) {
        std::string references = R"({"class": "References")";
#define MANAGER(Type, name)                               \
    write(#name ".json", R"({"class": ")" #Type R"("})"); \
    references += R"(, ")" #name R"(": ")" #name R"(")";
        VEK_MANAGERS(MANAGER)
#undef MANAGER
        write("References.json", references + "}");
        write("settingsManager.json", R"({"class": "SettingsManager")" + settings + "}");
    }
    void write(const std::string& file, const std::string& text) const {
        const std::filesystem::path path = folder + "/content/" + file;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    std::string folder;
};
