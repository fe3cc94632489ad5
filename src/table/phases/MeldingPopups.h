#pragma once
#include "game/commands/ShowEvent.h"
#include "game/round/Melding.h"
#include "game/table/GameModel.h"
#include "runtime/motion/Tweens.h"
#include "table/phases/MeldingViews.h"
#include "table/phases/TablePopup.h"

namespace pino {

class TimerView;
class Toggle;

// The user chooses what to meld, and the cards that it takes light up in his hand. The best choice is made already.
class SelectMeldingPopupView : public TablePopupView {
public:
    Signal<> onOk, onSelectBest;
    Signal<MeldingType> onSelectMelding, onUnselectMelding;

    void OnInstantiate() override;
    void Init(const std::vector<MeldingMatch>& matches);
    void SetSelectedMeldings(const std::vector<MeldingType>& chosen, int points, bool isBest);

private:
    std::vector<MeldingToggleView*> toggles;
    Toggle* mostPointsToggle = nullptr;
};

class SelectMeldingPopupMediator : public TurnPopupMediator<SelectMeldingPopupView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;
    void Close() override { OnOk(); }

private:
    void Refresh();
    void OnSelectBest() { dispatcher->Dispatch(PinoEvent::MELDING_SELECTED_BEST); }
    void OnSelectMelding(MeldingType type) { dispatcher->Dispatch(PinoEvent::MELDING_SELECTED, type); }
    void OnUnselectMelding(MeldingType type) { dispatcher->Dispatch(PinoEvent::MELDING_UNSELECTED, type); }
    void OnPhaseChanged();
    void OnOk();
    Inject<Melding> melding{this};
};

// Somebody's melds, for all to see: the next one melds when everybody has.
class ShowMeldPopupView : public TablePopupView {
public:
    Signal<> onOk;
    bool isKnown = false; // the user has just told that he has none

    void OnInstantiate() override;
    void SetPaused(bool isPaused) override;
    void Init(const ShownMelds& melds, int totalPlayers);
    void AppearLater();
    // Nobody counts as all: the count begins anew when the last one has seen them.
    void SetMeldSeen(int seen, int players);
    void Wait(); // for the others: he has seen them

private:
    void OnOkClicked();

    void Come();
    Signal<> onClicked;
    TimerView* timer = nullptr;
    Tween coming;
    bool hasAnswered = false;
};

class ShowMeldPopupMediator : public TurnPopupMediator<ShowMeldPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnMeldSeen();
    void OnNext();
    void OnMelds();
    void OnOk() { dispatcher->Dispatch(PinoEvent::MELDING_SEND_SEEN); }
    Inject<Melding> melding{this};
};

} // namespace pino
