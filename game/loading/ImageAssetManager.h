#pragma once
#include <map>
#include <string>

#include "game/common/Singleton.h"

namespace Engine {
class Sprite;
}

/// Hands out pictures by their address. Each is loaded once and stays.
class ImageAssetManager : public PersistentSingleton<ImageAssetManager> {
public:
    COMPONENT(ImageAssetManager)

    std::map<std::string, Engine::Ref<Engine::Sprite>> image_map;

    static void OnAfterSceneLoadRuntimeMethod();
    /// Costs no frame for one that is there. Throws std::runtime_error for an address without a picture.
    Engine::Task<Engine::Sprite*> LoadImage(std::string path);
};
