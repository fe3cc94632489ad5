/*
 * Brings the dabb to the declarer and his discarded cards to his pile. ReceiveDabbCommand shows
 * the faces, then HandOver moves them after a pause and starts the DABB phase. ReturnDabbCommand
 * sends the user's choice, and ReceiveSendDabbCommand shows the same step for another declarer.
 */
#include "game/commands/DabbCommands.h"

#include "connection/server/IServer.h"
#include "game/cards/CardCodes.h"
#include "game/commands/ShowEvent.h"
#include "game/table/PlayerTime.h"

namespace pino {

void ReceiveDabbCommand::Execute() {
    const std::vector<CardFace> faces = ReadCards(Message().Get<ByteArray>(0));
    CardStack& dabb = table->dabb;
    // Checked before anything changes, since the loop below uses the message's indices on the
    // dabb.
    if (faces.size() != dabb.Size()) throw ProtocolError("another number of cards than the dabb has");
    const CardPlayerPtr declarer = Declarer();

    playerTime->Restart();
    table->SetActivePlayer(declarer);
    dispatcher->Dispatch(CardEvent::FLIPPED, CardAction{&dabb, dabb.GetCards()});
    for (std::size_t i = 0; i < faces.size(); ++i) dabb.GetCards()[i]->SetFace(faces[i]);
    dabb.Sort(OrderFor(PinoGameType::CLUBS), true);
    dabb.order = nullptr; // what comes here later has its own order
    Retain(Until::TABLE);
    RetainFor(HandOver());
}

Routine ReceiveDabbCommand::HandOver() {
    co_await Seconds(5);
    const bool isMine = IsMe(Declarer());
    MoveCards(table->dabb, *Declarer()->hand, table->dabb.GetCards(), !isMine);
    co_await Seconds(1);
    // A quick declarer may be further already. Who has come back to the table is in this phase, but without its dialog.
    if (table->Phase() > GamePhase::DABB) co_return;
    table->SetPhase(GamePhase::DABB);
    if (isMine) dispatcher->Dispatch(ShowEvent::LAY_AWAY);
}

void ReturnDabbCommand::Execute() {
    // Does nothing outside this phase or with the wrong number of cards: 3 chosen for a dabb of 4
    // stay where they are.
    if (table->Phase() != GamePhase::DABB || static_cast<int>(table->invisible.Size()) != table->dabbSize) return;
    CardStack& laidAway = table->won[0];
    MoveCards(table->invisible, laidAway, table->invisible.GetCards(), true);
    server->Send(ServerCommandTypes::PINO_SEND_DAPP, {WriteCards(FacesOf(laidAway.GetCards()))});
    BeginAnnouncement();
}

void ReceiveSendDabbCommand::Execute() {
    const CardPlayerPtr declarer = Declarer();
    playerTime->Restart();
    // The declarer's own client has moved them in ReturnDabbCommand. For the others any cards will
    // do, as they are hidden.
    if (!IsMe(declarer))
        MoveCards(*declarer->hand, *declarer->won, FirstCards(*declarer->hand, table->dabbSize), true);
}

} // namespace pino
