#include "game/player/NearbyGuide.h"

#include <algorithm>

#include "engine/frame/Time.h"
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
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"

using Engine::Vector3;

namespace {

/// How far the icon and its signs have to move to the left so that they aren't beside the buttons in the corner.
float Aside(Engine::Vector2 half, Vector3 icon, Vector3 place) {
    const Engine::Camera* camera = Vek::KickStarter::CameraMain();
    const InGameManage* hud = InGameManage::Find();
    const Engine::RectTransform* corner = hud && hud->btnOption ? rectOf(*hud->btnOption).parent() : nullptr;
    if (!camera || !corner) return 0;
    const Engine::Camera* viewer = hud->get<Engine::Canvas>()->viewer();
    Vector3 edge = corner->worldCorners()[0];
    if (viewer) edge = viewer->worldToScreen(edge);
    edge = camera->screenToWorld({edge.x, edge.y, icon.z - camera->transform().position().z});
    const float room = half.y / 4, top = std::max(icon.y, place.y) + half.y;
    return top > edge.y - room ? std::max(place.x + half.x + room - edge.x, 0.0f) : 0;
}

/// The part of the scene that the camera shows at this depth.
Engine::Area ViewAt(float z) {
    const Engine::Camera& camera = *Vek::KickStarter::CameraMain();
    const float away = z - camera.transform().position().z;
    return {camera.viewportToWorld({0, 0, away}), camera.viewportToWorld({1, 1, away})};
}

/// Above an icon that is over the middle of its thing, or just above the name at the foot of the picture, else below.
Vector3 PlaceOf(Engine::Vector2 half, Vector3 icon, const Vek::Hotspot& hotspot, const Engine::Area& view) {
    const auto* shape = hotspot.get<Engine::TouchShape>();
    const Engine::Area thing = shape ? shape->bounds() : Engine::Area{icon, icon};
    const float foot = glm::mix(view.min.y, view.max.y, 0.11f);
    const bool isOver = icon.y > (thing.min.y + thing.max.y) / 2 + half.y / 2;
    const bool isAbove = (isOver && icon.y + 3 * half.y < view.max.y) || icon.y - 3 * half.y < foot;
    const float x = std::clamp(icon.x, view.min.x + half.x, std::max(view.min.x + half.x, view.max.x - half.x));
    return {x, icon.y + (isAbove ? 2 : -2) * half.y, icon.z};
}

/// The shortest way within the view on which the icon and its signs leave the player free.
Engine::Vector2 AwayFrom(const Engine::Area& player, const Engine::Area& signs, const Engine::Area& view) {
    using Engine::Vector2;
    const Vector2 before = player.min - signs.max, behind = player.max - signs.min;
    if (before.x >= 0 || before.y >= 0 || behind.x <= 0 || behind.y <= 0) return {0, 0};
    Vector2 shortest(0);
    for (const Vector2 way :
         {Vector2(before.x, 0), Vector2(behind.x, 0), Vector2(0, before.y), Vector2(0, behind.y)}) {
        const Vector2 low = signs.min + way, high = signs.max + way;
        const bool isSeen =
            low.x >= view.min.x && low.y >= view.min.y && high.x <= view.max.x && high.y <= view.max.y;
        if (isSeen && (shortest == Vector2(0) || glm::length(way) < glm::length(shortest))) shortest = way;
    }
    return shortest;
}

}

void NearbyGuide::Light(Vek::Highlight* highlight) {
    if (lit == highlight) return;
    if (lit) lit->HighlightOff();
    lit = highlight;
    if (lit) lit->HighlightOn();
}

void NearbyGuide::onAfterFrame() {
    const IntractIconManager* icons = IntractIconManager::s_Instance();
    Engine::SceneObject* icon = icons && icons->nearestHotspot ? icons->Icon() : nullptr;
    const bool isNew = shifted != icon;
    if (isNew) {
        if (shifted) shifted->transform().setLocalPosition(ownPlace);
        shifted = icon;
        if (icon) ownPlace = icon->transform().localPosition();
    }
    const Vek::Player* player = Vek::KickStarter::player();
    Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    const bool isOnItsWay = interaction && interaction->GetHotspotMovingTo();
    const Vek::DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    const auto* figure = player ? player->get<Engine::TouchShape>() : nullptr;
    const bool isShown = icon && !isOnItsWay && detector && figure && Vek::KickStarter::CameraMain() &&
                         VekInputBridge::IsEnabledMap("InGame");
    Show(signs, isShown);
    Light(isShown ? icons->nearestHotspot->highlight.get() : nullptr);
    if (interaction) interaction->SetHotspotAtKeys(isShown ? icons->nearestHotspot.get() : nullptr);
    if (!isShown || !signs) return;
    const auto& rect = rectOf(*signs);
    const Engine::Vector2 half = rect.size() * Engine::Vector2(rect.scale()) / 2.f;
    icon->transform().setLocalPosition(ownPlace);
    const Vector3 own = icon->transform().position();
    const Engine::Area view = ViewAt(own.z);
    const Vector3 place = PlaceOf(half, own, *icons->nearestHotspot, view);
    const Engine::Vector2 from(place.x - half.x, std::min(own.y, place.y) - half.y);
    const Engine::Vector2 way = AwayFrom(figure->bounds(), {from, from + Engine::Vector2(2, 4) * half}, view);
    aside = isNew ? way : glm::mix(aside, way, std::min(10 * Engine::Time::delta(), 1.0f));
    const Vector3 shift(aside.x - Aside(half, own, place), aside.y, 0);
    icon->transform().setPosition(own + shift);
    signs->transform().setPosition(place + shift);
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
}
