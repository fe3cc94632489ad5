/*
 * Carries the four traded cards from the partner to the declarer and back, then gives the declarer
 * a late chance to give up. The phase stays TRADING through both halves; whoever handles the way
 * back sets MELDING. The user's own cards move when they are sent, those of others when the
 * server's message comes. After the melds, play begins either at once or with the declarer's
 * refusal to give up.
 */
#include "game/commands/TradingCommands.h"

#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "game/cards/CardCodes.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/CardSelection.h"
#include "game/round/Playing.h"

namespace pino {

void SendTradingCardsCommand::Execute() {
    const Cards cards = table->invisible.GetCards();
    // A choice that comes after the trade is over, or with more or fewer than four cards, changes
    // and sends nothing.
    if (table->Phase() != GamePhase::TRADING || cards.size() != Trading::cardCount) return;
    const CardPlayerPtr partner = table->TeamMate();
    MoveCards(table->invisible, *partner->hand, cards, true);
    server->Send(ServerCommandTypes::PINO_TRADING, {WriteCards(FacesOf(cards))});
    // The declarer gives second, so his cards end the trade. From the partner it is only the first
    // half, and the declarer has to act next.
    if (IsMe(Declarer())) return table->SetPhase(GamePhase::MELDING);
    table->SetActivePlayer(partner);
    dispatcher->Dispatch(ShowEvent::TRADE_OF_OTHERS, false);
}

void ReceiveTradingCommand::Execute() {
    const CardPlayerPtr sender = table->PlayerAt(Message().Get<Short>(0)),
                        receiver = table->PlayerAt(Message().Get<Short>(1));
    const bool isBack = receiver != Declarer();
    // The user's own cards have moved in SendTradingCardsCommand already; a second move would take
    // four more from the hand.
    if (!IsMe(sender)) Move(*sender, *receiver);
    if (IsMe(receiver) && !isBack) {
        // The question follows a second later, so the command has to outlive Execute.
        Retain(Until::TABLE);
        RetainFor(AskForReturn());
    }
    // Who melds first follows from the phase: not the declarer when the game was given up.
    if (isBack)
        table->SetPhase(GamePhase::MELDING);
    else
        table->SetActivePlayer(receiver);
}

// The dialog would hide what the partner has given.
Routine ReceiveTradingCommand::AskForReturn() {
    co_await Seconds(1);
    // The phase may have changed during the wait, and then there is nothing left to give back.
    if (table->Phase() == GamePhase::TRADING) dispatcher->Dispatch(ShowEvent::TRADE);
}

void ReceiveTradingCommand::Move(CardPlayer& sender, CardPlayer& receiver) {
    const bool isOpen = bidding->IsInWinnerTeam(table->myPlayer);
    // Any four cards will do: an opponent sees only backs, and for the declarer's team the faces
    // from the message are written onto them.
    const Cards cards = FirstCards(*sender.hand, Trading::cardCount);
    if (isOpen) {
        const std::vector<CardFace> faces = ReadCards(Message().Get<ByteArray>(2));
        // Checked before the first SetFace, so a message of the wrong length leaves every card as
        // it was.
        if (faces.size() != cards.size()) throw ProtocolError("another number of cards than are traded");
        for (std::size_t i = 0; i < cards.size(); ++i) cards[i]->SetFace(faces[i]);
    }
    MoveCards(*sender.hand, *receiver.hand, cards, !isOpen);
}

// --- Giving up late

void CheckGiveUpCommand::Execute() {
    const bool isAsked = Message().Get<bool>(0) && !rooms->hasLeftTable && table->IsLateGiveUpCondition() && IsMe(Declarer());
    if (!isAsked) return BeginPlaying();
    table->SetActivePlayer(Declarer());
    dispatcher->Dispatch(ShowEvent::GIVE_UP);
}

void AnswerGiveUpCommand::Execute() {
    const bool givesUp = Data<bool>();
    server->Send(ServerCommandTypes::PINO_GIVE_UP, {givesUp});
    // Giving up does not start the play here: the changed game is told by ANOUNCE_RECEIVE, and the
    // phase stays as it is.
    if (givesUp) anouncing->SetGameType(rules::GivenUp(anouncing->GameType()));
    else BeginPlaying();
}

void GiveUpCommand::BeginPlaying() {
    // The leader is set first, so the table has its active player when the phase becomes PLAYING.
    table->SetActivePlayer(playing->startPlayer);
    table->SetPhase(GamePhase::PLAYING);
}

} // namespace pino
