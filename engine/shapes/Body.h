#pragma once
#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

/// Moves its object, with all shapes on it and its children, in the physics steps. Solid shapes stop a pushed body,
/// and it slides along them, but collisions never rotate it. A kinematic body goes where it is told. In 3D, use a
/// RigidBody.
class Body : public Component {
public:
    COMPONENT(Body)
    FIELD(bool, kinematic, false);
    FIELD(bool, frozen, false);  // stays in place whatever pushes it
    FIELD(float, mass, 1);
    FIELD(float, gravityScale, 1);
    Vector2 velocity{0, 0};  // of a pushed body, per second

    void moveTo(Vector2 position) { target = position; }  // in the next physics step
    void push(Vector2 force) { pushed += force; }         // over the next physics step

    void onEnabled() override;
    void onDisabled() override;
    void step(float seconds);  // called in the physics steps, by Touches

private:
    void slide(Vector2 way);

    std::optional<Vector2> target;
    Vector2 pushed{0, 0};
};

}
