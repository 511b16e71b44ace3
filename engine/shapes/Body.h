#pragma once
#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

/// Moves its object, and with it the shapes there and below, in the physics steps. A pushed body is stopped by
/// shapes that are no triggers and slides along them; nothing it meets ever turns it. A kinematic one goes where it
/// is told.
class Body : public Component {
public:
    COMPONENT(Body)
    FIELD(bool, kinematic, false);
    FIELD(bool, frozen, false);  // stays where it is, whatever pushes it
    FIELD(float, mass, 1);
    FIELD(float, gravityScale, 1);
    Vector2 velocity{0, 0};  // of a pushed body, a second

    void moveTo(Vector2 position) { target = position; }  // in the next physics step
    void push(Vector2 force) { pushed += force; }         // over the next physics step

    void onEnabled() override;
    void onDisabled() override;
    void step(float seconds);

private:
    void slide(Vector2 way);

    std::optional<Vector2> target;
    Vector2 pushed{0, 0};
};

}
