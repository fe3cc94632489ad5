/*
 * Runs a tournament as a state machine that Step drives by the clock. Before the first match Step
 * adds computer players; later it plays tables without people, seats latecomers and brings players
 * back from finished tables. When SecondsLeft reaches zero, it ends the running match and then
 * starts the next one or pays the prizes. Tables report back through the OnMatch methods, which
 * change the scores and presence of the entrants, and these decide who is seated next. The count
 * of started matches ties it together: the time left, the calls, the late seats and the phase are
 * all derived from it.
 */
#include "practice/tournaments/Tournament.h"

#include <algorithm>
#include <fmt/format.h>
#include <numeric>

#include "practice/House.h"
#include "practice/lobby/Lobby.h"
#include "practice/lobby/TableRoom.h"

namespace pino::practice {

using enum ServerCommandTypes;

namespace {

// The shortest plan has matches of 300 seconds, so the time for latecomers is over long before the
// warning of the end begins.
constexpr double callSeconds = 60;    // before a match its players are called
constexpr double lateSeconds = 50;    // after its start they may still come
constexpr double closingSeconds = 45; // before its end they are warned
constexpr double resultSeconds = 50;  // to read how the last round, which is told 11 s late, and the match have ended
constexpr double awardSeconds = 20;   // to read the standings, when all have ended the last match early
constexpr double visibleSeconds = 300; // after the end

} // namespace

Tournament::Tournament(House& aHouse, Lobby& aLobby, int id)
    : plan(Plan::Of(id)),
      house(aHouse),
      lobby(aLobby),
      random(std::uint64_t(id)),
      room(aHouse.people.NewRoom(fmt::format("tnmnt_{}", id))) {}

double Tournament::TimeToStart() const {
    // Positive before the start and negative after it; the other time calculations rely on this
    // sign.
    return double(plan.Start()) - std::chrono::duration<double>(house.clock.Now().time_since_epoch()).count();
}

bool Tournament::CanBeForgotten() const {
    // A plan of two matches with one round each lasts 600 seconds, so it must be more than 900
    // seconds past its start, with the room and the tables empty.
    return phase == Phase::FINISHED && TimeToStart() < -plan.Duration() - visibleSeconds && house.people.In(room).empty() &&
           Tables().empty();
}

Tournament::Entrant* Tournament::Find(const Account& account) {
    // Accounts are compared by address, not by uid. The result points into the vector of entrants,
    // so it must not be kept across Add or Cancel.
    const auto found = std::ranges::find(entrants, &account, [](const Entrant& each) { return each.account.get(); });
    return found == entrants.end() ? nullptr : &*found;
}

void Tournament::Broadcast(ServerCommandTypes command, const TypedArray& arguments) const {
    for (Player* player : house.people.In(room)) player->Send(command, arguments);
}

// --- Coming and going

void Tournament::Add(Entrant entrant) {
    entrants.push_back(std::move(entrant));
    // The entrant is already in the list here, so the jackpot that is sent includes his fee.
    Broadcast(TOURNAMENT_LOBBY_USER_ADD,
              {house.people.Info(*entrants.back().account), Int(plan.Jackpot(int(entrants.size())))});
    if (entrants.back().presence != Presence::IN_LOBBY)
        Broadcast(TOURNAMENT_LOBBY_USER_STATE, {entrants.back().account->Uid(), Byte(entrants.back().presence)});
}

void Tournament::Enroll(const std::shared_ptr<Account>& account) {
    if (!Find(*account)) Add({.account = account});
}

void Tournament::Cancel(const Account& account) {
    // Nothing is sent if the account was not enrolled.
    if (!std::erase_if(entrants, [&](const Entrant& each) { return each.account.get() == &account; })) return;
    Broadcast(TOURNAMENT_LOBBY_USER_REMOVE, {account.Uid(), Int(plan.Jackpot(int(entrants.size())))});
}

// One after the other, so that at the start every table is full.
void Tournament::AddComputers() {
    constexpr double firstComes = 3600;
    // The share grows from 0 to 1 within an hour and is complete when the call begins. With 16
    // places and 4 seats, 1860 seconds before the start it is 0.5: 6 wanted, cut to 4 for full
    // tables; at the end it is 12. People count towards this number too, so computers only fill
    // the gap.
    const double share = std::clamp(1 - (TimeToStart() - callSeconds) / firstComes, 0.0, 1.0);
    const int wanted = int(share * plan.maxPlayers * 0.75) / plan.seats * plan.seats;
    const std::vector<Player*>& all = house.people.Computers();
    for (std::size_t i = 0; i < all.size() && int(entrants.size()) < wanted; ++i) {
        // The index begins at a place that depends on the id and advances by 7, modulo the number
        // of computers. Whoever is met again is skipped, as his account is entered by then.
        const Player& model = *all[(i * 7 + std::size_t(plan.id) * 11) % all.size()];
        if (Find(*model.account)) continue;
        auto computer = std::make_unique<Player>(model); // the other one sits at the lobby's tables
        computer->table = nullptr;
        Add({.account = model.account, .computer = std::move(computer), .presence = Presence::IN_LOBBY});
    }
}

void Tournament::SetPresence(Entrant& entrant, Presence presence) {
    // Disqualification is final: no later return or loss of connection can lift it.
    if (entrant.presence == presence || entrant.presence == Presence::DISQUALIFIED) return;
    entrant.presence = presence;
    Broadcast(TOURNAMENT_LOBBY_USER_STATE, {entrant.account->Uid(), Byte(presence)});
}

void Tournament::Enter(Player& player) {
    const auto refuse = [](ServerErrorType error) { throw Refusal(TOURNAMENT_JOIN_FAILED, {Short(error), Int(0)}); };
    Entrant* entrant = Find(*player.account);
    if (!entrant) return refuse(ServerErrorType::TOURNAMENT_USER_NOT_REGISTERED);
    if (TimeToStart() > openSeconds) return refuse(ServerErrorType::TOURNAMENT_NOT_YET_OPEN);
    // Whoever still has a place at a running table goes back there and does not enter the waiting
    // room.
    for (Table* table : Tables())
        if (table->room->Return(player)) return;
    if (phase != Phase::FINISHED) { // then everybody may see how it went
        if (entrant->presence == Presence::DISQUALIFIED) return refuse(ServerErrorType::TOURNAMENT_USER_NOT_QUALIFIED);
        // Without a finished match, and with no seat left to get in the last one, he could not win
        // anything: Finish disqualifies entrants who have played no match.
        if (matchesStarted == plan.matches && entrant->matches == 0 && !SeatsLatecomers())
            return refuse(ServerErrorType::TOURNAMENT_JOINED_TOO_LATE);
    }
    lobby.Leave(player); // also a table that still waits: it would call him away
    house.people.Move(player, room);
    SetPresence(*entrant, Presence::IN_LOBBY);
    if (phase == Phase::FINISHED) TellPrizes(player);
}

void Tournament::Forget(Player& player) {
    if (player.table && player.table->match == this) return; // on his way to a match
    if (Entrant* entrant = Find(*player.account)) SetPresence(*entrant, Presence::ABSENT);
}

// --- What the waiting room shows

void Tournament::SendState(Player& player) const {
    TypedArray state;
    // The first element describes the tournament; after it come two for each entrant, in the order
    // of entry: his info, then presence, score and matches.
    state.Add(TypedArray{Int(plan.id), plan.title, Byte(plan.picture), IntArray(plan.rules.begin(), plan.rules.end()),
                         Byte(phase), Int(plan.Jackpot(int(entrants.size()))), Byte(matchesStarted), Byte(plan.matches),
                         Int(plan.rounds), Int(SecondsLeft()), Int(plan.SecondsPerMatch()), Int(plan.Start()),
                         Byte(plan.seats)});
    for (const Entrant& entrant : entrants)
        state.Add(house.people.Info(*entrant.account))
            .Add(TypedArray{Byte(entrant.presence), Int(entrant.score), Short(entrant.matches)});
    player.Send(TOURNAMENT_LOBBY_SYNC, std::move(state));
}

double Tournament::SecondsLeft() const {
    // Each started match moves the goal one match further: 100 seconds after the start, with one
    // match of 300 seconds begun, 200 are left. The second limit has no effect until AwardSoon
    // sets awardsAt.
    const double planned = TimeToStart() + double(matchesStarted) * plan.SecondsPerMatch();
    return std::max(0.0, std::min(planned, awardsAt - house.clock.RealTime()));
}

Tournament::Phase Tournament::WantedPhase() const {
    if (phase == Phase::FINISHED) return phase;
    if (isMatchRunning) return SecondsLeft() <= closingSeconds ? Phase::STOPPING : Phase::PLAYING;
    // Between two matches the next one counts as starting only when latecomers can no longer join
    // the last one. After the last match the phase stays PLAYING until Finish.
    const bool isNext = matchesStarted == 0 ? SecondsLeft() <= callSeconds : matchesStarted < plan.matches && !SeatsLatecomers();
    return isNext ? Phase::STARTING : matchesStarted == 0 ? Phase::INITIALIZED : Phase::PLAYING;
}

// --- The course of time

void Tournament::Step() {
    if (phase == Phase::FINISHED) return;
    if (matchesStarted == 0) AddComputers();
    PlayUnseen();
    SeatLatecomers();
    // Loops over a copy, because ReturnFromMatch erases from the list.
    for (const auto& [uid, time] : std::vector(returning))
        if (Player* player = house.people.Find(uid); player && house.clock.RealTime() >= time) ReturnFromMatch(*player);
    // Comes after the latecomers are seated, so that a table just opened for them keeps the match
    // running.
    if (isMatchRunning && unseen.empty() && Tables().empty()) isMatchRunning = false;
    AwardSoon();
    if (SecondsLeft() <= 0) {
        // The old match must be closed first: it settles the scores by which StartMatch orders the
        // players, and brings people back to the room from which they are seated. Before the first
        // match there is nothing to close.
        EndMatch();
        if (matchesStarted == plan.matches) return Finish();
        StartMatch();
        if (phase == Phase::FINISHED) return; // called off
    }
    if (const Phase wanted = WantedPhase(); wanted != phase) {
        phase = wanted;
        Broadcast(TOURNAMENT_LOBBY_STATE_UPDATE, {Byte(phase), Int(SecondsLeft())});
        for (const Table* table : Tables())
            for (Player* player : table->players) WarnOfEnd(*table, *player);
    }
    // lastCall holds the number of the match last called to, so the exchange lets CallAll through
    // once per match although Step comes here again and again.
    if (CallsToNext() && std::exchange(lastCall, matchesStarted + 1) <= matchesStarted) CallAll();
}

bool Tournament::CallsToNext() const { return phase == Phase::STARTING && SecondsLeft() <= callSeconds; }

void Tournament::WarnOfEnd(const Table& table, Player& player) const {
    if (phase == Phase::STOPPING && !table.room->IsGameOver())
        player.Send(TOURNAMENT_TIMEOUT_WARNING, TypedArray{Int(SecondsLeft())});
}

// Who had a seat in the last match may have been cut off: he finds himself among the others again.
void Tournament::Greet(Player& player) {
    Entrant* entrant = Find(*player.account);
    // Before the first match both numbers are 0; the test for a seat above 0 keeps that from
    // counting as played.
    const bool hasPlayed = entrant && phase != Phase::FINISHED && entrant->lastSeat > 0 && entrant->lastSeat == matchesStarted;
    if (!hasPlayed || entrant->presence != Presence::ABSENT || player.table) return Call(player);
    house.people.Move(player, room);
    SetPresence(*entrant, Presence::IN_LOBBY);
}

bool Tournament::HasPrizeFor(const Player& player) {
    const Entrant* entrant = Find(*player.account);
    return phase != Phase::FINISHED && matchesStarted == plan.matches && entrant && entrant->presence == Presence::IN_LOBBY;
}

// To the match that begins soon or has just begun, if he is missing there. Whoever left another tournament at its end for it
// would not see his place there: he has time enough when this one begins.
void Tournament::Call(Player& player) {
    // In the first seconds of a match the call is to that match, otherwise to the following one.
    // Comparing lastSeat with this number leaves out those who already had their seat in it.
    // awaitsPrize must be set by then, as it is called without a test.
    const bool hasBegun = SeatsLatecomers();
    const int match = hasBegun ? matchesStarted : matchesStarted + 1;
    const Entrant* entrant = Find(*player.account);
    const bool isMissing = entrant && entrant->presence == Presence::ABSENT && entrant->lastSeat < match;
    if (!isMissing || (!hasBegun && (!CallsToNext() || awaitsPrize(player)))) return;
    player.Send(TOURNAMENT_JOIN, TypedArray{Int(plan.id), Byte(match == 1 ? 0 : match), Int(hasBegun ? 0 : SecondsLeft())});
}

void Tournament::CallAll() {
    for (const Entrant& entrant : entrants)
        if (Player* player = house.people.Find(entrant.account->Uid())) Call(*player);
}

// --- Matches

std::vector<Table*> Tournament::Tables() const {
    std::vector<Table*> mine;
    for (const auto& table : lobby.Tables())
        if (table->match == this) mine.push_back(table.get());
    return mine;
}

// Disqualified players are last; whoever came first is ahead of his equals.
std::vector<Tournament::Entrant*> Tournament::Standings() {
    std::vector<Entrant*> order;
    for (Entrant& entrant : entrants) order.push_back(&entrant);
    // Pairs are compared from the highest down, and qualification comes first: a disqualified
    // player with 300 points stands behind a qualified one with -20.
    std::ranges::stable_sort(order, std::ranges::greater(), [](const Entrant* each) {
        return std::pair(each->CanWin(), each->score);
    });
    return order;
}

void Tournament::StartMatch() {
    std::vector<Player*> players;
    for (Entrant* entrant : Standings())
        if (entrant->presence == Presence::IN_LOBBY)
            players.push_back(entrant->computer ? entrant->computer.get() : house.people.Find(entrant->account->Uid()));
    // Someone may be marked as present and yet not be found among the people; he is dropped before
    // the seats are counted.
    std::erase(players, nullptr);
    if (matchesStarted == 0) {
        if (int(players.size()) < plan.seats) return Abort();
        std::ranges::shuffle(players, random.Engine()); // later the best meet
    }
    // Must come before CallAll and Seat: both take the number of the current match from it.
    ++matchesStarted;
    CallAll();
    Seat(std::move(players));
    phase = Phase::PLAYING;
    for (Player* player : house.people.In(room)) SendState(*player);
}

// Computer players fill the last table.
void Tournament::Seat(std::vector<Player*> players) {
    for (const Player* player : players) Find(*player->account)->lastSeat = matchesStarted;
    for (Player* computer : house.people.Computers()) {
        if (players.size() % std::size_t(plan.seats) == 0) break;
        if (Find(*computer->account)) continue;
        // Tables and the unseen list hold bare pointers, so the tournament itself owns these
        // copies.
        standIns.push_back(std::make_unique<Player>(*computer));
        standIns.back()->table = nullptr;
        players.push_back(standIns.back().get());
    }
    isMatchRunning = true;
    for (std::size_t first = 0; first + std::size_t(plan.seats) <= players.size(); first += std::size_t(plan.seats)) {
        const auto begin = players.begin() + std::ptrdiff_t(first);
        std::vector<Player*> seated(begin, begin + plan.seats);
        // Only tables with at least one person are opened in the lobby; the others wait for
        // PlayUnseen.
        if (std::ranges::all_of(seated, &Player::IsComputer))
            unseen.push_back(std::move(seated));
        else
            lobby.StartMatch(plan.Terms(), seated, *this);
    }
}

// Who is called when a match begins needs a moment to come.
bool Tournament::SeatsLatecomers() const {
    // The difference is the time since the match began: of 300 seconds with 260 left, 40 have
    // passed and there are still seats; with 240 left there are none.
    return matchesStarted > 0 && plan.SecondsPerMatch() - SecondsLeft() <= lateSeconds;
}

void Tournament::SeatLatecomers() {
    if (!SeatsLatecomers()) return;
    std::vector<Player*> late;
    // Whoever had a seat in this match is left out, even if his table has finished and he is back
    // in the room.
    for (Player* player : house.people.In(room))
        if (const Entrant* entrant = Find(*player->account); entrant && entrant->lastSeat < matchesStarted) late.push_back(player);
    if (!late.empty()) Seat(std::move(late));
}

// One table at a time: nobody shall notice.
void Tournament::PlayUnseen(bool mustEnd) {
    if (unseen.empty()) return;
    // The game is started from the terms alone; its points are given to the last table in the list
    // only when it is ready. With mustEnd they are taken as they stand.
    if (!unseenGame) unseenGame = lobby.StartUnseen(plan.Terms());
    if (!mustEnd && !unseenGame->IsReady()) return;
    const std::vector<Player*> players = std::move(unseen.back());
    unseen.pop_back();
    const std::vector<int> points = std::exchange(unseenGame, std::nullopt)->Points();
    lobby.CountUnseen(plan.Terms(), players, points);
    Score(players, points);
}

void Tournament::Score(const std::vector<Player*>& players, const std::vector<int>& points) {
    TypedArray news;
    for (std::size_t seat = 0; seat < players.size(); ++seat) {
        Entrant* entrant = Find(*players[seat]->account);
        if (!entrant || entrant->presence == Presence::DISQUALIFIED) continue;
        entrant->score += points[seat];
        ++entrant->matches;
        news.Add(TypedArray{entrant->account->Uid(), Int(entrant->score), Short(entrant->matches)});
    }
    Broadcast(TOURNAMENT_LOBBY_USER_SCORE, news);
}

void Tournament::OnMatchOver(Table& table, const std::vector<int>& points) {
    Score(table.players, points);
    // Keeps the uid instead of a pointer, as the player may be gone when the time to read the
    // result is over; Step looks him up again.
    for (const Player* player : table.players)
        if (!player->IsComputer()) returning.emplace_back(player->uid, house.clock.RealTime() + resultSeconds);
}

void Tournament::OnMatchLeft(const Player& player, bool isOnPurpose) {
    if (Entrant* entrant = Find(*player.account))
        SetPresence(*entrant, isOnPurpose ? Presence::DISQUALIFIED : Presence::ABSENT);
}

void Tournament::OnMatchResumed(Player& player) {
    if (Entrant* entrant = Find(*player.account)) SetPresence(*entrant, Presence::IN_LOBBY);
    // He may have missed the warning that went out when the phase changed.
    WarnOfEnd(*player.table, player);
}

void Tournament::ReturnFromMatch(Player& player) {
    // The entry goes first, even if he no longer sits at a table of this tournament, so that Step
    // does not try again.
    std::erase_if(returning, [&](const auto& each) { return each.first == player.uid; });
    if (player.table && player.table->match == this) house.people.Move(player, room);
}

// The last match may be over long before its time.
void Tournament::AwardSoon() {
    // If the last match is over with 120 seconds left, the wait is cut to 20. From then on the
    // last condition holds, so the time is set only once. While latecomers may still get a seat,
    // nothing is cut short.
    if (isMatchRunning || matchesStarted < plan.matches || SeatsLatecomers() || SecondsLeft() <= awardSeconds) return;
    awardsAt = house.clock.RealTime() + awardSeconds;
    Broadcast(TOURNAMENT_LOBBY_STATE_UPDATE, {Byte(phase), Int(SecondsLeft())});
}

// What is still played when the time is over counts as it stands.
void Tournament::EndMatch() {
    while (!unseen.empty()) PlayUnseen(true);
    for (Table* table : Tables()) {
        if (!table->room->IsGameOver()) table->room->CallOff();
        // The copy keeps the loop independent of changes to the table's list while players are
        // moved. People without a session stay out of the room.
        for (Player* player : std::vector(table->players))
            if (!player->IsComputer() && player->session) ReturnFromMatch(*player);
    }
    returning.clear(); // whoever was cut off may have a seat in the next match by then
    isMatchRunning = false;
}

// --- The end

void Tournament::Finish() {
    phase = Phase::FINISHED;
    // Must happen before the standings are taken, since it changes who can win.
    for (Entrant& entrant : entrants)
        if (entrant.matches == 0) SetPresence(entrant, Presence::DISQUALIFIED); // whoever has played is ahead of him
    const std::vector<Entrant*> order = Standings();
    // Standings puts all who can win first, so the index of a share is also the index of its
    // winner in the order.
    const auto rivals = std::ranges::count_if(order, &Entrant::CanWin);
    const std::vector<int> shares = ShareOut(plan.Jackpot(int(entrants.size())), int(rivals));
    for (std::size_t first = 0, next; first < shares.size(); first = next) {
        // Players with equal scores add up their shares and divide them, rounded up. Shares of 510
        // and 255 for two equals make 765, and each gets 383. Places without a prize count as 0 in
        // this, so a tie for fourth and fifth splits the fourth share.
        for (next = first; next < shares.size() && order[next]->score == order[first]->score;) ++next;
        const int sum = std::accumulate(shares.begin() + std::ptrdiff_t(first), shares.begin() + std::ptrdiff_t(next), 0);
        const int equals = int(next - first);
        for (std::size_t i = first; i < next; ++i) order[i]->payout = (sum + equals - 1) / equals; // the house adds what is missing to a chip
    }
    // The payouts are set by now. The callback must not destroy the tournament, which is still
    // used below.
    if (onFinished) onFinished(*this);
    Broadcast(TOURNAMENT_LOBBY_STATE_UPDATE, {Byte(phase), Int(0)});
    for (Player* player : house.people.In(room)) TellPrizes(*player);
}

// Once, at the end or when he comes to see how it went.
void Tournament::TellPrizes(Player& player) {
    Entrant* me = Find(*player.account);
    // The exchange marks him as told, so entering the finished tournament again sends nothing.
    if (!me || std::exchange(me->knowsPrizes, true)) return;
    TypedArray payouts;
    // Sent without names, in the order of the standings.
    for (const Entrant* entrant : Standings()) payouts.Add(Int(entrant->payout));
    player.Send(TOURNAMENT_CHIPS_PAYOUT, std::move(payouts));
}

void Tournament::Abort() {
    phase = Phase::FINISHED;
    // Step still reads the phase after this returns, so the tournament must outlive the callback.
    if (onAborted) onAborted(*this);
}

} // namespace pino::practice
