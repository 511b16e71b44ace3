#pragma once
#include "engine/scene/Component.h"

/// For timelines whose signals nobody has to hear.
class SignalHandler : public Engine::Component {
public:
    COMPONENT(SignalHandler)
    void OnSignalReceived() {}
};
