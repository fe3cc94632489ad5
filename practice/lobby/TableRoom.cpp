#include "practice/lobby/TableRoom.h"

#include <algorithm>
#include <fmt/format.h>

#include "practice/House.h"
#include "practice/lobby/Standing.h"

namespace pino {

namespace {

constexpr Int firstRoomId = 1000;
constexpr double banSeconds = 120;
// How long the others see that somebody is missing.
constexpr Int missingPlayerTime = 60000;

} // namespace

SocketRoom TableRoom::RoomOf(const Table& table) {
    return {firstRoomId + table.id, fmt::format("pino_{}", table.id), {}};
}

TableRoom::TableRoom(Lobby& aLobby, Table& aTable)
    : lobby(aLobby), table(aTable), gameKey(practice::Ledger::NewKey("game")) {
    using enum ServerCommandTypes;
    const TableTerms& terms = table.terms;
    TableOptions options{
        .players = terms.seats, .rounds = terms.rounds, .rules = terms.RuleSet(), .stake = terms.stake};
    for (int seat = 0; seat < terms.seats; ++seat) {
        Player& player = *table.players[std::size_t(seat)];
        options.isComputer[std::size_t(seat)] = player.IsComputer();
        lobby.house.people.Move(player, RoomOf(table));
    }
    game = std::make_unique<GameTable>(*this, options, lobby.random.Engine()(), lobby.clock);
    Send(-1, GAME_PRE_SETUP, PreSetup());
    Send(-1, GAME_SETUP, Setup());
    if (terms.stake > 0) Send(-1, START_CHIPS_GAME, TypedArray{Int(terms.stake)});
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
    for (const Player* player : table.players) setup.Add(player->Info(lobby.clock));
    setup.Add(Short(game->RoundsLeft())).Add(table.terms.RulesText()).Add(Int(table.terms.stake));
    return setup;
}

TableRoom::~TableRoom() = default;

void TableRoom::Step() {
    if (!isClosed) game->Step();
}

int TableRoom::SeatOf(const Player& player) const {
    return int(std::ranges::find(table.players, &player) - table.players.begin());
}

// --- From and to the clients

void TableRoom::OnRequest(Player& player, ServerCommandTypes command, const TypedArray& arguments) {
    if (isClosed) return; // a vote that came too late
    if (command == ServerCommandTypes::COMMON_C_VOTE_YES && player.account->chips < table.terms.stake) {
        player.Send(ServerCommandTypes::NOT_ENOUGH_CHIPS, TypedArray());
        command = ServerCommandTypes::COMMON_C_VOTE_NO;
    }
    game->OnRequest(SeatOf(player), command, arguments);
}

template <class T>
void TableRoom::SendTo(int seat, ServerCommandTypes command, const T& content) {
    if (seat >= 0) return table.players.at(std::size_t(seat))->Send(command, content);
    for (Player* player : table.players) player->Send(command, content);
}

void TableRoom::Send(int seat, ServerCommandTypes command, TypedArray arguments) {
    if (command == ServerCommandTypes::ROUND_START) isGameOver = false;
    SendTo(seat, command, arguments);
    if (command == ServerCommandTypes::END_ROUND && game->RoundsLeft() > 0) TellRound(game->Round());
}

void TableRoom::Send(int seat, ServerCommandTypes command, TypedObject parameters) {
    SendTo(seat, command, parameters);
}

// --- Coming and going

void TableRoom::Leave(Player& player, bool isOnPurpose) {
    const int seat = SeatOf(player);
    player.table = nullptr;
    TakeOver(seat);
    if (isGameOver) return;
    Charge(player.account);
    // Nobody is wronged when only computer players stay behind.
    if (isOnPurpose && table.HasPeople()) lobby.bans[player.account->uid] = lobby.clock.RealTime() + banSeconds;
}

// For a game that was not played to its end.
void TableRoom::Charge(const std::shared_ptr<Account>& account) {
    AbandonGame(*account);
    Settle(fmt::format("{} left by {}", gameKey, account->Uid()), {{account, -table.terms.stake}});
    TellRound(nullptr, account);
}

void TableRoom::TakeOver(int seat) {
    const Player& gone = *table.players[std::size_t(seat)];
    Player& successor = lobby.computers.Find(lobby, table.terms);
    lobby.Withdraw(successor);
    table.players[std::size_t(seat)] = &successor;
    successor.table = &table;
    if (!table.HasPeople()) return; // the lobby takes the table away
    if (!isClosed) game->OnLeave(seat);
    TellLeft(gone);
    TellJoined(seat);
}

void TableRoom::TellLeft(const Player& player) {
    const SocketEventData exit{.user = {player.account->uid, player.Name()}, .room = RoomOf(table)};
    for (Player* other : table.players) other->Send(SocketEvent::USER_EXIT_ROOM, exit);
}

void TableRoom::TellJoined(int seat) {
    const Player& joined = *table.players[std::size_t(seat)];
    const TypedArray news{Short(seat), joined.Info(lobby.clock), Int(game->Points(seat))};
    for (Player* other : table.players)
        if (other != &joined) other->Send(ServerCommandTypes::PLAYER_JOINED_LATELY, news);
}

void TableRoom::TellRound(const TableRound* round, const std::shared_ptr<Account>& gone) {
    practice::PlayedRound played{table.id, table.terms.stake, table.terms.rules, round, {}};
    if (gone) played.players.push_back(gone);
    else
        for (const Player* player : table.players) played.players.push_back(player->account);
    lobby.house.desk.RoundPlayed(played);
}

// Chips and standing change together, or not yet.
void TableRoom::Settle(const std::string& key, const std::vector<Change>& changes) {
    std::vector<practice::Booking> bookings;
    std::vector<std::shared_ptr<Account>> accounts;
    for (const auto& [account, chips] : changes) {
        if (account->uid < 0) continue; // a computer player
        bookings.push_back({account->Uid(), practice::goods::CHIPS, chips});
        accounts.push_back(account);
    }
    lobby.house.database.Keep([=, &house = lobby.house] {
        house.ledger.Settle(key, bookings);
        for (const auto& account : accounts) house.accounts.Save(*account);
    });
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
    absent.push_back({player.account, seat, nullptr});
    TakeOver(seat);
    lobby.house.people.Move(player, lobby.MainRoom());
}

// --- Coming back

std::vector<TableRoom::Absent>::iterator TableRoom::FindAbsent(const Player& player) {
    return std::ranges::find(absent, player.account, &Absent::account);
}

void TableRoom::KeepSeat(Player& player) {
    const int seat = SeatOf(player);
    auto standIn = std::make_unique<Player>(player);
    standIn->session = nullptr;
    table.players[std::size_t(seat)] = standIn.get();
    player.table = nullptr;
    absent.push_back({player.account, seat, std::move(standIn)});
    TellLeft(player);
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
    game->OnReturn(seat);

    lobby.Unsubscribe(player);
    lobby.house.people.Move(player, RoomOf(table));
    player.Send(GAME_PRE_SETUP, PreSetup());
    TypedArray state = Setup();
    game->WriteState(state, seat);
    player.Send(SYNCHRONIZE, std::move(state));
    if (table.terms.stake > 0) player.Send(START_CHIPS_GAME, TypedArray{Int(table.terms.stake)});
    game->RepeatQuestion(seat);
    TellJoined(seat);
    return true;
}

void TableRoom::GiveUpSeat(const Player& player) {
    const auto found = FindAbsent(player);
    if (found == absent.end()) return;
    Charge(found->account);
    absent.erase(found);
}

// --- The end of a game

void TableRoom::OnGameOver(const TableResult& result) {
    isGameOver = true;
    for (const Absent& each : absent)
        if (!each.standIn) Charge(each.account);
    const TableTerms& terms = table.terms;
    const int best = *std::ranges::max_element(result.points);
    const int winners = int(std::ranges::count(result.points, best));
    const int share = rules::Jackpot(terms.stake, terms.seats, TRIBUTE) / winners;
    double elo = 0;
    for (const Player* player : table.players) elo += player->account->elo;

    TypedArray names{false};
    std::vector<TypedArray> progress;
    std::vector<Change> changes;
    for (std::size_t seat = 0; seat < table.players.size(); ++seat) {
        Player& player = *table.players[seat];
        const bool isWon = result.points[seat] == best;
        const int chips = (isWon ? share : 0) - terms.stake;
        names.Add(player.Name()).Add(Int(chips));
        const Progress after = FinishGame(*player.account, {.rounds = terms.rounds,
                                                            .stake = terms.stake,
                                                            .isWon = isWon,
                                                            .opponentsElo = (elo - player.account->elo) / (terms.seats - 1)});
        progress.push_back(after.message);
        changes.push_back({player.account, chips + after.reward});
    }
    Settle(std::exchange(gameKey, practice::Ledger::NewKey("game")), changes);
    TellRound(game->Round());
    for (std::size_t seat = 0; seat < table.players.size(); ++seat) {
        TypedArray message = names;
        message.Add(progress[seat]);
        Send(int(seat), ServerCommandTypes::GAME_RESULT, std::move(message));
    }
    // Who is still away finds the lobby.
    for (Absent& each : std::exchange(absent, {}))
        if (each.standIn) TakeOver(each.seat);
}

} // namespace pino
