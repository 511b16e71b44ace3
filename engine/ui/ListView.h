#pragma once
#include "engine/motion/Ease.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

class ListView;

/// What a list makes its rows of. A cell serves one row after the other, switched off while it waits for one.
class ListCell : public Component {
public:
    COMPONENT(ListCell)
    using NeedsTransform = RectTransform;

    int row() const { return row_; }  // -1 while it waits for one
    bool isShown() const { return shown; }
    RectTransform& rectTransform() const { return static_cast<RectTransform&>(transform()); }

    virtual void onRefresh() {}  // its row may have something else to show

private:
    friend class ListView;
    int row_ = -1, lastRow = -1;
    int slot = 0;      // its row, and as many times all rows as the list has gone round
    int original = 0;  // what it is a copy of
    bool shown = false;
};

/// Knows the rows. It is asked for their number, then for their sizes, then for the cells of those that are to be
/// seen.
class ListSource {
public:
    virtual int rowCount(ListView& list) = 0;
    virtual float rowSize(ListView& list, int row) = 0;      // along the list
    virtual ListCell& rowCell(ListView& list, int row) = 0;  // one that takeCell() gave, filled

protected:
    ~ListSource() = default;
};

/// A long list that has cells only for the rows that are to be seen. Its content can be moved from outside: the
/// rows follow.
class ListView : public ScrollView {
public:
    COMPONENT(ListView)
    FIELD(bool, isHorizontal, false);
    FIELD(bool, canDrag, true);
    FIELD(bool, loops, false);
    FIELD(float, spacing, 0);
    FIELD(Vector2, margins, 0, 0);  // before the first row and behind the last one
    FIELD(int, tag, 0);             // for who has several
    FIELD(float, lookAhead, 0);     // beyond both ends of the view, where rows have cells already
    // Once a drag comes to rest, the point of the nearest row lies on that of the view; both as fractions.
    FIELD(bool, snaps, false);
    FIELD(float, snapCell, 0.5f);
    FIELD(float, snapView, 0.5f);
    FIELD(float, snapTime, 0.3f);
    FIELD(Ease, snapEase, Ease::OutCubic);
    // Units a second, below which it does not wait for rest. One that doesn't glide is flicked to the next row by more.
    FIELD(float, snapSpeed, 200);

    template <class T>
    void setSource(T* newSource) {
        source = Ref<ListSource>(newSource, newSource);
    }

    enum class Reload { ToStart, KeepPosition };
    void reload(Reload how = Reload::ToStart);
    /// For the source: a cell made from this one, or one that another row no longer needs.
    ListCell& takeCell(const ListCell& original);
    /// Builds each row once, and none of them stays: so cells can measure themselves. A reload while the view is
    /// endless does the same.
    void buildEach();
    void refresh();  // the cells that are there

    int count() const { return int(sizes.size()); }
    ListCell* cell(int row) const;  // none while the row has none; of several, the one nearest to where it snaps
    const std::vector<Ref<ListCell>>& cells() const { return active; }
    int firstVisibleRow() const;  // -1 in an empty list
    int lastVisibleRow() const;
    int rowAt(float position) const;  // the nearest one
    float start(int row) const;       // position of its upper, or left, edge

    float scroll() const;  // how far, from the list's start
    void setScroll(float position);
    float speed() const { return std::abs(velocity()[axis()]); }
    bool isScrolling() const { return isDragged() || speed() > 0; }  // by a drag, or gliding after one
    bool isTweening() const { return jump.has_value(); }

    struct Jump {
        float cellOffset = 0, viewOffset = 0;  // fractions of the row that lies at that of the view
        bool withSpacing = true;               // which then belongs to the row
        float seconds = 0;
        Ease ease = Ease::Linear;
        std::function<void()> onEnd;  // once, whatever comes between
        INNER_ENUMERATION(Way, Nearest, Up, Down)
        Way way = Way::Nearest;  // where the list loops
    };
    /// Any whole number is a row of a list that loops.
    void jumpTo(int row, Jump how);
    void snap();  // to the nearest row
    void snapTo(int row);

    Event<ListCell&> onCellCreated;
    Event<ListCell&> onCellShown;
    Event<ListCell&> onCellHidden;
    Event<ListCell&> onCellRecycled;  // it is about to be
    Event<bool> onScrolling;          // begun or ended
    Event<int, ListCell*> onSnapped;  // after each snap, also where nothing had to move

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
        float from, to;
        double begun;
        float seconds;
        Ease ease;
        std::function<void()> onEnd;
    };
    struct Slots {
        int first, last;
    };

    int axis() const { return isHorizontal ? 0 : 1; }
    float viewLength() const { return view().size()[axis()]; }
    bool isLooping() const { return loops && round > 0; }
    float distance() const { return offset()[axis()]; }
    void setDistance(float distance);
    float inRound(float distance) const;
    int rowOf(int slot) const;
    float startOf(int slot) const;
    int slotAt(float position) const;
    Slots slotsBetween(float from, float to) const;

    void measure();
    void update();
    void countRounds();
    void build(int slot);
    void release(size_t index);
    void restIdle();
    void run(Running next);
    void finish();

    Ref<ListSource> source;
    std::vector<float> sizes, starts;
    float round = 0;  // the length of all rows, with a spacing after each
    std::vector<Ref<ListCell>> active, pool;
    float shownAt = 0;  // the distance at which these are
    int filling = -1;   // the row that the source is asked for
    bool isBuilding = false, isReloadDue = false;
    std::optional<Running> jump;
    bool wasScrolling = false, wasLooping = false;
    float flick = 0;         // the part of a row by which it counts as farther than it was drawn
    bool isSnapDue = false;  // somebody waits to hear where the list has come to rest
};

}
