#include "vekworks/menu/DrawnMenu.h"

#include <algorithm>

#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/MenuElement.h"

namespace Vek {

using Engine::Rect;
using Engine::Vector2;

namespace {

Rect playableArea() {
    MainCamera* camera = KickStarter::mainCamera();
    return camera ? camera->GetPlayableScreenArea(false, true) : Rect{0, 0, 1920, 1080};
}

Vector2 sizeOf(Rect area) {
    return {area.width, area.height};
}

}

Vector2 DrawnMenu::AreaSize() {
    return sizeOf(playableArea());
}

Rect DrawnMenu::GetRect() const {
    return {rect.x + panOffset.x + dragOffset.x, rect.y + panOffset.y + dragOffset.y, rect.width, rect.height};
}

// ---- Layout

void DrawnMenu::Arrange(const std::vector<Engine::Ref<MenuElement>>& elements) {
    const Rect area = playableArea();
    const float gap = spacing / 100 * area.width;
    const int along = orientation == MenuOrientation::Horizontal ? 0 : 1;

    // Places the elements one after another, with a gap between and around them.
    Vector2 pen(gap), size(0);
    for (const auto& element : elements) {
        Rect& place = element->relativeRect;
        if (element->positionType != Vek_PositionType2::Aligned) continue;
        place.x = pen.x;
        place.y = pen.y;
        size = glm::max(size, pen + sizeOf(place) + gap);
        pen[along] += sizeOf(place)[along] + gap;
    }
    if (sizeType == Vek_SizeType::Manual) size = manualSize / 100.0f * sizeOf(area);
    if (sizeType == Vek_SizeType::AbsolutePixels) size = manualSize;
    for (const auto& element : elements) {
        if (element->positionType == Vek_PositionType2::Aligned) continue;
        const bool isRelative = element->positionType == Vek_PositionType2::RelativeToMenuSize;
        const Vector2 at = isRelative ? element->relativePosition / 100.0f * size : element->relativePosition;
        element->relativeRect.x = at.x;
        element->relativeRect.y = at.y;
    }
    rect.width = size.x;
    rect.height = size.y;

    const Vector2 origin{area.x, area.y}, room = sizeOf(area);
    if (positionType == Vek_PositionType::Aligned)
        PlaceAt(origin + placeOf(alignment) * (room - size) + size / 2.0f);
    else if (positionType == Vek_PositionType::Manual)
        PlaceAt(origin + manualPosition / 100.0f * room);
    else if (positionType == Vek_PositionType::Centred)
        PlaceAt(origin + room / 2.0f);
}

void DrawnMenu::PlaceAt(Vector2 centre) {
    rect.x = centre.x - rect.width / 2;
    rect.y = centre.y - rect.height / 2;
    if (!fitWithinScreen) return;
    const Rect area = playableArea();
    rect.x = std::clamp(rect.x, area.x, std::max(area.x, area.x + area.width - rect.width));
    rect.y = std::clamp(rect.y, area.y, std::max(area.y, area.y + area.height - rect.height));
}

// ---- Transition

void DrawnMenu::MoveAway(float progress) {
    if (transitionType == MenuTransition::Pan || transitionType == MenuTransition::FadeAndPan) {
        static constexpr Vector2 ways[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};  // in the order of PanDirection
        MainCamera* camera = KickStarter::mainCamera();
        const Rect area = camera ? camera->GetPlayableScreenArea(false) : Rect();
        panOffset = ways[int(panDirection)] * progress * panDistance * sizeOf(area);
    } else if (transitionType == MenuTransition::Zoom) {
        zoomAmount = 1 - progress;
    }
}

float DrawnMenu::Opacity(float progress) const {
    const bool fades = transitionType == MenuTransition::Fade || transitionType == MenuTransition::FadeAndPan;
    return fades ? 1 - progress : 1;
}

Rect DrawnMenu::ZoomRect(Rect part) const {
    if (zoomAmount == 1) return part;
    const Rect whole = GetRect();
    const Vector2 anchor = Vector2(whole.x, whole.y) + placeOf(zoomAnchor) * sizeOf(whole);
    const Vector2 corner = anchor + (Vector2(part.x, part.y) - anchor) * zoomAmount;
    return {corner.x, corner.y, part.width * zoomAmount, part.height * zoomAmount};
}

}
