#pragma once
#include "core/popups/PopupMediator.h"
#include "core/popups/TabPopupView.h"
#include "statistics/StatisticData.h"

namespace pino {

// The base of the popup's pages.
class BaseStatisticView : public Component {
public:
    virtual void Init(const std::shared_ptr<PlayerInfo>& player) { (void)player; }
    virtual void SetData(const StatisticDataPtr& data) = 0;
};

// What somebody has played, up to 100 rounds at a time: TemplateId::POPUP_STATISTICS or POPUP_STATISTICS_DESKTOP.
class GenericStatisticPopupView : public TabPopupView {
public:
    Signal<int> onPageButtonClicked; // the wanted page of rounds

    void Init(std::shared_ptr<PlayerInfo> newPlayer, StatisticDataPtr firstPage);
    void SetData(const StatisticDataPtr& data);
    const PlayerInfo& Player() const { return *player; }

    void OnInstantiate() override;

protected:
    void OnPageMade(int index, SceneObject& page) override;

private:
    std::shared_ptr<PlayerInfo> player;
    StatisticDataPtr statisticData;
    std::vector<BaseStatisticView*> pages;
    Button *leftButton = nullptr, *rightButton = nullptr;
};

class GenericStatisticPopupMediator : public PopupMediator<GenericStatisticPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnData(const StatisticDataPtr& data);
    void OnPage(int page);
    void End() { Object().Destroy(); }
    StatisticRequest awaited;
};

} // namespace pino
