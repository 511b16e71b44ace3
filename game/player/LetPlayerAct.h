#pragma once
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

/// Sets whether the player can walk and interact. This is saved and lasts until it is set again; to block both only
/// during a routine, use a Vek::Hold.
inline void LetPlayerAct(bool canAct) {
    Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    states.SetInteractionSystem(canAct);
    states.SetMovementSystem(canAct);
}
