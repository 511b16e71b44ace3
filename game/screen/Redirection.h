#pragma once
#include "engine/ui/Canvas.h"

// What the filler has taken over, and how it was before.

namespace Qarn::SafeAreas {

/// On a camera that draws into one of the filler's textures.
class CameraHolder : public Engine::Component {
public:
    COMPONENT(CameraHolder)
    /// Alone when it is its own base, else over the base's picture. One with a texture of its own is left alone.
    void Apply(Engine::Camera& camera, Engine::Camera& baseCamera, Engine::RenderTexture& rt);
    void Revert();
    /// Whether it filled the picture with a colour before, and which.
    bool HasColour() const { return camera && oldClear <= Engine::Camera::Clear::Colour; }
    const Engine::Colour& Colour() const { return oldColour; }

private:
    Engine::Ref<Engine::RenderTexture> firstRt;
    bool initialized = false;
    Engine::Ref<Engine::Camera> camera;
    Engine::Camera::Kind renderType = Engine::Camera::Kind::Base;
    Engine::Camera::Clear oldClear = Engine::Camera::Clear::Sky;
    Engine::Colour oldColour;
};

/// On a canvas that one of the filler's cameras sees.
class CanvasHolder : public Engine::Component {
public:
    COMPONENT(CanvasHolder)
    int canvasHolderId = 0;  // in the order in which they were taken over

    void Apply(Engine::Canvas& canvas, Engine::Camera& camera);
    void Revert();
    Engine::Canvas* canvas() const { return held; }
    static void ReplaceRaycaster(Engine::Canvas& canvas);

private:
    Engine::Ref<Engine::Canvas> held;
    Engine::Canvas::Mode oldRenderMode = Engine::Canvas::Mode::Overlay;
    Engine::Ref<Engine::Camera> oldCamera;
    float oldPlaneDistance = 0;
};

/// The canvases of the present scene and of what outlives it.
class CanvasHolders {
public:
    struct Cameras {
        Engine::Camera *main, *clonedMain, *ui;
        const Engine::Canvas* fillerCanvas;
    };
    void Update(const Cameras& cameras, bool ordersThem);
    void Revert();

private:
    void GetCanvasList();
    void Take(Engine::Canvas& canvas, const Cameras& cameras);

    uint64_t seen = 0;  // tells whether the scenes' objects are the same as last time
    std::vector<Engine::Ref<Engine::Canvas>> canvases;
    std::vector<Engine::Ref<CanvasHolder>> holders;  // by their numbers
    int lastId = 0;
};

}
