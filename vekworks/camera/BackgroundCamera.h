#pragma once
#include "engine/picture/Camera.h"
#include "vekworks/core/Registered.h"

namespace Vek {

/// Draws the painted background behind a scene's figures: the main camera's view of a layer of its own.
class BackgroundCamera : public Registered<BackgroundCamera> {
public:
    COMPONENT(BackgroundCamera)

    /// The one there is, if any.
    static BackgroundCamera* Instance();
    Engine::Camera* Camera() const { return get<Engine::Camera>(); }
    void UpdateRect();
    void SetCorrectLayer();

    void onCreated() override;
};

}
