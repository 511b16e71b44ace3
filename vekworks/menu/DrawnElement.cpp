#include "vekworks/menu/DrawnElement.h"

#include <algorithm>

#include "vekworks/menu/DrawnMenu.h"

namespace Vek {

float DrawnElement::FontSize() const {
    return fontScaleFactor / 100 * DrawnMenu::AreaSize().x;
}

void DrawnElement::ArrangeSlots(int count) {
    const Engine::Vector2 area = DrawnMenu::AreaSize();
    count = std::max(count, 0);
    slotPixels = sizeType == Vek_SizeType::AbsolutePixels ? slotSize : slotSize / 100.0f * area;
    slotColumns = std::max(gridWidth, 1);
    if (orientation == ElementOrientation::Horizontal) slotColumns = std::max(count, 1);
    if (orientation == ElementOrientation::Vertical) slotColumns = 1;
    const int rows = (count + slotColumns - 1) / slotColumns;
    const float gap = slotSpacing / 100 * area.x;
    relativeRect.width = count ? float(std::min(count, slotColumns)) * (slotPixels.x + gap) - gap : 0;
    relativeRect.height = count ? float(rows) * (slotPixels.y + gap) - gap : 0;
}

Engine::Rect DrawnElement::PlaceOfSlot(int slot) const {
    const float gap = slotSpacing / 100 * DrawnMenu::AreaSize().x;
    const auto column = float(slot % slotColumns), row = float(slot / slotColumns);
    return {relativeRect.x + dragOffset.x + column * (slotPixels.x + gap),
            relativeRect.y + dragOffset.y + row * (slotPixels.y + gap), slotPixels.x, slotPixels.y};
}

}
