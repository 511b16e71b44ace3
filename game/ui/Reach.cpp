#include "game/ui/Reach.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/PlayerInteraction.h"

bool Reach::catchesAt(Engine::Vector2 place) const {
    const Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    return !interaction || !interaction->FindAt(place);
}
