#include "game/player/NearbyGuide.h"

#include <algorithm>

#include "engine/picture/Camera.h"
#include "engine/shapes/TouchShape.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/common/Show.h"
#include "game/glasses/IntractIconManager.h"
#include "game/hud/InGameManage.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using Engine::Vector3;

namespace {

/// How far the icon and its signs have to move to the left so that they aren't beside the buttons in the corner.
float Aside(Engine::Vector2 half, Vector3 icon, Vector3 place) {
    const Engine::Camera* camera = Vek::KickStarter::CameraMain();
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("InGame");
    const auto* hud = menu && menu->runtimeCanvas ? menu->runtimeCanvas->get<InGameManage>() : nullptr;
    const Engine::RectTransform* corner = hud && hud->btnOption ? rectOf(*hud->btnOption).parent() : nullptr;
    if (!camera || !corner) return 0;
    const Engine::Camera* viewer = menu->runtimeCanvas->viewer();
    Vector3 edge = corner->worldCorners()[0];
    if (viewer) edge = viewer->worldToScreen(edge);
    edge = camera->screenToWorld({edge.x, edge.y, icon.z - camera->transform().position().z});
    const float room = half.y / 4, top = std::max(icon.y, place.y) + half.y;
    return top > edge.y - room ? std::max(place.x + half.x + room - edge.x, 0.0f) : 0;
}

/// Below the icon, or above one that floats over somebody's head.
Vector3 PlaceOf(Engine::Vector2 half, Vector3 icon, const Vek::Hotspot& hotspot) {
    Vector3 place = icon;
    const auto* shape = hotspot.get<Engine::TouchShape>();
    const bool isOverhead = shape && icon.y > shape->bounds().max.y;
    place.y += (isOverhead ? 2 : -2) * half.y;
    if (const Engine::Camera* camera = Vek::KickStarter::CameraMain()) {
        const float away = icon.z - camera->transform().position().z;
        const float left = camera->viewportToWorld({0, 0, away}).x + half.x;
        const float right = camera->viewportToWorld({1, 0, away}).x - half.x;
        place.x = std::clamp(place.x, left, std::max(left, right));
    }
    return place;
}

/// How far the icon and its signs have to rise so that they don't hide the player. They glide up as the player comes.
float Rise(Engine::Vector2 half, Vector3 icon, Vector3 place, const Vek::Player& player) {
    const auto* figure = player.get<Engine::TouchShape>();
    if (!figure) return 0;
    const auto [low, high] = figure->bounds();
    const float bottom = std::min(icon.y, place.y) - half.y, top = std::max(icon.y, place.y) + half.y;
    if (top < glm::mix(low.y, high.y, 0.4f) || bottom > high.y) return 0;  // beside her legs, or above her
    const float beside = half.x + (high.x - low.x) / 2, distance = std::abs(place.x - (low.x + high.x) / 2);
    return (high.y - bottom) * (1 - glm::smoothstep(beside, beside + 1, distance));
}

}

void NearbyGuide::onAfterFrame() {
    const IntractIconManager* icons = IntractIconManager::s_Instance();
    Engine::SceneObject* icon = icons && icons->nearestHotspot ? icons->Icon() : nullptr;
    if (raised != icon) {
        if (raised) raised->transform().setLocalPosition(ownPlace);
        raised = icon;
        if (icon) ownPlace = icon->transform().localPosition();
    }
    const Vek::Player* player = Vek::KickStarter::player();
    const Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    const bool isOnItsWay = interaction && interaction->GetHotspotMovingTo();
    const Vek::DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    Show(signs, icon && !isOnItsWay && detector && VekInputBridge::IsEnabledMap("InGame"));
    if (!signs || !signs->isActive()) return;
    const auto& rect = rectOf(*signs);
    const Engine::Vector2 half = rect.size() * Engine::Vector2(rect.scale()) / 2.f;
    icon->transform().setLocalPosition(ownPlace);
    Vector3 own = icon->transform().position(), place = PlaceOf(half, own, *icons->nearestHotspot);
    const float aside = Aside(half, own, place);
    own.x -= aside;
    place.x -= aside;
    const Vector3 rise(0, Rise(half, own, place, *player), 0);
    icon->transform().setPosition(own + rise);
    signs->transform().setPosition(place + rise);
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
}
