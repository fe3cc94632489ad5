#pragma once
#include "runtime/layout/LayoutGroup.h"

namespace pino {

// One after the other: from the left, or from the top. Rooms shrink from preferred to minimum when it gets narrow.
class LineGroup : public LayoutGroup {
public:
    bool IsVertical() const { return isVertical; }
    void SetVertical(bool vertical) { Set(isVertical, vertical); }

protected:
    explicit LineGroup(bool vertical) : isVertical(vertical) {}
    LayoutWish MeasureWidth(const Items& items) const override;
    LayoutWish MeasureHeight(const Items& items, float width) const override;
    void ArrangeWidths(Items& items, float width) const override;
    void ArrangeHeights(Items& items, Vec2 room) const override;

private:
    bool isVertical;
};

class Row : public LineGroup {
public:
    Row() : LineGroup(false) {}
};

class Column : public LineGroup {
public:
    Column() : LineGroup(true) {}
};

enum class GridConstraint { FLEXIBLE, COLUMNS, ROWS };

// Cells of one size, row by row.
class Grid : public LayoutGroup {
public:
    Vec2 CellSize() const { return cellSize; }
    void SetCellSize(Vec2 size) { Set(cellSize, size); }
    // Flexible: as many columns as fit. The count is that of the columns or rows.
    void SetConstraint(GridConstraint kind) { Set(constraint, kind); }
    int Count() const { return count; }
    void SetCount(int columnsOrRows) { Set(count, std::max(columnsOrRows, 1)); }
    // The cells become wider until the columns fill the width.
    void SetFillsWidth(bool fills) { Set(fillsWidth, fills); }
    // On phones the cells are at least as high as a thumb needs them.
    void SetTouch(bool isTouched) { Set(isTouch, isTouched); }

protected:
    LayoutWish MeasureWidth(const Items& items) const override;
    LayoutWish MeasureHeight(const Items& items, float width) const override;
    void ArrangeWidths(Items& items, float width) const override;
    void ArrangeHeights(Items& items, Vec2 room) const override;

private:
    float CellHeight() const;
    int Columns(int items, float width) const;

    Vec2 cellSize{100, 100};
    GridConstraint constraint = GridConstraint::FLEXIBLE;
    int count = 1;
    bool fillsWidth = false, isTouch = false;
};

// Like words of a text: who doesn't fit any more begins the next row.
class Flow : public LayoutGroup {
public:
    // As many in each row, as far as that comes out: nobody is left alone in the last one.
    void SetEven(bool even) { Set(isEven, even); }

protected:
    LayoutWish MeasureWidth(const Items& items) const override;
    LayoutWish MeasureHeight(const Items& items, float width) const override;
    void ArrangeWidths(Items& items, float width) const override;
    void ArrangeHeights(Items& items, Vec2 room) const override;

private:
    int FillRows(Items& items, float width, int most) const; // tells how many there are
    bool isEven = false;
};

} // namespace pino
