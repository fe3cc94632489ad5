#pragma once
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// A player with his points, which count up: the template PLAYER_RESULT_SCORE.
class PlayerResultView : public BaseView {
public:
    void Init(const CardPlayer& player);
    void Init(const CardPlayer& player, int chips, bool isChipsGame);
    void SetClickable(bool isClickable); // leads to more about the player; not at first
};

// Counts in a text from 0 up to a number, in the colour of its sign. What was lost is there at once.
void CountUp(SceneObject& label, int number, bool hasPlus = false);

// How the game stands, between two rounds.
class IntermediateResultPopupView : public TablePopupView {
public:
    void OnInstantiate() override;
    void Init(const CardPlayers& players, int remainingRounds);

    Signal<> onOk;
};

class IntermediateResultPopupMediator : public TablePopupMediator<IntermediateResultPopupView> {
public:
    void OnInstantiate() override { hasBlocker = false; }
    void OnRegister() override { view->Init(table->serverPlayers, table->remainingRounds); }
    void UpdateListeners(bool toAdd) override;
    void Close() override { view->onOk.Dispatch(); }

private:
    void OnOk() { isClosable = false; } // the next round may be long in coming: the back key leaves the table then
    Inject<GameModel> table{this};
};

} // namespace pino
