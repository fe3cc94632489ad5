/*
 * Plays out the calling of a card: the declarer names it, its holder lays it on the discard pile
 * and hands it over, and another card goes back the same way. Both receiving commands start timed
 * routines that may overlap, so calledCardReceived records that the called card has moved and
 * keeps it from moving twice.
 */
#include "game/commands/CallingCommands.h"

#include "connection/server/IServer.h"
#include "game/cards/CardCodes.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/table/PlayerTime.h"

namespace pino {

// An own card is one of these, another player's is any: they lie face down.
static CardPtr TakeFrom(const CardPlayer& player, CardFace face) {
    for (const CardPtr& card : player.hand->GetCards()) {
        if (player.isMe && card->Face() != face) continue;
        // The first card in the hand stands for the wanted one and gets its face. It is only
        // picked here, not taken out.
        if (!player.isMe) card->SetFace(face);
        return card;
    }
    throw ProtocolError("a card that the player does not have");
}

void CalledCardCommand::GiveCalledCard() {
    // Once HandOver has laid the card out, it is the first on the discard pile; until then it
    // comes straight from the holder's hand.
    const bool isShown = !table->discard.IsEmpty();
    CardStack& from = isShown ? table->discard : *calling->targetPlayer->hand;
    const CardPtr card = isShown ? from.GetCards().front() : TakeFrom(*calling->targetPlayer, calling->card);
    MoveCards(from, *Declarer()->hand, {card}, !IsMe(Declarer()));
    calling->calledCardReceived = true;
}

void SendCallCommand::Execute() {
    if (table->Phase() != GamePhase::CALLING) return;
    if (const auto* card = FindData<CardFace>())
        return server->Send(ServerCommandTypes::PINO_CALLING, WriteCard<Byte>(*card));
    // Without a card there is no handover to wait for, and ReceiveCallingCommand ignores an empty
    // message, so the phase moves on here.
    server->Send(ServerCommandTypes::PINO_CALLING);
    table->SetPhase(GamePhase::ANOUNCING);
    if (IsMe(Declarer())) dispatcher->Dispatch(ShowEvent::ANNOUNCE);
}

void ReceiveCallingCommand::Execute() {
    if (Message().IsEmpty()) return; // no card was called
    const CardFace face = ReadCard<Byte>(Message());
    // Bytes 0 and 1 are the card, byte 2 is the holder's seat: 1, 0, 2 is the ace of hearts at
    // seat 2.
    const CardPlayerPtr holder = table->PlayerAt(Message().Get<Byte>(2));
    if (holder == Declarer()) throw ProtocolError("a card that the declarer has");

    // HandOver reads the holder and the card as it starts, so both are set before it.
    calling->targetPlayer = holder;
    calling->card = face;
    bidding->CalledCard();
    playerTime->Restart(); // for the card that goes back
    Retain(Until::TABLE);
    RetainFor(HandOver());
}

Routine ReceiveCallingCommand::HandOver() {
    const CardPlayerPtr declarer = Declarer(), holder = calling->targetPlayer;
    const CardFace face = calling->card;
    const std::string name =
        Translate("lang/card/name", {Term{SuitTerm(face.suit)}, Term{ValueTerm(face.value)}});
    Say(declarer, Translate("game/popups/calling/calls_card", {name}));
    co_await Seconds(2);
    // Everyone between the declarer and the holder denies in turn; if the holder comes next,
    // nobody does.
    for (auto asked = table->PlayerNextTo(declarer, true); asked != holder; asked = table->PlayerNextTo(asked, true)) {
        Say(asked, Translate("game/popups/calling/dont_have_it"));
        co_await Seconds(2);
    }
    Say(holder, Translate("game/popups/calling/have_it"));
    co_await Seconds(1);
    // ReceiveCallingTradeCommand may have handed the card over during the waits; the holder no
    // longer has it then.
    if (calling->calledCardReceived) co_return;
    MoveCards(*holder->hand, table->discard, {TakeFrom(*holder, face)}, false);
    co_await Seconds(3);
    if (calling->calledCardReceived) co_return;
    GiveCalledCard();
    co_await Seconds(3);
    // A card on the discard pile or another phase shows that the return is already under way.
    const bool isGivenBack = !table->discard.IsEmpty() || table->Phase() != GamePhase::CALLING;
    if (IsMe(declarer) && !isGivenBack) dispatcher->Dispatch(ShowEvent::GIVE_BACK);
}

void ReceiveCallingTradeCommand::Execute() {
    const CardFace face = ReadCard<Byte>(Message());
    if (!calling->targetPlayer) throw ProtocolError("a card for nobody");
    const CardPlayerPtr declarer = Declarer();
    // Has to come before the returned card is laid down, because GiveCalledCard takes the first
    // card of a discard pile that is not empty.
    if (!calling->calledCardReceived) GiveCalledCard(); // the client has heard late of the call
    // Set before HandOver starts, which waits for this phase to end.
    table->SetPhase(GamePhase::ANOUNCING);
    if (!IsMe(declarer)) MoveCards(*declarer->hand, table->discard, {TakeFrom(*declarer, face)}, false);
    Retain(Until::TABLE);
    // HandOver takes the list by value, so cards that reach the pile during its waits are not in
    // it.
    RetainFor(HandOver(calling->targetPlayer, table->discard.GetCards()));
}

Routine ReceiveCallingTradeCommand::HandOver(CardPlayerPtr receiver, Cards cards) {
    // Once the game goes on, the receiver needs it.
    co_await Until([this] { return table->Phase() != GamePhase::ANOUNCING; }, 3);
    MoveCards(table->discard, *receiver->hand, cards, !IsMe(receiver)); // the first trick may lie there, too
    co_await Seconds(1);
    if (IsMe(Declarer())) dispatcher->Dispatch(ShowEvent::ANNOUNCE);
}

} // namespace pino
