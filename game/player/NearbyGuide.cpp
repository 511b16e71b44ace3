#include "game/player/NearbyGuide.h"

#include "game/common/Show.h"
#include "game/glasses/IntractIconManager.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"

void NearbyGuide::onAfterFrame() {
    const IntractIconManager* icons = IntractIconManager::s_Instance();
    const Engine::SceneObject* icon = icons && icons->nearestHotspot ? icons->Icon() : nullptr;
    const Vek::Player* player = Vek::KickStarter::player();
    const Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    const bool isOnItsWay = interaction && interaction->GetHotspotMovingTo();
    const Vek::DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    Show(signs, icon && !isOnItsWay && detector && VekInputBridge::IsEnabledMap("InGame"));
    if (!signs || !signs->isActive()) return;
    signs->transform().setPosition(icon->transform().position());
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
}
