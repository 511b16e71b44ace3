#include "game/player/NearbyGuide.h"

#include <algorithm>
#include <optional>
#include <span>

#include "engine/frame/Time.h"
#include "engine/picture/Camera.h"
#include "engine/shapes/TouchShape.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/common/Show.h"
#include "game/glasses/IntractIconManager.h"
#include "game/hud/InGameManage.h"
#include "game/player/PlayerOf.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using Engine::Area;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr Vector2 iconHalf(0.4f, 0.3f);  // half its size

/// The shorter way, to the left or down, on which an icon leaves the buttons in the corner free.
Vector2 outOfCorner(Vector2 icon, float z) {
    const Engine::Camera* camera = Vek::KickStarter::CameraMain();
    const InGameManage* hud = InGameManage::Find();
    const Engine::RectTransform* corner =
        hud && hud->buttons.btnOption ? rectOf(*hud->buttons.btnOption).parent() : nullptr;
    if (!corner) return {0, 0};
    constexpr float room = 0.1f;
    const Engine::Camera* viewer = hud->get<Engine::Canvas>()->viewer();
    Vector3 edge = corner->worldCorners()[0];
    if (viewer) edge = viewer->worldToScreen(edge);
    edge = camera->screenToWorld({edge.x, edge.y, z - camera->transform().position().z});
    const Vector2 over = icon + iconHalf + room - Vector2(edge);
    if (over.x <= 0 || over.y <= 0) return {0, 0};
    return over.x < over.y ? Vector2(-over.x, 0) : Vector2(0, -over.y);
}

/// Where the middle of an icon at this depth can be, so that all of it is seen above the buttons and the name at the foot.
Area freeView(float z) {
    constexpr float foot = 0.19f;
    const Engine::Camera& camera = *Vek::KickStarter::CameraMain();
    const float away = z - camera.transform().position().z;
    return {Vector2(camera.viewportToWorld({0, foot, away})) + iconHalf,
            Vector2(camera.viewportToWorld({1, 1, away})) - iconHalf};
}

/// The place nearest to its own where the icon, still at its thing, covers none of these figures.
std::optional<Vector2> freePlace(std::span<const Area> figures, Vector2 own, const Area& thing, const Area& view) {
    const Vector2 beside = iconHalf + 0.02f;  // from the edge of a figure
    const Vector2 first = glm::clamp(own, view.min, view.max);
    Area home = thing;
    home.add(own);
    std::vector<float> across{first.x}, up{first.y};
    for (const Area& figure : figures) {
        across.insert(across.end(), {figure.min.x - beside.x, figure.max.x + beside.x});
        up.insert(up.end(), {figure.min.y - beside.y, figure.max.y + beside.y});
    }
    std::optional<Vector2> best;
    for (const float x : across)
        for (const float y : up) {
            const Vector2 place(x, y);
            const Area icon{place - iconHalf, place + iconHalf};
            const bool isNearer = !best || glm::length(place - first) < glm::length(*best - first);
            if (isNearer && view.contains(place) && home.touches(icon) &&
                std::ranges::none_of(figures, [&](const Area& figure) { return figure.touches(icon); }))
                best = place;
        }
    return best;
}

/// What the icon should leave free: all people, the player first, and what only the glasses show. The selected thing may
/// have it on itself.
std::vector<Area> figuresToSpare(const Vek::Player& player, const Vek::Hotspot& selected, Vector2 icon) {
    std::vector<Area> figures{Engine::areaOf(player.object())};
    const Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    const auto spare = [&](const Engine::SceneObject& object) {
        const Area area = Engine::areaOf(object);
        if (&object != &selected.object() || !area.contains(icon)) figures.push_back(area);
    };
    for (const Vek::Char* character : states.characters)
        if (character != &player) spare(character->object());
    for (const Vek::Hotspot* hotspot : states.hotspots)
        if (hotspot->isRevealed && !hotspot->IsDeactivated()) spare(hotspot->object());
    return figures;
}

}

void NearbyGuide::Light(Vek::Highlight* highlight) {
    if (lit == highlight) return;
    if (lit) lit->HighlightOff();
    lit = highlight;
    if (lit) lit->HighlightOn();
}

void NearbyGuide::Take(Engine::SceneObject* icon) {
    if (shifted == icon) return;
    if (shifted) shifted->transform().setLocalPosition(ownPlace);
    shifted = icon;
    if (icon) ownPlace = icon->transform().localPosition();
    aside.reset();
}

void NearbyGuide::onDisabled() {
    Take(nullptr);
    Light(nullptr);
}

void NearbyGuide::onAfterFrame() {
    const Vek::Player* player = PlayerOf(*this);
    const IntractIconManager* icons = player ? IntractIconManager::s_Instance() : nullptr;
    Vek::Hotspot* marked = icons ? icons->nearestHotspot.get() : nullptr;
    Take(icons ? icons->Icon() : nullptr);
    // While she walks, all that she passes would flash.
    Light(marked && player->charState != Vek::CharState::Move ? marked->highlight.get() : nullptr);
    if (!marked) return Show(signs, false);
    if (shifted && Vek::KickStarter::CameraMain()) PlaceIcon(*player, *marked);
    PlaceSigns();
    const bool areThereOthers = player->hotspotDetector && player->hotspotDetector->CanCycle();
    for (Engine::SceneObject* sign : signsOfOthers) Show(sign, areThereOthers);
}

void NearbyGuide::PlaceIcon(const Vek::Player& player, const Vek::Hotspot& selected) {
    Engine::Transform& icon = shifted->transform();
    icon.setLocalPosition(ownPlace);
    icon.setEuler({0, 0, 0});  // whatever way its thing lies
    Vector3 own = icon.position();
    const Area thing = Engine::areaOf(selected.object()), view = freeView(own.z);
    // The hand that offers something is on whom it is for, below the face.
    if (Vek::Present::inHand() && selected.get<Vek::NPC>())
        own = {thing.centre().x, glm::mix(thing.min.y, thing.max.y, 0.35f), own.z};
    const std::vector<Area> figures = figuresToSpare(player, selected, own);
    const Area& body = figures.front();
    const Area face{{body.min.x, glm::mix(body.min.y, body.max.y, 0.7f)}, body.max};
    // If there is no room beside everybody, it spares at least the player, or her face.
    std::optional<Vector2> free = freePlace(figures, own, thing, view);
    if (!free) free = freePlace({&body, 1}, own, thing, view);
    if (!free) free = freePlace({&face, 1}, own, thing, view);

    const Vector2 away = free.value_or(own) - Vector2(own);
    aside = aside ? glm::mix(*aside, away, std::min(10 * Engine::Time::delta(), 1.0f)) : away;
    const Vector2 place = Vector2(own) + *aside;
    icon.setPosition({place + outOfCorner(place, own.z), own.z});
}

/// Around the name at the foot of the picture, where they cover nothing.
void NearbyGuide::PlaceSigns() const {
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("Hotspot");
    const auto* name =
        menu && menu->rectTransform ? menu->rectTransform->object().getBelow<Engine::Image>() : nullptr;
    const bool isNamed = name && menu->IsOn();
    Show(signs, isNamed);
    if (isNamed && signs) rectOf(*signs).setSizeDelta(rectOf(*name).size());
}
