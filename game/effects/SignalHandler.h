#pragma once
#include "engine/scene/Component.h"

/// Receives timeline signals that need no reaction.
class SignalHandler : public Engine::Component {
public:
    COMPONENT(SignalHandler)
    void OnSignalReceived() {}
};
