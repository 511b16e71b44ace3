#pragma once
#include <vector>

#include "engine/bodies/Contacts.h"
#include "engine/shapes/Touches.h"

namespace Vek {

/// Base class for components that need to know which objects enter the trigger on their own object, in 2D or 3D.
class ZoneListener : public Engine::TouchListener, public Engine::ContactListener {
public:
    virtual void OnEnter(Engine::SceneObject& /*other*/) {}
    virtual void OnStay(Engine::SceneObject& /*other*/) {}  // in each following physics step
    virtual void OnExit(Engine::SceneObject& /*other*/) {}

    void onEnter(Engine::TouchShape& other) final { Enter(other); }
    void onStay(Engine::TouchShape& other) final { Stay(other); }
    void onExit(Engine::TouchShape& other) final { Exit(other); }
    void onEnter(Engine::Collider3D& other) final { Enter(other); }
    void onStay(Engine::Collider3D& other) final { Stay(other); }
    void onExit(Engine::Collider3D& other) final { Exit(other); }

protected:
    ~ZoneListener() = default;

    /// The colliders inside, in the order in which they came. One is null if it was destroyed there.
    const std::vector<Engine::Ref<Engine::Component>>& Inside() const { return inside; }
    /// Call it in onDisabled(), because nobody tells who leaves from then on.
    void ForgetInside() { inside.clear(); }

private:
    void Enter(Engine::Component& collider);
    void Stay(Engine::Component& collider);
    void Exit(const Engine::Component& collider);
    void Note(Engine::Component& collider);

    std::vector<Engine::Ref<Engine::Component>> inside;
};

}
