/*
 * Resolves scene names against the asset addresses and tells titles from rooms by their names
 * alone.
 */
#include "game/mistakes/reading/SceneNames.h"

#include <filesystem>

#include "engine/files/Assets.h"

namespace Assets = Engine::Assets;

bool HasScene(const std::string& name) {
    // Both "Hall" and "scenes/Hall" find the address scenes/Hall.
    return Assets::contains("scenes/" + name) || (name.starts_with("scenes/") && Assets::contains(name));
}

bool IsTitle(const std::string& scene) {
    return scene == "Bootup" || scene.starts_with("0_") || scene.ends_with("_ChapterSelect");
}

std::string MisplacedFileOf(const std::string& scene) {
    namespace fs = std::filesystem;
    const std::string file = scene + ".json";
    const fs::recursive_directory_iterator all(Assets::folder(), fs::directory_options::skip_permission_denied);
    // Comparing only the beginning also finds a wrong ending, such as Hall.json.txt for Hall.
    for (const auto& entry : all)
        if (entry.path().filename().string().starts_with(file))
            return "; its file must be scenes/" + file + " and not " +
                   entry.path().lexically_relative(Assets::folder()).string();
    return "";
}

std::string FileOf(const std::string& scene) {
    // Only the last part of an address counts, so scenes/old/Hall is found as Hall. Without a
    // match the name comes back unchanged.
    for (const std::string& address : Assets::addressesBelow("scenes"))
        if (address.substr(address.rfind('/') + 1) == scene) return Assets::fileOf(address);
    return scene;
}
