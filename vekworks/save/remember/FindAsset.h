#pragma once
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/remember/Remember.h"

namespace Vek {

/// Passes on the asset that a record names, null for an unknown one: at once, or as soon as it has been loaded by its
/// address.
template <class T>
void findAsset(Remember& remember, const std::string& name, std::function<void(T* found)> use) {
    if (name.empty()) return use(nullptr);
    if (!AssetLoader::isByAddress()) return use(AssetLoader::RetrieveAsset<T>(nullptr, name));
    KickStarter::levelStorage().arrivals.Await(
        name, [self = Engine::Ref<Remember>(&remember), use](Engine::Asset* found) {
            if (self) use(dynamic_cast<T*>(found));
        });
}

}
