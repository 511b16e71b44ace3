/*
 * Hides the image, loads its picture through ImageAssetManager and shows it only if the same
 * address is still wanted afterwards.
 */
#include "game/loading/LatePicture.h"

#include "game/loading/ImageAssetManager.h"

using namespace Engine;

void LatePicture::Show(Component& owner, Image* image, const std::string& address) {
    if (!image || !ImageAssetManager::s_Instance()) return;
    image->colour = {1, 1, 1, 0};
    wanted = address;
    Tasks::start(Load(image, address), &owner);
}

void LatePicture::Show(Image* image, Sprite* sprite) {
    // Loads still under way compare their address with this, and then drop their result.
    wanted.clear();
    if (!image) return;
    image->sprite = sprite;
    image->colour = {1, 1, 1, 1};
}

Routine LatePicture::Load(Ref<Image> image, std::string address) {
    Sprite* sprite = co_await ImageAssetManager::s_Instance()->LoadImage(address);
    if (wanted == address) Show(image, sprite);
}
