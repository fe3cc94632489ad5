#pragma once
#include "runtime/layout/RecyclingList.h"
#include "statistics/StatisticPopup.h"
#include "wiring/BaseView.h"

namespace pino {

class LineGraph;
class ScrollBar;

// The rounds as a list, and how skill, chips and league score went up and down with them: STATISTIC_GENERAL.
class GeneralStatisticView : public BaseStatisticView, public IListSource {
public:
    void Init(const std::shared_ptr<PlayerInfo>& newPlayer) override;
    void SetData(const StatisticDataPtr& newData) override;

    void OnInstantiate() override;
    int CellCount() override { return int(data->items.size()); }
    float CellSize(int) override { return 55; }
    std::string CellTemplate(int) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    void OnGraphScrolled(float value);
    void ShowValues(int round);

    StatisticDataPtr data;
    int selected = -1;
    LineGraph *experience = nullptr, *chips = nullptr, *league = nullptr, *marker = nullptr;
    ScrollBar* graphScrollbar = nullptr;
    RecyclingList* scroller = nullptr;
};

// One of them: STATISTIC_ITEM.
class StatisticItemView : public BaseView {
public:
    void Init(const StatisticItem& item, bool isSelected);
    void OnInstantiate() override;

private:
    int tableId = 0, roundId = 0;
};

} // namespace pino
