/*
 * Declares the popup with the rounds of one table, and its mediator. The view is itself the source
 * of its list, which asks it for the number, size, template and content of the cells.
 */
#pragma once
#include "core/popups/PopupMediator.h"
#include "runtime/layout/RecyclingList.h"
#include "statistics/StatisticData.h"

namespace pino {

class AppConfig;
class KavrinUser;

// What everybody played at one table: TemplateId::POPUP_TABLE_STATISTIC or POPUP_TABLE_STATISTIC_DESKTOP.
class TableStatisticPopupView : public BasePopupView, public IListSource {
public:
    Signal<> onBackClicked;

    void Init(int tableId);
    void SetData(std::vector<TableStatisticItem> rows);

    void OnInstantiate() override;
    int CellCount() override { return int(items.size()); }
    float CellSize(int index) override;
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    // FillCell reads from here whenever the list asks, so a change needs a Reload, as in SetData.
    std::vector<TableStatisticItem> items;
    // Null until OnInstantiate has found it, so SetData must not come earlier.
    RecyclingList* scroller = nullptr;
    Inject<AppConfig> config{this};
};

class TableStatisticPopupMediator : public PopupMediator<TableStatisticPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnBack();
    void End() { Object().Destroy(); }
    Inject<KavrinUser> user{this};
};

} // namespace pino
