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
#include "vekworks/interaction/Highlight.h"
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

/// Below the icon, or above one that is as high as the player's face or floats over somebody's head.
Vector3 PlaceOf(Engine::Vector2 half, Vector3 icon, const Vek::Hotspot& hotspot, float chest) {
    Vector3 place = icon;
    const auto* shape = hotspot.get<Engine::TouchShape>();
    const Engine::Camera* camera = Vek::KickStarter::CameraMain();
    if (!camera) return place;
    const float away = icon.z - camera->transform().position().z;
    const Vector3 low = camera->viewportToWorld({0, 0, away}), high = camera->viewportToWorld({1, 1, away});
    const bool isAbove =
        (icon.y > chest || (shape && icon.y > shape->bounds().max.y)) && icon.y + 3 * half.y < high.y;
    place.y += (isAbove ? 2 : -2) * half.y;
    place.x = std::clamp(place.x, low.x + half.x, std::max(low.x + half.x, high.x - half.x));
    return place;
}

/// How far the icon and its signs have to rise or sink so that they don't hide the player's face. They glide there as the
/// player comes.
float Shift(Engine::Vector2 half, Vector3 icon, Vector3 place, const Engine::Area& player, float chest) {
    const float bottom = std::min(icon.y, place.y) - half.y, top = std::max(icon.y, place.y) + half.y;
    if (top < chest || bottom > player.max.y) return 0;
    const float up = player.max.y - bottom, down = top - chest;
    const float beside = half.x + (player.max.x - player.min.x) / 2;
    const float distance = std::abs(place.x - (player.min.x + player.max.x) / 2);
    return (up < down ? up : -down) * (1 - glm::smoothstep(beside, beside + 1, distance));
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
    if (shifted != icon) {
        if (shifted) shifted->transform().setLocalPosition(ownPlace);
        shifted = icon;
        if (icon) ownPlace = icon->transform().localPosition();
    }
    const Vek::Player* player = Vek::KickStarter::player();
    const Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    const bool isOnItsWay = interaction && interaction->GetHotspotMovingTo();
    const Vek::DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    const auto* figure = player ? player->get<Engine::TouchShape>() : nullptr;
    const bool isShown = icon && !isOnItsWay && detector && figure && VekInputBridge::IsEnabledMap("InGame");
    Show(signs, isShown);
    Light(isShown ? icons->nearestHotspot->highlight.get() : nullptr);
    if (!isShown || !signs) return;
    const auto& rect = rectOf(*signs);
    const Engine::Vector2 half = rect.size() * Engine::Vector2(rect.scale()) / 2.f;
    const Engine::Area body = figure->bounds();
    const float chest = glm::mix(body.min.y, body.max.y, 0.55f);
    icon->transform().setLocalPosition(ownPlace);
    const Vector3 own = icon->transform().position(), place = PlaceOf(half, own, *icons->nearestHotspot, chest);
    const Vector3 shift(-Aside(half, own, place), Shift(half, own, place, body, chest), 0);
    icon->transform().setPosition(own + shift);
    signs->transform().setPosition(place + shift);
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
}
