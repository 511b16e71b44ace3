#include "game/hud/HintRows.h"

#include "game/hud/InGameInfoCell.h"

using namespace Engine;

void HintRows::onFrame() {
    Vector2 place{0, 0};
    for (InGameInfoCell* hint : object().getAllBelow<InGameInfoCell>()) {
        if (place.x > 0 && place.x + hint->Width() > width)
            place = {0, place.y - static_cast<RectTransform&>(hint->transform()).size().y - spacing};
        hint->GlideTo(place);
        place.x += hint->Width() + spacing;
    }
}
