#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class RawImage;
class Texture;
}

namespace Vek {

/// What comes up behind all canvases while the game is paused.
class PausePicture {
public:
    Engine::Ref<Engine::Texture> texture;

    /// Once a frame. The picture is made below its owner when it is first seen.
    void Update(bool isPaused, Engine::SceneObject& owner);
    float Alpha() const { return alpha; }

private:
    float alpha = 0;
    Engine::Ref<Engine::RawImage> image;
};

}
