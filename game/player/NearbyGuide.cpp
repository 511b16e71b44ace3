#include "game/player/NearbyGuide.h"

#include <algorithm>

#include "engine/picture/Camera.h"
#include "engine/shapes/TouchShape.h"
#include "engine/ui/RectTransform.h"
#include "game/common/Show.h"
#include "game/glasses/IntractIconManager.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"

namespace {

/// Below the icon, or above one that floats over somebody's head. The signs hide neither the player's face nor leave the
/// picture.
Engine::Vector3 PlaceOf(const Engine::RectTransform& signs, Engine::Vector3 icon, const Vek::Hotspot& hotspot,
                        const Vek::Player& player) {
    const Engine::Vector2 half = signs.size() * Engine::Vector2(signs.scale()) / 2.f;
    Engine::Vector3 place = icon;
    const auto* shape = hotspot.get<Engine::TouchShape>();
    const bool isOverhead = shape && icon.y > shape->bounds().max.y;
    place.y += (isOverhead ? 2 : -2) * half.y;
    if (const Engine::Camera* camera = Vek::KickStarter::CameraMain()) {
        const float away = icon.z - camera->transform().position().z;
        const float left = camera->viewportToWorld({0, 0, away}).x + half.x;
        const float right = camera->viewportToWorld({1, 0, away}).x - half.x;
        place.x = std::clamp(place.x, left, std::max(left, right));
    }
    if (const auto* figure = player.get<Engine::TouchShape>()) {
        const auto [low, high] = figure->bounds();
        const float chin = high.y - (high.y - low.y) * 0.3f;
        const bool isOnFace = place.x + half.x > low.x && place.x - half.x < high.x && place.y + half.y > chin &&
                              place.y - half.y < high.y;
        constexpr float farthest = 1.5f;
        if (isOnFace) place.y = icon.y - chin < farthest ? chin - half.y : icon.y + 2 * half.y;
    }
    return place;
}

}

void NearbyGuide::onAfterFrame() {
    const IntractIconManager* icons = IntractIconManager::s_Instance();
    const Engine::SceneObject* icon = icons && icons->nearestHotspot ? icons->Icon() : nullptr;
    const Vek::Player* player = Vek::KickStarter::player();
    const Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    const bool isOnItsWay = interaction && interaction->GetHotspotMovingTo();
    const Vek::DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    Show(signs, icon && !isOnItsWay && detector && VekInputBridge::IsEnabledMap("InGame"));
    if (!signs || !signs->isActive()) return;
    const Engine::Vector3 place = icon->transform().position();
    signs->transform().setPosition(
        PlaceOf(*signs->get<Engine::RectTransform>(), place, *icons->nearestHotspot, *player));
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
}
