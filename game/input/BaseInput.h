#pragma once
#include "game/input/VekInputBridge.h"

/// The base of the input handlers of screens. The first one that is switched on in a scene also connects the
/// framework's input to the bridge. Subclasses that override `onEnabled` must call this one first.
class BaseInput : public Engine::Component {
public:
    COMPONENT(BaseInput)
    void onEnabled() override { VekInputBridge::SetUpInputDelegate(); }
};
