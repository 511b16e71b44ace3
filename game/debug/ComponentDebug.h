#pragma once
#include "engine/scene/Component.h"

/// A mark for developers.
class ComponentDebug : public Engine::Component {
public:
    COMPONENT(ComponentDebug)
};
