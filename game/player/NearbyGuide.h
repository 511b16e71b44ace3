#pragma once
#include "engine/scene/Component.h"

/// Shows beside the icon of the selected hotspot how keys and pads select another one within reach.
class NearbyGuide : public Engine::Component {
public:
    COMPONENT(NearbyGuide)
    FIELD(Engine::Ref<Engine::SceneObject>, signs);

    void onAfterFrame() override;
};
