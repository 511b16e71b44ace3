#pragma once
#include <algorithm>
#include <array>
#include <cstdint>

#include "engine/core/Math.h"

namespace Engine {

/// Notes roughly which parts of a picture were painted, in a grid of 32 by 32 cells.
class Coverage {
public:
    /// From -1 to 1; whatever lies outside counts as being at the edge.
    struct Area {
        uint32_t columns = 0;
        int first = 0, last = -1;

        Area() = default;
        Area(Vector2 lowest, Vector2 highest) : first(cell(lowest.y)), last(cell(highest.y)) {
            const int left = cell(lowest.x), right = cell(highest.x);
            columns = (~0u >> (31 - (right - left))) << left;
        }

    private:
        static int cell(float at) { return int(std::clamp(at * 16 + 16, 0.0f, 31.0f)); }
    };

    void clear() { rows.fill(0); }
    void add(const Area& area) {
        for (int row = area.first; row <= area.last; ++row) rows[row] |= area.columns;
    }
    bool touches(const Area& area) const {
        for (int row = area.first; row <= area.last; ++row)
            if (rows[row] & area.columns) return true;
        return false;
    }

private:
    std::array<uint32_t, 32> rows{};
};

}
