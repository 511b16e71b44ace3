#include "game/player/NearbyGuide.h"

#include <algorithm>
#include <limits>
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

using Places = NearbyGuide::Places;

/// Where icon and signs of a thing can stand.
struct Room {
    Area thing, view;
    Vector2 own;             // where the icon belongs
    Vector2 iconHalf, half;  // half their sizes

    Area iconAt(const Places& at) const { return {at.icon - iconHalf, at.icon + iconHalf}; }
    Area signsAt(const Places& at) const { return {at.signs - half, at.signs + half}; }

    /// The signs are above an icon that is over the middle of its thing or would leave them no room, else below it.
    Places usual() const {
        const float beside = iconHalf.y + half.y;
        Vector2 icon = own;
        icon.y = std::max(icon.y, view.min.y + iconHalf.y);
        icon.x = std::clamp(icon.x, view.min.x + half.x, std::max(view.min.x + half.x, view.max.x - half.x));
        const bool isOver = icon.y > thing.centre().y + iconHalf.y / 2 && icon.y + beside + half.y < view.max.y;
        const bool isAbove = isOver || icon.y - beside - half.y < view.min.y;
        return {icon, {icon.x, icon.y + (isAbove ? beside : -beside)}};
    }

    /// The icon is at its thing, and nothing that matters is covered.
    bool isGood(const Places& at, std::span<const Area> figures) const {
        const Area icon = iconAt(at), row = signsAt(at);
        Area home = thing;
        home.add(own);
        const bool isSeen =
            view.contains(icon.min) && view.contains(icon.max) && view.contains(row.min) && view.contains(row.max);
        const bool isThingHidden = glm::length(thing.size()) < half.x && row.touches(thing);
        return isSeen && home.touches(icon) && !isThingHidden &&
               std::ranges::none_of(
                   figures, [&](const Area& figure) { return figure.touches(icon) || figure.touches(row); });
    }

    /// The good places nearest to the usual ones.
    std::optional<Places> besides(std::span<const Area> figures) const {
        const Places first = usual();
        if (isGood(first, figures)) return first;
        constexpr float gap = 0.02f;
        std::vector<float> across{first.icon.x}, up{first.icon.y};
        for (const Area& figure : figures) {
            across.insert(across.end(), {figure.min.x - iconHalf.x - gap, figure.max.x + iconHalf.x + gap});
            up.insert(up.end(), {figure.min.y - iconHalf.y - gap, figure.max.y + iconHalf.y + gap});
        }
        const float aside = half.x - iconHalf.x, beside = iconHalf.y + half.y;
        std::optional<Places> best;
        float least = std::numeric_limits<float>::infinity();
        for (const float x : across)
            for (const float y : up)
                for (const float toSide : {0.0f, -aside, aside})
                    for (const float upwards : {-beside, beside}) {
                        const Places at{{x, y}, {x + toSide, y + upwards}};
                        const float way =
                            glm::length(at.icon - first.icon) + glm::length(at.signs - first.signs) / 4;
                        if (way >= least || !isGood(at, figures)) continue;
                        best = at;
                        least = way;
                    }
        return best;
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
        aside.reset();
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
    const auto& rect = rectOf(*signs);
    const Vector2 half = rect.size() * Vector2(rect.scale()) / 2.f;
    const Room room{Engine::areaOf(selected.object()), freeView(own.z), own, Vector2(half.y), half};

    const std::vector<Area> figures = figuresToSpare(player, selected, own);
    const Area& body = figures.front();
    const Area face{{body.min.x, glm::mix(body.min.y, body.max.y, 0.7f)}, body.max};
    // If there is no room beside everybody, they spare at least the player, or her face.
    std::optional<Places> free = room.besides(figures);
    if (!free) free = room.besides({&body, 1});
    if (!free) free = room.besides({&face, 1});
    const auto [iconAt, signsAt] = free.value_or(room.usual());

    const Vector2 home(own);
    if (!aside) aside = {iconAt - home, signsAt - home};
    const float part = std::min(10 * Engine::Time::delta(), 1.0f);
    aside->icon = glm::mix(aside->icon, iconAt - home, part);
    aside->signs = glm::mix(aside->signs, signsAt - home, part);
    const Places now{home + aside->icon, home + aside->signs};
    Area both = room.iconAt(now);
    both.add(room.signsAt(now));
    const Vector2 shift = outOfCorner(both, own.z);
    icon.setPosition({now.icon + shift, own.z});
    signs->transform().setPosition({now.signs + shift, own.z});
}
