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
    TypedArray setup{Short(terms.seats)};
    for (int seat = 0; seat < terms.seats; ++seat) {
        Player& player = *table.players[std::size_t(seat)];
        options.isComputer[std::size_t(seat)] = player.IsComputer();
        setup.Add(player.Info(lobby.clock));
        lobby.house.people.Move(player, RoomOf(table));
    }
    setup.Add(Short(terms.rounds)).Add(terms.RulesText()).Add(Int(terms.stake));

    Send(-1, GAME_PRE_SETUP,
         TypedArray()
             .Add(TypedArray{Byte(terms.privacy), false, Short(GameTable::PAUSES), missingPlayerTime, "tbl_2", "cb_1"})
             .Add(TypedArray{Short(terms.rounds), Int(GameTable::LONG_TURN), Int(GameTable::SHORT_TURN)}));
    Send(-1, GAME_SETUP, std::move(setup));
    if (terms.stake > 0) Send(-1, START_CHIPS_GAME, TypedArray{Int(terms.stake)});
    game = std::make_unique<GameTable>(*this, options, lobby.random.Engine()(), lobby.clock);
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
}

void TableRoom::Send(int seat, ServerCommandTypes command, TypedObject parameters) {
    SendTo(seat, command, parameters);
}

// --- Coming and going

void TableRoom::Leave(Player& player, bool isOnPurpose) {
    const int seat = SeatOf(player);
    Player& successor = lobby.computers.Find(lobby, table.terms);
    lobby.Withdraw(successor);
    table.players[std::size_t(seat)] = &successor;
    successor.table = &table;
    player.table = nullptr;
    if (!isGameOver) {
        AbandonGame(*player.account);
        lobby.house.accounts.Save(*player.account);
        lobby.house.ledger.Settle(fmt::format("{} left by {}", gameKey, player.uid),
                                  {{player.uid, practice::goods::CHIPS, -table.terms.stake}});
        // Nobody is wronged when only computer players stay behind.
        if (isOnPurpose && table.HasPeople())
            lobby.bans[player.account->uid] = lobby.clock.RealTime() + banSeconds;
    }
    if (!table.HasPeople()) return; // the lobby takes the table away
    if (!isClosed) game->OnLeave(seat);
    const SocketEventData exit{.user = {player.account->uid, player.Name()}, .room = RoomOf(table)};
    for (Player* other : table.players) other->Send(SocketEvent::USER_EXIT_ROOM, exit);
    Send(-1, ServerCommandTypes::PLAYER_JOINED_LATELY,
         TypedArray{Short(seat), successor.Info(lobby.clock), Int(game->Points(seat))});
}

void TableRoom::OnTimeExpired(int seat) {
    Player& player = *table.players.at(std::size_t(seat));
    Send(-1, ServerCommandTypes::PLAYER_TIME_EXPIRED, TypedArray{player.Name()});
    Leave(player, false);
    lobby.house.people.Move(player, lobby.MainRoom());
}

// --- The end of a game

void TableRoom::OnGameOver(const TableResult& result) {
    isGameOver = true;
    const TableTerms& terms = table.terms;
    const int best = *std::ranges::max_element(result.points);
    const int winners = int(std::ranges::count(result.points, best));
    const int share = rules::Jackpot(terms.stake, terms.seats, TRIBUTE) / winners;
    double elo = 0;
    for (const Player* player : table.players) elo += player->account->elo;

    TypedArray names{false};
    std::vector<TypedArray> progress;
    std::vector<practice::Booking> bookings;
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
        bookings.push_back({player.uid, practice::goods::CHIPS, chips + after.reward});
    }
    lobby.house.database.Transact([&] {
        lobby.house.ledger.Settle(std::exchange(gameKey, practice::Ledger::NewKey("game")), bookings);
        for (const Player* player : table.players)
            if (!player->IsComputer()) lobby.house.accounts.Save(*player->account);
    });
    for (std::size_t seat = 0; seat < table.players.size(); ++seat) {
        TypedArray message = names;
        message.Add(progress[seat]);
        Send(int(seat), ServerCommandTypes::GAME_RESULT, std::move(message));
    }
}

} // namespace pino
