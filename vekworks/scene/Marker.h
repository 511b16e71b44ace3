#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// A place in a scene and the direction to look in from there. Its picture is for authors alone.
class Marker : public Engine::Component {
public:
    COMPONENT(Marker)

    Engine::Vector3 Position() const;
    /// Degrees from the scene's depth to its right. In a 2D scene the object's own turn on the screen says it.
    float ForwardAngle() const;
    Engine::Vector3 ForwardDirection() const;
    Engine::Quaternion Rotation() const;

    void onCreated() override;
};

}
