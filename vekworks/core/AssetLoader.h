#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/files/Assets.h"

namespace Engine {
class AudioClip;
}

namespace Vek {

/// Identifies assets in save data. There are two forms: components save GetAssetInstanceID and load with Restore, or
/// with RetrieveAsset if only saveable assets are allowed; variables, parameters and lists save GetSaveName and load
/// with FindSaved.
class AssetLoader {
public:
    static bool isByAddress();  // whether saves name assets by address instead of by name
    /// Its address, or its class and name, depending on the settings.
    static std::string GetAssetInstanceID(const Engine::Asset* asset);

    /// Searches only "SaveableData/<kind>/". Returns the current asset if none is found.
    template <class T>
    static T* RetrieveAsset(T* currentAsset, const std::string& saveName) {
        const std::string address = Find(Engine::classOf<T>(), saveName);
        T* found = address.empty() ? nullptr : Engine::Assets::load<T>(address);
        return found ? found : currentAsset;
    }
    static Engine::AudioClip* RetrieveAudioClip(const std::string& saveName);
    /// Clears the cache of asset addresses. It is kept while a save is applied to many components.
    static void UnloadAssets() { known.clear(); }

    /// The save name of any asset, and the lookup for it. The asset doesn't have to be loaded.
    static std::string GetSaveName(const Engine::Asset* asset);
    template <class T>
    static T* FindSaved(const std::string& saveName) {
        T* found = nullptr;
        Each(saveName, [&](Engine::Asset* asset) { return (found = dynamic_cast<T*>(asset)) != nullptr; });
        return found;
    }
    /// Accepts both forms and searches all assets. Returns the current one if none is found.
    template <class T>
    static T* Restore(const Engine::Ref<T>& present, const std::string& saveName) {
        if (GetAssetInstanceID(present) == saveName) return present;  // others may have the same name
        const std::string type = Engine::classOf<T>().name;
        T* found = FindSaved<T>(saveName);
        if (!found && saveName.starts_with(type)) found = FindSaved<T>(saveName.substr(type.size()));
        return found ? found : present.get();
    }

private:
    static void Each(const std::string& saveName, const std::function<bool(Engine::Asset*)>& isFound);
    static std::string Find(const Engine::Class& type, const std::string& saveName);
    static inline std::map<const Engine::Class*, std::vector<std::string>> known;  // addresses
};

}
