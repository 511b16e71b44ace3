#pragma once
#include "engine/ui/Layout.h"

namespace Engine {

/// How items are aligned if there is space left: three rows of three places. Code relies on this order.
ENUMERATION(Alignment, UpperLeft, UpperCentre, UpperRight, MiddleLeft, Middle, MiddleRight, LowerLeft, LowerCentre,
            LowerRight)

/// Arranges items in a row or a column.
class LineLayout : public LayoutGroup {
public:
    COMPONENT(LineLayout)
    FIELD(float, spacing, 0);
    FIELD(Alignment, alignment, Alignment::UpperLeft);
    // Whether items get the size that they want. Those without one keep their own.
    FIELD(bool, setsWidth, true);
    FIELD(bool, setsHeight, true);
    // Whether items grow to fill all the space, even if they don't want to.
    FIELD(bool, fillsWidth, false);
    FIELD(bool, fillsHeight, false);

protected:
    explicit LineLayout(int along) : along(along) {}
    Length measure(int axis, std::span<LayoutItem> items) override;
    void arrange(int axis, std::span<LayoutItem> items) override;

private:
    Length lengthOf(const LayoutItem& item, int axis) const;
    int along;  // 0: from left to right, 1: from top to bottom
};

class HorizontalLayout : public LineLayout {
public:
    COMPONENT(HorizontalLayout)
    HorizontalLayout() : LineLayout(0) {}
};

class VerticalLayout : public LineLayout {
public:
    COMPONENT(VerticalLayout)
    VerticalLayout() : LineLayout(1) {}
};

/// Cells of the same size, row by row.
class GridLayout : public LayoutGroup {
public:
    COMPONENT(GridLayout)
    FIELD(Vector2, cellSize, 100, 100);
    FIELD(Vector2, spacing, 0, 0);
    FIELD(Alignment, alignment, Alignment::UpperLeft);
    FIELD(int, columns, 0);         // 0: as many as fit
    FIELD(bool, byColumns, false);  // fills columns first; then `columns` is the number of rows

protected:
    Length measure(int axis, std::span<LayoutItem> items) override;
    void arrange(int axis, std::span<LayoutItem> items) override;

private:
    int lineLength(int count) const;
};

}
