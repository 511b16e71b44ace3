/*
 * Turns assets into names for save data, and finds the assets again by such names. Depending on a
 * setting, a name is the asset's address or is made from its own name. One lookup searches the
 * folder of a class and caches its addresses; the other offers candidates to a callback until it
 * accepts one.
 */
#include "vekworks/core/AssetLoader.h"

#include "engine/core/Split.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

namespace {

std::string withoutInstance(std::string name) {
    Engine::replaceAll(name, " (Instance)", "");
    return name;
}

/// The subfolder for this class of assets.
std::string folderOf(const Engine::Class& type) {
    // Compared with the exact class name, so a class that isn't listed, even one derived from a
    // listed class, gets the general folder.
    static constexpr std::pair<std::string_view, const char*> kinds[] = {
        {"ActionListAsset", "ActionLists"},
        {"AnimationClip", "Animations"},
        {"AnimationController", "Animators"},
        {"AudioClip", "Audio"},
        {"Material", "Materials"},
        {"Texture", "Textures"},
        {"Timeline", "Timelines"},
        {"VideoClip", "VideoClips"},
    };
    for (const auto& [name, folder] : kinds)
        if (name == type.name) return std::string("SaveableData/") + folder;
    return "SaveableData";
}

}

bool AssetLoader::isByAddress() {
    return KickStarter::settingsManager().saveAssetReferencesByAddress;
}

std::string AssetLoader::GetAssetInstanceID(const Engine::Asset* asset) {
    if (!asset) return "";
    // Without addresses, an AudioClip called "Rain" gives "AudioClipRain", a form that Find also
    // accepts.
    return withoutInstance(isByAddress() ? asset->address() : asset->type().name + asset->name());
}

std::string AssetLoader::Find(const Engine::Class& type, const std::string& saveName) {
    const std::string sought = withoutInstance(saveName);
    if (sought.empty()) return "";
    std::vector<std::string>& all = known[&type];
    // Addresses are fetched once for each class and then reused; only an empty list is fetched
    // again.
    if (all.empty()) all = Engine::Assets::addressesBelow(folderOf(type));
    for (const std::string& address : all) {
        // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole address is the
        // name.
        const std::string name = address.substr(address.rfind('/') + 1);
        if (sought == name || sought == address || sought == type.name + name) return address;
    }
    return "";
}

Engine::AudioClip* AssetLoader::RetrieveAudioClip(const std::string& saveName) {
    return RetrieveAsset<Engine::AudioClip>(nullptr, saveName);
}

std::string AssetLoader::GetSaveName(const Engine::Asset* asset) {
    if (!asset) return "";
    return isByAddress() ? asset->address() : asset->name();
}

void AssetLoader::Each(const std::string& saveName, const std::function<bool(Engine::Asset*)>& isFound) {
    if (saveName.empty()) return;
    // A full address is tried first, then a plain name. The slash in the comparison below keeps
    // "Rain" from matching "HeavyRain", and assets in the first folder win over others of the same
    // name.
    if (Engine::Assets::contains(saveName) && isFound(Engine::Assets::load(saveName))) return;
    // If several assets have this name, always finds the same one, regardless of which are loaded.
    for (const char* folder : {"SaveableData", ""})
        for (const std::string& address : Engine::Assets::addressesBelow(folder))
            if (address.ends_with("/" + saveName) && isFound(Engine::Assets::load(address))) return;
}

}
