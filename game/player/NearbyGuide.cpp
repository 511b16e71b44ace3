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

/// How far the signs have to move to the left so that they aren't beside the buttons in the corner.
float BesideCorner(const Engine::Area& signs, float z) {
    const Engine::Camera* camera = Vek::KickStarter::CameraMain();
    const InGameManage* hud = InGameManage::Find();
    const Engine::RectTransform* corner = hud && hud->btnOption ? rectOf(*hud->btnOption).parent() : nullptr;
    if (!corner) return 0;
    constexpr float room = 0.1f;
    const Engine::Camera* viewer = hud->get<Engine::Canvas>()->viewer();
    Vector3 edge = corner->worldCorners()[0];
    if (viewer) edge = viewer->worldToScreen(edge);
    edge = camera->screenToWorld({edge.x, edge.y, z - camera->transform().position().z});
    return signs.max.y > edge.y - room ? std::max(signs.max.x + room - edge.x, 0.0f) : 0;
}

/// Where the camera shows the scene at this depth, above the buttons and the name at its foot.
Engine::Area FreeView(float z) {
    constexpr float foot = 0.19f;
    const Engine::Camera& camera = *Vek::KickStarter::CameraMain();
    const float away = z - camera.transform().position().z;
    return {camera.viewportToWorld({0, foot, away}), camera.viewportToWorld({1, 1, away})};
}

/// The icon, and the signs above one that is over the middle of its thing or would leave them no room, else below it.
struct Block {
    Engine::Vector2 icon, signs, half;

    Block(Engine::Vector2 place, Engine::Vector2 half, const Engine::Area& thing, const Engine::Area& view)
        : icon(place), half(half) {
        icon.y = std::max(icon.y, view.min.y + half.y);
        icon.x = std::clamp(icon.x, view.min.x + half.x, std::max(view.min.x + half.x, view.max.x - half.x));
        const bool isOver = icon.y > thing.centre().y + half.y / 2 && icon.y + 3 * half.y < view.max.y;
        const bool isAbove = isOver || icon.y - 3 * half.y < view.min.y;
        signs = {icon.x, icon.y + (isAbove ? 2 : -2) * half.y};
    }
    Engine::Area area() const { return {glm::min(icon, signs) - half, glm::max(icon, signs) + half}; }
};

/// The shortest way on which the block leaves the player free, if its icon still touches its thing then.
Engine::Vector2 AwayFrom(const Engine::Area& player, const Block& block, Engine::Area thing,
                         const Engine::Area& view) {
    using Engine::Vector2;
    const Engine::Area area = block.area();
    const Vector2 before = player.min - area.max, behind = player.max - area.min;
    Vector2 shortest(0);
    if (!player.touches(area)) return shortest;
    thing.grow(block.half.y / 2);
    for (const Vector2 way :
         {Vector2(before.x, 0), Vector2(behind.x, 0), Vector2(0, before.y), Vector2(0, behind.y)}) {
        const bool isGood =
            thing.contains(block.icon + way) && view.contains(area.min + way) && view.contains(area.max + way);
        if (isGood && (shortest == Vector2(0) || glm::length(way) < glm::length(shortest))) shortest = way;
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
    icon->transform().setLocalPosition(ownPlace);
    icon->transform().setEuler({0, 0, 0});  // whatever way its thing lies
    const Vector3 own = icon->transform().position();
    const auto* shape = icons->nearestHotspot->get<Engine::TouchShape>();
    const Engine::Area thing = shape ? shape->bounds() : Engine::Area{own, own}, view = FreeView(own.z);
    const Block block(own, rect.size() * Engine::Vector2(rect.scale()) / 2.f, thing, view);
    const Engine::Vector2 way = AwayFrom(figure->bounds(), block, thing, view);
    aside = isNew ? way : glm::mix(aside, way, std::min(10 * Engine::Time::delta(), 1.0f));
    const Engine::Vector2 shift = aside - Engine::Vector2(BesideCorner(block.area(), own.z), 0);
    icon->transform().setPosition({block.icon + shift, own.z});
    signs->transform().setPosition({block.signs + shift, own.z});
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
}
