#pragma once
#include "vekworks/moveable/DragBase.h"

namespace Vek {

/// Something the player carries about before the camera. It hangs on a joint, which breaks when it gets stuck. Its
/// object has a RigidBody.
class Moveable_PickUp : public DragBase {
public:
    COMPONENT(Moveable_PickUp)
    FIELD(float, breakForce, 300);
    FIELD(float, throwSpeed, 3);  // metres a second; let go any faster, it is thrown

    void Grab(Engine::Vector3 grabPosition) override;
    void LetGo(bool ignoreInteractions = false) override;
    void ApplyDragForce(Engine::Vector3 force, Engine::Vector2 mousePosition, float distance) override;
    bool CanToggleCursor() const override { return true; }

private:
    Engine::Ref<Engine::SceneObject> hand;
    Engine::Vector3 swing{0};  // how fast the hand has moved lately
};

}
