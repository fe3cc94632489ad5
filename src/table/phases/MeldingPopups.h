#pragma once
#include "game/cards/CardAtlas.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Melding.h"
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// The user chooses what to meld. The best choice is made already.
class SelectMeldingPopupView : public TablePopupView {
public:
    void OnInstantiate() override;
    struct Row {
        MeldingType type;
        int points;
        bool isChosen;
    };
    void Show(const std::vector<Row>& rows, int points, bool isBest);
    Signal<MeldingType, bool> onToggled; // and whether it is chosen now
    Signal<> onBest, onOk;

private:
    Button* best = nullptr;
};

class SelectMeldingPopupMediator : public TablePopupMediator<SelectMeldingPopupView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    void OnToggled(MeldingType type, bool isChosen);
    void OnBest() { dispatcher->Dispatch(PinoEvent::MELDING_SELECTED_BEST); }
    void OnOk();
    Inject<Melding> melding{this};
};

// Somebody's melds, for all to see. It closes by itself after a while.
class ShowMeldsPopupView : public TablePopupView {
public:
    void OnInstantiate() override;
    void Init(const ShownMelds& newMelds) { melds = newMelds; }
    void Show(const CardAtlas& atlas);
    ShownMelds melds;
    Signal<> onSeen;
};

class ShowMeldsPopupMediator : public TablePopupMediator<ShowMeldsPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    Routine SeeByItself();
    void OnSeen();
};

} // namespace pino
