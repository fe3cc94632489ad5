/*
 * Holds the steps that several table commands share: finding the declarer, moving cards, sorting,
 * beginning the announcement and speaking for a player. They change the table first and then
 * dispatch an event, so listeners find the new state.
 */
#include "game/commands/TableCommand.h"

#include "events/ChatEvent.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Bidding.h"
#include "game/table/BubbleChatData.h"
#include "game/table/TableSurroundings.h"
#include "wiring/BaseContext.h"

namespace pino {

const CardPlayerPtr& TableCommand::Declarer() const {
    // Throws instead of returning null, so callers may dereference the result without a check.
    if (!bidding->Winner()) throw ProtocolError("the round has no declarer yet");
    return bidding->Winner();
}

void TableCommand::MoveCards(CardStack& from, CardStack& to, const Cards& cards, bool flip, CardMoveType type) {
    const CardMove move{&from, &to, cards, type, flip};
    // Execute runs before Dispatch is entered: the stacks have already changed when MOVED is
    // heard.
    dispatcher->Dispatch(CardEvent::MOVED, move.Execute());
}

std::shared_ptr<const CardOrder> TableCommand::OrderFor(PinoGameType game) const {
    return HandOrder(game, surroundings->SortMode());
}

void TableCommand::ShowRules() {
    // Shows the rules once, until rulesShown is reset, and not at all for a table without any.
    if (table->rules.empty() || table->rulesShown) return;
    table->rulesShown = true;
    dispatcher->Dispatch(GameEvent::INFO);
}

void TableCommand::BeginAnnouncement() {
    const GamePhase next = rules::PhaseBeforeAnnouncement(table->Form().rules);
    // Every client changes the phase, but only the declarer's own gets something to decide.
    table->SetPhase(next);
    if (IsMe(Declarer()))
        dispatcher->Dispatch(next == GamePhase::CALLING ? ShowEvent::CALL : ShowEvent::ANNOUNCE);
}

void TableCommand::Say(const CardPlayerPtr& player, std::string text) {
    dispatcher->Dispatch(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{player, std::move(text), BubbleType::SYSTEM});
}

std::string TableCommand::Translate(std::string_view term, const TextValues& values) const {
    return Context().GetWorld().System<Localisation>().Translate(term, values);
}

} // namespace pino
