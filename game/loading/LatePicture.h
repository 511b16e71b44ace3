#pragma once
#include "engine/ui/Image.h"

/// Gives an image the picture of an address. It can't be seen until that has arrived, and what arrives after
/// another one was asked for is dropped. Belongs to the component whose image it is.
class LatePicture {
public:
    void Show(Engine::Component& owner, Engine::Image* image, const std::string& address);
    void Show(Engine::Image* image, Engine::Sprite* sprite);  // one that is there

private:
    Engine::Routine Load(Engine::Ref<Engine::Image> image, std::string address);
    std::string wanted;
};
