#pragma once
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

/// Sets whether the player can walk and interact.
inline void LetPlayerAct(bool canAct) {
    Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    states.SetInteractionSystem(canAct);
    states.SetMovementSystem(canAct);
}
