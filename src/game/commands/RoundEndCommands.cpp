/*
 * Closes a round: sets the END phase, reads the result from the message, adds each team's score to
 * its players and then shows the outcome step by step in a timed routine. The roundEnd flag is set
 * while a result is still to be seen. It falls when the user closes the result, when he is not in
 * the game room, or when a new round starts.
 */
#include "game/commands/RoundEndCommands.h"

#include <sstream>

#include "connection/backend/IBackend.h"
#include "core/scenes/RoomModel.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/RoundEndData.h"
#include "game/round/TeamScore.h"

namespace pino {

void RoundEndCommand::Execute() {
    table->RoundEnd();
    table->SetPhase(GamePhase::END);
    // RoundStartCommand has already taken this round off the count: a last round starts with 1,
    // makes it 0, and its end is the end of the game.
    if (table->remainingRounds == 0) {
        table->gameEnd = true;
        dispatcher->Dispatch(GameEvent::LEAVE_POSSIBLE);
    }
    // Who gave up after the melds has told nobody but the server.
    const bool isPlayed = std::any_of(table->won.begin(), table->won.end(), [](auto& pile) { return !pile.IsEmpty(); });
    // This has to come before Read, which is given the game type.
    if (table->IsLateGiveUpCondition() && !isPlayed && !anouncing->IsGiveUp())
        anouncing->SetGameType(rules::GivenUp(anouncing->GameType()));
    const auto result = Read();
    // The game's result waits for this; without a result of the round it must not wait for ever.
    table->roundEnd = result != nullptr;
    if (!result) return;
    table->roundEndData = result;

    // The list is indexed by team, not by seat, so partners both get the full score of their team.
    for (const CardPlayerPtr& player : table->serverPlayers)
        player->points += result->playerDataList[player->team].score;
    // ShowResult goes on using this command's fields after Execute has returned, so the command
    // has to be kept alive.
    Retain(Until::TABLE);
    RetainFor(ShowResult(result));
}

void RoundEndCommand::Report(const std::string& failure, const std::exception& error) const {
    backend->Log("RoundEndCommand::" + failure + " -> " + error.what(), BackendLogType::CRITICAL);
}

std::shared_ptr<RoundEndData> RoundEndCommand::Read() const {
    try {
        return std::make_shared<RoundEndData>(RoundEndData::Read(Message(), *table, *Declarer(), anouncing->GameType()));
    } catch (const std::exception& error) {
        std::ostringstream received; // cards and points: nothing in it is secret
        // FindData rather than Message(), since the message itself may be what is missing; the log
        // then says so.
        if (const auto* message = FindData<TypedArray>()) PrintTo(*message, &received);
        else received << "RoundEndCommand::wireData is null";
        Report("RoundEndData.FromWireArray failed" + received.str(), error);
        return nullptr;
    }
}

// On real time, like the server, which begins the next round some time later.
Routine RoundEndCommand::ShowResult(std::shared_ptr<RoundEndData> result) {
    if (result->playerDataList[Declarer()->team].lastTrickWinner) teamScore->AddLastTrickScore();
    // With a dabb the cards move after 6 seconds, turn over after 7, and the result shows after 11
    // (4 + 2 + 1 + 4). Without one it shows after 4.
    co_await RealSeconds(4);
    // Checked after each wait: if a new round has begun meanwhile, the stacks and scores belong to
    // it and must not be touched.
    if (IsOver()) co_return;
    if (!table->IsRuleActive(PinoRule::NO_DABB)) {
        co_await RealSeconds(2);
        if (IsOver()) co_return;
        try {
            RevealLaidAway(result->discardedDabb);
        } catch (const std::exception& error) {
            // A failed move is only logged; the dabb's points come from the result, not from the
            // moved cards, and are still added.
            Report("MoveCards failed ", error);
        }
        co_await RealSeconds(1);
        if (IsOver()) co_return;
        dispatcher->Dispatch(CardEvent::FLIPPED, CardAction{&table->dabb, table->dabb.GetCards()});
        teamScore->AddDabbScore(rules::CardPoints(result->discardedDabb, table->Form().rules));
        co_await RealSeconds(4);
        if (IsOver()) co_return;
    }
    // In another room no result is shown, so nobody can close it, and the flag has to fall here.
    if (rooms->currentRoom == RoomType::GAME)
        dispatcher->Dispatch(ShowEvent::ROUND_RESULT);
    else
        table->roundEnd = false;
}

// They came first to the declarer's won cards.
void RoundEndCommand::RevealLaidAway(const std::vector<CardFace>& faces) {
    CardStack& won = *Declarer()->won;
    Cards cards = FirstCards(won, static_cast<int>(faces.size()));
    if (cards.size() < faces.size()) throw ProtocolError("more cards were laid away than the declarer has");
    // Faces are given by position, so this must come before the sorting; afterwards cards[i] would
    // no longer belong to faces[i].
    for (std::size_t i = 0; i < cards.size(); ++i) cards[i]->SetFace(faces[i]);
    const auto order = OrderFor(anouncing->GameType());
    std::stable_sort(cards.begin(), cards.end(),
                     [&](const CardPtr& x, const CardPtr& y) { return order->Compare(*x, *y) > 0; });
    MoveCards(won, table->dabb, cards, true);
}

void RoundResultRemovedCommand::Execute() {
    table->roundEnd = false;
    // The score is for the time between two rounds: not after the last one, nor when the next has
    // begun before the user closed the result.
    if (table->remainingRounds > 0 && table->Phase() == GamePhase::END) dispatcher->Dispatch(ShowEvent::SCORE);
}

} // namespace pino
