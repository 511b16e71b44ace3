#include "game/player/NearbyGuide.h"

#include <algorithm>
#include <optional>
#include <span>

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
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"

using Engine::Area;
using Engine::Vector2;
using Engine::Vector3;

namespace {

/// The shorter way, to the left or down, on which the signs leave the buttons in the corner free.
Vector2 outOfCorner(const Area& signs, float z) {
    const Engine::Camera* camera = Vek::KickStarter::CameraMain();
    const InGameManage* hud = InGameManage::Find();
    const Engine::RectTransform* corner = hud && hud->btnOption ? rectOf(*hud->btnOption).parent() : nullptr;
    if (!corner) return {0, 0};
    constexpr float room = 0.1f;
    const Engine::Camera* viewer = hud->get<Engine::Canvas>()->viewer();
    Vector3 edge = corner->worldCorners()[0];
    if (viewer) edge = viewer->worldToScreen(edge);
    edge = camera->screenToWorld({edge.x, edge.y, z - camera->transform().position().z});
    const Vector2 over = signs.max + room - Vector2(edge);
    if (over.x <= 0 || over.y <= 0) return {0, 0};
    return over.x < over.y ? Vector2(-over.x, 0) : Vector2(0, -over.y);
}

/// Where the camera shows the scene at this depth, above the buttons and the name at its foot.
Area freeView(float z) {
    constexpr float foot = 0.19f;
    const Engine::Camera& camera = *Vek::KickStarter::CameraMain();
    const float away = z - camera.transform().position().z;
    return {camera.viewportToWorld({0, foot, away}), camera.viewportToWorld({1, 1, away})};
}

/// The icon, and the signs above one that is over the middle of its thing or would leave them no room, else below it.
struct Block {
    Vector2 icon, signs, half;

    Block(Vector2 place, Vector2 half, const Area& thing, const Area& view) : icon(place), half(half) {
        icon.y = std::max(icon.y, view.min.y + half.y);
        icon.x = std::clamp(icon.x, view.min.x + half.x, std::max(view.min.x + half.x, view.max.x - half.x));
        const bool isOver = icon.y > thing.centre().y + half.y / 2 && icon.y + 3 * half.y < view.max.y;
        const bool isAbove = isOver || icon.y - 3 * half.y < view.min.y;
        signs = {icon.x, icon.y + (isAbove ? 2 : -2) * half.y};
    }
    /// Where it covers people, the signs are rather below the icon.
    void spareFaces(const Area& view) {
        if (icon.y - 3 * half.y > view.min.y) signs.y = icon.y - 2 * half.y;
    }
    /// Once it has moved this way.
    Area area(Vector2 way = Vector2(0)) const {
        return {glm::min(icon, signs) - half + way, glm::max(icon, signs) + half + way};
    }
};

/// What the signs should leave free: all people, the player first, and what only the glasses show. The selected thing may
/// have its icon on it.
std::vector<Area> figuresToSpare(const Vek::Player& player, const Vek::Hotspot& selected, Vector2 icon) {
    std::vector<Area> figures{Engine::areaOf(player.object())};
    const Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    for (const Vek::Char* character : states.characters)
        if (character != &player) figures.push_back(Engine::areaOf(character->object()));
    for (const Vek::Hotspot* hotspot : states.hotspots) {
        if (!hotspot->isRevealed || hotspot->IsDeactivated()) continue;
        const Area area = Engine::areaOf(hotspot->object());
        if (hotspot != &selected || !area.contains(icon)) figures.push_back(area);
    }
    return figures;
}

/// The shortest way on which the block leaves these figures free and keeps its icon within these bounds.
/// Its own place comes first, then where it is now, so that it doesn't jump about while people walk.
std::optional<Vector2> awayFrom(std::span<const Area> figures, const Block& block, const Area& bounds,
                                const Area& view, Vector2 now) {
    constexpr float gap = 0.02f;
    const Area area = block.area();
    const auto isFree = [&](Vector2 way) {
        const Area there = block.area(way);
        const bool isThere =
            bounds.contains(block.icon + way) && view.contains(there.min) && view.contains(there.max);
        return (way == Vector2(0) || isThere) &&
               std::ranges::none_of(figures, [&](const Area& figure) { return figure.touches(there); });
    };
    for (const Vector2 way : {Vector2(0), now})
        if (isFree(way)) return way;

    std::vector<float> across{0}, up{0};
    for (const Area& figure : figures) {
        across.insert(across.end(), {figure.min.x - area.max.x - gap, figure.max.x - area.min.x + gap});
        up.insert(up.end(), {figure.min.y - area.max.y - gap, figure.max.y - area.min.y + gap});
    }
    std::optional<Vector2> best;
    for (const float x : across)
        for (const float y : up)
            if (const Vector2 way(x, y); isFree(way) && (!best || glm::length(way) < glm::length(*best)))
                best = way;
    return best;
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
    Vek::Hotspot* selected = icons ? icons->nearestHotspot.get() : nullptr;
    Engine::SceneObject* icon = selected ? icons->Icon() : nullptr;
    if (shifted != icon) {
        if (shifted) shifted->transform().setLocalPosition(ownPlace);
        shifted = icon;
        if (icon) ownPlace = icon->transform().localPosition();
        away = Vector2(0);
        aside.reset();
        sparesFaces = false;
    }
    const Vek::Player* player = Vek::KickStarter::player();
    Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    const bool isOnItsWay = interaction && interaction->GetHotspotMovingTo();
    const Vek::DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    const bool isShown =
        icon && !isOnItsWay && detector && Vek::KickStarter::CameraMain() && VekInputBridge::IsEnabledMap("InGame");
    Show(signs, isShown);
    // While she walks, all that she passes would flash.
    Light(isShown && player->charState != Vek::CharState::Move ? selected->highlight.get() : nullptr);
    if (interaction) interaction->SetHotspotAtKeys(isShown ? selected : nullptr);
    if (!isShown || !signs) return;
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, detector->CanCycle());
    Place(*player, *selected);
}

void NearbyGuide::Place(const Vek::Player& player, const Vek::Hotspot& selected) {
    Engine::Transform& icon = shifted->transform();
    icon.setLocalPosition(ownPlace);
    icon.setEuler({0, 0, 0});  // whatever way its thing lies
    const Vector3 own = icon.position();
    const Area thing = Engine::areaOf(selected.object()), view = freeView(own.z);
    const auto& rect = rectOf(*signs);
    Block block(own, rect.size() * Vector2(rect.scale()) / 2.f, thing, view);

    if (sparesFaces) block.spareFaces(view);
    const std::vector<Area> figures = figuresToSpare(player, selected, own);
    const Vector2 margin = glm::min(block.half, thing.size() / 2.f);
    const Area bounds{thing.min - margin, thing.max + margin};
    auto free = awayFrom(figures, block, bounds, view, away);
    if (!free) free = awayFrom({figures.data(), 1}, block, bounds, view, away);  // at least the player
    if (!free && player.charState != Vek::CharState::Move) {  // or the signs would hop as she passes
        sparesFaces = true;
        block.spareFaces(view);
    }
    away = free.value_or(Vector2(0));
    aside = aside ? glm::mix(*aside, away, std::min(10 * Engine::Time::delta(), 1.0f)) : away;
    const Vector2 shift = *aside + outOfCorner(block.area(*aside), own.z);
    icon.setPosition({block.icon + shift, own.z});
    signs->transform().setPosition({block.signs + shift, own.z});
}
