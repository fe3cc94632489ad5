#pragma once
#include "game/table/CardPlayer.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Anouncing;
class Bidding;
class GameModel;
class TeamScore;

// The text at a seat: the player's role in the bidding; later the score of the declarer's team against its bid, in games
// that are played for points.
class BiddingReachedView : public BaseView {
public:
    void SetPlayer(CardPlayerPtr newPlayer) {
        player = std::move(newPlayer);
        UpdateText();
    }
    void Init(const GameModel& aModel, const Bidding& aBidding, const Anouncing& someAnouncing, const TeamScore& aScore);
    // Nothing is shown before the player has a role.
    void UpdateText();

private:
    void Show(const std::string& text);
    void ShowTerm(const std::string& term);

    const GameModel* model = nullptr;
    const Bidding* bidding = nullptr;
    const Anouncing* anouncing = nullptr;
    const TeamScore* score = nullptr;
    CardPlayerPtr player;
};

class BiddingReachedMediator : public BaseMediator<BiddingReachedView> {
public:
    void OnRegister() override { view->Init(*gameModel, *bidding, *anouncing, *teamScore); }
    void UpdateListeners(bool toAdd) override;

private:
    Inject<GameModel> gameModel{this};
    Inject<Bidding> bidding{this};
    Inject<Anouncing> anouncing{this};
    Inject<TeamScore> teamScore{this};
};

} // namespace pino
