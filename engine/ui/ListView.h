#pragma once
#include "engine/motion/Ease.h"
#include "engine/ui/ListCells.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

/// A long list that has cells only for visible rows. If its content is moved by other code, the rows follow.
class ListView : public ScrollView {
public:
    COMPONENT(ListView)
    FIELD(bool, isHorizontal, false);
    FIELD(bool, canDrag, true);
    FIELD(bool, loops, false);
    FIELD(float, spacing, 0);
    FIELD(Vector2, margins, 0, 0);  // before the first row and after the last
    FIELD(int, tag, 0);             // free to use, to tell several lists apart
    FIELD(float, lookAhead, 0);     // how far beyond the visible area rows already have cells
    // After a drag, the list snaps so that this point of the nearest row (snapCell) meets that of the view
    // (snapView). Both are fractions.
    FIELD(bool, snaps, false);
    FIELD(float, snapCell, 0.5f);
    FIELD(float, snapView, 0.5f);
    FIELD(float, snapTime, 0.3f);
    FIELD(Ease, snapEase, Ease::OutCubic);
    // Below this speed, in units per second, it snaps before it has stopped. A faster drag takes a list without
    // glide to the next row, even if it is short.
    FIELD(float, snapSpeed, 200);

    template <class T>
    void setSource(T* newSource) {
        cells_.source = Ref<ListSource>(newSource, newSource);
    }

    enum class Reload { ToStart, KeepPosition };
    /// Asks the source for everything again.
    void reload(Reload how = Reload::ToStart);
    /// For the source: a copy of `original`, recycled if possible.
    ListCell& takeCell(const ListCell& original) { return cells_.take(original); }
    /// Builds a cell for each row once and releases it again, so that cells can measure themselves. reload() does
    /// the same while the view is endless.
    void buildEach() { cells_.showEach(); }
    void refresh();  // the existing cells; the number and sizes of rows must be the same

    int count() const { return rows().count(); }
    ListCell* cell(int row) const;  // null if the row has none; of several, the one nearest to the snap point
    const std::vector<Ref<ListCell>>& cells() const { return cells_.shown(); }
    int firstVisibleRow() const;  // -1 in an empty list
    int lastVisibleRow() const;
    int rowAt(float position) const;  // the nearest one
    float start(int row) const;       // position of its top or left edge

    float scroll() const;  // the distance from the start of the list
    void setScroll(float position);
    float speed() const { return std::abs(velocity()[axis()]); }
    bool isScrolling() const { return isDragged() || speed() > 0; }  // by a drag, or gliding after one
    bool isTweening() const { return jump.has_value(); }

    struct Jump {
        float cellOffset = 0, viewOffset = 0;  // fractions: this point of the row meets that of the view
        bool withSpacing = true;               // whether the spacing counts as part of the row
        float seconds = 0;
        Ease ease = Ease::Linear;
        std::function<void()> onEnd;  // called once, even if the jump is interrupted
        INNER_ENUMERATION(Way, Nearest, Up, Down)
        Way way = Way::Nearest;  // for a list that loops
    };
    /// In a list that loops, any integer is a valid row.
    void jumpTo(int row, Jump how);
    void snap();  // to the nearest row
    void snapTo(int row);

    Event<ListCell&> onCellCreated;
    Event<ListCell&> onCellShown;
    Event<ListCell&> onCellHidden;
    Event<ListCell&> onCellRecycled;  // raised before it is recycled
    Event<bool> onScrolling;          // true when it begins, false when it ends
    Event<int, ListCell*> onSnapped;  // after each snap, even if nothing had to move

    void stop() override;
    void onDragStart(PointerEvent& event) override;
    void onDragEnd(PointerEvent& event) override;
    void onScroll(PointerEvent& event) override;
    void onAfterFrame() override;

protected:
    bool moves(int axis) const override { return canDrag && axis == this->axis(); }
    Vector2 limited(Vector2 offset) const override;

private:
    struct Running {
        int row;
        Jump how;
        float from;
        double begun;
    };

    const ListRows& rows() const { return cells_.rows; }
    int axis() const { return isHorizontal ? 0 : 1; }
    float viewLength() const { return view().size()[axis()]; }
    float distance() const { return offset()[axis()]; }
    Vector2 offsetAt(float distance) const;
    ListRows::Slots slotsInView(float beyond = 0) const;

    void keepPlace();
    void shift(float distance);
    void rebuild(Reload how);
    void fitContent();
    void update();
    bool isSelectionInside() const;

    void go(int row, Jump how);
    float goalOf(const Running& jump) const;
    void follow();
    void arrive();
    void tellEnd(const std::optional<Running>& jump);
    void snapFrom(float place, float way);

    ListCells cells_{*this};
    float knownLength = 0;  // of the view, to notice when it changes
    bool isReloadDue = false;
    std::optional<Running> jump;
    bool isSnapDue = false;  // it is on its way to a row, or goes to one as soon as it rests
    bool wasScrolling = false;
};

}
