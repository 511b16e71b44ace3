#pragma once
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/PlayerInteraction.h"

/// Sets whether the player can walk and interact. This is saved and lasts until it is set again; to block both only
/// during a routine, use a Vek::Hold.
inline void LetPlayerAct(bool canAct) {
    Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    states.SetInteractionSystem(canAct);
    states.SetMovementSystem(canAct);
}

/// Ends the player's way, wherever it leads.
inline void StopPlayer() {
    if (Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction())
        interaction->StopMovingToHotspot();
    if (Vek::Player* player = Vek::KickStarter::player()) player->EndPath();
}
