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

/// Left of the buttons in the corner, if the signs would be beside or just below them.
float RightEdge(const Engine::Camera& camera, Vector3 top, float away) {
    const float right = camera.viewportToWorld({1, 0, away}).x;
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("InGame");
    const auto* hud = menu && menu->runtimeCanvas ? menu->runtimeCanvas->get<InGameManage>() : nullptr;
    const Engine::RectTransform* corner = hud && hud->btnOption ? rectOf(*hud->btnOption).parent() : nullptr;
    if (!corner) return right;
    const Engine::Camera* viewer = menu->runtimeCanvas->viewer();
    const auto from = corner->localPoint(camera.worldToScreen(top), viewer);
    const auto to = corner->localPoint(camera.worldToScreen({right, top.y, top.z}), viewer);
    const Engine::Rect buttons = corner->rect();
    constexpr float room = 50;
    if (!from || !to || from->y < buttons.y - room || to->x <= from->x) return right;
    const float units = (right - top.x) / (to->x - from->x);
    return right - (to->x - buttons.x + room / 4) * units;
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
        const float right = RightEdge(*camera, place + Vector3(0, half.y, 0), away) - half.x;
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
    const Vector3 own = icon->transform().position(), place = PlaceOf(half, own, *icons->nearestHotspot);
    const Vector3 rise(0, Rise(half, own, place, *player), 0);
    icon->transform().setPosition(own + rise);
    signs->transform().setPosition(place + rise);
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
}
