/*
 * Takes the choice of the game from trying it out to the start of the next phase. Selecting,
 * sending and receiving each store the game in the same model; once the server's message is in,
 * the rules decide whether trading, play or another phase follows.
 */
#include "game/commands/AnounceCommands.h"

#include "connection/server/IServer.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Playing.h"
#include "game/table/FeatureFlags.h"
#include "game/table/PlayerTime.h"
#include "wiring/BaseContext.h"

namespace pino {

void SelectAnounceCommand::Execute() {
    const auto game = Data<PinoGameType>();
    table->hands[0].Sort(OrderFor(game), true);
    anouncing->SetGameType(game);
}

void SortHandCommand::Execute() {
    if (table->hands[0].IsEmpty()) return;
    // Before the announcement the hand is sorted as for clubs.
    const PinoGameType game = anouncing->IsAnnounced() ? anouncing->GameType() : PinoGameType::CLUBS;
    table->hands[0].Sort(HandOrder(game, Data<bool>() ? CardSortMode::ALTERNATE_COLORS : CardSortMode::NORMAL), false);
}

void SendAnounceCommand::Execute() {
    const auto game = Data<PinoGameType>();
    playerTime->Stop();
    // Stored at once, without waiting for the server; ReceiveAnounceCommand stores it again when
    // the message comes.
    anouncing->SetGameType(game);
    server->Send(ServerCommandTypes::PINO_ANNOUNCEMENT, {static_cast<Byte>(game)});
}

void ReceiveAnounceCommand::Execute() {
    const PinoGameType game = ToGameType(Message().Get<Byte>(0));
    const CardPlayerPtr declarer = Declarer();
    table->hands[0].Sort(OrderFor(game), true);
    Context().GetWorld().System<Localisation>().SetValue("trump", Term{SuitTerm(rules::TrumpOf(game))});
    anouncing->SetGameType(game);
    Say(table->activePlayer, Translate(GameTypeTerm(game)));

    const GamePhase next = rules::PhaseAfterAnnouncement(game, table->Form().rules, features->skipTrading);
    // BeginTrading sets the turn and the phase itself, so nothing below may run.
    if (next == GamePhase::TRADING) return BeginTrading();
    // The declarer opens the first trick; for other phases the turn is left as it is here.
    if (next == GamePhase::PLAYING) {
        playing->startPlayer = declarer;
        table->SetActivePlayer(declarer);
    }
    table->SetPhase(next);
}

// The partner gives first.
void ReceiveAnounceCommand::BeginTrading() {
    const CardPlayerPtr giver = table->MateOf(Declarer());
    table->SetActivePlayer(giver);
    table->SetPhase(GamePhase::TRADING);
    // The flag for the others is true when myPlayer is outside the winner's team.
    if (IsMe(giver))
        dispatcher->Dispatch(ShowEvent::TRADE);
    else
        dispatcher->Dispatch(ShowEvent::TRADE_OF_OTHERS, !bidding->IsInWinnerTeam(table->myPlayer));
}

} // namespace pino
