#pragma once
#include <vector>

#include "runtime/layout/RecyclingList.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

// Fills a line with so many tiles, from the item `first` on. Places without an item are there, but see-through.
void FillLine(SceneObject& line, TemplateId tile, int columns, const std::vector<DataItemPtr>& items, int first);

// Tiles side by side, as many as there is room for, in rows that scroll. Below it lies a `list` named "scroller". Tiles
// implement IDataItemView; the empty places of the last row are invisible ones.
class ItemGridView : public BaseView, public IListSource {
public:
    float tileWidth = 88; // the least

    void Init(TemplateId tile);
    void UpdateItems(std::vector<DataItemPtr> newItems);

    void OnInstantiate() override;
    int CellCount() override { return (int(items.size()) + columns - 1) / columns; }
    float CellSize(int) override { return heights.Of(tileTemplate, Object()); }
    std::string CellTemplate(int) override { return PathOf(TemplateId::ITEM_ROW); }
    void FillCell(SceneObject& cell, int index) override;

private:
    void OnResized();
    int FittingColumns() const;

    RecyclingList* scroller = nullptr;
    TemplateId tileTemplate = TemplateId::NONE;
    TemplateHeights heights;
    std::vector<DataItemPtr> items;
    int columns = 2;
};

} // namespace pino
