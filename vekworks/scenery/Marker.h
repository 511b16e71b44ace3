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
    /// The same for what is brought here: a figure looks along the marker, any other thing is turned as that is.
    Engine::Quaternion RotationFor(const Engine::SceneObject& object) const;

    void onCreated() override;
};

}
