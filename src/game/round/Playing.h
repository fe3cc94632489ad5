#pragma once
#include "game/cards/CardMove.h"
#include "game/table/CardPlayer.h"
#include "wiring/Inject.h"

namespace pino {

class Anouncing;
class GameModel;

// The current trick.
class Playing : public Injectable {
public:
    struct Played {
        CardPtr card;
        CardPlayerPtr player;
    };

    CardPlayerPtr startPlayer; // leads the first trick

    void PlayCard(const CardPlayerPtr& player, const CardPtr& card) { trick.push_back({card, player}); }
    bool HasPlayed(const CardPlayerPtr& player) const; // in this trick
    // Whether the user may play this card of his hand now.
    bool IsLegalCard(const CardPtr& card) const;

    const std::vector<Played>& Trick() const { return trick; }
    const Cards& LastTrick() const { return lastTrick; }
    bool IsTrickComplete() const;
    CardPlayerPtr TrickWinner() const; // none without a card
    int TrickScore() const;

    // The trick becomes the last trick.
    void FinishTrick();
    // ... and goes to its winner's pile: the moves that are to be seen.
    std::vector<CardMove> WinTrick(const CardPlayerPtr& winner);
    void SetLastTrick(Cards cards) { lastTrick = std::move(cards); }
    void Reset();

private:
    Inject<GameModel> gameModel{this};
    Inject<Anouncing> anouncing{this};
    std::vector<Played> trick;
    Cards lastTrick;
};

} // namespace pino
