#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Lets lists switch an object's shape on and off.
class _Collision : public Engine::Component {
public:
    COMPONENT(_Collision)

    FIELD(bool, controlsObjectLayer, true);  // the player can point at it only while it is on

    void TurnOn() { Switch(true); }
    void TurnOff() { Switch(false); }

private:
    void Switch(bool on);
};

}
