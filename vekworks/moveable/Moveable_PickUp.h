#pragma once
#include "vekworks/moveable/DragBase.h"

namespace Vek {

/// An object that the player carries in front of the camera. It is attached by a joint, which breaks if the object
/// gets stuck. It needs a RigidBody.
class Moveable_PickUp : public DragBase {
public:
    COMPONENT(Moveable_PickUp)
    FIELD(float, breakForce, 300);
    FIELD(float, throwSpeed, 3);  // in metres per second; if released at a higher speed, it is thrown

    void Grab(Engine::Vector3 grabPosition) override;
    void LetGo(bool ignoreInteractions = false) override;
    void ApplyDragForce(Engine::Vector3 force, Engine::Vector2 mousePosition, float distance) override;
    bool CanToggleCursor() const override { return true; }

private:
    Engine::Ref<Engine::SceneObject> hand;
    Engine::Vector3 swing{0};  // recent movement of the hand
};

}
