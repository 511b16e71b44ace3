#pragma once
#include <vector>

#include "engine/ui/ListRows.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

class ListView;

/// Shows one row of a list. Cells are recycled: an unused one is switched off until another row needs it.
class ListCell : public Component {
public:
    COMPONENT(ListCell)
    using NeedsTransform = RectTransform;

    int row() const { return row_; }  // -1 while unused
    bool isShown() const { return shown; }
    RectTransform& rectTransform() const { return rectOf(*this); }

    virtual void onRefresh() {}  // the data of its row may have changed

private:
    friend class ListCells;
    int row_ = -1;
    int slot = 0;      // see ListRows; of an unused one, the row that it showed last
    int original = 0;  // instance id of the cell it was copied from
    bool shown = false;
};

/// Provides the rows. The list asks for their number, then their sizes, then the cells of the visible ones.
class ListSource {
public:
    virtual int rowCount(ListView& list) = 0;
    virtual float rowSize(ListView& list, int row) = 0;      // along the list's direction
    virtual ListCell& rowCell(ListView& list, int row) = 0;  // get one from takeCell() and fill it

protected:
    ~ListSource() = default;
};

/// The rows that a list gets from its source, and the cells that show some of them. Unused cells wait in a pool. What the
/// source throws for a row leaves out only that one.
class ListCells {
public:
    explicit ListCells(ListView& list) : list(list) {}

    static constexpr float endless = 1e30f;  // longer than any row

    Ref<ListSource> source;
    ListRows rows;

    /// The source or a listener is being called now. What it asks of the list has to wait.
    bool isBusy() const { return isBusy_; }
    bool canShow() const;  // false after a listener has destroyed what that takes
    const std::vector<Ref<ListCell>>& shown() const { return shown_; }
    /// The row's cell; null if it has none. Of several, it is the one whose snap point is nearest to the given place.
    ListCell* of(int row, float place) const;

    /// Takes the cells from all rows and asks the source for the rows again.
    void reload();
    /// Gives cells to these slots, and takes them from all others. `distance` is how far the list is scrolled.
    void show(ListRows::Slots slots, float distance);
    /// Gives a cell to each row once and takes it again.
    void showEach();
    ListCell& take(const ListCell& original);

private:
    void lay(ListCell& cell, int slot) const;
    void build(int slot);
    void release(size_t index);
    void restIdle();

    ListView& list;
    std::vector<Ref<ListCell>> shown_, pool;
    float shownAt = 0;  // the distance at the last show()
    int filling = -1;   // the row whose cell the source is making
    bool isBusy_ = false;
};

}
