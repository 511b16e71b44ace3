#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// A position and direction in a scene. Its sprite is only visible to authors.
class Marker : public Engine::Component {
public:
    COMPONENT(Marker)

    Engine::Vector3 Position() const;
    /// In degrees from the depth axis towards the right. In a 2D scene it is the object's clockwise rotation on the
    /// screen.
    float ForwardAngle() const;
    Engine::Vector3 ForwardDirection() const;
    Engine::Quaternion Rotation() const;
    /// The rotation for an object that is placed here. A character faces along the marker; anything else takes on
    /// its rotation.
    Engine::Quaternion RotationFor(const Engine::SceneObject& object) const;

    void onCreated() override;
};

}
