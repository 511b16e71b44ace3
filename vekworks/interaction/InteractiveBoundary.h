#pragma once
#include "engine/scene/Component.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

/// An area that the player must be in to interact with the hotspots that refer to it. Its object needs a trigger.
class InteractiveBoundary : public Engine::Component, public ZoneListener {
public:
    COMPONENT(InteractiveBoundary)

    bool ForcePresence() const { return forcePresence; }
    void setForcePresence(bool value) { forcePresence = value; }
    bool PlayerIsPresent() const;

    void onDisabled() override { ForgetInside(); }

private:
    bool forcePresence = false;
};

}
