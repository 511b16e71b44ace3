// The elements of menus that are drawn in immediate mode, in pixels from the upper left of the screen.
#include <algorithm>

#include "engine/picture/Immediate.h"
#include "engine/picture/Texture.h"
#include "engine/text/ImmediateText.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Present.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuPointer.h"
#include "vekworks/menu/elements/MenuLabel.h"
#include "vekworks/options/Options.h"

namespace Vek {

using Engine::Rect;
using Engine::Vector2;

// ---- Layout

void Menu::Recalculate() {
    ResetVisibleElements();
    isLayoutDue = false;
    if (!IsCanvasUI()) Arrange(visibleElements);
}

void MenuElement::RecalculateSize(MenuSource source) {
    if (source != MenuSource::Vekworks) return;
    if (sizeType == Vek_SizeType::Automatic) AutoSize();
    ArrangeSlots(numSlots);
}

void MenuElement::AutoSize() {
    const Vector2 area = DrawnMenu::AreaSize();
    Vector2 size(0);
    for (int slot = 0; slot < numSlots; ++slot) {
        const std::string label = AdvGame::ConvertTokens(GetLabel(slot, Options::GetLanguage()));
        if (!label.empty())
            size = glm::max(size, Engine::Immediate::sizeOfText(label, {.font = font, .size = FontSize()},
                                                                maxAutoWidthFactor * area.x));
    }
    if (size == Vector2(0) && backgroundTexture)
        size = {float(backgroundTexture->width()), float(backgroundTexture->height())};
    slotSize = size / area * 100.0f;
}

void MenuLabel::RecalculateSize(MenuSource source) {
    const std::string text =
        source == MenuSource::Vekworks ? AdvGame::ConvertTokens(GetLabel(0, Options::GetLanguage())) : "";
    if (autoAdjustHeight && sizeType != Vek_SizeType::Automatic && !text.empty()) {
        const Vector2 unit = sizeType == Vek_SizeType::AbsolutePixels ? Vector2(1) : DrawnMenu::AreaSize() / 100.0f;
        const Engine::TextStyle style{.font = font, .size = FontSize()};
        slotSize.y = Engine::Immediate::sizeOfText(text, style, slotSize.x * unit.x).y / unit.y;
    }
    MenuElement::RecalculateSize(source);
}

Rect MenuElement::GetSlotRectRelative(int slot) const {
    if (!parentMenu) return {};
    const Rect menu = parentMenu->GetRect(), place = PlaceOfSlot(slot);
    return {menu.x + place.x, menu.y + place.y, place.width, place.height};
}

// ---- Drawing

void Menu::Draw() {
    if (IsCanvasUI() || !IsEnabled()) return;
    const float opacity = Opacity(GetFadeProgress());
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
