#pragma once
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"

/// The player, for whom this component acts; null if it belongs to somebody who isn't played now. One that belongs to
/// nobody acts for whoever is played.
inline Vek::Player* PlayerOf(const Engine::Component& part) {
    Vek::Player* player = Vek::KickStarter::player();
    const auto* owner = part.object().getAbove<Vek::Player>();
    return !owner || owner == player ? player : nullptr;
}
