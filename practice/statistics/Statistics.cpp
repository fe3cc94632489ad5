#include "practice/statistics/Statistics.h"

#include <fmt/chrono.h>
#include <nlohmann/json.hpp>

#include "core/text/Numbers.h"
#include "practice/House.h"
#include "practice/table/RoundRecord.h"

namespace pino::practice {

using Json = nlohmann::json;

namespace {

constexpr int maxItemsPerPage = 100;

// A player at a table: what both lists tell of a round.
struct Part {
    std::string uid, name;
    int gameType = int(PinoGameType::LEFT_GAME);
    bool isDeclarer = false;
    int score = 0;
    std::string cards = {};
};

// The more somebody has played, the surer his skill is. What is shown is the mean less three deviations.
double Deviation(const Account& account) { return 8.0 / std::sqrt(1 + account.roundsPlayed / 30.0); }

// In the order in which players hold them.
std::string WriteHand(std::vector<CardFace> cards, CardSuit trump) {
    constexpr rules::SuitOrder suits{CardSuit::CLUBS, CardSuit::HEARTS, CardSuit::SPADES, CardSuit::DIAMONDS};
    std::ranges::sort(cards, [&](CardFace x, CardFace y) { return rules::CompareInHand(x, y, trump, suits) < 0; });
    std::string text;
    for (const CardFace card : cards) text += fmt::format("{}{:02}", int(card.suit) - 1, int(card.value) - 1);
    return text;
}

Part PartOf(const Account& account, const TableRound* round, int seat) {
    Part part{account.Uid(), account.name};
    if (!round) return part;
    const OpenRound& open = round->Open();
    part.gameType = int(open.contract.game);
    part.isDeclarer = open.declarer == seat;
    part.score = round->Score(open.form.Team(seat));
    part.cards = WriteHand(round->Record().deal.hands[std::size_t(seat)], rules::TrumpOf(open.contract.game));
    return part;
}

} // namespace

Statistics::Statistics(House& aHouse) : house(aHouse) {
    house.database.Build("statistics",
                         {"CREATE TABLE statistics_rounds (id INTEGER PRIMARY KEY AUTOINCREMENT, table_id INTEGER NOT NULL,"
                          " date TEXT NOT NULL, is_chips INTEGER NOT NULL, rules TEXT, players INTEGER NOT NULL, record TEXT)",
                          "CREATE INDEX statistics_by_table ON statistics_rounds (table_id)",
                          "CREATE TABLE statistics_players (id INTEGER PRIMARY KEY AUTOINCREMENT, round_id INTEGER NOT NULL,"
                          " uid TEXT NOT NULL, name TEXT NOT NULL, game_type INTEGER NOT NULL, is_declarer INTEGER NOT NULL,"
                          " score INTEGER NOT NULL, cards TEXT NOT NULL, league_score INTEGER NOT NULL, rounds_played INTEGER NOT NULL,"
                          " chips INTEGER NOT NULL, mean REAL NOT NULL, deviation REAL NOT NULL)",
                          "CREATE INDEX statistics_by_player ON statistics_players (uid, id)",
                          "CREATE INDEX statistics_by_round ON statistics_players (round_id)"});
    house.desk.OnRoundPlayed(this, &Statistics::Keep);
    house.desk.OnForget(this, &Statistics::Forget);
    house.desk.OnAction("stats/get_user_page", this, &Statistics::UserPage);
    house.desk.OnAction("stats/get_table", this, &Statistics::Table);
}

void Statistics::Keep(const PlayedRound& played) {
    struct Row {
        Part part;
        int leagueScore, rounds, chips;
        double mean, deviation;
    };
    std::vector<Row> rows;
    for (std::size_t seat = 0; seat < played.players.size(); ++seat) {
        const Account& account = *played.players[seat];
        const double deviation = Deviation(account);
        rows.push_back({PartOf(account, played.round, int(seat)), account.leagueScore, account.roundsPlayed, account.chips,
                        account.skill + 3 * deviation, deviation});
    }
    const std::string record = played.round ? WriteRecord(played.round->Record()) : "", rules = WriteList(played.rules);
    const std::string date = fmt::format("{:%Y-%m-%d %H:%M:%S}", fmt::gmtime(std::chrono::system_clock::to_time_t(house.clock.Now())));
    house.database.Keep([=, &database = house.database, table = played.tableId, hasStake = played.stake > 0] {
        database.Run("INSERT INTO statistics_rounds (table_id, date, is_chips, rules, players, record) VALUES (?, ?, ?, ?, ?, ?)",
                     table, date, hasStake, rules, rows.size(), record);
        const auto round = database.LastId();
        for (const auto& [part, leagueScore, rounds, chips, mean, deviation] : rows)
            database.Run("INSERT INTO statistics_players (round_id, uid, name, game_type, is_declarer, score, cards, league_score,"
                         " rounds_played, chips, mean, deviation) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
                         round, part.uid, part.name, part.gameType, part.isDeclarer, part.score, part.cards, leagueScore, rounds,
                         chips, mean, deviation);
    });
}

// His seat stays, without him: the others can still look at the round.
void Statistics::Forget(const std::string& uid) {
    house.database.Run("UPDATE statistics_players SET uid = '', name = '–', league_score = 0, rounds_played = 0, chips = 0, mean = 0,"
                       " deviation = 0 WHERE uid = ?", uid);
}

// The first page of one's own is for everybody.
void Statistics::UserPage(const GatewayRequest& request, Json& answer) {
    const std::string uid = request.Text("uid");
    const int page = std::max(0, request.Number("page").value_or(0));
    const int size = std::clamp(request.Number("itemsPerPage").value_or(maxItemsPerPage), 1, maxItemsPerPage);
    if ((page > 0 || uid != request.account->Uid()) && !request.account->HasPremium(house.clock))
        throw BackendErrorType::ERROR_PREMIUM_REQUIRED;
    if (uid.empty()) throw BackendErrorType::ERROR_USER_NOT_FOUND; // all whose accounts are deleted
    auto count = house.database.Query("SELECT COUNT(*) FROM statistics_players WHERE uid = ?", uid);
    const int total = count.Next() ? int(count.Number(0)) : 0;
    answer["currentPage"] = page;
    answer["totalPages"] = (total + size - 1) / size;
    Json& content = answer["content"] = Json::array();
    for (auto row = house.database.Query(
             "SELECT p.id, r.table_id, r.id, r.date, p.game_type, p.is_declarer, p.score, p.league_score, p.rounds_played, p.chips,"
             " p.mean, p.deviation, r.is_chips, p.cards, r.rules, r.players, r.record <> '' FROM statistics_players p"
             " JOIN statistics_rounds r ON r.id = p.round_id WHERE p.uid = ? ORDER BY p.id DESC LIMIT ? OFFSET ?",
             uid, size, std::int64_t(page) * size);
         row.Next();) {
        const std::string rules = row.Text(14);
        content.push_back({{"id", row.Number(0)},
                           {"table_id", row.Number(1)},
                           {"round_id", row.Number(2)},
                           {"uid", uid},
                           {"date", row.Text(3) + "Z"},
                           {"solotype", row.Number(4)},
                           {"isSoloplayer", row.Number(5)},
                           {"score", row.Number(6)},
                           {"leagueScore", row.Number(7)},
                           {"roundsPlayedLeague", row.Number(8)},
                           {"roundsPlayedIsko", row.Number(8)},
                           {"chips", row.Number(9)},
                           {"chipsTotal", row.Number(9)},
                           {"mean", row.Real(10)},
                           {"stddev", row.Real(11)},
                           {"isChips", row.Number(12)},
                           {"league", 1},
                           {"canceled", 0},
                           {"cards", row.Text(13)},
                           {"rules", rules.empty() ? Json() : Json(rules)},
                           {"numPlayers", row.Number(15)},
                           {"replayAvailable", row.Number(16) != 0}});
    }
}

void Statistics::Table(const GatewayRequest& request, Json& answer) {
    if (!request.account->HasPremium(house.clock)) throw BackendErrorType::ERROR_PREMIUM_REQUIRED;
    Json& content = answer["content"] = Json::array();
    for (auto row = house.database.Query(
             "SELECT p.id, r.table_id, r.id, r.date, p.uid, p.name, p.game_type, p.score, r.is_chips, p.cards FROM statistics_rounds r"
             " JOIN statistics_players p ON p.round_id = r.id WHERE r.table_id = ? ORDER BY r.id DESC, p.id",
             request.Number("tableId").value_or(0));
         row.Next();) {
        const auto account = house.people.AccountOf(row.Text(4));
        Json item = account ? house.people.Json(*account) : Json{{"uid", row.Text(4)}};
        item["displayName"] = account ? account->name : row.Text(5);
        if (account && account->clan.id) item["clan_name"] = account->clan.name;
        item.update({{"id", row.Number(0)},
                     {"table_id", row.Number(1)},
                     {"round_id", row.Number(2)},
                     {"date", row.Text(3) + "Z"},
                     {"solotype", row.Number(6)},
                     {"score", row.Number(7)},
                     {"isChips", row.Number(8)},
                     {"league", 1},
                     {"canceled", 0},
                     {"cards", row.Text(9)}});
        content.push_back(std::move(item));
    }
}

} // namespace pino::practice
