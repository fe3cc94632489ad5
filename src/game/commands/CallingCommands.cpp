#include "game/commands/CallingCommands.h"

#include "connection/server/IServer.h"
#include "game/cards/CardCodes.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"

namespace pino {

// An own card is one of these, another player's is any: they lie face down.
static CardPtr TakeFrom(const CardPlayer& player, CardFace face) {
    for (const CardPtr& card : player.hand->GetCards()) {
        if (player.isMe && card->Face() != face) continue;
        if (!player.isMe) card->SetFace(face);
        return card;
    }
    throw ProtocolError("a card that the player does not have");
}

void SendCallCommand::Execute() {
    if (table->Phase() != GamePhase::CALLING) return;
    if (const auto* card = FindData<CardFace>())
        return server->Send(ServerCommandTypes::PINO_CALLING, WriteCard<Byte>(*card));
    server->Send(ServerCommandTypes::PINO_CALLING);
    table->SetPhase(GamePhase::ANOUNCING);
    if (IsMe(Declarer())) dispatcher->Dispatch(ShowEvent::ANNOUNCE);
}

void ReceiveCallingCommand::Execute() {
    if (Message().IsEmpty()) return; // no card was called
    const CardFace face = ReadCard<Byte>(Message());
    const CardPlayerPtr holder = table->PlayerAt(Message().Get<Byte>(2));
    if (holder == Declarer()) throw ProtocolError("a card that the declarer has");

    calling->targetPlayer = holder;
    bidding->CalledCard();
    Retain(Until::TABLE);
    RetainFor(HandOver(face, holder));
}

Routine ReceiveCallingCommand::HandOver(CardFace face, CardPlayerPtr holder) {
    const CardPlayerPtr declarer = Declarer();
    const std::string name =
        Translate("lang/card/name", {Term{SuitTerm(face.suit)}, Term{ValueTerm(face.value)}});
    Say(declarer, Translate("game/popups/calling/calls_card", {name}));
    co_await Seconds(2);
    for (auto asked = table->PlayerNextTo(declarer, true); asked != holder; asked = table->PlayerNextTo(asked, true)) {
        Say(asked, Translate("game/popups/calling/dont_have_it"));
        co_await Seconds(2);
    }
    Say(holder, Translate("game/popups/calling/have_it"));
    co_await Seconds(1);
    const CardPtr card = TakeFrom(*holder, face);
    MoveCards(*holder->hand, table->discard, {card}, false);
    co_await Seconds(3);
    MoveCards(table->discard, *declarer->hand, {card}, !IsMe(declarer));
    calling->calledCardReceived = true;
    co_await Seconds(3);
    const bool isGivenBack = !table->discard.IsEmpty() || table->Phase() != GamePhase::CALLING;
    if (IsMe(declarer) && !isGivenBack) dispatcher->Dispatch(ShowEvent::GIVE_BACK);
}

void ReceiveCallingTradeCommand::Execute() {
    const CardFace face = ReadCard<Byte>(Message());
    if (!calling->targetPlayer) throw ProtocolError("a card for nobody");
    const CardPlayerPtr declarer = Declarer();
    table->SetPhase(GamePhase::ANOUNCING);
    if (!IsMe(declarer)) MoveCards(*declarer->hand, table->discard, {TakeFrom(*declarer, face)}, false);
    Retain(Until::TABLE);
    RetainFor(HandOver(calling->targetPlayer));
}

Routine ReceiveCallingTradeCommand::HandOver(CardPlayerPtr receiver) {
    co_await Seconds(3);
    MoveCards(table->discard, *receiver->hand, table->discard.GetCards(), !IsMe(receiver));
    co_await Seconds(1);
    if (IsMe(Declarer())) dispatcher->Dispatch(ShowEvent::ANNOUNCE);
}

} // namespace pino
