#pragma once
#include "engine/files/Assets.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/save/remember/Remember.h"

// Finds the assets that a record names.
namespace Vek {

using FoundAssets = std::vector<Engine::Ref<Engine::Asset>>;  // null for unknown names

inline Engine::Routine loadAssets(std::vector<std::string> names, std::function<void(const FoundAssets&)> then) {
    FoundAssets found;
    std::vector<Engine::AssetLoad> loads;  // keeps the assets loaded until they are used
    for (const std::string& name : names) {
        auto& one = loads.emplace_back(name.empty() ? Engine::AssetLoad() : Engine::Assets::loadAsync(name));
        if (!one.isDone()) co_await finished(one);
        found.emplace_back(one.result());
    }
    then(found);
    for (auto& one : loads) one.release();
}

/// Calls `then` with the assets, either immediately or when they have been loaded.
template <class T>
void findAssets(Remember& remember, std::vector<std::string> names, std::function<void(const FoundAssets&)> then) {
    if (AssetLoader::isByAddress()) {
        remember.startRoutine(loadAssets(std::move(names), std::move(then)));
        return;
    }
    FoundAssets found;
    for (const std::string& name : names)
        found.emplace_back(name.empty() ? nullptr : AssetLoader::RetrieveAsset<T>(nullptr, name));
    then(found);
}

}
