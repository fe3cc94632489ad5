#include "practice/lobby/TableRoom.h"

#include <algorithm>
#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "practice/House.h"

namespace pino::practice {

namespace {

constexpr Int firstRoomId = 1000;
constexpr double banSeconds = 120;
// So long the others wait for those who are missing, together: they see it run down.
constexpr Int missingPlayerTime = 60000;

} // namespace

// Both the number and the name follow from the table: table 7 has room 1007, "pino_7".
SocketRoom TableRoom::RoomOf(const Table& table) {
    return {firstRoomId + table.id, fmt::format("pino_{}", table.id), {}};
}

TableRoom::TableRoom(Lobby& aLobby, Table& aTable)
    : lobby(aLobby), table(aTable), gameKey(Ledger::NewKey("game")) {
    using enum ServerCommandTypes;
    const TableTerms& terms = table.terms;
    for (Player* player : table.players) lobby.house.people.Move(*player, RoomOf(table));
    // The game has to exist before the messages below, which ask it for its pauses and rounds.
    game = std::make_unique<GameTable>(*this, Options(), lobby.random.Engine()(), lobby.clock);
    Send(-1, GAME_PRE_SETUP, PreSetup());
    Send(-1, GAME_SETUP, Setup());
    if (terms.stake > 0) Send(-1, START_CHIPS_GAME, TypedArray{Int(terms.stake)});
}

TableRoom::TableRoom(Lobby& aLobby, Table& aTable, const nlohmann::json& saved)
    : lobby(aLobby), table(aTable), gameKey(saved.at("key")), isAsleep(true) {
    for (const nlohmann::json& each : saved.at("absent")) {
        const auto account = lobby.house.accounts.Find(each.at("uid"));
        if (!account) throw std::invalid_argument("a player who does not exist any more");
        Absent& gone = absent.emplace_back(Absent{account, each.at("seat"), nullptr});
        // Without a seat he is only remembered, so that he can still return; a computer player
        // holds his place.
        if (!each.at("hasSeat")) continue;
        gone.standIn = std::make_unique<Player>();
        gone.standIn->id = account->uid;
        gone.standIn->uid = account->Uid();
        gone.standIn->account = account;
        gone.standIn->table = &table;
        table.players.at(std::size_t(gone.seat)) = gone.standIn.get();
    }
    game = std::make_unique<GameTable>(*this, Options(), lobby.random.Engine()(), lobby.clock, saved.at("game"));
}

nlohmann::json TableRoom::Save() const {
    return {{"key", gameKey}, {"game", game->Save()}, {"absent", SavePeople()}};
}

// All count as being away: after this run nobody is connected.
nlohmann::json TableRoom::SavePeople() const {
    nlohmann::json people = nlohmann::json::array();
    const auto add = [&](const Account& account, int seat, bool hasSeat) {
        people.push_back({{"uid", account.uid}, {"seat", seat}, {"hasSeat", hasSeat}});
    };
    for (std::size_t seat = 0; seat < table.players.size(); ++seat)
        if (!table.players[seat]->IsComputer()) add(*table.players[seat]->account, int(seat), true);
    for (const Absent& each : absent)
        if (!each.standIn) add(*each.account, each.seat, false);
    return people;
}

TableOptions TableRoom::Options() const {
    const TableTerms& terms = table.terms;
    TableOptions options{.players = terms.seats, .rounds = terms.rounds, .rules = terms.RuleSet(), .stake = terms.stake};
    // A match is over after one game.
    options.isSingleGame = table.match != nullptr;
    for (std::size_t seat = 0; seat < table.players.size(); ++seat) options.isComputer[seat] = table.players[seat]->IsComputer();
    return options;
}

TypedArray TableRoom::PreSetup() const {
    // Computer players have chosen nothing: everybody sees his own.
    const bool hasLook = !table.Host().IsComputer();
    const auto& look = table.Host().account->look;
    return TypedArray()
        .Add(TypedArray{Byte(table.terms.privacy), game->IsPaused(), Short(game->PausesLeft()), missingPlayerTime,
                        hasLook ? look.table : "", hasLook ? look.cardBack : ""})
        .Add(TypedArray{Short(table.terms.rounds), Int(GameTable::LONG_TURN), Int(GameTable::SHORT_TURN)});
}

TypedArray TableRoom::Setup() const {
    TypedArray setup{Short(table.terms.seats)};
    // A seat is free while somebody is away.
    for (const Player* player : table.players) setup.Add(player->session || player->IsComputer() ? player->Info(lobby.clock) : TypedArray());
    setup.Add(Short(game->RoundsLeft())).Add(table.terms.RulesText()).Add(Int(table.terms.stake));
    return setup;
}

TableRoom::~TableRoom() = default;

void TableRoom::Step() {
    // The time is noted even while the room sleeps, or its first step after waking would count the
    // whole sleep as waiting.
    const double now = lobby.clock.FrameTime(), passed = now - std::exchange(lastStep, now);
    if (isClosed || isAsleep) return;
    game->Step();
    AwaitMissing(passed);
}

// Once: afterwards nobody waits longer for them than for any turn. They find their seats again as long as the game goes on.
void TableRoom::AwaitMissing(double passed) {
    // The 60 seconds are shared by all absences of a game: after one of 40 seconds, the next is
    // waited for only 20.
    constexpr double patience = missingPlayerTime / 1000.0;
    const bool isWaiting = std::ranges::any_of(table.players, [](const Player* player) { return player->session != nullptr; }) &&
                           std::ranges::any_of(absent, [](const Absent& each) { return each.standIn != nullptr; });
    // Decided only while nobody is waited for. Otherwise a pause that lasts beyond the limit would
    // end the patience before the seats are taken over below.
    if (!isWaiting) isPatient = missedFor < patience;
    if (!isWaiting || !isPatient || isGameOver) return;
    missedFor += passed;
    if (missedFor < patience || game->IsPaused()) return;
    for (std::size_t i = 0; i < absent.size(); ++i)
        if (absent[i].standIn) OnTimeExpired(absent[i].seat);
}

// Only for somebody who still has his seat, so ask before TakeOver. For others it gives the number
// of players, which is no seat.
int TableRoom::SeatOf(const Player& player) const {
    return int(std::ranges::find(table.players, &player) - table.players.begin());
}

// --- From and to the clients

void TableRoom::OnRequest(Player& player, ServerCommandTypes command, const TypedArray& arguments) {
    if (isClosed) return; // a vote that came too late
    // A yes that he cannot pay for becomes a no, so the game still gets his vote.
    if (command == ServerCommandTypes::COMMON_C_VOTE_YES && player.account->chips < table.terms.stake) {
        player.Send(ServerCommandTypes::NOT_ENOUGH_CHIPS, TypedArray());
        command = ServerCommandTypes::COMMON_C_VOTE_NO;
    }
    game->OnRequest(SeatOf(player), command, arguments);
}

template <class T>
void TableRoom::SendTo(int seat, ServerCommandTypes command, const T& content) {
    // A negative seat means the whole table.
    if (seat >= 0) return table.players.at(std::size_t(seat))->Send(command, content);
    for (Player* player : table.players) player->Send(command, content);
}

void TableRoom::Send(int seat, ServerCommandTypes command, TypedArray arguments) {
    isChanged = true;
    SendTo(seat, command, arguments);
    // The last round is left out here because OnGameOver reports it; otherwise it would count
    // twice.
    if (command == ServerCommandTypes::END_ROUND && game->RoundsLeft() > 0) TellRound(game->Round());
}

void TableRoom::Send(int seat, ServerCommandTypes command, TypedObject parameters) {
    SendTo(seat, command, parameters);
}

// --- The stakes

namespace {

// Taking the stakes has its own key, apart from the payment at the end, so that GiveStakesBack can
// name just the stakes.
std::string StakesKey(const std::string& gameKey) {
    return gameKey + " stakes";
}

} // namespace

// Stored first: if the service ends in between, the next run takes them.
void TableRoom::TakeStakes() {
    lobby.Store(table);
    std::vector<Booking> stakes;
    // Only people are listed, so computer players pay nothing. Each is booked with the negative
    // stake: -50 at a table for 50.
    for (const nlohmann::json& each : SavePeople())
        stakes.push_back({std::to_string(each.at("uid").get<int>()), goods::CHIPS, -table.terms.stake});
    lobby.house.ledger.Settle(StakesKey(gameKey), stakes);
}

void TableRoom::GiveStakesBack(House& house, int tableId, const std::string& gameKey, const nlohmann::json& people) {
    std::vector<std::string> owners;
    for (const nlohmann::json& each : people) owners.push_back(std::to_string(each.at("uid").get<int>()));
    // Giving back and forgetting the table belong to one piece of work, so a returned stake and a
    // table that could be continued do not remain side by side. The work holds copies, and needs
    // neither the room nor the table.
    house.database.Keep([=, &house] {
        house.ledger.GiveBack(StakesKey(gameKey), owners);
        Lobby::ForgetTable(house, tableId);
    });
}

// --- Coming and going

void TableRoom::Leave(Player& player, bool isOnPurpose) {
    const int seat = SeatOf(player);
    const bool isFree = isGameOver; // the others may begin another game as soon as he is gone
    player.table = nullptr;
    // Before HasPeople is asked below, so that whoever leaves does not count as one of the people
    // he leaves behind.
    TakeOver(seat);
    if (isFree) return;
    if (table.match) table.match->OnMatchLeft(player, isOnPurpose);
    Abandon(player.account);
    // Nobody is wronged when only computer players stay behind.
    if (isOnPurpose && table.HasPeople()) lobby.bans[player.account->uid] = lobby.clock.RealTime() + banSeconds;
}

// A way out in the first seconds that costs neither stake nor trust. On false nothing has changed,
// and the player still has his seat. In a match no stake is returned; the match is told instead.
bool TableRoom::LetGo(Player& player) {
    constexpr double unseen = 4; // seconds: the cards are being dealt
    if (lobby.clock.RealTime() - start > unseen) return false;
    player.table = nullptr;
    if (table.match) table.match->OnMatchLeft(player, false);
    else lobby.house.ledger.Settle(fmt::format("back: {} {}", StakesKey(gameKey), player.uid), {{player.uid, goods::CHIPS, table.terms.stake}});
    lobby.house.people.Move(player, lobby.MainRoom());
    TakeOver(SeatOf(player));
    return true;
}

// A game that was not played to its end: the stake is lost.
void TableRoom::Abandon(const std::shared_ptr<Account>& account) {
    // Lowers his trust, and reports him alone, without a round, to the desk.
    AbandonGame(*account);
    lobby.house.accounts.Save(account->uid);
    TellRound(nullptr, account);
}

// Whoever has spent his stake since he agreed to another game.
void TableRoom::SendAway(Player& player) {
    player.table = nullptr;
    TakeOver(SeatOf(player));
    if (const auto away = FindAbsent(player); away != absent.end()) {
        absent.erase(away);
        return;
    }
    lobby.house.people.Move(player, lobby.MainRoom());
    player.Send(ServerCommandTypes::NOT_ENOUGH_CHIPS, TypedArray());
}

void TableRoom::TakeOver(int seat) {
    isChanged = true;
    const Player& gone = *table.players[std::size_t(seat)];
    Player& successor = lobby.computers.Find(lobby, table.terms);
    // The computer player may still be waiting elsewhere, and must not be wanted at two tables.
    lobby.Withdraw(successor);
    table.players[std::size_t(seat)] = &successor;
    successor.table = &table;
    if (!table.HasPeople()) return; // the lobby takes the table away
    if (!isClosed) game->OnLeave(seat);
    TellLeft(gone);
    if (!isClosed) TellJoined(seat); // nobody would play on with him
}

void TableRoom::TellLeft(const Player& player) {
    const SocketEventData exit{.user = {player.account->uid, player.Name()}, .room = RoomOf(table)};
    for (Player* other : table.players) other->Send(SocketEvent::USER_EXIT_ROOM, exit);
}

void TableRoom::TellJoined(int seat) {
    const Player& joined = *table.players[std::size_t(seat)];
    // The points belong to the seat, so the newcomer continues with those of his predecessor.
    const TypedArray news{Short(seat), joined.Info(lobby.clock), Int(game->Points(seat))};
    for (Player* other : table.players)
        if (other != &joined) other->Send(ServerCommandTypes::PLAYER_JOINED_LATELY, news);
}

// With somebody gone, the report names only him; without, it names all who sit at the table now.
void TableRoom::TellRound(const TableRound* round, const std::shared_ptr<Account>& gone) {
    PlayedRound played{table.id, table.terms.stake, table.terms.rules, round, {}, lobby.clock.Now()};
    if (gone) played.players.push_back(gone);
    else
        for (const Player* player : table.players) played.players.push_back(player->account);
    lobby.house.desk.RoundPlayed(played);
}

void TableRoom::OnTimeExpired(int seat) {
    Player& player = *table.players.at(std::size_t(seat));
    Send(-1, ServerCommandTypes::PLAYER_TIME_EXPIRED, TypedArray{player.Name()});
    if (const auto away = FindAbsent(player); away != absent.end()) {
        TakeOver(seat);
        away->standIn = nullptr;
        return;
    }
    player.table = nullptr;
    // He is still connected but did not act in time. He loses the seat yet is remembered, and is
    // counted as having abandoned the game only if he is not back at its end.
    absent.push_back({player.account, seat, nullptr});
    TakeOver(seat);
    if (table.match) table.match->OnMatchLeft(player, false);
}

// --- Coming back

std::vector<TableRoom::Absent>::iterator TableRoom::FindAbsent(const Player& player) {
    return std::ranges::find(absent, player.account, &Absent::account);
}

// Holds the seat with a copy that has no session. The game is not told that anybody left, so no
// computer player takes over until AwaitMissing or a turn runs out of time.
void TableRoom::KeepSeat(Player& player) {
    const int seat = SeatOf(player);
    Player& standIn = *absent.emplace_back(Absent{player.account, seat, std::make_unique<Player>(player)}).standIn;
    standIn.session = nullptr;
    table.players[std::size_t(seat)] = &standIn;
    player.table = nullptr;
    TellLeft(player);
    if (table.match) table.match->OnMatchLeft(player, false);
}

bool TableRoom::Return(Player& player) {
    using enum ServerCommandTypes;
    const auto found = FindAbsent(player);
    if (found == absent.end()) return false;
    const int seat = found->seat;
    table.players[std::size_t(seat)]->table = nullptr;
    table.players[std::size_t(seat)] = &player;
    player.table = &table;
    absent.erase(found);
    isAsleep = false;
    // The game hears of him before its state is written, so that what he receives already includes
    // his return.
    game->OnReturn(seat);

    lobby.Unsubscribe(player);
    lobby.house.people.Move(player, RoomOf(table));
    player.Send(GAME_PRE_SETUP, PreSetup());
    TypedArray state = Setup();
    game->WriteState(state, seat);
    player.Send(SYNCHRONIZE, std::move(state));
    if (table.terms.stake > 0) player.Send(START_CHIPS_GAME, TypedArray{Int(table.terms.stake)});
    // Only after the state, because the question makes sense only to a client that knows the
    // table.
    game->RepeatQuestion(seat);
    TellJoined(seat);
    if (table.match) table.match->OnMatchResumed(player);
    return true;
}

void TableRoom::GiveUpSeat(const Player& player) {
    const auto found = FindAbsent(player);
    if (found == absent.end()) return;
    const Absent gone = std::move(*found);
    absent.erase(found);
    if (gone.standIn) TakeOver(gone.seat);
    Abandon(gone.account);
}

// --- The end of a game

void TableRoom::OnGameOver(const TableResult& result) {
    // Set first: from here on Leave costs nothing, and nobody is waited for.
    isGameOver = true;
    for (const Absent& each : absent) {
        if (each.standIn) continue;
        Abandon(each.account);
        // He may still be asked whether he goes back.
        Player* player = lobby.house.people.Find(each.account->Uid());
        if (player && player->IsInLobby() && !player->table) player->SendError(ServerErrorType::GAME_ENDED);
    }
    const TableTerms& terms = table.terms;
    const PlayedGame played = Judge(terms, table.players, result.points);
    // This changes the accounts, so it must run once for each game and before PayOut saves them.
    const std::vector<Progress> progress = FinishGame(played, terms.stake);
    PayOut(played, progress);
    TypedArray names{false};
    for (const auto& [account, chips, isWon] : played.seats) names.Add(account->name).Add(Int(chips));
    lobby.house.desk.GamePlayed(played);
    TellRound(game->Round());
    for (std::size_t seat = 0; seat < table.players.size(); ++seat) {
        // All get the same names and chips, followed by the progress of their own seat.
        TypedArray message = names;
        message.Add(progress[seat].message);
        Send(int(seat), ServerCommandTypes::GAME_RESULT, std::move(message));
    }
    if (table.match) table.match->OnMatchOver(table, result.points);
    ForgetAbsent();
}

// Chips and standing change together, or not yet.
void TableRoom::PayOut(const PlayedGame& played, const std::vector<Progress>& progress) {
    std::vector<Booking> bookings;
    for (std::size_t seat = 0; seat < played.seats.size(); ++seat) {
        const auto& [account, chips, isWon] = played.seats[seat];
        // The stake was taken at the start, so it is added back to the net result. At a stake of
        // 30, a share of 80 is a net 50 and books 80; a loser's -30 books 0. Rewards for new
        // levels come on top.
        bookings.push_back({account->Uid(), goods::CHIPS, table.terms.stake + chips + progress[seat].reward});
    }
    // The key is exchanged at once, so the next game never books under that of the finished one.
    lobby.house.database.Keep([=, &house = lobby.house, id = table.id, key = std::exchange(gameKey, Ledger::NewKey("game"))] {
        house.ledger.Settle(key, bookings);
        for (const auto& seat : played.seats) house.accounts.Save(seat.account->uid);
        Lobby::ForgetTable(house, id); // nobody plays it to its end once more
    });
}

void TableRoom::OnAnotherGame() {
    isGameOver = false;
    // Goes through a copy, as SendAway puts others into the seats meanwhile.
    for (Player* player : std::vector(table.players))
        if (!player->IsComputer() && player->account->chips < table.terms.stake) SendAway(*player);
    Send(-1, ServerCommandTypes::GAME_PRE_SETUP, PreSetup()); // it has its own pauses
    // Last, when those who cannot pay have been replaced, so that they are not charged.
    TakeStakes();
}

// Who is still away finds the lobby.
void TableRoom::ForgetAbsent() {
    for (Absent& each : std::exchange(absent, {}))
        if (each.standIn) TakeOver(each.seat);
}

void TableRoom::OnClosed() {
    // Before the seats are given away, so that TakeOver neither tells the game nor announces
    // newcomers.
    isClosed = true;
    ForgetAbsent();
}

// Ends the table early. Stakes go back only while a game is running, since a finished one has been
// paid out; hence the check before the flag is set. A match gets the points as they stand.
void TableRoom::CallOff() {
    if (!isGameOver) GiveStakesBack();
    isGameOver = isClosed = true;
    std::vector<int> points;
    for (int seat = 0; seat < table.terms.seats; ++seat) points.push_back(game->Points(seat));
    if (table.match) table.match->OnMatchOver(table, points);
    ForgetAbsent();
}

} // namespace pino::practice
