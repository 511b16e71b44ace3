#pragma once
#include <vector>

#include "engine/scene/Component.h"

/// Shows beside the icon of the selected hotspot which keys and buttons use it, or select another one within reach.
/// Both rise above the player's head where they would hide it, and keep clear of the buttons in the corner.
class NearbyGuide : public Engine::Component {
public:
    COMPONENT(NearbyGuide)
    FIELD(Engine::Ref<Engine::SceneObject>, signs);
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, signsOfOthers);  // those that select another one

    void onAfterFrame() override;

private:
    Engine::Ref<Engine::SceneObject> raised;  // the icon
    Engine::Vector3 ownPlace{0};              // in its parent
};
