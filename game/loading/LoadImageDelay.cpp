/*
 * Puts a loaded sprite on the object's image. LoadSprite() lets go of its handle after showing,
 * while LoadSpritePerm() holds its handle in `kept`; its requests are numbered, and only the
 * latest may show its picture.
 */
#include "game/loading/LoadImageDelay.h"

using namespace Engine;

void LoadImageDelay::LoadSpriteCompletion(const std::string& key) {
    if (auto* sprite = Assets::load<Sprite>(key); sprite && getImage()) getImage()->sprite = sprite;
}

void LoadImageDelay::LoadSprite(const std::string& key) {
    Tasks::start(Show(Assets::loadAsync(key)), this);
}

Routine LoadImageDelay::Show(AssetLoad load) {
    co_await finished(load);
    if (auto* sprite = load.result<Sprite>(); sprite && getImage()) getImage()->sprite = sprite;
    load.release();
}

void LoadImageDelay::LoadSpritePerm(const std::string& key, float /*delay*/) {
    next.release();
    next = Assets::loadAsync(key);
    Tasks::start(ShowKept(++lastNumber), this);
}

Routine LoadImageDelay::ShowKept(int number) {
    co_await finished(next);
    if (number != lastNumber) co_return;
    auto* sprite = next.result<Sprite>();
    if (!sprite) co_return;
    if (!getImage()) co_return ReleaseSprite();
    getImage()->sprite = sprite;
    // Comes after the new sprite is set, so the image doesn't point to a released one.
    kept.release();
    kept = std::exchange(next, AssetLoad());
    loadComplete.raise();
}

void LoadImageDelay::ReleaseSprite() {
    // Makes a waiting ShowKept() stop at its number check.
    ++lastNumber;
    kept.release();
    next.release();
}
