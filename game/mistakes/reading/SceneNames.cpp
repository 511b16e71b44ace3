#include "game/mistakes/reading/SceneNames.h"

#include "engine/files/Assets.h"

namespace Assets = Engine::Assets;

bool HasScene(const std::string& name) {
    return Assets::contains("scenes/" + name) || (name.starts_with("scenes/") && Assets::contains(name));
}

bool IsTitle(const std::string& scene) {
    return scene == "Bootup" || scene.starts_with("0_") || scene.ends_with("_ChapterSelect");
}

std::string FileOf(const std::string& scene) {
    for (const std::string& address : Assets::addressesBelow("scenes"))
        if (address.substr(address.rfind('/') + 1) == scene) return Assets::fileOf(address);
    return scene;
}
