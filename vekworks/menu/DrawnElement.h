#pragma once
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuEnumerations.h"
#include "vekworks/screen/TextStyle.h"

namespace Engine {
class Texture;
}

namespace Vek {

/// The look of an element of a menu that is drawn in immediate mode, and where its slots are. Authored sizes are percentages
/// of the playable area, unless the size type is pixels.
class DrawnElement {
public:
    FIELD(Engine::Vector2, slotSize, 0, 0);
    FIELD(Vek_SizeType, sizeType, Vek_SizeType::Automatic);
    FIELD(Vek_PositionType2, positionType, Vek_PositionType2::Aligned);
    FIELD(float, slotSpacing);
    FIELD(ElementOrientation, orientation, ElementOrientation::Vertical);
    FIELD(int, gridWidth, 3);
    FIELD(float, maxAutoWidthFactor, 0.5f);
    FIELD(Engine::Ref<Engine::Font>, font);
    FIELD(float, fontScaleFactor, 2);  // percentage of the playable area's width
    FIELD(TextAnchor, anchor, TextAnchor::MiddleCentre);
    FIELD(TextEffects, textEffects, TextEffects::None);
    FIELD(float, outlineSize, 2);  // in pixels
    FIELD(Engine::Colour, fontColor);
    FIELD(Engine::Colour, fontHighlightColor);
    FIELD(Engine::Ref<Engine::Texture>, backgroundTexture);
    FIELD(bool, singleSlotBackgrounds);
    FIELD(Engine::Ref<Engine::Texture>, highlightTexture);
    FIELD(Engine::Vector2, relativePosition, 0, 0);  // used if the position type isn't Aligned

    Engine::Vector2 dragOffset{0, 0};
    Engine::Rect relativeRect;  // in pixels from the menu's upper left

    void SetSize(Engine::Vector2 size) { slotSize = size; }
    float FontSize() const;

protected:
    void ArrangeSlots(int count);
    Engine::Rect PlaceOfSlot(int slot) const;  // in pixels from the menu's upper left

private:
    Engine::Vector2 slotPixels{0, 0};
    int slotColumns = 1;
};

}
