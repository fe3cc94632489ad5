#pragma once
#include "core/assets/AssetIds.h"
#include "table/GameView.h"
#include "wiring/BaseMediator.h"

namespace pino {

class Anouncing;
class Calling;
class Playing;

// Hands the events of the table's cards to their view, and the taps on the own hand to whoever plays them.
class GameMediator : public BaseMediator<GameView> {
public:
    void OnRegister() override { view->Init(*gameModel); }
    void UpdateListeners(bool toAdd) override;

private:
    using Moves = std::vector<CardMove>;
    void OnPhaseOrPlayerChanged();
    void OnPlayedCard(const Moves& moves);
    void OnWonTrick(const Moves& moves);
    void ClearHands();
    void OnClosed();
    void OnSceneUnloaded(Scenes scene);
    void OnTappedCard(const CardAction& action);
    void UpdateHand();
    bool TakesCards() const;
    void ShowForbidden();

    Inject<GameModel> gameModel{this};
    Inject<Calling> calling{this};
    Inject<Playing> playing{this};
    Inject<Anouncing> anouncing{this};
};

} // namespace pino
