#pragma once
#include "engine/input/InputController.h"
#include "engine/scene/Component.h"

namespace Qarn::Inputs {

/// Lets input maps use the device's back key, as the first button of a custom controller.
class AndroidSystemController : public Engine::Component {
public:
    COMPONENT(AndroidSystemController)
    static constexpr int ButtonIndexBack = 0;

    FIELD(int, playerId_, 0);
    FIELD(int, customControllerId_, 0);

    Engine::CustomController* Controller() const { return controller_; }

    void onCreated() override;  // destroys it if there is no such controller

private:
    Engine::Ref<Engine::CustomController> controller_;
};

}
