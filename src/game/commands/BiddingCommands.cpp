/*
 * Carries bids and passes between the server, the bidding model and the views. A server message
 * only changes the model; the commands that get BidData then pass the turn on or close the
 * bidding. The request commands send the user's choice and leave the model alone.
 */
#include "game/commands/BiddingCommands.h"

#include "connection/server/IServer.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Bidding.h"
#include "game/round/Playing.h"
#include "wiring/BaseContext.h"

namespace pino {

void BidCommand::Execute() {
    if (bidding->Winner()) throw ProtocolError("a bid after the end of the bidding");
    bidding->Bid(Message().Get<Short>(0, 0, rules::HIGHEST_BID));
}

void PassCommand::Execute() {
    bidding->Pass();
}

void NextBidderCommand::Execute() {
    const auto& data = Data<BidData>();
    if (IsMe(data.currentPlayer)) dispatcher->Dispatch(ShowEvent::BID, data);
    table->SetActivePlayer(data.currentPlayer);
    // Set when a pass brought the turn here; otherwise the bidder says the new value.
    if (data.passingPlayer)
        Say(data.passingPlayer, Translate("game/bubble_chat/pass"));
    else
        Say(data.biddingPlayer, Context().GetWorld().System<Localisation>().GetCulture().Number(data.value));
}

void BiddingOverCommand::Execute() {
    const CardPlayerPtr declarer = Declarer();
    table->SetActivePlayer(declarer);
    if (table->IsAmericanActive()) playing->startPlayer = declarer;
    const bool hasDabb = !table->IsRuleActive(PinoRule::NO_DABB);
    // Only the declarer's own client asks. With a dabb the announcement does not begin in this
    // command.
    if (IsMe(declarer) && hasDabb) server->Send(ServerCommandTypes::PINO_REQUEST_DAPP);
    // The last pass does not go through NextBidderCommand, so it is said here.
    Say(Data<BidData>().passingPlayer, Translate("game/bubble_chat/pass"));
    if (!hasDabb) BeginAnnouncement();
}

void RequestBidCommand::Execute() {
    server->Send(ServerCommandTypes::PINO_BID, {static_cast<Short>(Data<int>())});
}

void RequestPassCommand::Execute() {
    server->Send(ServerCommandTypes::PINO_PASS);
}

} // namespace pino
