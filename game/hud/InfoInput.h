#pragma once
#include "engine/scene/Component.h"

/// Lets keys and pads choose among the hints on the info panel.
class InfoInput : public Engine::Component {
public:
    COMPONENT(InfoInput)
    virtual void InfoSelect() = 0;  // begins it
};
