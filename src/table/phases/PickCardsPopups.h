#pragma once
#include "game/round/CardSelection.h"
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

class CardView;

// Cards of the own hand to lay away. Taps in the hand bring them here, taps on them here bring them back: the hand stays
// free meanwhile.
class DabbPopupView : public TablePopupView {
public:
    Signal<> onConfirm;
    Signal<CardPtr> onCardTapped; // a chosen one

    void OnInstantiate() override;
    void Init(int size);
    void SetSelection(bool isValid, const Cards& selection);

private:
    Button* ok = nullptr;
    std::vector<CardView*> cards;
};

// The same for the partner: four cards.
class TradingPopupView : public DabbPopupView {
public:
    void OnInstantiate() override;
};

class DabbPopupMediator : public TablePopupMediator<DabbPopupView> {
public:
    void OnInstantiate() override { isClosable = hasBlocker = false; }
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;
    void Close() override {}

private:
    void OnSelection();
    void OnCardTapped(const CardPtr& card);
    void OnConfirm();
    void OnPhaseChanged();

    Inject<GameModel> table{this};
    Inject<Dabb> dabb{this};
};

class TradingPopupMediator : public TablePopupMediator<TradingPopupView> {
public:
    void OnInstantiate() override { isClosable = hasBlocker = false; }
    void OnRegister() override { OnSelection(); }
    void UpdateListeners(bool toAdd) override;
    void Close() override {}

private:
    void OnSelection();
    void OnCardTapped(const CardPtr& card);
    void OnConfirm();
    void OnPhaseChanged();

    Inject<GameModel> table{this};
    Inject<Trading> trading{this};
};

// Others choose cards for each other.
class TradingInfoPopupView : public TablePopupView {
public:
    void Init(bool isByOpponents);
    void SetActivePlayer(const CardPlayerPtr& player);
};

class TradingInfoPopupMediator : public TablePopupMediator<TradingInfoPopupView> {
public:
    void OnInstantiate() override { hasBlocker = false; }
    void UpdateListeners(bool toAdd) override;
};

} // namespace pino
