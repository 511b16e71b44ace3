#pragma once
#include "engine/scene/Component.h"

/// A message of the game itself, with buttons to answer it.
class SystemWindowUI : public Engine::Component {
public:
    COMPONENT(SystemWindowUI)
    virtual void InvokeLastButton() = 0;
};
