#pragma once
#include "game/round/Playing.h"
#include "table/phases/TablePopup.h"

namespace pino {

// There once a trick has been made in this round.
class ShowLastTrickButtonView : public BaseView {
public:
    Signal<> onClicked;
    void OnInstantiate() override;
    void SetVisibility(bool isVisible) { Object().SetActive(isVisible); }
};

class ShowLastTrickButtonMediator : public BaseMediator<ShowLastTrickButtonView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnClicked();
    void OnWon() { view->SetVisibility(true); }
    void OnNewRound() { view->SetVisibility(false); }
    void OnSynchronized() { view->SetVisibility(!playing->LastTrick().empty()); }
    Inject<Playing> playing{this};
};

// The cards of the last trick once more, in the order in which they were played.
class ShowLastTrickPopupView : public TablePopupView {
public:
    void Init(const Cards& lastTrick);
};

class ShowLastTrickPopupMediator : public LookupPopupMediator<ShowLastTrickPopupView> {
public:
    void OnRegister() override { view->Init(playing->LastTrick()); }
    void UpdateListeners(bool toAdd) override;

private:
    Inject<Playing> playing{this};
};

} // namespace pino
