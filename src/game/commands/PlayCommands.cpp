/*
 * Follows a card from the hand to the end of the trick. A tap is handled by phase: in play the
 * card moves at once and is sent, before the server's message about it arrives. That message then
 * runs for each player's card; Playing remembers who has played, so a card that was tapped is not
 * moved twice. A complete trick goes to its winner, otherwise the turn passes on.
 */
#include "game/commands/PlayCommands.h"

#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "game/cards/CardCodes.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/CardSelection.h"
#include "game/round/Playing.h"
#include "game/round/TeamScore.h"

namespace pino {

// --- The own card

void TappedCardCommand::Execute() {
    const auto& action = Data<CardAction>();
    // An empty action has to stop here, because the calling and playing cases read cards[0].
    if (!IsGameRoom(rooms->currentRoom) || !IsMe(table->activePlayer) || action.cards.empty()) return;
    switch (table->Phase()) {
        case GamePhase::DABB:
            return dabb->ChangeSelection(action);
        case GamePhase::TRADING:
            return trading->ChangeSelection(action);
        case GamePhase::CALLING:
            return GiveBack(action.cards[0]);
        case GamePhase::PLAYING:
            return Play(action.cards[0]);
        default:
            return;
    }
}

void TappedCardCommand::GiveBack(const CardPtr& card) {
    if (!calling->calledCardReceived) return dispatcher->Dispatch(PinoEvent::CALLING_EARLY_CLICK);
    if (!table->discard.IsEmpty() || !table->hands[0].Contains(card)) return; // one is on its way
    MoveCards(table->hands[0], table->discard, {card}, false);
    // The face goes out as a Byte here, but as a Short when a card is played; the two messages are
    // not alike.
    server->Send(ServerCommandTypes::PINO_CALLING_TRADE, WriteCard<Byte>(card->Face()));
}

void TappedCardCommand::Play(const CardPtr& card) {
    if (playing->HasPlayed(table->myPlayer)) return; // impatient
    // Legality is checked before anything moves or is sent, so after an illegal tap the card is
    // still in the hand.
    if (!playing->IsLegalCard(card)) return dispatcher->Dispatch(CardEvent::ILLEGAL);
    MoveCards(table->hands[0], table->discard, {card}, false, CardMoveType::PLAY);
    server->Send(ServerCommandTypes::PLAY_CARD, WriteCard<Short>(card->Face()));
    // From here HasPlayed is true for the user. It blocks a second tap and tells PlayCardCommand
    // that this card is on the table already.
    playing->PlayCard(table->myPlayer, card);
}

// --- Everybody's

void PlayCardCommand::Execute() {
    const CardFace face = ReadCard<Short>(Message());
    if (!table->activePlayer) throw ProtocolError("a card without a player");
    // After a tap of his own, Play returns no moves; PLAYED still goes out, with an empty list,
    // and the turn still moves on.
    dispatcher->Dispatch(CardEvent::PLAYED, Play(face));
    if (playing->IsTrickComplete())
        EndTrick();
    else
        table->NextPlayer();
}

std::vector<CardMove> PlayCardCommand::Play(CardFace face) {
    const CardPlayerPtr player = table->activePlayer;
    if (playing->HasPlayed(player)) return {};
    const Cards& hand = player->hand->GetCards();
    // Others' cards are face down. An own one that was not tapped has been played in the user's place.
    const auto card = IsMe(player) ? std::find_if(hand.begin(), hand.end(),
                                                  [&](const CardPtr& each) { return each->Face() == face; })
                                   : hand.begin();
    // An empty hand of another player ends here too, since begin() equals end() then.
    if (card == hand.end()) throw ProtocolError("a card that the player does not have");
    // A copy of the pointer, taken before the move, which may change the hand that the iterator
    // points into.
    const CardPtr played = *card;
    if (!IsMe(player)) played->SetFace(face);
    const CardMove move{player->hand, &table->discard, {played}, CardMoveType::PLAY};
    move.Execute();
    playing->PlayCard(player, played);
    return {move};
}

void PlayCardCommand::EndTrick() {
    const CardPlayerPtr winner = playing->TrickWinner();
    table->SetActivePlayer(winner);
    // The trick's score is read before WinTrick hands the trick over, and only tricks of the
    // declarer's side count here.
    if (bidding->IsInWinnerTeam(winner)) teamScore->AddTrick(playing->TrickScore(), table->Form().rules);
    dispatcher->Dispatch(CardEvent::WON, playing->WinTrick(winner));
}

void ShowLastTrickCommand::Execute() {
    dispatcher->Dispatch(ShowEvent::LAST_TRICK);
    server->Send(ServerCommandTypes::CHECK_LAST_TRICK);
}

} // namespace pino
