#pragma once
#include <vector>

#include "runtime/layout/RecyclingList.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

// Fills a line with so many tiles, from the item `first` on. Places without an item are there, but see-through.
void FillLine(SceneObject& line, TemplateId tile, int columns, const std::vector<DataItemPtr>& items, int first);

// One of several, of which the player has chosen one.
struct ChoiceTile : IDataItem {
    virtual bool IsChosen() const = 0;
};

// Tiles side by side in rows that scroll. Below it lies a `list` named "scroller", and where tiles have to be asked for, a
// "Container_Loading". Tiles implement IDataItemView; the empty places of the last row are invisible ones.
class ItemGridView : public BaseView, public IListSource {
public:
    // How many stand in a row, by the list's width / height: "2.5:8 1:5" are 8 in lists wider than that, 5 in others that
    // are wider than high, and 2 in all others.
    void SetColumns(const std::string& settings);

    void Init(TemplateId tile);
    // It begins where the chosen one is in sight.
    void UpdateItems(std::vector<DataItemPtr> newItems);

    void OnInstantiate() override;
    int CellCount() override { return (int(items.size()) + columns - 1) / columns; }
    float CellSize(int) override { return heights.Of(tileTemplate, Object()); }
    std::string CellTemplate(int) override { return PathOf(TemplateId::ITEM_ROW); }
    void FillCell(SceneObject& cell, int index) override;

private:
    struct RatioSetting {
        float ratio;
        int columns;
    };
    void OnResized();
    void FitColumns();
    float Ratio() const;

    RecyclingList* scroller = nullptr;
    TemplateId tileTemplate = TemplateId::NONE;
    TemplateHeights heights;
    std::vector<DataItemPtr> items;
    std::vector<RatioSetting> ratioSettings;
    float ratio = 0; // the last that the rows have followed
    int columns = 2;
};

} // namespace pino
