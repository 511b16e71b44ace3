#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Lets action lists turn an object's collider on and off.
class _Collision : public Engine::Component {
public:
    COMPONENT(_Collision)

    FIELD(bool, controlsObjectLayer, true);  // the player can only point at it while it is on

    void TurnOn() { Switch(true); }
    void TurnOff() { Switch(false); }

private:
    void Switch(bool on);
};

}
