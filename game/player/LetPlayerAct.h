#pragma once
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

/// Whether the player can walk about and touch things.
inline void LetPlayerAct(bool canAct) {
    Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    states.SetInteractionSystem(canAct);
    states.SetMovementSystem(canAct);
}
