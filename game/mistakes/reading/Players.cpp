/*
 * Looks an ID up among the settings' player prefabs; a negative ID, or a game that can't switch
 * players, is never reported as missing.
 */
#include "game/mistakes/reading/Players.h"

#include "engine/core/Numbers.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"

bool IsMissingPlayer(int id) {
    return id >= 0 && Vek::SettingsManager::CanSwitchPlayers() &&
           !Vek::KickStarter::settingsManager().GetPlayerPrefab(id);
}

std::string LackOfPlayer(int id) {
    return Vek::VekDebug::PlaceOf(&Vek::KickStarter::settingsManager()) + " lacks the ID " +
           Engine::textOfNumber(id) + " among its \"players\"";
}
