/*
 * Puts the player back into a running game, and deals with whether he returns and whether the
 * table plays again. SynchronizeCommand remembers what he had chosen, sets the table up anew and
 * starts TakeUp, which reads one long message in order: hands, common fields, then the part
 * belonging to the current phase. A position is handed on through these methods as the place
 * reached in the message. Remembered choices are restored only if his hand is still the same. The
 * later commands share RoomModel and RestartTableModel with it, so a vote or a departure noted
 * there decides what a comeback shows.
 */
#include "game/commands/ComebackCommands.h"

#include <algorithm>

#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "events/ProfileEvent.h"
#include "game/cards/CardCodes.h"
#include "game/commands/SeatCommands.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/TeamScore.h"
#include "game/table/PlayerTime.h"
#include "game/table/RestartTableModel.h"
#include "protocol/ServerErrors.h"
#include "runtime/World.h"
#include "wiring/BaseContext.h"

namespace pino {

void SynchronizeCommand::Execute() {
    dispatcher->Dispatch(ShowEvent::TABLE_INTERFACE);
    // These copies must be taken before ShowHands creates the new hand. Taken later, HasSameHand
    // would compare the hand with itself and accept choices from another round.
    handBefore = FacesOf(table->hands[0].GetCards());
    laidAwayBefore = FacesOf(dabb->Selection()), tradedBefore = FacesOf(trading->Selection());
    gameBefore = anouncing->proposed, bidBefore = bidding->proposed, callBefore = calling->proposed, meldsBefore = melding->proposed;
    const bool hasVoted = rooms->isSameTable && votes->hasVoted; // before the cut: no message repeats it
    // An answer still on its way may never have arrived. It counts as a yes if no "no" is noted;
    // otherwise lostVote stays empty and TakeUpVote sends nothing again.
    if (hasVoted && votes->isOnWay) lostVote = votes->votedNo == 0;
    const bool hadResult = rooms->isSameTable && table->roundEnd;
    const int roundsBefore = table->remainingRounds;
    const std::size_t position = table->Setup(Message(), rooms->isSameTable);
    // The result is owed only if it was open before and no round has passed since: with 3
    // remaining rounds before and after it is shown again, with 3 before and 2 after it is not.
    // That is why the old number is read before Setup.
    owesResult = hadResult && table->remainingRounds == roundsBefore;
    // Written back after Setup from the value saved above, which is false at another table.
    votes->hasVoted = hasVoted;
    dispatcher->Dispatch(ShowEvent::TABLE);
    ClearRound(table->PlayerAt(0)); // whoever it is follows
    Retain(Until::TABLE);
    // What comes meanwhile must not be overwritten by this older state.
    server->Retain(true);
    RetainFor(TakeUp(position));
}

Routine SynchronizeCommand::TakeUp(std::size_t position) {
    // Undoes the Retain(true) from Execute on whatever way the routine ends: at its last line, by
    // a ProtocolError from a bad field, or when it is dropped while waiting.
    struct Hold {
        Ref<IServer> server; // none when the program ends meanwhile
        ~Hold() {
            if (server) server->Retain(false);
        }
    } const hold{server.Get()};
    co_await RealSeconds(0.1); // the new view takes its place
    // Moves position past the hands, so that it now points at the forehand's seat, followed by the
    // used time and the phase. The phase's own fields start at position + 3.
    ShowHands(position);
    const CardPlayerPtr forehand = ReadSeat(position);
    const int usedTime = Message().Get<Int>(position + 1);
    const auto phase = static_cast<GamePhase>(Message().Get<Byte>(position + 2, 0, Byte(GamePhase::END)));
    bidding->Init(forehand);
    // Has to come before TakeUpPhase, because SetDeclarer may replace the start player with the
    // declarer.
    playing->startPlayer = forehand;
    table->AssignHands(forehand->seat);
    table->activePlayer = table->PlayerAt(0); // the phase tells everybody whose turn it is
    TakeUpPhase(phase, position + 3);
    // A bid, or points from an earlier round, means that the rules have been shown. The bid is
    // known only after TakeUpPhase and the points only after ShowHands.
    table->rulesShown = bidding->Value() > 0 || !IsFirstRound();
    if (phase == GamePhase::BIDDING) ShowRules();
    // Set after the phase's data has been taken up, so that whoever reacts to the phase finds the
    // models filled.
    table->SetPhase(phase);
    playerTime->SetPassedTime(usedTime);
    // The table may wait for others, too.
    const auto away = std::ranges::find_if(table->serverPlayers, [](const CardPlayerPtr& player) { return player->info->IsFree(); });
    if (away != table->serverPlayers.end()) table->PlayerChanged(*away);
    co_await NextFrame(); // by then the dialog hears what comes next
}

// Reads an entry for each player and then the own cards. With four players and position 10, the
// entries are at 10 to 13 and the cards at 14, and the caller goes on at 15.
void SynchronizeCommand::ShowHands(std::size_t& position) {
    // The phases create the dabb and the cards laid away from this size, so it must be known
    // before TakeUpPhase.
    table->dabbSize = rules::PlanDeal(table->Form()).DabbSize();
    // Read ahead of the loop, since the own cards come after all the entries but are needed when
    // the loop reaches the own seat.
    const std::vector<CardFace> own =
        ReadCards(Message().Get<ByteArray>(position + table->serverPlayers.size()));
    for (const CardPlayerPtr& player : table->serverPlayers) {
        const TypedArray& entry = Message().Get<TypedArray>(position++);
        player->points = entry.Get<Int>(1);
        if (player->isMe)
            player->hand->Create(MakeCards(own), false);
        else
            player->hand->CreateFaceDown(entry.Get<Short>(0, 0, 40), true);
    }
    ++position;
}

// The position is that of the phase's first own field. The same offset means something else in
// another phase, so each method must keep to its own layout.
void SynchronizeCommand::TakeUpPhase(GamePhase phase, std::size_t position) {
    switch (phase) {
    case GamePhase::BIDDING:
        return TakeUpBidding(position);
    case GamePhase::DABB:
        return TakeUpDabb(position);
    case GamePhase::CALLING:
        return TakeUpCalling(position);
    case GamePhase::ANOUNCING:
        return TakeUpAnnouncing(position);
    case GamePhase::MELDING:
        return TakeUpMelding(position);
    case GamePhase::PLAYING:
        return TakeUpPlaying(position);
    case GamePhase::TRADING:
        return TakeUpTrading(position);
    case GamePhase::END:
        if (table->remainingRounds == 0) return TakeUpVote();
        // The others look at the result of the round; at the first deal there is none.
        table->roundEnd = owesResult;
        // An owed result comes first, even if everybody has zero points. Without one the score is
        // shown, but not while all are still at zero.
        if (owesResult || !IsFirstRound()) dispatcher->Dispatch(owesResult ? ShowEvent::ROUND_RESULT : ShowEvent::SCORE);
        return;
    }
}

bool SynchronizeCommand::IsFirstRound() const {
    // Judged by the points that ShowHands has just read, so it must not be asked before.
    return std::ranges::all_of(table->serverPlayers, [](const CardPlayerPtr& player) { return player->points == 0; });
}

// --- What the phases share

void SynchronizeCommand::SetDeclarer(const CardPlayerPtr& declarer, int bid) {
    bidding->SetWinner(declarer, bid);
    // In this form the declarer leads, so he takes the place of the forehand that TakeUp has
    // entered.
    if (table->IsAmericanActive()) playing->startPlayer = declarer;
}

// The seats show it beside the declarer, who must be known.
void SynchronizeCommand::SetGame(std::size_t position) {
    const PinoGameType game = ToGameType(Message().Get<Byte>(position));
    table->hands[0].Sort(OrderFor(game), true);
    anouncing->SetGameType(game);
}

// Only the declarer knows the cards: for all others that part of the message means nothing.
void SynchronizeCommand::LayAway(const CardPlayerPtr& declarer, std::optional<std::size_t> position) {
    // Without a position, as in melding, or if the field is not found, even the declarer gets
    // face-down cards, as many as the dabb has.
    if (const auto* known = IsMe(declarer) && position ? Message().Find<ByteArray>(*position) : nullptr)
        declarer->won->Create(MakeCards(ReadCards(*known)), true);
    else
        declarer->won->CreateFaceDown(table->dabbSize, true);
}

void SynchronizeCommand::AddMeldPoints(std::size_t position) {
    const auto& points = Message().Get<ShortArray>(position);
    // The index is the seat. With 40, 20, 60 and 0 points and the declarer's team on seats 0 and
    // 2, 40 and 60 are added. SetDeclarer must have run, or the team is not known.
    for (std::size_t seat = 0; seat < points.size(); ++seat)
        if (bidding->IsInWinnerTeam(table->PlayerAt(int(seat)))) teamScore->AddMeldScore(points[seat]);
}

// In another round he has other cards.
bool SynchronizeCommand::HasSameHand(std::vector<CardFace> chosen) const {
    // Chosen cards are no longer in handBefore, so they are put back before comparing: 9 cards in
    // hand and 3 chosen must match the 12 that the server reports. The order does not matter, but
    // twins are counted.
    chosen.insert(chosen.end(), handBefore.begin(), handBefore.end());
    return std::ranges::is_permutation(FacesOf(table->hands[0].GetCards()), chosen);
}

// What the player was about to give away, or has given without the server's knowledge.
void SynchronizeCommand::ChooseAgain(CardSelection& selection, const std::vector<CardFace>& chosen) {
    CardStack& hand = table->hands[0];
    if (!HasSameHand(chosen)) return;
    // The search finds a card for each face, because HasSameHand has just shown that all of them
    // are in the hand.
    for (const CardFace face : chosen)
        selection.ChangeSelection({&hand, {*std::ranges::find(hand.GetCards(), face, &Card::Face)}});
}

// --- The phases

void SynchronizeCommand::TakeUpBidding(std::size_t position) {
    table->dabb.CreateFaceDown(table->dabbSize, true);
    bidding->Synchronize(Message().Get<Byte>(position), Message().Get<Byte>(position + 1),
                         Message().Get<Short>(position + 2), Message().Get<ByteArray>(position + 3));
    // A proposal is worth keeping only for the cards it was made with.
    if (HasSameHand()) bidding->proposed = bidBefore;
    if (bidding->Value() == 0) table->SetActivePlayer(bidding->CurrentPlayer()); // else the bid has done so
}

void SynchronizeCommand::TakeUpDabb(std::size_t position) {
    const bool isTaken = Message().Get<Byte>(position) != 0;
    const CardPlayerPtr declarer = ReadSeat(position + 1);
    SetDeclarer(declarer, Message().Get<Short>(position + 2));
    table->SetActivePlayer(declarer);
    // These cards must lie there before the dabb arrives: ReceiveDabbCommand throws if their
    // number differs from that in its message.
    if (!isTaken) table->dabb.CreateFaceDown(table->dabbSize, true);
    if (!IsMe(declarer)) return;
    if (!isTaken) return server->Send(ServerCommandTypes::PINO_REQUEST_DAPP);
    // The earlier choice is made again before the dialog opens, so that the dialog starts with it.
    ChooseAgain(*dabb, laidAwayBefore);
    dispatcher->Dispatch(ShowEvent::LAY_AWAY);
}

void SynchronizeCommand::TakeUpCalling(std::size_t position) {
    const int holder = Message().Get<Byte>(position);
    const CardPlayerPtr declarer = ReadSeat(position + 1);
    SetDeclarer(declarer, Message().Get<Short>(position + 2));
    table->SetActivePlayer(declarer);
    LayAway(declarer, position + 3);
    // 255 means that no holder is known yet. It is no seat, so PlayerAt must not be asked for it,
    // and the declarer still has to call. Otherwise he has the card already and owes one in
    // return.
    const bool isCalled = holder != 255;
    if (isCalled) {
        calling->targetPlayer = table->PlayerAt(holder);
        calling->calledCardReceived = true;
    }
    if (HasSameHand()) calling->proposed = callBefore;
    if (IsMe(declarer)) dispatcher->Dispatch(isCalled ? ShowEvent::GIVE_BACK : ShowEvent::CALL);
}

void SynchronizeCommand::TakeUpAnnouncing(std::size_t position) {
    const CardPlayerPtr declarer = ReadSeat(position);
    SetDeclarer(declarer, Message().Get<Short>(position + 1));
    table->SetActivePlayer(declarer);
    LayAway(declarer, position + 2);
    if (!IsMe(declarer)) return;
    if (HasSameHand()) anouncing->proposed = gameBefore;
    dispatcher->Dispatch(ShowEvent::ANNOUNCE);
}

void SynchronizeCommand::TakeUpMelding(std::size_t position) {
    const CardPlayerPtr declarer = ReadSeat(position + 1);
    // The declarer is entered first although the game stands before him in the message, since
    // SetGame and AddMeldPoints rely on him.
    SetDeclarer(declarer, Message().Get<Short>(position + 3));
    SetGame(position);
    LayAway(declarer);
    AddMeldPoints(position + 4);
    const auto& seen = Message().Get<ByteArray>(position + 5);
    melding->Synchronize(ReadSeat(position + 2), declarer, {seen.begin(), seen.end()});
    if (HasSameHand()) melding->proposed = meldsBefore;
}

void SynchronizeCommand::TakeUpPlaying(std::size_t position) {
    const CardPlayerPtr declarer = ReadSeat(position + 1), active = ReadSeat(position + 2);
    SetDeclarer(declarer, Message().Get<Short>(position + 3));
    SetGame(position);
    table->SetActivePlayer(active);
    // The field may be absent, and then there is no last trick to look at.
    if (const auto* lastTrick = Message().Find<ByteArray>(position + 4))
        playing->SetLastTrick(MakeCards(ReadCards(*lastTrick)));

    const auto& wonCards = Message().Get<ByteArray>(position + 5);
    const auto& trickPoints = Message().Get<ShortArray>(position + 7);
    for (const CardPlayerPtr& player : table->serverPlayers) {
        const std::size_t seat = std::size_t(player->seat);
        // Both arrays are indexed by seat below, so a message that is too short ends here instead
        // of being read past its end.
        if (seat >= wonCards.size() || seat >= trickPoints.size()) throw ProtocolError("a seat's tricks are missing");
        // The declarer's pile also holds what he laid away. With four players, 8 cards won and a
        // dabb of 4, his pile shows 12 cards, but AddTrick is told of 8 / 4 = 2 tricks.
        player->won->CreateFaceDown(wonCards[seat] + (player == declarer ? table->dabbSize : 0), true);
        // What was laid away is no trick.
        if (bidding->IsInWinnerTeam(player))
            teamScore->AddTrick(trickPoints[seat], table->Form().rules, wonCards[seat] / table->playerNum);
    }
    AddMeldPoints(position + 8);
    // Comes after SetActivePlayer, because TakeUpTrick counts back from the active player.
    dispatcher->Dispatch(CardEvent::SYNCHRONIZED, TakeUpTrick(ReadCards(Message().Get<ByteArray>(position + 6))));
}

// The cards lie in the order in which they were played, the last one by the player before the active one.
std::vector<CardMove> SynchronizeCommand::TakeUpTrick(const std::vector<CardFace>& faces) {
    const bool isClockWise = table->IsAmericanActive();
    CardPlayerPtr player = table->activePlayer;
    // One step back for each card leads to whoever opened the trick. If D is active after three
    // cards, the steps go over C and B to A; the loop below then gives the cards to A, B and C. An
    // empty trick takes no step.
    for (std::size_t i = 0; i < faces.size(); ++i) player = table->PlayerNextTo(player, !isClockWise);
    std::vector<CardMove> moves;
    for (const CardFace face : faces) {
        const Cards card = MakeCards(std::span(&face, 1));
        // The card is created in the player's hand first, because the move starts there and ends
        // on the discard pile.
        player->hand->Create(card, true);
        playing->PlayCard(player, card[0]);
        moves.push_back(CardMove{player->hand, &table->discard, card, CardMoveType::SYNCH, false}.Execute());
        player = table->PlayerNextTo(player, isClockWise);
    }
    return moves;
}

void SynchronizeCommand::TakeUpTrading(std::size_t position) {
    const CardPlayerPtr active = ReadSeat(position + 1), declarer = ReadSeat(position + 2);
    SetDeclarer(declarer, Message().Get<Short>(position + 3));
    SetGame(position);
    table->SetActivePlayer(active);
    // The others learn only that a trade is going on, and whether it is on the opposing side from
    // them.
    if (!IsMe(active)) return dispatcher->Dispatch(ShowEvent::TRADE_OF_OTHERS, !bidding->IsInWinnerTeam(table->myPlayer));
    ChooseAgain(*trading, tradedBefore);
    dispatcher->Dispatch(ShowEvent::TRADE);
}

// The votes follow.
void SynchronizeCommand::TakeUpVote() {
    // From now on LeaveGameCommand lets the player go without a question.
    table->gameEnd = true;
    dispatcher->Dispatch(GameEvent::LEAVE_POSSIBLE);
    if (lostVote && !rooms->hasLeftTable) dispatcher->Dispatch(GameEvent::RESTART_VOTED, *lostVote); // or all would wait for him
    dispatcher->Dispatch(ShowEvent::REPLAY_VOTE);
}

// --- After the own time ran out

void ReconnectingGameCommand::Execute() {
    const bool isWanted = Data<bool>();
    // What is left of the ten seconds since he lost his seat: after 4 seconds it is 6, and the
    // countdown is shown instead of asking the server too early. At zero or below, the request
    // goes out.
    const int left = patience - static_cast<int>(clock->RealTime() - table->leaveTime);
    if (isWanted && left > 0) return dispatcher->Dispatch(ShowEvent::COMEBACK, left);
    rooms->hasLeftTable = !isWanted && rooms->currentRoom != RoomType::LOBBY; // a new login may be about to bring him back
    server->Send(ServerCommandTypes::REQUEST_AUTO_RECONNECT, {isWanted});
    // Stays set only if he wants to go back; a refusal clears it.
    rooms->isPutOut &= isWanted;
    if (!isWanted) return dispatcher->Dispatch(ProfileEvent::UPDATE_REQUEST); // his share of finished games has gone down
    if (!rooms->isJoining) AwaitRoom(false);
}

// Finds the question whether he goes back or, failing that, the popup that follows it. Null means
// that neither is open, which AwaitComebackCommand takes as his having decided.
static SceneObject* FindWayBack(const World& world) {
    SceneObject* question = world.Find(PlayerTimeExpiredCommand::question);
    return question ? question : world.Find("POPUP_RECONNECTING");
}

void SeatLostCommand::Execute() {
    // Other errors leave the popup open, since the way back may still exist.
    if (ServerErrorType(Data<TypedArray>().Get<Short>(0)) != ServerErrorType::GAME_ENDED) return;
    SceneObject* popup = FindWayBack(Context().GetWorld());
    if (!popup) return;
    popup->Destroy();
    dispatcher->Dispatch(ProfileEvent::UPDATE_REQUEST);
}

void AwaitComebackCommand::Execute() {
    Retain(Until::CONNECTION);
    RetainFor(Wait());
}

Routine AwaitComebackCommand::Wait() {
    // Waits for the condition, not for a time. Joining is checked as well, because the popup may
    // be gone while the way back to the table is still under way.
    co_await Seconds(0, [this] { return !rooms->isJoining && !FindWayBack(Context().GetWorld()); });
    if (IsAwayFromLobby(rooms->currentRoom)) Fail();
}

// --- Another game

void VoteRestartTableCommand::Execute() {
    // Noted in the model too, where SynchronizeCommand looks after a cut to see whether he has
    // voted.
    votes->Vote(Data<bool>());
    server->Send(Data<bool>() ? ServerCommandTypes::COMMON_C_VOTE_YES : ServerCommandTypes::COMMON_C_VOTE_NO);
}

void RestartTableCommand::Execute() {
    const auto state = ReadRecord<VoteRestartDTO>(Data<Record>());
    // A new vote, unless somebody else has just gone.
    if (state.numberOfYesVotes == 0 && state.voteResultIndex == 0 && !votes->isOnWay) votes->Reset();
    votes->UpdateVotes(state);
    // The result is read only after UpdateVotes has taken over the new state.
    if (votes->voteResultType == VoteResultType::AGREE) table->Restart(votes->totalRounds);
    // Whoever has closed the question does not wait in vain.
    World& world = Context().GetWorld();
    const bool isAsked = world.Find("POPUP_GAME_END") || world.Find("POPUP_RESTART_TABLE");
    // With one of the two popups open, or without a vote of his own, the user is not shown the
    // question again.
    if (votes->voteResultType == VoteResultType::REJECT && votes->hasVoted && !isAsked)
        dispatcher->Dispatch(ShowEvent::REPLAY_VOTE);
}

} // namespace pino
