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

/// How save texts refer to assets.
class AssetLoader {
public:
    /// Its address or its class and name, as the settings want it.
    static std::string GetAssetInstanceID(const Engine::Asset* asset);

    /// The asset that a save text names, among those that may change while the game runs: they lie in
    /// "SaveableData/<kind>/". The present one if there is none.
    template <class T>
    static T* RetrieveAsset(T* currentAsset, const std::string& saveName) {
        const std::string address = Find(Engine::classOf<T>(), saveName);
        T* found = address.empty() ? nullptr : Engine::Assets::load<T>(address);
        return found ? found : currentAsset;
    }
    static Engine::AudioClip* RetrieveAudioClip(const std::string& saveName);
    /// Forgets what there is of each kind. It is kept while a save is given back to many components.
    static void UnloadAssets() { known.clear(); }

    /// What a save text calls any asset, and the asset of that name, whether it is loaded yet or not.
    static std::string GetSaveName(const Engine::Asset* asset);
    template <class T>
    static T* FindSaved(const std::string& saveName) {
        T* found = nullptr;
        Each(saveName, [&](Engine::Asset* asset) { return (found = dynamic_cast<T*>(asset)) != nullptr; });
        return found;
    }
    /// The same for what something has now: that stays if there is no other one.
    template <class T>
    static T* Restore(const Engine::Ref<T>& present, const std::string& saveName) {
        T* found = FindSaved<T>(saveName);
        return found ? found : RetrieveAsset<T>(present, saveName);
    }

private:
    static void Each(const std::string& saveName, const std::function<bool(Engine::Asset*)>& isFound);
    static std::string Find(const Engine::Class& type, const std::string& saveName);
    static inline std::map<const Engine::Class*, std::vector<std::string>> known;  // addresses
};

}
