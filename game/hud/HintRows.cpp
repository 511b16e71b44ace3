#include "game/hud/HintRows.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "game/hud/InGameInfoCell.h"

using namespace Engine;

namespace {

bool areInOrder(const std::vector<InGameInfoCell*>& hints) {
    auto placed =
        hints | std::views::filter([](const InGameInfoCell* hint) { return hint->way.Place().has_value(); });
    return std::ranges::is_sorted(placed, {}, [](const InGameInfoCell* hint) {
        return std::pair(-hint->way.Place()->y, hint->way.Place()->x);
    });
}

}

void HintRows::onAfterFrame() {
    Vector2 place{0, 0};
    float free = 0;  // beside the one before
    float full = 0;  // the row's length, once those that open have done so
    // Those that can be solved come first, since they never fold: so none slides away from a pointer.
    std::vector<InGameInfoCell*> hints = object().getAllBelow<InGameInfoCell>();
    std::ranges::stable_partition(hints, &InGameInfoCell::IsSolvable);
    const bool slides = areInOrder(hints);  // else they would do so through each other
    for (InGameInfoCell* hint : hints) {
        const Vector2 size = rectOf(*hint).size();
        const float most = std::max(size.x, hint->plate.Width());
        if (full > 0 && full + most > width) {
            place = {0, place.y - size.y - spacing};
            free = full = 0;
        }
        hint->way.GlideTo(place, free, slides);
        place.x += size.x + spacing;
        full += most + spacing;
        free = hint->way.IsComing() ? 0 : place.x;
    }
}
