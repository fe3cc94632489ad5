/*
 * Takes the table through the melding phase, one player after another, with the Melding object as
 * the shared state. The declarer is set first; on the user's turn a choice opens, his selections
 * change Melding, and the counted melds go to the server. Melds that come back are shown and
 * scored for the active player. Seen messages then move the turn on, until melding is over and
 * play can begin.
 */
#include "game/commands/MeldingCommands.h"

#include "connection/server/IServer.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/TeamScore.h"
#include "game/table/PlayerTime.h"

namespace pino {

void InitMeldingCommand::Execute() {
    if (table->Phase() != GamePhase::MELDING) return;
    melding->SetBiddingWinner(Declarer());
    table->SetActivePlayer(melding->ActivePlayer());
}

void CheckShowMeldingCommand::Execute() {
    if (!IsMe(melding->ActivePlayer()) || !melding->SeenMeld().empty()) return;
    // The view that CHOOSE_MELDS opens reads the matches, so they have to be found before the
    // event goes out.
    melding->FindMatches();
    dispatcher->Dispatch(ShowEvent::CHOOSE_MELDS);
    melding->Propose();
}

void SelectMeldingCommand::Execute() {
    melding->SelectMeld(Data<MeldingType>());
}
void UnselectMeldingCommand::Execute() {
    melding->UnselectMeld(Data<MeldingType>());
}
void SelectBestMeldingCommand::Execute() {
    melding->SelectBest();
}

static void Unmark(const Cards& cards) {
    for (const CardPtr& card : cards) card->SetSelected(false);
}

void SendMeldingCommand::Execute() {
    playerTime->Stop();
    server->Send(ServerCommandTypes::PINO_MELD, {WriteMeldings(melding->Counted())});
    Unmark(table->hands[0].GetCards());
}

void ShowMeldingCommand::Execute() {
    // The message names no seat: the melds are taken as the active player's, so the turn must not
    // move on before this has run.
    if (!table->activePlayer) throw ProtocolError("melds of nobody");
    ShownMelds shown{table->activePlayer, ReadMeldings(Message().Get<ByteArray>(0)), {}, 0};
    shown.points = melding->GetPoints(shown.melds);
    shown.cards = melding->GetCardsForMeldings(shown.melds);
    const auto order = OrderFor(anouncing->GameType());
    std::stable_sort(shown.cards.begin(), shown.cards.end(),
                     [&](const CardPtr& x, const CardPtr& y) { return order->Compare(*x, *y) < 0; });
    if (IsMe(shown.player)) Unmark(table->hands[0].GetCards()); // the service may have melded for him
    // Only melds of the declarer's side go into the team score. The points of the others are still
    // in the event for the view.
    if (bidding->IsInWinnerTeam(shown.player)) teamScore->AddMeldScore(shown.points);
    dispatcher->Dispatch(ShowEvent::MELDS, shown);
}

void SendMeldSeenCommand::Execute() {
    server->Send(ServerCommandTypes::PINO_MELD_SEEN);
}

void ReceivedMeldSeenCommand::Execute() {
    const int seat = Message().Get<Byte>(0);
    if (table->Phase() != GamePhase::MELDING) return;
    melding->AddMeldSeen(seat);
    // The phase stays MELDING while somebody is left to meld; only the turn passes on.
    if (!melding->IsOver()) return table->SetActivePlayer(melding->ActivePlayer());
    if (anouncing->IsGiveUp() || table->IsLateGiveUpCondition()) return; // no tricks follow, or the declarer is asked first
    table->SetActivePlayer(playing->startPlayer);
    table->SetPhase(GamePhase::PLAYING);
}

} // namespace pino
