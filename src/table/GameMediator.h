#pragma once
#include "core/assets/AssetIds.h"
#include "table/GameView.h"
#include "wiring/BaseMediator.h"

namespace pino {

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
    void OnClosed();
    void OnSceneUnloaded(Scenes scene);
    void OnTappedCard(const CardAction& action);

    Inject<GameModel> gameModel{this};
};

} // namespace pino
