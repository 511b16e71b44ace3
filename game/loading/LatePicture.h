#pragma once
#include "engine/ui/Image.h"

/// Gives an image a picture by address. The image stays invisible until the picture is loaded. If another one was
/// requested meanwhile, the result is dropped. Pictures stay loaded; LoadImageDelay can release them. It is a
/// member of the component that has the image.
class LatePicture {
public:
    void Show(Engine::Component& owner, Engine::Image* image, const std::string& address);
    void Show(Engine::Image* image, Engine::Sprite* sprite);  // for one that is already loaded

private:
    Engine::Routine Load(Engine::Ref<Engine::Image> image, std::string address);
    std::string wanted;
};
