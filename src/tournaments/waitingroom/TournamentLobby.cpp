/*
 * Keeps the tournament's waiting room in step with what the game server sends. Messages are arrays
 * read by position: Sync replaces the whole state, while the other handlers patch parts of it.
 * Changes that can move players in the list end in PlayersChanged, which sorts, ranks and then
 * tells the listeners. DistributePayouts relies on that order, and changes to one player are told
 * through his own onUpdate.
 */
#include "tournaments/waitingroom/TournamentLobby.h"

#include <algorithm>

#include "events/TournamentEvent.h"
#include "runtime/World.h"
#include "wiring/EventDispatcher.h"

namespace pino {

namespace {

// One that a newer game server may know counts as not begun.
TournamentStatus ReadStatus(const TypedArray& array, std::size_t index) {
    // AWARD_CEREMONY is 5, so a 5 is kept and a 6 becomes INITIALIZED. A status added at the end
    // of the enum must replace AWARD_CEREMONY in the check below.
    const auto status = TournamentStatus(array.Get<Byte>(index));
    return status <= TournamentStatus::AWARD_CEREMONY ? status : TournamentStatus::INITIALIZED;
}

TournamentPlayerStatus ReadPlayerStatus(const TypedArray& array, std::size_t index) {
    // The limits are the first and the last status; one added behind DISQUALIFIED must move the
    // upper limit.
    return TournamentPlayerStatus(array.Get<Byte>(index, 0, Byte(TournamentPlayerStatus::DISQUALIFIED)));
}

} // namespace

TournamentPlayerPtr TournamentLobby::Find(const std::string& uid) const {
    // Compares uids one by one. Null means that nobody in the list has this one, so callers have
    // to check.
    const auto found = std::ranges::find(players, uid, [](const auto& player) { return player->playerInfo->uid; });
    return found == players.end() ? nullptr : *found;
}

// --- Time

void TournamentLobby::StartCountDown(double seconds) { countDownEnd = world->GetClock().RealTime() + seconds; }

// The end is kept as a point in time, so nothing has to count down. 30 seconds told at 100 end at
// 130: at 112 this gives 18, at 140 it gives 0.
double TournamentLobby::GetCountDown() const { return std::max(0.0, countDownEnd - world->GetClock().RealTime()); }

// --- The order

void TournamentLobby::PlayersChanged() {
    // False sorts before true, so the disqualified come last. The negated score puts high scores
    // first, and joinIndex decides between equals, as this sort does not keep their order by
    // itself. The score is widened first because the smallest int has no negative counterpart.
    std::ranges::sort(players, {}, [](const TournamentPlayerPtr& player) {
        return std::tuple(player->IsDisqualified(), -std::int64_t(player->score), player->joinIndex);
    });
    for (std::size_t i = 0; matchesStarted > 0 && i < players.size(); ++i) {
        // Equal scores share a rank and the next one skips: 50, 40, 40, 10 give 1, 2, 2, 4. Before
        // the first match the loop does not run and the ranks stay as they are.
        const bool isEqual = i > 0 && players[i - 1]->score <= players[i]->score;
        players[i]->rank = isEqual ? players[i - 1]->rank : int(i) + 1;
    }
    dispatcher->Dispatch(TournamentEvent::PLAYERS_CHANGED);
}

// --- What the game server tells

void TournamentLobby::Sync(const TypedArray& message) {
    const TypedArray& info = message.Get<TypedArray>(0);
    const Int newId = info.Get<Int>(0);
    std::vector<TournamentPlayerPtr> newPlayers;
    // After the info come pairs of profile and standing. A size of 5 gives two players; half a
    // pair at the end is left out.
    for (std::size_t i = 1; i + 1 < message.Size(); i += 2) {
        const TypedArray& data = message.Get<TypedArray>(i + 1);
        auto player = std::make_shared<TournamentPlayer>();
        player->playerInfo = PlayerInfo::Read(message.Get<TypedArray>(i));
        player->status = ReadPlayerStatus(data, 0);
        player->score = data.Get<Int>(1);
        player->matchesPlayed = data.Get<Short>(2);
        player->joinIndex = int(newPlayers.size());
        // The payout is not part of this message, so it is taken over from the old list, which is
        // still in place here. Another tournament's id means that old payouts do not count. The
        // player objects themselves are new after each sync, so an onUpdate listener on an old one
        // hears nothing more.
        if (const auto former = newId == id ? Find(player->playerInfo->uid) : nullptr) player->payout = former->payout; // told once
        newPlayers.push_back(std::move(player));
    }
    const Int newJackpot = info.Get<Int>(5), newRounds = info.Get<Int>(8), seconds = info.Get<Int>(9),
              matchSeconds = info.Get<Int>(10), start = info.Get<Int>(11);
    const TournamentTitle newTitle = TournamentTitle::Read(info.Get<Utf>(1));
    const Byte image = info.Get<Byte>(2), started = info.Get<Byte>(6), total = info.Get<Byte>(7), seats = info.Get<Byte>(12);
    const std::vector<int> newRules = ToRuleSet(info.Get<IntArray>(3));
    // The last read. All the others went into locals, so a message that throws on the way leaves
    // the model as it was.
    status = ReadStatus(info, 4);

    id = newId, title = newTitle, imageId = image, rules = newRules, jackpot = newJackpot;
    matchesStarted = started, matchesTotal = total, roundsPerMatch = newRounds, playersPerTable = seats;
    timePerMatch = matchSeconds;
    startsAt = Clock::WallTime(std::chrono::seconds(start));
    players = std::move(newPlayers);
    isUpToDate = true;
    // Needs the new matchesStarted, on which the ranks depend. RECEIVE_LOBBY_SYNC follows when the
    // countdown is set as well.
    PlayersChanged();
    StartCountDown(seconds);
    dispatcher->Dispatch(TournamentEvent::RECEIVE_LOBBY_SYNC);
}

void TournamentLobby::UpdateState(const TypedArray& message) {
    const Int seconds = message.Get<Int>(1);
    const TournamentStatus last = std::exchange(status, ReadStatus(message, 0));
    // With two matches started, STARTING makes CurrentMatch 3; PLAYING then raises matchesStarted
    // to 3 and CurrentMatch stays 3. PLAYING told twice counts once, since the last status is then
    // PLAYING already.
    if (last == TournamentStatus::STARTING && status == TournamentStatus::PLAYING) ++matchesStarted; // the news themselves do not count them
    StartCountDown(seconds);
    dispatcher->Dispatch(TournamentEvent::UPDATE_LOBBY_STATE);
}

void TournamentLobby::AddPlayer(const TypedArray& message) {
    auto info = PlayerInfo::Read(message.Get<TypedArray>(0));
    jackpot = message.Get<Int>(1);
    auto player = Find(info->uid); // the list may have told of him already
    if (!player) {
        player = std::make_shared<TournamentPlayer>();
        // One more than the highest, not the number of players: when 0 has left 0, 1 and 2, the
        // newcomer gets 3, while the count would give 2 a second time.
        for (const auto& each : players) player->joinIndex = std::max(player->joinIndex, each->joinIndex + 1);
        players.push_back(player);
    }
    player->playerInfo = std::move(info);
    PlayersChanged();
}

void TournamentLobby::Remove(const TypedArray& message) {
    const Utf& uid = message.Get<Utf>(0);
    jackpot = message.Get<Int>(1);
    std::erase_if(players, [&](const auto& player) { return player->playerInfo->uid == uid; });
    PlayersChanged();
}

void TournamentLobby::UpdateUser(const TypedArray& message) {
    const auto info = PlayerInfo::Read(message.Get<TypedArray>(0));
    const auto player = Find(info->uid);
    if (!player) return;
    player->playerInfo = info;
    player->onUpdate.Dispatch();
}

void TournamentLobby::UpdateUserState(const TypedArray& message) {
    const auto player = Find(message.Get<Utf>(0));
    // Read ahead of the check, so a broken message throws for unknown players too.
    const TournamentPlayerStatus newStatus = ReadPlayerStatus(message, 1);
    if (!player) return;
    player->status = newStatus;
    player->onUpdate.Dispatch();
    if (player->IsDisqualified()) PlayersChanged();
}

void TournamentLobby::UpdateUserScores(const TypedArray& message) {
    for (std::size_t i = 0; i < message.Size(); ++i) {
        const TypedArray& score = message.Get<TypedArray>(i);
        const auto player = Find(score.Get<Utf>(0));
        if (!player) continue;
        player->score = score.Get<Int>(1);
        player->matchesPlayed = score.Get<Short>(2);
        // His rank is still the old one here. The list is sorted once, after all scores are in.
        player->onUpdate.Dispatch();
    }
    PlayersChanged();
}

// One for each place.
void TournamentLobby::DistributePayouts(const TypedArray& message) {
    // Goes by position, not by rank: two who share rank 2 get the second and the third payout.
    // Surplus payouts or players are passed over.
    for (std::size_t i = 0; i < message.Size() && i < players.size(); ++i) {
        players[i]->payout = message.Get<Int>(i);
        players[i]->onUpdate.Dispatch();
    }
}

} // namespace pino
