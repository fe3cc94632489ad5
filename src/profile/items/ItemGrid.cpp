/*
 * Lays tiles out in rows of a recycling list, with as many columns as the list's proportions ask
 * for. The list pulls its rows through CellCount and FillCell, so `columns` and `items` must be
 * right before Reload. FillLine fills one row and also serves lines outside a grid.
 */
#include "profile/items/ItemGrid.h"

#include <cmath>
#include <sstream>

#include "core/assets/Library.h"
#include "runtime/draw/Canvas.h"
#include "ui/Labels.h"
#include "ui/lists/Waiting.h"

namespace pino {

void ItemGridView::OnInstantiate() {
    scroller = &RequireChild(Object(), "scroller").Require<RecyclingList>();
    scroller->SetSource(*this);
    scroller->Area().onResized.AddListener(this, &ItemGridView::OnResized);
}

void ItemGridView::SetColumns(const std::string& settings) {
    ratioSettings.clear();
    std::istringstream text(settings);
    char colon = 0;
    for (RatioSetting one{}; text >> one.ratio >> colon >> one.columns;) ratioSettings.push_back(one);
    if (!text.eof()) throw std::invalid_argument("no columns: \"" + settings + '"');
}

void ItemGridView::Init(TemplateId tile) { tileTemplate = tile; }

void ItemGridView::UpdateItems(std::vector<DataItemPtr> newItems) {
    // An empty list changes nothing: the former tiles and the loading sign stay.
    if (newItems.empty()) return;
    HideLoading(Object());
    const bool isSameSize = newItems.size() == items.size();
    items = std::move(newItems);
    if (isSameSize) return scroller->RefreshCells(); // only how they look has changed
    FitColumns();
    scroller->Reload();
    const auto chosen = std::ranges::find_if(items, [](const DataItemPtr& item) {
        const auto* choice = dynamic_cast<const ChoiceTile*>(item.get());
        return choice && choice->IsChosen();
    });
    if (chosen != items.end()) scroller->JumpTo(int(chosen - items.begin()) / columns, {.ofView = 1, .ofCell = 1});
}

float ItemGridView::Ratio() const {
    const Vec2 size = scroller->Area().ViewSize();
    return size.y > 0 ? size.x / size.y : 0;
}

void ItemGridView::FitColumns() {
    // The first match wins, so wide settings must stand before narrow ones. With "2.5:8 1:5" a
    // ratio of 3 gives 8 columns, 2.5 gives 5, and 0.8 or a list without height gives 2.
    const auto fitting = std::ranges::find_if(ratioSettings, [now = Ratio()](const RatioSetting& one) { return one.ratio < now; });
    columns = fitting == ratioSettings.end() ? 2 : fitting->columns;
}

void ItemGridView::OnResized() {
    constexpr float noticeable = 0.1f; // the rows stay while a window is pulled a little
    // Compared with the last ratio that was followed, not the last one seen, so small pulls add up
    // until they count.
    if (std::abs(Ratio() - ratio) < noticeable) return;
    ratio = Ratio();
    // Rows become items and back: row 4 of 5 columns is item 20, which lies at row 2.5 of 8
    // columns.
    const float place = scroller->Position() * float(columns);
    FitColumns();
    scroller->Reload();
    scroller->SetPosition(place / float(columns)); // before the same items
}

void ItemGridView::FillCell(SceneObject& cell, int index) { FillLine(cell, tileTemplate, columns, items, index * columns); }

void FillLine(SceneObject& line, TemplateId tileTemplate, int columns, const std::vector<DataItemPtr>& items, int first) {
    while (int(line.ChildCount()) < columns && Library::Instantiate(tileTemplate, line)) {}
    for (std::size_t i = 0; i < line.Children().size(); ++i) {
        SceneObject& tile = *line.Children()[i];
        const std::size_t item = std::size_t(first) + i;
        // A reused row may hold more tiles than there are columns now; the surplus is hidden, not
        // destroyed.
        tile.SetActive(int(i) < columns);
        const bool isFilled = item < items.size();
        tile.Require<Group>().SetAlpha(isFilled ? 1 : 0);
        tile.Require<Group>().SetInteractable(isFilled);
        if (isFilled) tile.Get<IDataItemView>()->SetData(items[item]);
    }
}

} // namespace pino
