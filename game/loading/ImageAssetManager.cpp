/*
 * Loads pictures by path and keeps them in image_map, so that later requests get the same sprite
 * without waiting.
 */
#include "game/loading/ImageAssetManager.h"

#include <stdexcept>

#include "engine/files/Assets.h"
#include "engine/picture/Sprite.h"

void ImageAssetManager::OnAfterSceneLoadRuntimeMethod() {
    Engine::SceneObject::make("ImageAssetManager").add<ImageAssetManager>();
}

Engine::Task<Engine::Sprite*> ImageAssetManager::LoadImage(std::string path) {
    if (const auto known = image_map.find(path); known != image_map.end()) co_return known->second.get();
    const Engine::Ref<ImageAssetManager> self = this;  // the game may begin anew meanwhile
    const Engine::AssetLoad loading = Engine::Assets::loadAsync(path);
    co_await finished(loading);
    auto* sprite = loading.result<Engine::Sprite>();
    if (!sprite) throw std::runtime_error("There is no picture \"" + path + "\"");
    // If two requests for one path overlap, emplace() keeps the entry that came first. Without the
    // manager the sprite is still returned.
    if (self) image_map.emplace(path, sprite);
    co_return sprite;
}
