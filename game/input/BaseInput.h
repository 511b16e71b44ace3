#pragma once
#include "game/input/VekInputBridge.h"

/// What reads the buttons for one screen. The first that is switched on in a scene has the framework read its
/// buttons through the bridge, too. Who has an `onEnabled` of its own calls this one first.
class BaseInput : public Engine::Component {
public:
    COMPONENT(BaseInput)
    void onEnabled() override { VekInputBridge::SetUpInputDelegate(); }
};
