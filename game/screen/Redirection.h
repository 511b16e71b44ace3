#pragma once
#include <optional>

#include "engine/ui/Canvas.h"

// Cameras and canvases that CustomFiller has redirected into its textures, with their original settings.

namespace Qarn::SafeAreas {

/// On a camera that draws into one of CustomFiller's textures.
class CameraHolder : public Engine::Component {
public:
    COMPONENT(CameraHolder)
    /// If the camera is its own base it draws alone, otherwise over the base's picture. Does nothing for a camera
    /// with its own texture.
    void Apply(Engine::Camera& camera, Engine::Camera& baseCamera, Engine::RenderTexture& rt);
    void Revert();
    /// Whether the camera originally cleared the picture with a colour.
    bool HasColour() const {
        using enum Engine::Camera::Clear;
        return original && (original->clear == Sky || original->clear == Colour);
    }
    const Engine::Colour& Colour() const { return original->colour; }

private:
    struct Settings {
        Engine::Camera::Kind kind;
        Engine::Camera::Clear clear;
        Engine::Colour colour;
    };
    KEPT_FIELD(std::optional<bool>, hasOwnTexture);  // when it was first seen
    KEPT_FIELD(std::optional<Settings>, original);   // while it is redirected
};

/// The cameras that draw into the textures.
class CameraHolders {
public:
    void Take(Engine::Camera& camera, Engine::Camera& baseCamera, Engine::RenderTexture& rt);
    void Revert();

private:
    std::vector<Engine::Ref<CameraHolder>> holders;
};

/// On a canvas shown by one of CustomFiller's cameras.
class CanvasHolder : public Engine::Component {
public:
    COMPONENT(CanvasHolder)
    int canvasHolderId = 0;  // in the order they were redirected

    void Apply(Engine::Canvas& canvas, Engine::Camera& camera);
    void Revert();
    Engine::Canvas* canvas() const { return held; }
    static void ReplaceRaycaster(Engine::Canvas& canvas);  // by a MyGraphicRaycaster

private:
    struct Settings {
        Engine::Canvas::Mode mode;
        Engine::Ref<Engine::Camera> camera;
        float planeDistance;
    };
    Engine::Ref<Engine::Canvas> held;
    KEPT_FIELD(std::optional<Settings>, original);  // while it is held
};

/// The canvases of the current scene and the persistent one.
class CanvasHolders {
public:
    struct Cameras {
        Engine::Camera *main, *clonedMain, *ui;
        const Engine::Canvas* fillerCanvas;
    };
    void Update(const Cameras& cameras, bool ordersThem);  // ordered: later ones are nearer to the camera
    void Revert();

private:
    void GetCanvasList();
    void Take(Engine::Canvas& canvas, const Cameras& cameras);

    uint64_t seen = 0;  // changes when objects of the scenes change
    std::vector<Engine::Ref<Engine::Canvas>> canvases;
    std::vector<Engine::Ref<CanvasHolder>> holders;  // by id
    int lastId = 0;
};

}
