#pragma once
#include "engine/input/InputController.h"
#include "engine/scene/Component.h"

namespace Qarn::Inputs {

/// Makes the device's back key a button that maps can name: the first of a custom controller.
class AndroidSystemController : public Engine::Component {
public:
    COMPONENT(AndroidSystemController)
    static constexpr int ButtonIndexBack = 0;

    FIELD(int, playerId_, 0);
    FIELD(int, customControllerId_, 0);

    Engine::CustomController* Controller() const { return controller_; }

    void onCreated() override;  // without such a controller it goes again

private:
    Engine::Ref<Engine::CustomController> controller_;
};

}
