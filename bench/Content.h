/*
 * Writes the JSON files that a benchmark needs into a folder of its own and hands out headless
 * settings that point there. VekContent goes further: its constructor writes one file per manager,
 * a References file that names them all, and the settings manager with the caller's fields.
 */
#pragma once
#include <filesystem>
#include <fstream>
#include <string>

#include "Json.h"
#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "vekworks/core/KickStarter.h"

/// Content for one benchmark, in a folder that is removed at the end.
struct Content {
    Content() { std::filesystem::create_directories(own.path + "/content"); }
    // `file` may contain folders, as in "scenes/Many.json". They are made first, since an ofstream
    // doesn't create them.
    void write(const std::string& file, const std::string& text) const {
        const std::filesystem::path path = own.path + "/content/" + file;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    Engine::Settings settings(int width = 1280, int height = 720) const {
        return {.content = own.path + "/content",
                .data = own.path + "/data",
                .width = width,
                .height = height,
                .headless = true};
    }

private:
    OwnFolder own;
};

/// With everything the framework needs to start. `settings` are fields of the settings manager.
struct VekContent : Content {
    explicit VekContent(const std::string& settings = "") {
        std::string references = R"("class": "References")";
// For a type T and a name x this writes x.json with the class T and adds "x": "x" to the
// references.
#define MANAGER(Type, name)                               \
    write(#name ".json", R"({"class": ")" #Type R"("})"); \
    references = listed({references, R"(")" #name R"(": ")" #name R"(")"});
        VEK_MANAGERS(MANAGER)
#undef MANAGER
        write("References.json", "{" + references + "}");
        // Written last, so that it replaces a plain file of the same name if the list of managers
        // has made one.
        write("settingsManager.json", filled(R"({"class": "SettingsManager", $1})", settings));
    }
};
