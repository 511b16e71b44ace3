/*
 * Moves cells between the rows on show and a pool of unused ones. A reload returns all shown cells
 * to the pool and reads the row sizes anew; showing a range first releases the cells outside it,
 * then builds the slots that lack one, so that the released cells can be used again at once. While
 * building, the source is expected to call take(), which learns the row from `filling`. Listeners
 * run in between and may destroy cells or the content, hence the repeated null checks.
 */
#include "engine/ui/ListCells.h"

#include <algorithm>
#include <cmath>

#include "engine/core/WhileTrue.h"
#include "engine/scene/Guarded.h"
#include "engine/ui/ListView.h"

namespace Engine {

bool ListCells::canShow() const {
    return source && list.content;
}

ListCell* ListCells::of(int row, float place) const {
    const auto farness = [&](const ListCell& cell) {
        return std::abs(rows.pointOf(cell.slot, list.snapCell) - place);
    };
    ListCell* nearest = nullptr;
    for (const auto& cell : shown_)
        if (cell && cell->row_ == row && (!nearest || farness(*cell) < farness(*nearest))) nearest = cell;
    return nearest;
}

void ListCells::reload() {
    const WhileTrue busy(isBusy_);
    while (!shown_.empty()) release(shown_.size() - 1);
    restIdle();
    if (!canShow()) return;
    std::vector<float> sizes(size_t(std::max(source->rowCount(list), 0)));
    for (int row = 0; row < int(sizes.size()); ++row) {
        const float size = source->rowSize(list, row);
        // Sizes that are negative, NaN or too large leave the row at 0, so they can't spoil the
        // starts of later rows.
        if (size > 0 && size < endless) sizes[row] = size;
    }
    rows.measure(std::move(sizes), list.margins[0], list.spacing);
}

void ListCells::show(ListRows::Slots slots, float distance) {
    const WhileTrue busy(isBusy_);
    std::erase(shown_, nullptr);
    const float way = distance - std::exchange(shownAt, distance);
    // After a jump by whole rounds the same cells still fit. With 10 rows and a round of 1000,
    // going from 20050 to 50 gives -20 rounds, and slot 203 becomes slot 3.
    if (const int rounds = rows.isLooping() ? int(std::lround(way / rows.round())) : 0)
        for (const auto& cell : shown_) lay(*cell, cell->slot + rounds * rows.count());  // nobody sees it
    // Runs backwards because release() erases the entry at this index.
    for (size_t at = shown_.size(); at-- > 0;)
        if (!shown_[at] || shown_[at]->slot < slots.first || shown_[at]->slot > slots.last) release(at);
    for (int slot = slots.first; slot <= slots.last && canShow(); ++slot) {
        const bool isThere =
            std::ranges::any_of(shown_, [&](const auto& cell) { return cell && cell->slot == slot; });
        if (!isThere) guarded(list, [&](auto&) { build(slot); });
    }
    restIdle();
}

void ListCells::showEach() {
    const WhileTrue busy(isBusy_);
    for (int row = 0; row < rows.count() && canShow(); ++row)
        guarded(list, [&](auto&) {
            build(row);
            release(shown_.size() - 1);
        });
    restIdle();
}

void ListCells::lay(ListCell& cell, int slot) const {
    cell.slot = slot;
    cell.rectTransform().lay(list.isHorizontal ? 0 : 1, rows.startOf(slot), rows.sizeOf(slot));
}

void ListCells::build(int slot) {
    filling = rows.rowOf(slot);
    ListCell& cell = source->rowCell(list, filling);
    // Only now does the cell leave the pool. Had the source thrown, restIdle() would still find it
    // there and switch it off.
    std::erase(pool, &cell);
    cell.row_ = std::exchange(filling, -1);
    lay(cell, slot);
    cell.shown = true;
    shown_.emplace_back(&cell);
    list.onCellShown.raise(cell);
}

/// Prefers the cell that showed this row before. It stays in the pool until the source has filled it.
ListCell& ListCells::take(const ListCell& original) {
    const int id = original.instanceID();
    ListCell* cell = nullptr;
    std::erase(pool, nullptr);
    for (const auto& unused : pool)
        if (unused->original == id && (!cell || unused->slot == filling)) cell = unused;
    const bool isNew = !cell;
    if (isNew) {
        cell = SceneObject::copy(original.object(), &list.content->object()).get<ListCell>();
        cell->original = id;
        pool.emplace_back(cell);
    }
    // Set before the cell is activated and announced, so that code run by either can already read
    // its row.
    cell->row_ = filling;
    cell->object().setActive(true);
    if (isNew) list.onCellCreated.raise(*cell);
    return *cell;
}

void ListCells::release(size_t index) {
    // The entry is erased before the listeners run, so this reference is what tells whether the
    // cell survived them.
    const Ref<ListCell> cell = shown_[index];
    shown_.erase(shown_.begin() + ptrdiff_t(index));
    if (!cell) return;
    cell->shown = false;
    list.onCellHidden.raise(*cell);
    if (cell) list.onCellRecycled.raise(*cell);
    if (!cell) return;  // a listener has destroyed it
    // Remembers the row instead of the slot, as take() compares it with `filling`: slot 203 of 10
    // rows is kept as 3.
    cell->slot = std::exchange(cell->row_, -1);
    pool.push_back(cell);
}

/// Switches unused cells off. Those that got another row at once were left on, which keeps scrolling cheap.
void ListCells::restIdle() {
    for (size_t at = 0; at < pool.size(); ++at)
        if (const Ref<ListCell> cell = pool[at]; cell && cell->object().isActiveSelf()) {
            // Matters for a cell that take() prepared but the source never returned.
            cell->row_ = -1;
            cell->object().setActive(false);
        }
}

}
