#include "profile/items/ItemGrid.h"

#include "core/assets/Library.h"
#include "runtime/draw/Canvas.h"
#include "ui/Labels.h"

namespace pino {

void ItemGridView::OnInstantiate() {
    scroller = &RequireChild(Object(), "scroller").Require<RecyclingList>();
    scroller->SetSource(*this);
    scroller->Area().onResized.AddListener(this, &ItemGridView::OnResized);
}

void ItemGridView::Init(TemplateId tile) { tileTemplate = tile; }

void ItemGridView::UpdateItems(std::vector<DataItemPtr> newItems) {
    if (newItems.empty()) return;
    const bool isSameSize = newItems.size() == items.size();
    items = std::move(newItems);
    if (isSameSize) return scroller->RefreshCells(); // only how they look has changed
    columns = FittingColumns();
    scroller->Reload();
}

int ItemGridView::FittingColumns() const { return std::max(2, int(scroller->Area().ViewSize().x / tileWidth)); }

void ItemGridView::OnResized() {
    if (FittingColumns() == columns) return;
    columns = FittingColumns();
    scroller->ReloadInPlace();
}

void ItemGridView::FillCell(SceneObject& cell, int index) { FillLine(cell, tileTemplate, columns, items, index * columns); }

void FillLine(SceneObject& line, TemplateId tileTemplate, int columns, const std::vector<DataItemPtr>& items, int first) {
    while (int(line.ChildCount()) < columns && Library::Instantiate(tileTemplate, line)) {}
    for (std::size_t i = 0; i < line.Children().size(); ++i) {
        SceneObject& tile = *line.Children()[i];
        const std::size_t item = std::size_t(first) + i;
        tile.SetActive(int(i) < columns);
        const bool isFilled = item < items.size();
        tile.Require<Group>().SetAlpha(isFilled ? 1 : 0);
        tile.Require<Group>().SetInteractable(isFilled);
        if (isFilled) tile.Get<IDataItemView>()->SetData(items[item]);
    }
}

} // namespace pino
