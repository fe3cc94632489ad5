#pragma once
#include "game/round/Bidding.h"
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// What is played for at this table, by which rules, and how it stands.
class TableInfoPopupView : public TablePopupView {
public:
    Signal<> onRulesClicked;
    void OnInstantiate() override;
    void Init(const GameModel& table, int biddingValue);

private:
    void InitPlayers(const CardPlayers& players);
    void InitRules(const std::vector<int>& rules);
};

class TableInfoPopupMediator : public LookupPopupMediator<TableInfoPopupView> {
public:
    void OnRegister() override { view->Init(*table, bidding->Value()); }
    void UpdateListeners(bool toAdd) override;

private:
    void OnRulesClicked();
    Inject<GameModel> table{this};
    Inject<Bidding> bidding{this};
};

} // namespace pino
