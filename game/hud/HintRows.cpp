#include "game/hud/HintRows.h"

#include <algorithm>

#include "game/hud/InGameInfoCell.h"

using namespace Engine;

void HintRows::onFrame() {
    Vector2 place{0, 0};
    float free = 0;  // beside the one before
    float full = 0;  // the row's length, once those that open have done so
    // Those that can be solved come first, since they never fold: so none slides away from a pointer.
    std::vector<InGameInfoCell*> hints = object().getAllBelow<InGameInfoCell>();
    std::ranges::stable_partition(hints, &InGameInfoCell::IsSolvable);
    for (InGameInfoCell* hint : hints) {
        const Vector2 size = rectOf(*hint).size();
        const float most = std::max(size.x, hint->Width());
        if (full > 0 && full + most > width) {
            place = {0, place.y - size.y - spacing};
            free = full = 0;
        }
        hint->GlideTo(place, free);
        place.x += size.x + spacing;
        full += most + spacing;
        free = hint->IsComing() ? 0 : place.x;
    }
}
