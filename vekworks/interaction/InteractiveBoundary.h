#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

/// A zone that the player has to be in to do anything with the hotspots that name it. Its object has a trigger.
class InteractiveBoundary : public Engine::Component, public ZoneListener {
public:
    COMPONENT(InteractiveBoundary)

    bool ForcePresence() const { return forcePresence; }
    void setForcePresence(bool value) { forcePresence = value; }
    bool PlayerIsPresent() const;

    void OnEnter(Engine::SceneObject& other) override;
    void OnExit(Engine::SceneObject& other) override;

private:
    bool forcePresence = false;
    std::vector<Engine::Ref<Engine::SceneObject>> playersPresent;
};

}
