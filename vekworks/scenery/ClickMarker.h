#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Briefly marks the point that the player has tapped, and shrinks until it disappears.
class ClickMarker : public Engine::Component {
public:
    COMPONENT(ClickMarker)
    FIELD(float, lifeTime, 0.5f);  // seconds
    FIELD(Engine::Vector3, endScale, 0, 0, 0);

    void onStart() override;
    void onPhysicsStep() override;

private:
    double startTime = 0;
    Engine::Vector3 startScale{1};
};

}
