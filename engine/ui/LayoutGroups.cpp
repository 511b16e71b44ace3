/*
 * Works out how much room a line or grid of items wants and where each one goes, one axis at a
 * time. Measuring combines the items' lengths with padding and spacing; arranging measures again,
 * compares the result with the actual size of the rect, and hands each item's start to place().
 * Grids ignore what their items want and only count cells. With automatic wrapping that count
 * depends on the rect's current size, so in a grid filled by rows the height follows from the
 * width set before.
 */
#include "engine/ui/LayoutGroups.h"

#include "engine/core/ClassOf.h"

#include <algorithm>

namespace Engine {

namespace {
/// The fraction of free space before the aligned items.
float shareBefore(Alignment alignment, int axis) {
    // MiddleRight is 5: 5 % 3 = 2 puts all free space before the items across, and 5 / 3 = 1 puts
    // half of it above them.
    const int place = int(alignment);
    return 0.5f * float(axis == 0 ? place % 3 : place / 3);
}
}

// ---- Lines

Length LineLayout::lengthOf(const LayoutItem& item, int axis) const {
    const bool fills = axis == 0 ? fillsWidth : fillsHeight;
    Length length = item.lengths[axis];
    // The current size replaces the wanted one if the layout won't change it, or if nothing asks
    // for a size and the item needn't fill.
    if (!(axis == 0 ? setsWidth : setsHeight) || (!item.hasWanted[axis] && !fills))
        length.least = length.preferred = item.rect->size()[axis];
    if (fills) length.flexible = std::max(length.flexible, 1.0f);
    return length;
}

Length LineLayout::measure(int axis, std::span<LayoutItem> items) {
    Length sum;
    for (const LayoutItem& item : items) {
        const Length length = lengthOf(item, axis);
        if (axis == along) {
            sum = {sum.least + length.least, sum.preferred + length.preferred, sum.flexible + length.flexible};
        } else {
            sum = {std::max(sum.least, length.least), std::max(sum.preferred, length.preferred),
                   std::max(sum.flexible, length.flexible)};
        }
    }
    float edges = before(axis) + after(axis);
    // Three items have two gaps. Without items, the unsigned size() - 1 would wrap round to a huge
    // number.
    if (axis == along && !items.empty()) edges += spacing * float(items.size() - 1);
    return {sum.least + edges, sum.preferred + edges, sum.flexible};
}

void LineLayout::arrange(int axis, std::span<LayoutItem> items) {
    const bool sets = axis == 0 ? setsWidth : setsHeight;
    const float room = rectTransform().size()[axis], align = shareBefore(alignment, axis);
    if (axis != along) {
        const float inner = room - before(axis) - after(axis);
        for (LayoutItem& item : items) {
            const Length length = lengthOf(item, axis);
            const float share = std::clamp(inner, length.least,
                                           length.flexible > 0 ? std::max(inner, length.least) : length.preferred);
            place(item, axis, before(axis) + (inner - share) * align, sets ? share : -1);
        }
        return;
    }
    // Includes padding and spacing. With least 120, preferred 220 and room 170, `wished` is 0.5,
    // so an item of least 40 and preferred 100 gets 70.
    const Length whole = measure(axis, items);
    const float free = room - whole.preferred;
    // If there is less space than preferred, all shrink towards their least size.
    const float wished =
        whole.preferred > whole.least ? clamp01((room - whole.least) / (whole.preferred - whole.least)) : 1;
    const float perFlexible = free > 0 && whole.flexible > 0 ? free / whole.flexible : 0;
    // Alignment matters only if no flexible item takes up the free space.
    float at = before(axis) + (free > 0 && whole.flexible <= 0 ? free * align : 0);
    for (LayoutItem& item : items) {
        const Length length = lengthOf(item, axis);
        const float share = lerp(length.least, length.preferred, wished) + length.flexible * perFlexible;
        if (sets)
            place(item, axis, at, share);
        else
            place(item, axis, at + (share - length.preferred) * align);
        at += share + spacing;
    }
}

// ---- Grids

/// The number of cells in a line.
int GridLayout::lineLength(int count) const {
    if (columns > 0) return columns;
    const int axis = byColumns ? 1 : 0;
    const float room = rectTransform().size()[axis] - before(axis) - after(axis);
    const float step = std::max(cellSize[axis] + spacing[axis], 1e-3f);
    // The last cell needs no spacing after it, so one is added to the room: 320 with cells of 100
    // and spacing 10 gives 330 / 110 = 3. At least 1 is returned, as arrange() divides by it.
    return std::clamp(int((room + spacing[axis] + 1e-3f) / step), 1, std::max(count, 1));
}

Length GridLayout::measure(int axis, std::span<LayoutItem> items) {
    const int count = int(items.size()), line = std::min(lineLength(count), count);
    const bool isAlongLine = axis == (byColumns ? 1 : 0);
    const int lines = line ? (count + line - 1) / line : 0;
    const int cells = isAlongLine ? line : lines;
    const auto lengthOf = [&](int cells) {
        return before(axis) + after(axis) + float(cells) * cellSize[axis] +
               float(std::max(cells - 1, 0)) * spacing[axis];
    };
    // If lines wrap automatically, room for one cell is enough.
    return {lengthOf(isAlongLine && columns <= 0 ? std::min(cells, 1) : cells), lengthOf(cells), 0};
}

void GridLayout::arrange(int axis, std::span<LayoutItem> items) {
    const int count = int(items.size()), line = lineLength(count);
    const bool isAlongLine = axis == (byColumns ? 1 : 0);
    // Aligns the block of cells as a whole, so an incomplete last line still starts at the first
    // cell.
    const float free = rectTransform().size()[axis] - measure(axis, items).preferred;
    const float start = before(axis) + free * shareBefore(alignment, axis);
    for (int at = 0; at < count; ++at) {
        const int cell = isAlongLine ? at % line : at / line;
        place(items[at], axis, start + float(cell) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
    }
}

}
