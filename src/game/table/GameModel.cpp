/*
 * Holds the state of one table and carries it from set-up to the end. PreSetup takes the turn
 * times and the decoration, Setup the players; TableSetup takes a whole table from one record, but
 * without turn times. Both ways end in Seat, which builds the seats, the local order and the
 * piles. PreSetup has to come before Setup, because Seat sets the turn clock from its times.
 * During play, changes of phase and active player are stored here first and then announced as
 * events.
 */
#include "game/table/GameModel.h"

#include <algorithm>

#include "connection/server/IServer.h"
#include "game/table/PlayerTime.h"
#include "game/table/RecentPlayersModel.h"
#include "game/table/RestartTableModel.h"
#include "game/table/TableSurroundings.h"
#include "wiring/EventDispatcher.h"

namespace pino {

// --- Seats

bool GameModel::IsMyName(std::string_view name) const {
    // Before the first set-up there is no myPlayer, and the login's name alone counts.
    return (myPlayer && myPlayer->info->name == name) || name == server->MyName();
}

// The reference points into serverPlayers and lasts only until the next Seat() or Reset(); copy it
// to keep the player.
const CardPlayerPtr& GameModel::PlayerAt(int seat) const {
    if (seat < 0 || seat >= static_cast<int>(serverPlayers.size()))
        throw ProtocolError("no such seat at this table");
    return serverPlayers[seat];
}

CardPlayerPtr GameModel::PlayerNextTo(const CardPlayerPtr& player, bool clockWise) const {
    const int count = static_cast<int>(localPlayers.size());
    if (count == 0) return nullptr;
    const auto found = std::find(localPlayers.begin(), localPlayers.end(), player);
    // A null or unseated player counts as standing outside the circle: clockwise the own seat
    // follows, the other way the last local one.
    if (found == localPlayers.end()) return clockWise ? localPlayers.front() : localPlayers.back();
    const int index = static_cast<int>(found - localPlayers.begin());
    // Adding count - 1 steps back without a negative index: from place 0 of 4 it gives 3 % 4 = 3.
    return localPlayers[(index + (clockWise ? 1 : count - 1)) % count];
}

CardPlayerPtr GameModel::MateOf(const CardPlayerPtr& player) const {
    for (const CardPlayerPtr& other : localPlayers)
        if (player && other != player && other->team == player->team) return other;
    return nullptr;
}

void GameModel::SetActivePlayer(const CardPlayerPtr& player) {
    activePlayer = player;
    dispatcher->Dispatch(GameEvent::ACTIVE_PLAYER, player);
}

void GameModel::NextPlayer() {
    SetActivePlayer(PlayerNextTo(activePlayer, IsAmericanActive()));
}

void GameModel::AssignHands(int forehandSeat) {
    CardPlayerPtr player = PlayerAt(forehandSeat);
    // Roles count from 1 in playing order. With forehand seat 2 of 4, American play gives seats 2,
    // 3, 0, 1 the roles 1 to 4, any other play seats 2, 1, 0, 3.
    for (int role = 1; role <= static_cast<int>(serverPlayers.size()); ++role) {
        player->handType = static_cast<HandType>(role);
        player = PlayerNextTo(player, IsAmericanActive());
    }
    if (serverPlayers.size() == 4) dispatcher->Dispatch(PinoEvent::ASSIGNED_HAND_TYPES);
}

// --- Piles

CardStack& GameModel::Stack(PinoStack id) {
    using enum PinoStack;
    const int number = static_cast<int>(id);
    switch (id) {
        case DEALER:
            return dealer;
        case DISCARD:
            return discard;
        case DRAG:
            return drag;
        case DABB:
            return dabb;
        case INVISIBLE:
            return invisible;
        default:
            break;
    }
    // From here on the order of the ids in PinoStack matters: the hands, then won, then prewon,
    // each group without a gap. Moving an id would pick the wrong pile or run past an array.
    if (id < WON_0) return hands[number - static_cast<int>(HAND_0)];
    if (id < PREWON_0) return won[number - static_cast<int>(WON_0)];
    return prewon[number - static_cast<int>(PREWON_0)];
}

void GameModel::Init() {
    // INVISIBLE must stay the highest id: a pile with a later one would keep its old cards and get
    // no dispatcher.
    for (int id = 0; id <= static_cast<int>(PinoStack::INVISIBLE); ++id) {
        CardStack& stack = Stack(static_cast<PinoStack>(id));
        stack.Clear();
        stack.id = id;
        stack.dispatcher = &*dispatcher;
    }
    hands[0].Sort(HandOrder(PinoGameType::CLUBS, surroundings->SortMode()), false);
}

// --- Course

void GameModel::SetPhase(GamePhase newPhase) {
    // Stands before the early return because a new table may begin in the phase the last one ended
    // in, and still needs its own time limit.
    playerTime->SetTotal(newPhase == GamePhase::PLAYING ? shortTime : longTime);
    if (newPhase == phase) return;
    playerTime->Restart();
    phase = newPhase;
    dispatcher->Dispatch(PinoEvent::PHASE_CHANGED, newPhase);
}

int GameModel::Jackpot() const {
    return TableData::Jackpot(surroundings->ChipsTribute());
}

void GameModel::RoundEnd() {
    surroundings->CountRound();
    for (const CardPlayerPtr& player : serverPlayers) ++player->info->roundsPlayed;
    roundEnd = true;
}

void GameModel::GameEnd() {
    remainingRounds = 0;
    gameEnd = true;
}

bool GameModel::HasReadEnd() const {
    // Having voted while no vote against is known means waiting for another game; a single no ends
    // the wait.
    const bool awaitsAnother = restartVote->hasVoted && restartVote->votedNo == 0;
    return gameEnd && lastTableData.playedToEnd && !awaitsAnother;
}

void GameModel::Restart(int newRounds) {
    for (const CardPlayerPtr& player : serverPlayers) player->points = player->rank = 0;
    remainingRounds = newRounds;
    gameEnd = false; // whoever leaves before the cards come leaves a game
    restartVote->Reset();
}

void GameModel::Reset() {
    // lastTableData is left alone, since the lobby reads it after the table is gone.
    scoreLimit = playerNum = 0;
    paused = roundEnd = false;
    serverPlayers.clear();
    localPlayers.clear();
    activePlayer = myPlayer = nullptr;
    restartVote->Reset();
}

// --- Messages

static GamePrivacy ToPrivacy(int number) {
    if (number != 0 && number != 1 && number != 3) throw ProtocolError("a table's privacy is out of range");
    return static_cast<GamePrivacy>(number);
}

void GameModel::PreSetup(const TypedArray& message) {
    const TypedArray& table = message.Get<TypedArray>(0);
    const TypedArray& times = message.Get<TypedArray>(1);
    const auto newPrivacy = ToPrivacy(table.Get<Byte>(0));
    const bool isPaused = table.Get<bool>(1);
    const Short newPauses = table.Get<Short>(2);
    const Int missingTime = table.Get<Int>(3);
    const Utf tableId = table.GetOr<Utf>(4, ""), cardBackId = table.GetOr<Utf>(5, "");
    const Short newRounds = times.Get<Short>(0);
    const Int newLong = times.Get<Int>(1), newShort = times.Get<Int>(2);

    privacy = newPrivacy;
    paused = isPaused;
    pausesLeft = newPauses;
    // Milliseconds in the message, seconds here: 90000 becomes 90.
    baseMissingPlayerTime = missingTime / 1000.0;
    hostTableId = tableId;
    hostCardBackId = cardBackId;
    rounds = newRounds;
    longTime = newLong;
    shortTime = newShort;
    dispatcher->Dispatch(GameEvent::PRE_SETUP);
}

struct GameModel::Seating {
    std::vector<std::shared_ptr<PlayerInfo>> players;
    int remainingRounds = 0;
    std::vector<int> rules;
    int stake = 0;
};

// The number of players shifts everything after them. With 3 players, elements 1 to 3 are the
// players, 4 the rounds, 5 the rules and 6 the stake, and 7 is returned.
std::size_t GameModel::Setup(const TypedArray& message, bool isComeback) {
    const std::size_t count = message.Get<Short>(0, 3, 4);
    Seating seating;
    for (std::size_t i = 1; i <= count; ++i)
        seating.players.push_back(PlayerInfo::Read(message.Get<TypedArray>(i)));
    seating.remainingRounds = message.Get<Short>(count + 1);
    seating.rules = ReadRules(message, count + 2);
    seating.stake = message.Get<Int>(count + 3);
    Seat(std::move(seating));
    if (!isComeback) missingPlayerTime->Reset();
    return count + 4;
}

void GameModel::TableSetup(const TableSetupDTO& data) {
    Seating seating;
    for (const SynchronizeUserData& user : data.usersData) seating.players.push_back(PlayerInfo::Of(user));
    seating.remainingRounds = data.roundsLimit;
    seating.rules = data.customRuleIndexList;
    seating.stake = data.tableChips;
    const auto newPrivacy = ToPrivacy(data.gamePrivacy);
    // Seat() hands out piles from arrays of four, so a fifth player would run past them.
    if (seating.players.size() < 3 || seating.players.size() > 4)
        throw ProtocolError("a table's set-up is out of range");
    // Called only for its exception; Seat() works out the index again.
    OwnSeat(seating); // before anything changes

    privacy = newPrivacy;
    paused = data.paused;
    pausesLeft = data.pausesLeft;
    scoreLimit = data.scoreLimit;
    hostTableId = data.itemTableId;
    hostCardBackId = data.itemCardBackId;
    dispatcher->Dispatch(GameEvent::PRE_SETUP);
    Seat(std::move(seating));
    missingPlayerTime->Reset();
}

std::ptrdiff_t GameModel::OwnSeat(const Seating& seating) const {
    const auto own =
        std::find_if(seating.players.begin(), seating.players.end(),
                     [id = surroundings->UserId()](const auto& player) { return player->uid == id; });
    if (own == seating.players.end()) throw ProtocolError("a table at which the user has no seat");
    return own - seating.players.begin();
}

void GameModel::Seat(Seating seating) {
    // Must stay first, as it throws when the user is not among the players.
    const std::ptrdiff_t ownSeat = OwnSeat(seating);
    SetPhase(GamePhase::BIDDING);
    rulesShown = roundEnd = gameEnd = false;
    playerNum = static_cast<int>(seating.players.size());
    remainingRounds = seating.remainingRounds;
    rules = std::move(seating.rules);
    input = seating.stake;
    // seating.rules has been moved from by now, so the member is asked. The two facts not named
    // here go back to false.
    lastTableData = {.specialRules = !rules.empty()};
    missingPlayerTime->Stop();
    restartVote->Reset();

    serverPlayers.clear();
    for (const auto& info : seating.players) {
        info->isReportable = true;
        const int seat = static_cast<int>(serverPlayers.size());
        if (seat != ownSeat) Meet(info);
        serverPlayers.push_back(std::make_shared<CardPlayer>(info, seat));
        serverPlayers.back()->team = Form().Team(seat);
    }
    myPlayer = serverPlayers[ownSeat];
    myPlayer->isMe = true;
    localPlayers = serverPlayers;
    // With own seat 2 of 4 the local order becomes seats 2, 3, 0, 1.
    std::rotate(localPlayers.begin(), localPlayers.begin() + ownSeat, localPlayers.end());
    for (int i = 0; i < playerNum; ++i) {
        // With three players the local places 0, 1, 2 use piles 0, 1, 3.
        const int pile = playerNum == 3 && i == 2 ? 3 : i; // the third opponent's place stays free
        localPlayers[i]->hand = &hands[pile];
        localPlayers[i]->won = &won[pile];
        localPlayers[i]->prewon = &prewon[pile];
    }
    surroundings->ResetMessageCounter();
    // Comes last, so that listeners find seats, teams and piles in place.
    dispatcher->Dispatch(GameEvent::SETUP);
}

void GameModel::ChipsGame(const TypedArray& message) {
    const Int stake = message.Get<Int>(0);
    // Zero or less keeps the stake from the set-up.
    if (stake > 0) input = stake;
}

// --- Missing players

int GameModel::MissingPlayerCount() const {
    return static_cast<int>(
        std::count_if(serverPlayers.begin(), serverPlayers.end(),
                      [](const CardPlayerPtr& player) { return player->info->IsFree(); }));
}

double GameModel::RemainingMissingPlayerTime() const {
    // With 90 seconds allowed and 100 elapsed this gives -10.
    return baseMissingPlayerTime - missingPlayerTime->Elapsed();
}

void GameModel::Meet(const std::shared_ptr<PlayerInfo>& info) {
    // Bots and free seats are not listed. The callers keep the own player out.
    if (!info->IsBot() && !info->IsFree()) recentPlayers->AddPlayer(RequestedPlayer::Present(info));
}

void GameModel::PlayerChanged(const CardPlayerPtr& player) {
    if (!player->isMe) Meet(player->info);
    if (IsPlayerMissing())
        missingPlayerTime->Start();
    else
        missingPlayerTime->Stop();
    // A countdown of 0 means that nobody is missing or that the game is over; in the second case
    // the watch may still be running.
    dispatcher->Dispatch(GameEvent::COUNTDOWN, TableCountdown{IsPlayerMissing() && !gameEnd ? RemainingMissingPlayerTime() : 0});
    dispatcher->Dispatch(GameEvent::PLAYER_CHANGED, player);
}

} // namespace pino
