#pragma once
#include "game/round/Bidding.h"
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

// `Selection` is the model that holds the chosen cards.
template <class View, class Selection, PinoEvent selected, GamePhase phase, PinoEvent confirmed>
class PickCardsPopupMediator : public TurnPopupMediator<View> {
    using Self = PickCardsPopupMediator;

public:
    // The hand stays free: that is where the cards come from.
    void OnInstantiate() override {
        this->isClosable = this->hasBlocker = false;
        this->isQuestion = true;
    }
    void OnRegister() override { OnSelection(); }
    void UpdateListeners(bool toAdd) override {
        TurnPopupMediator<View>::UpdateListeners(toAdd);
        this->dispatcher->UpdateListener(toAdd, selected, this, &Self::OnSelection);
        this->dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &Self::OnPhaseChanged);
        this->view->onConfirm.UpdateListener(toAdd, this, &Self::OnConfirm);
        this->view->onCardTapped.UpdateListener(toAdd, this, &Self::OnCardTapped);
    }
    void Close() override {}

private:
    void OnSelection() { this->view->SetSelection(selection->IsValid(), selection->Selection()); }
    void OnCardTapped(const CardPtr& card) {
        this->dispatcher->Dispatch(CardEvent::TAPPED, CardAction{&this->table->invisible, {card}});
    }
    void OnConfirm() {
        this->End();
        this->dispatcher->Dispatch(confirmed);
    }
    // Somebody else went on in the player's place.
    void OnPhaseChanged() {
        if (this->table->Phase() != phase) this->End();
    }

    Inject<Selection> selection{this};
};

class DabbPopupMediator : public PickCardsPopupMediator<DabbPopupView, Dabb, PinoEvent::DABB_SELECTION, GamePhase::DABB,
                                                        PinoEvent::DABB_SEND_RETURN> {
public:
    void OnRegister() override {
        view->Init(table->dabbSize);
        PickCardsPopupMediator::OnRegister();
    }
};

class TradingPopupMediator : public PickCardsPopupMediator<TradingPopupView, Trading, PinoEvent::TRADING_SELECTION,
                                                           GamePhase::TRADING, PinoEvent::TRADING_SEND> {
public:
    void OnRegister() override;

private:
    Inject<Bidding> bidding{this};
};

// Others choose cards for each other.
class TradingInfoPopupView : public TablePopupView {
public:
    void Init(bool isByOpponents);
    void SetActivePlayer(const CardPlayerPtr& player);
};

class TradingInfoPopupMediator : public TablePopupMediator<TradingInfoPopupView> {
public:
    void OnInstantiate() override { hasBlocker = false; } // it may take long, and pauses end in the table's menu
    void UpdateListeners(bool toAdd) override;
};

} // namespace pino
