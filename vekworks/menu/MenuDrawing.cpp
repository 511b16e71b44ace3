#include <algorithm>

#include "engine/picture/Immediate.h"
#include "engine/picture/Texture.h"
#include "engine/text/ImmediateText.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuPointer.h"
#include "vekworks/menu/elements/MenuLabel.h"
#include "vekworks/options/Options.h"

// Layout and drawing of immediate-mode menus. Everything is in pixels from the upper left of the screen.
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

// ---- Layout

Rect Menu::GetRect() const {
    return {rect.x + panOffset.x + dragOffset.x, rect.y + panOffset.y + dragOffset.y, rect.width, rect.height};
}

void Menu::Recalculate() {
    ResetVisibleElements();
    isLayoutDue = false;
    if (IsCanvasUI()) return;
    const Rect area = playableArea();
    const float gap = spacing / 100 * area.width;
    const int along = orientation == MenuOrientation::Horizontal ? 0 : 1;

    // Places the elements one after another, with a gap between and around them.
    Vector2 pen(gap), size(0);
    for (const auto& element : visibleElements) {
        Rect& place = element->relativeRect;
        if (element->positionType != Vek_PositionType2::Aligned) continue;
        place.x = pen.x;
        place.y = pen.y;
        size = glm::max(size, pen + sizeOf(place) + gap);
        pen[along] += sizeOf(place)[along] + gap;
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
    if (positionType == Vek_PositionType::Aligned)
        Place(origin + placeOf(alignment) * (room - size) + size / 2.0f);
    else if (positionType == Vek_PositionType::Manual)
        Place(origin + manualPosition / 100.0f * room);
    else if (positionType == Vek_PositionType::Centred)
        Place(origin + room / 2.0f);
}

void Menu::Place(Vector2 centre) {
    rect.x = centre.x - rect.width / 2;
    rect.y = centre.y - rect.height / 2;
    if (!fitWithinScreen) return;
    const Rect area = playableArea();
    rect.x = std::clamp(rect.x, area.x, std::max(area.x, area.x + area.width - rect.width));
    rect.y = std::clamp(rect.y, area.y, std::max(area.y, area.y + area.height - rect.height));
}

Rect Menu::ZoomRect(Rect part) const {
    if (zoomAmount == 1) return part;
    const Rect whole = GetRect();
    const Vector2 anchor = Vector2(whole.x, whole.y) + placeOf(zoomAnchor) * sizeOf(whole);
    const Vector2 corner = anchor + (Vector2(part.x, part.y) - anchor) * zoomAmount;
    return {corner.x, corner.y, part.width * zoomAmount, part.height * zoomAmount};
}

void MenuElement::RecalculateSize(MenuSource source) {
    if (source != MenuSource::Vekworks) return;
    const Rect area = playableArea();
    if (sizeType == Vek_SizeType::Automatic) AutoSize();
    slotPixels = sizeType == Vek_SizeType::AbsolutePixels ? slotSize : slotSize / 100.0f * sizeOf(area);
    const int slots = std::max(numSlots, 0);
    slotColumns = std::max(gridWidth, 1);
    if (orientation == ElementOrientation::Horizontal) slotColumns = std::max(slots, 1);
    if (orientation == ElementOrientation::Vertical) slotColumns = 1;
    const int rows = (slots + slotColumns - 1) / slotColumns;
    const float gap = slotSpacing / 100 * area.width;
    relativeRect.width = float(std::min(slots, slotColumns)) * (slotPixels.x + gap) - gap;
    relativeRect.height = float(rows) * (slotPixels.y + gap) - gap;
    if (slots == 0) relativeRect.width = relativeRect.height = 0;
}

void MenuElement::AutoSize() {
    const Rect area = playableArea();
    Vector2 size(0);
    for (int slot = 0; slot < numSlots; ++slot) {
        const std::string label = AdvGame::ConvertTokens(GetLabel(slot, Options::GetLanguage()));
        if (!label.empty())
            size = glm::max(size, Engine::Immediate::sizeOfText(label, {.font = font, .size = FontSize()},
                                                                maxAutoWidthFactor * area.width));
    }
    if (size == Vector2(0) && backgroundTexture)
        size = {float(backgroundTexture->width()), float(backgroundTexture->height())};
    slotSize = size / sizeOf(area) * 100.0f;
}

void MenuLabel::RecalculateSize(MenuSource source) {
    const std::string text =
        source == MenuSource::Vekworks ? AdvGame::ConvertTokens(GetLabel(0, Options::GetLanguage())) : "";
    if (autoAdjustHeight && sizeType != Vek_SizeType::Automatic && !text.empty()) {
        const Vector2 unit =
            sizeType == Vek_SizeType::AbsolutePixels ? Vector2(1) : sizeOf(playableArea()) / 100.0f;
        const Engine::TextStyle style{.font = font, .size = FontSize()};
        slotSize.y = Engine::Immediate::sizeOfText(text, style, slotSize.x * unit.x).y / unit.y;
    }
    MenuElement::RecalculateSize(source);
}

float MenuElement::FontSize() const {
    return fontScaleFactor / 100 * playableArea().width;
}

Rect MenuElement::GetSlotRectRelative(int slot) const {
    if (!parentMenu) return {};
    const Rect menu = parentMenu->GetRect();
    const float gap = slotSpacing / 100 * playableArea().width;
    const auto column = float(slot % slotColumns), row = float(slot / slotColumns);
    return {menu.x + relativeRect.x + dragOffset.x + column * (slotPixels.x + gap),
            menu.y + relativeRect.y + dragOffset.y + row * (slotPixels.y + gap), slotPixels.x, slotPixels.y};
}

// ---- Drawing

void Menu::Draw() {
    if (IsCanvasUI() || !IsEnabled()) return;
    const bool fades = transitionType == MenuTransition::Fade || transitionType == MenuTransition::FadeAndPan;
    const float opacity = fades ? 1 - GetFadeProgress() : 1;
    if (backgroundTexture) Engine::Immediate::picture(ZoomRect(GetRect()), *backgroundTexture, {1, 1, 1, opacity});
    if (zoomAmount < 1 && !zoomElements) return;

    const GameState state = Present::state();
    for (const auto& element : visibleElements) {
        for (int slot = 0; element && slot < element->numSlots; ++slot) {
            const bool isActive = MenuPointer::IsOn(*this, *element, slot, state);
            TextStyle style{.size = element->FontSize() * zoomAmount,
                            .colour = isActive ? element->fontHighlightColor : element->fontColor,
                            .anchor = element->anchor,
                            .font = element->font,
                            .wraps = true};
            style.colour.a *= opacity;
            element->Display(style, slot, zoomAmount, isActive);
        }
    }
}

void MenuElement::Display(const TextStyle& style, int slot, float /*zoom*/, bool isActive) {
    if (!parentMenu) return;
    const Engine::Colour tint{1, 1, 1, style.colour.a};
    const Rect place = parentMenu->ZoomRect(GetSlotRectRelative(slot));
    if (backgroundTexture && (singleSlotBackgrounds || slot == 0)) {
        const Rect menu = parentMenu->GetRect();
        const Rect whole{menu.x + relativeRect.x + dragOffset.x, menu.y + relativeRect.y + dragOffset.y,
                         relativeRect.width, relativeRect.height};
        Engine::Immediate::picture(singleSlotBackgrounds ? place : parentMenu->ZoomRect(whole), *backgroundTexture,
                                   tint);
    }
    if (isActive && highlightTexture) Engine::Immediate::picture(place, *highlightTexture, tint);
    const std::string label = GetLabel(slot, Options::GetLanguage());
    if (!label.empty())
        AdvGame::DrawTextEffect(place, AdvGame::ConvertTokens(label), style, {0, 0, 0, 1}, outlineSize,
                                textEffects);
}

void MenuElement::DrawOutline(bool isSelected, const Menu& /*menu*/) {
    const Rect place = GetSlotRectRelative(0);
    const Engine::Colour colour = isSelected ? Engine::Colour(1, 0.8f, 0.2f) : Engine::Colour(1, 1, 1, 0.5f);
    const float right = place.x + relativeRect.width, bottom = place.y + relativeRect.height;
    Engine::Immediate::line({place.x, place.y}, {right, place.y}, colour);
    Engine::Immediate::line({right, place.y}, {right, bottom}, colour);
    Engine::Immediate::line({right, bottom}, {place.x, bottom}, colour);
    Engine::Immediate::line({place.x, bottom}, {place.x, place.y}, colour);
}

}
