/*
 * Measures and places children as a line, a grid or a flow of wrapped rows. Widths come first:
 * ArrangeWidths sets x and width and, in the grid and the flow, also the row of an item. Heights
 * are measured and arranged from those rows, so calling them earlier would find every item in row
 * 0. Lines and flows leave the sharing of room to LayoutAxis, while the grid computes its equal
 * cells itself.
 */
#include "runtime/layout/Groups.h"

#include <span>

#include "runtime/layout/LayoutElement.h"

namespace pino {

namespace {

constexpr float tolerance = 0.01f; // rounding must not begin a new row

} // namespace

// --- Row and column

LayoutWish LineGroup::MeasureWidth(const Items& items) const {
    // Along the line wishes add up with the gaps; across it the largest one counts.
    return isVertical ? AxisX().Largest(items) : AxisX().Sum(items, Spacing().x);
}

LayoutWish LineGroup::MeasureHeight(const Items& items, float) const {
    return isVertical ? AxisY().Sum(items, Spacing().y) : AxisY().Largest(items);
}

void LineGroup::ArrangeWidths(Items& items, float width) const {
    if (isVertical)
        AxisX().Fill(items, width);
    else
        AxisX().Share(items, width, Spacing().x);
}

void LineGroup::ArrangeHeights(Items& items, Vec2 room) const {
    if (isVertical)
        AxisY().Share(items, room.y, Spacing().y);
    else
        AxisY().Fill(items, room.y);
}

// --- Grid

float Grid::CellHeight() const { return isTouch ? std::max(cellSize.y, ThumbHeight(Object())) : cellSize.y; }

int Grid::Columns(int items, float width) const {
    const int rows = count;
    if (constraint == GridConstraint::COLUMNS) return count;
    // Rounds up, so that the rows suffice: 7 items in 3 rows need (7 + 2) / 3 = 3 columns.
    if (constraint == GridConstraint::ROWS) return std::max((items + rows - 1) / rows, 1);
    const float cell = std::max(cellSize.x + Spacing().x, 1.0f);
    // The last column has no gap after it, so one gap is added to the width: 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3 columns. At least one column remains, since others divide
    // by the result.
    return std::max(static_cast<int>((width + Spacing().x + tolerance) / cell), 1);
}

LayoutWish Grid::MeasureWidth(const Items& items) const {
    const auto widthOf = [&](int columns) { return columns * cellSize.x + (columns - 1) * Spacing().x; };
    const int many = static_cast<int>(items.size());
    if (many == 0) return {0, 0, 0};
    // Can shrink to a single column, but would like all cells side by side.
    if (constraint == GridConstraint::FLEXIBLE) return {widthOf(1), widthOf(many), 0};
    // The width of 0 plays no part here, as the count is fixed by the constraint.
    const float preferred = widthOf(Columns(many, 0));
    return {fillsWidth ? 0 : preferred, preferred, fillsWidth ? 1.0f : 0};
}

LayoutWish Grid::MeasureHeight(const Items& items, float) const {
    // Rows ascend with the items, so the last item tells how many there are.
    const int rows = items.empty() ? 0 : items.back().row + 1;
    const float height = rows * CellHeight() + std::max(rows - 1, 0) * Spacing().y;
    return {height, height, 0};
}

void Grid::ArrangeWidths(Items& items, float width) const {
    const int many = static_cast<int>(items.size()), columns = Columns(many, width);
    const float gap = Spacing().x;
    const float cell = fillsWidth ? (width - gap * (columns - 1)) / columns : cellSize.x;
    // With fewer items than columns only the used cells are aligned, not the empty ones beside
    // them.
    const int used = std::min(columns, many);
    const float left = (width - used * cell - (used - 1) * gap) * AlignX();
    for (int i = 0; i < many; ++i) {
        items[i].row = i / columns;
        items[i].width = cell;
        items[i].x = left + i % columns * (cell + gap);
    }
}

void Grid::ArrangeHeights(Items& items, Vec2 room) const {
    const float top = (room.y - MeasureHeight(items, room.x).min) * AlignY();
    const float cell = CellHeight();
    for (LayoutItem& item : items) {
        item.height = cell;
        item.y = top + item.row * (cell + Spacing().y);
    }
}

// --- Flow

namespace {

// Calls with each run of neighbours that have the same row; the items must already be in row
// order.
template <class F>
void ForRows(std::span<LayoutItem> items, F call) {
    for (std::size_t begin = 0, end; begin < items.size(); begin = end) {
        end = begin + 1;
        while (end < items.size() && items[end].row == items[begin].row) ++end;
        call(items.subspan(begin, end - begin));
    }
}

} // namespace

LayoutWish Flow::MeasureWidth(const Items& items) const {
    const LayoutWish sum = AxisX().Sum(items, Spacing().x);
    // Wrapping lets the flow shrink to its widest minimum, while it prefers everything in one row.
    return {AxisX().Largest(items).min, sum.preferred, sum.flexible};
}

LayoutWish Flow::MeasureHeight(const Items& items, float) const {
    Items rows = items;
    // Starts one gap below zero because each row adds a gap; without items the result is clamped
    // to 0.
    float height = -Spacing().y;
    ForRows(rows, [&](auto row) { height += AxisY().Largest(row).preferred + Spacing().y; });
    return {std::max(height, 0.0f), std::max(height, 0.0f), 0};
}

// Numbers the rows greedily by preferred width, with no more than the given number of items in
// one. It overwrites earlier row numbers, so it can run again with another limit.
int Flow::FillRows(Items& items, float width, int most) const {
    float used = 0;
    int row = 0, members = 0;
    for (LayoutItem& item : items) {
        // An item that is too wide by itself still gets a row; without the check for members it
        // would leave an empty one before it.
        if (members == most || (members > 0 && used + item.wishX.preferred > width + tolerance)) used = 0, members = 0, ++row;
        used += item.wishX.preferred + Spacing().x;
        ++members;
        item.row = row;
    }
    return row + 1;
}

void Flow::ArrangeWidths(Items& items, float width) const {
    const int count = int(items.size()), rows = FillRows(items, width, count);
    // The first run finds the number of rows, the second spreads the items over them: 5 items that
    // broke as 4 and 1 get a limit of (5 + 1) / 2 = 3 and break as 3 and 2. The width still
    // applies.
    if (isEven) FillRows(items, width, (count + rows - 1) / rows);
    ForRows(items, [&](auto members) { AxisX().Share(members, width, Spacing().x); });
}

void Flow::ArrangeHeights(Items& items, Vec2 room) const {
    float top = (room.y - MeasureHeight(items, room.x).preferred) * AlignY();
    ForRows(items, [&](auto row) {
        const float height = AxisY().Largest(row).preferred;
        AxisY().Fill(row, height);
        // Fill has set y within the row, so the row's own top is added afterwards.
        for (LayoutItem& item : row) item.y += top;
        top += height + Spacing().y;
    });
}

} // namespace pino
