/*
 * Keeps the rows of a list and hands them to a RecyclingList, for which it is the source. New data
 * goes through the second SetData, which adds header and empty rows, swaps the rows in, switches
 * spinner and no-data text and then has the list renewed. OnInstantiate must have run before,
 * because it finds the list that SetData uses.
 */
#include "ui/lists/PageItemScrollerView.h"

#include "runtime/SceneObject.h"
#include "runtime/text/LocalizedText.h"
#include "ui/lists/Waiting.h"

namespace pino {

void PageItemScrollerView::OnInstantiate() {
    scroller = Object().GetInChildren<RecyclingList>();
    scroller->SetSource(*this);
    scroller->Reload();
    ShowCount();
}

void PageItemScrollerView::SetData(const std::vector<DataItemPtr>& items, TemplateId itemTemplate, TemplateId header, int slots) {
    std::vector<Row> rows;
    for (const DataItemPtr& item : items) rows.push_back({item, itemTemplate});
    SetData(std::move(rows), header, slots);
}

void PageItemScrollerView::SetData(std::vector<Row> rows, TemplateId header, int slots) {
    if (header != TemplateId::NONE) rows.insert(rows.begin(), Row{PlaceholderItem(), header});
    // The new rows are default ones, placeholders that Count leaves out: three items, a header and
    // seven slots give three of them, and a count of 3. More rows than slots stay as they are.
    if (int(rows.size()) < slots) rows.resize(std::size_t(slots));
    const std::vector<Row> former = std::exchange(itemDataList, std::move(rows));
    const auto areSame = [](const Row& a, const Row& b) { return a.cellTemplate == b.cellTemplate && a.data->IsSame(*b.data); };
    HideLoading(Object());
    ShowCount();
    ShowNoData(Count() == 0);
    keepsPosition ? scroller->Renew(former, itemDataList, areSame) : scroller->Reload();
}

void PageItemScrollerView::SetNoResult(TemplateId noResult) { SetData(std::vector{Row{PlaceholderItem(), noResult}}, TemplateId::NONE, 0); }

void PageItemScrollerView::Clear() {
    SetData(std::vector<Row>(), TemplateId::NONE, 0);
    // SetData has just hidden the spinner and, with no rows, shown the no-data text, so both are
    // turned round after it.
    ShowNoData(false); // nobody knows yet
    ShowLoading(Object());
}

void PageItemScrollerView::ShowNoData(bool isShown) {
    if (SceneObject* noData = Object().FindDeepChild("Text_No_Data")) noData->SetActive(isShown);
}

int PageItemScrollerView::Count() const {
    return int(std::ranges::count_if(itemDataList, [](const Row& row) { return !row.data->IsPlaceholder(); }));
}

void PageItemScrollerView::ShowCount() {
    SceneObject* headline = Object().FindDeepChild("Headline");
    if (auto* text = headline ? headline->Get<LocalizedText>() : nullptr) text->SetValue(Count());
}

void PageItemScrollerView::FillCell(SceneObject& cell, int index) {
    const DataItemPtr& item = itemDataList[std::size_t(index)].data;
    auto* view = cell.Get<IDataItemView>();
    if (view && !item->IsPlaceholder()) view->SetData(item);
}

} // namespace pino
