#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuEnumerations.h"
#include "vekworks/screen/TextStyle.h"

namespace Engine {
class Texture;
}

namespace Vek {

class MenuElement;

/// The look of a menu that is drawn in immediate mode, without a canvas. Authored positions and sizes are percentages of
/// the playable area; everything else is in pixels from the upper left of the screen.
class DrawnMenu {
public:
    FIELD(MenuTransition, transitionType, MenuTransition::None);
    FIELD(PanDirection, panDirection, PanDirection::Up);
    FIELD(float, panDistance, 0.5f);
    FIELD(TextAnchor, zoomAnchor, TextAnchor::MiddleCentre);
    FIELD(bool, zoomElements);
    FIELD(Vek_PositionType, positionType, Vek_PositionType::Centred);
    FIELD(Engine::Vector2, manualPosition, 50, 50);
    FIELD(TextAnchor, alignment, TextAnchor::MiddleCentre);
    FIELD(bool, fitWithinScreen, true);
    FIELD(Vek_SizeType, sizeType, Vek_SizeType::Automatic);
    FIELD(Engine::Vector2, manualSize, 20, 20);
    FIELD(bool, autoSizeEveryFrame);
    FIELD(MenuOrientation, orientation, MenuOrientation::Vertical);
    FIELD(float, spacing, 0.5f);
    FIELD(Engine::Ref<Engine::Texture>, backgroundTexture);

    Engine::Vector2 dragOffset{0, 0};

    Engine::Rect GetRect() const;
    /// Where a part of the menu is while it zooms in or out.
    Engine::Rect ZoomRect(Engine::Rect part) const;
    /// Of the playable area.
    static Engine::Vector2 AreaSize();

protected:
    /// Places the elements, and the menu around them.
    void Arrange(const std::vector<Engine::Ref<MenuElement>>& elements);
    Engine::Vector2 Centre() const { return rect.centre(); }
    void PlaceAt(Engine::Vector2 centre);
    /// Pans and zooms it: 0 when it is on, 1 when it is off.
    void MoveAway(float progress);
    float Opacity(float progress) const;

    float zoomAmount = 1;

private:
    Engine::Rect rect;  // without the offsets
    Engine::Vector2 panOffset{0, 0};
};

}
