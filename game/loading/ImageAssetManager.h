#pragma once
#include <map>
#include <string>

#include "game/common/Singleton.h"

namespace Engine {
class Sprite;
}

/// Provides pictures by address. Each is loaded once and stays loaded.
class ImageAssetManager : public PersistentSingleton<ImageAssetManager> {
public:
    COMPONENT(ImageAssetManager)

    std::map<std::string, Engine::Ref<Engine::Sprite>> image_map;

    static void OnAfterSceneLoadRuntimeMethod();  // creates the only one
    /// Returns at once if the picture is already loaded. Throws std::runtime_error if there is no such picture.
    Engine::Task<Engine::Sprite*> LoadImage(std::string path);
};
