#pragma once
#include "engine/picture/Camera.h"
#include "vekworks/core/Registered.h"

namespace Vek {

/// Draws the painted background behind the characters. It has the main camera's view but its own layer.
class BackgroundCamera : public Registered<BackgroundCamera> {
public:
    COMPONENT(BackgroundCamera)

    /// Null if there is none.
    static BackgroundCamera* Instance();
    Engine::Camera* Camera() const { return get<Engine::Camera>(); }
    void UpdateRect();
    void SetCorrectLayer();

    void onCreated() override;
};

}
