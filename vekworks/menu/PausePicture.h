#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class RawImage;
class Texture;
}

namespace Vek {

/// A texture that fades in behind all canvases while the game is paused.
class PausePicture {
public:
    Engine::Ref<Engine::Texture> texture;

    /// Call it once a frame. When the picture is first needed, it is created below the object of `owner`.
    void Update(bool isPaused, const Engine::Component& owner);
    float Alpha() const { return alpha; }

private:
    float alpha = 0;
    Engine::Ref<Engine::RawImage> image;
};

}
