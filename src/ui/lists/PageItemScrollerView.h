#pragma once
#include <vector>

#include "runtime/layout/RecyclingList.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

// A list with one item in a row, filled up with empty rows, and their number in the text "Headline". The object
// "Container_Loading" goes when there is data, and "Text_No_Data" is there while that is nothing.
class PageItemScrollerView : public BaseView, public IListSource {
public:
    struct Row {
        DataItemPtr data = PlaceholderItem();
        TemplateId cellTemplate = TemplateId::FRIENDS_BROWSER_PLACEHOLDER_ITEM;
    };

    bool keepsPosition = false; // new data is the same list as it stands now, instead of another one from its start

    // At least `slots` rows, the header included.
    void SetData(const std::vector<DataItemPtr>& items, TemplateId itemTemplate, TemplateId header = TemplateId::NONE, int slots = 7);
    void SetData(std::vector<Row> rows, TemplateId header = TemplateId::NONE, int slots = 7);
    void SetNoResult(TemplateId noResult);
    void Clear(); // loads: something else is on its way
    int Count() const; // without header and empty rows

    void OnInstantiate() override;
    int CellCount() override { return int(itemDataList.size()); }
    float CellSize(int index) override { return heights.Of(itemDataList[std::size_t(index)].cellTemplate, Object()); }
    std::string CellTemplate(int index) override { return PathOf(itemDataList[std::size_t(index)].cellTemplate); }
    void FillCell(SceneObject& cell, int index) override;

private:
    void ShowNoData(bool isShown);
    void ShowCount();
    RecyclingList* scroller = nullptr;
    std::vector<Row> itemDataList;
    TemplateHeights heights;
};

} // namespace pino
