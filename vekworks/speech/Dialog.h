#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Holds the lines that are spoken now.
class Dialog : public Engine::Component {
public:
    COMPONENT(Dialog)

    void KillDialog(bool /*stopCharacter*/, bool /*forceMenusOff*/) {}
    void _Update() {}
    void _LateUpdate() {}
};

}
