/*
 * Loads sprites by key and puts them into the object's image, at once or in a task that waits for
 * the load, and holds on to a permanent load until another has arrived or ReleaseSprite is called.
 */
#include "game/screen/LoadImageDelay.h"

using namespace Engine;

void LoadImageDelay::LoadSpriteCompletion(const std::string& key) {
    if (auto* sprite = Assets::load<Sprite>(key); sprite && getImage()) getImage()->sprite = sprite;
}

void LoadImageDelay::LoadSprite(const std::string& key) {
    Tasks::start(Show(Assets::loadAsync(key), false), this);
}

void LoadImageDelay::LoadSpritePerm(const std::string& key, float /*delay*/) {
    next.release();
    next = Assets::loadAsync(key);
    Tasks::start(Show(next, true), this);
}

Routine LoadImageDelay::Show(AssetLoad load, bool isKept) {
    co_await finished(load);
    Sprite* sprite = load.result<Sprite>();
    if (sprite && getImage()) getImage()->sprite = sprite;
    if (!isKept) {
        load.release();
    } else if (sprite) {
        // The old load is kept until the new one has succeeded.
        kept.release();
        kept = std::exchange(next, AssetLoad());
        loadComplete.raise();
    }
}

void LoadImageDelay::ReleaseSprite() {
    kept.release();
    next.release();
    kept = next = AssetLoad();
}
