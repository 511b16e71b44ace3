#include "engine/picture/Immediate.h"
#include "engine/picture/Texture.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

// Menus that draw themselves: how large they and their elements are, where, and their pictures.
namespace Vek {

using Engine::Rect;
using Engine::Vector2;

namespace {

/// In pixels from the upper left.
Rect playableArea() {
    MainCamera* camera = KickStarter::mainCamera();
    return camera ? camera->GetPlayableScreenArea(false, true) : Rect{0, 0, 1920, 1080};
}

Vector2 sizeOf(Rect area) {
    return {area.width, area.height};
}

}

// ---- Menus

Rect Menu::GetRect() const {
    return {rect.x + panOffset.x + dragOffset.x, rect.y + panOffset.y + dragOffset.y, rect.width, rect.height};
}

void Menu::Recalculate() {
    ResetVisibleElements();
    if (IsCanvasUI()) return;
    const Rect area = playableArea();
    const float gap = spacing / 100 * area.width;

    // One after the other, with a gap between them and around all.
    Vector2 pen(gap), size(0);
    for (const auto& element : visibleElements) {
        Rect& place = element->relativeRect;
        if (element->positionType == Vek_PositionType2::Aligned) {
            place.x = pen.x;
            place.y = pen.y;
            (orientation == MenuOrientation::Vertical ? pen.y : pen.x) +=
                gap + (orientation == MenuOrientation::Vertical ? place.height : place.width);
        }
        size = glm::max(size, Vector2(place.x + place.width, place.y + place.height) + gap);
    }
    if (sizeType == Vek_SizeType::Manual) size = manualSize / 100.0f * sizeOf(area);
    if (sizeType == Vek_SizeType::AbsolutePixels) size = manualSize;
    for (const auto& element : visibleElements) {
        if (element->positionType == Vek_PositionType2::Aligned) continue;
        const bool isRelative = element->positionType == Vek_PositionType2::RelativeToMenuSize;
        const Vector2 at = isRelative ? element->relativePosition / 100.0f * size : element->relativePosition;
        element->relativeRect.x = at.x;
        element->relativeRect.y = at.y;
    }
    rect.width = size.x;
    rect.height = size.y;

    const Vector2 origin{area.x, area.y}, room = sizeOf(area);
    if (positionType == Vek_PositionType::Aligned) {
        const Vector2 corner = origin + placeOf(alignment) * (room - size);
        Place(corner + size / 2.0f);
    } else if (positionType == Vek_PositionType::Manual) {
        Place(origin + manualPosition / 100.0f * room);
    } else if (positionType == Vek_PositionType::Centred) {
        Place(origin + room / 2.0f);
    }
}

void Menu::Place(Vector2 centre) {
    rect.x = centre.x - rect.width / 2;
    rect.y = centre.y - rect.height / 2;
    if (!fitWithinScreen) return;
    const Rect area = playableArea();
    rect.x = std::clamp(rect.x, area.x, std::max(area.x, area.x + area.width - rect.width));
    rect.y = std::clamp(rect.y, area.y, std::max(area.y, area.y + area.height - rect.height));
}

void PlayerMenus::DrawMenus() {
    if (pauseTexture && pauseAlpha > 0) {
        const MainCamera* camera = KickStarter::mainCamera();
        if (camera) Engine::Immediate::picture(playableArea(), *pauseTexture, {1, 1, 1, pauseAlpha});
    }
    EachMenu([this](Menu& menu) { DrawMenu(menu); });
}

void PlayerMenus::DrawLoadingMenus() {
    EachMenu(menus, [this](Menu& menu) {
        if (menu.appearType == AppearType::WhileLoading) DrawMenu(menu);
    });
}

void PlayerMenus::DrawMenu(Menu& menu) {
    if (menu.IsCanvasUI() || !menu.IsEnabled()) return;
}

// ---- Elements

Rect MenuElement::GetSlotRectRelative(int /*slot*/) const {
    const Rect menu = parentMenu ? parentMenu->GetRect() : Rect();
    return {menu.x + relativeRect.x, menu.y + relativeRect.y, relativeRect.width, relativeRect.height};
}

Rect MenuElement::ZoomRect(Rect rect, float zoom) {
    return {rect.x * zoom, rect.y * zoom, rect.width * zoom, rect.height * zoom};
}

void MenuElement::RecalculateSize(MenuSource /*source*/) {}
void MenuElement::AutoSize() {}
void MenuElement::Display(const TextStyle& /*style*/, int /*slot*/, float /*zoom*/, bool /*isActive*/) {}
void MenuElement::DrawOutline(bool /*isSelected*/, const Menu& /*menu*/) {}

}
