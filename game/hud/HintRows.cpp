#include "game/hud/HintRows.h"

#include <utility>

#include "game/hud/InGameInfoCell.h"

using namespace Engine;

void HintRows::onFrame() {
    Vector2 place{0, 0};
    bool hasOpen = false;  // in this row
    for (InGameInfoCell* hint : object().getAllBelow<InGameInfoCell>()) {
        if (!hint->IsFolded() && std::exchange(hasOpen, true))
            place = {spacing, place.y - static_cast<RectTransform&>(hint->transform()).size().y - spacing};
        hint->GlideTo(place);
        place.x += hint->Width() + spacing;
    }
}
