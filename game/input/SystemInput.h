#pragma once
#include "game/input/BaseInput.h"

namespace Vek {
class ActionList;
}

/// "Press to start": a tap or "Start" runs a list once the game allows it.
class SystemInput : public BaseInput {
public:
    COMPONENT(SystemInput)
    FIELD(Engine::Ref<Vek::ActionList>, interaction);

    bool isInput = false;
    void SetInput(bool isOn) { isInput = isOn; }

    void onEnabled() override;
    void onFrame() override;
};
