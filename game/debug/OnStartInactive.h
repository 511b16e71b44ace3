#pragma once
#include "engine/scene/SceneObject.h"

/// For objects that only authors should see: switches itself off when the scene starts.
class OnStartInactive : public Engine::Component {
public:
    COMPONENT(OnStartInactive)
    void onStart() override { object().setActive(false); }
};
