#pragma once
#include "engine/bodies/Contacts.h"
#include "engine/shapes/Touches.h"

namespace Vek {

/// Base class for components that need to know which objects enter the trigger on their own object, in 2D or 3D.
class ZoneListener : public Engine::TouchListener, public Engine::ContactListener {
public:
    virtual void OnEnter(Engine::SceneObject& /*other*/) {}
    virtual void OnStay(Engine::SceneObject& /*other*/) {}  // in each following physics step
    virtual void OnExit(Engine::SceneObject& /*other*/) {}

    void onEnter(Engine::TouchShape& other) final { OnEnter(other.object()); }
    void onStay(Engine::TouchShape& other) final { OnStay(other.object()); }
    void onExit(Engine::TouchShape& other) final { OnExit(other.object()); }
    void onEnter(Engine::Collider3D& other) final { OnEnter(other.object()); }
    void onStay(Engine::Collider3D& other) final { OnStay(other.object()); }
    void onExit(Engine::Collider3D& other) final { OnExit(other.object()); }

protected:
    ~ZoneListener() = default;
};

}
