#pragma once
#include "game/cards/CardMove.h"
#include "game/table/GameModel.h"
#include "runtime/text/Localisation.h"
#include "wiring/Command.h"

namespace pino {

class Bidding;

// What the commands at the table have in common.
class TableCommand : public Command {
protected:
    // The server's message. What does not fit throws, which ends the command: read all of it before changing anything.
    const TypedArray& Message() const { return Data<TypedArray>(); }
    bool IsMe(const CardPlayerPtr& player) const { return player && player == table->myPlayer; }
    // Throws while the bidding runs.
    const CardPlayerPtr& Declarer() const;

    // In the model at once; the views follow.
    void MoveCards(CardStack& from, CardStack& to, const Cards& cards, bool flip,
                   CardMoveType type = CardMoveType::STANDARD);
    std::shared_ptr<const CardOrder> OrderFor(PinoGameType game) const;

    // With the first cards come the special rules, until somebody bids.
    void ShowRules();

    // The declarer knows all own cards: calls one, where the rules allow it, else announces the game.
    void BeginAnnouncement();

    // In a speech bubble.
    void Say(const CardPlayerPtr& player, std::string text);
    std::string Translate(std::string_view term, const TextValues& values = {}) const;

    Inject<GameModel> table{this};
    Inject<Bidding> bidding{this};

private:
    Inject<ITableSurroundings> surroundings{this};
};

} // namespace pino
