#pragma once
#include "engine/scene/SceneObject.h"

/// Seen by authors alone: goes off as the scene starts.
class OnStartInactive : public Engine::Component {
public:
    COMPONENT(OnStartInactive)
    void onStart() override { object().setActive(false); }
};
