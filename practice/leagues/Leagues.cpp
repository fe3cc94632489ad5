#include "practice/leagues/Leagues.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "core/text/Times.h"
#include "practice/House.h"
#include "practice/PlayedGame.h"
#include "practice/lobby/Lobby.h"

namespace pino::practice {

namespace {

constexpr int scoreForGame = 1, scoreForVictory = 3;
constexpr int rowsPerPage = 20;

// Months are counted from the year 0.
constexpr int QuarterOf(int month) { return month / 3 * 3; }

// At noon, which is the same day almost everywhere.
std::string WriteFirstDay(int month) { return fmt::format("{:04}-{:02}-01 12:00:00", month / 12, month % 12 + 1); }

} // namespace

Leagues::Leagues(House& aHouse, Lobby& aLobby) : house(aHouse), lobby(aLobby) {
    house.database.Build("league", {"CREATE TABLE league_months (uid TEXT NOT NULL, month INTEGER NOT NULL, "
                                    "rounds INTEGER NOT NULL, score INTEGER NOT NULL, chips INTEGER NOT NULL, "
                                    "PRIMARY KEY (month, uid)) WITHOUT ROWID",
                                    "CREATE TABLE league_players (uid TEXT PRIMARY KEY, name TEXT NOT NULL, "
                                    "skill REAL NOT NULL) WITHOUT ROWID"});
    house.desk.OnGamePlayed(this, &Leagues::OnGamePlayed);
    house.desk.OnAction("league/get_page", this, &Leagues::GetPage);
    house.desk.OnAction("league/get_my_page", this, &Leagues::GetMyPage);
    house.desk.OnAction("league/get_hall_of_fame", this, &Leagues::GetHallOfFame);
    house.accounts.OnUse([this](Account& account) { Complete(account); });
}

// Everybody's rounds and value between two months.
const char* Leagues::RankingOf(int kind) {
    switch (kind) {
        case SCORE:
            return "SELECT uid, SUM(rounds) AS rounds, SUM(score) AS value FROM league_months "
                   "WHERE month BETWEEN ? AND ? GROUP BY uid";
        case SKILL:
            return "SELECT uid, SUM(rounds) AS rounds, skill AS value FROM league_months JOIN league_players USING (uid) "
                   "WHERE month BETWEEN ? AND ? GROUP BY uid";
        case CHIPS:
            return "SELECT uid, SUM(rounds) AS rounds, SUM(chips) AS value FROM league_months "
                   "WHERE month BETWEEN ? AND ? GROUP BY uid";
        default:
            throw BackendErrorType::ERROR_UNKNOWN;
    }
}

int Leagues::ThisMonth() const {
    const auto today = LocalDate(house.clock.Now());
    return int(today.year()) * 12 + int(unsigned(today.month())) - 1;
}

void Leagues::Complete(Account& account) const {
    const int quarter = QuarterOf(ThisMonth());
    auto row = house.database.Query("SELECT SUM(score) FROM league_months WHERE month BETWEEN ? AND ? AND uid = ?",
                                    quarter, quarter + 2, account.Uid());
    account.leagueScore = row.Next() ? int(row.Number(0)) : 0;
}

void Leagues::OnGamePlayed(const PlayedGame& game) {
    house.database.Keep([this, game, month = ThisMonth()] {
        for (const auto& [account, chips, isWon] : game.seats) {
            house.database.Run("INSERT INTO league_months VALUES (?, ?, ?, ?, ?) ON CONFLICT (month, uid) DO UPDATE SET "
                               "rounds = rounds + excluded.rounds, score = score + excluded.score, "
                               "chips = chips + excluded.chips",
                               account->Uid(), month, game.rounds, isWon ? scoreForVictory : scoreForGame, chips);
            house.database.Run("INSERT OR REPLACE INTO league_players VALUES (?, ?, ?)", account->Uid(), account->name,
                               account->skill);
            Complete(*account);
        }
    });
}

void Leagues::Begin() {
    if (house.database.Query("SELECT 1 FROM league_months LIMIT 1").Next()) return;
    // A few players, so that some have won more often than others.
    const std::vector<Player*>& all = house.people.Computers();
    const std::size_t count = std::min<std::size_t>(all.size(), 20);
    const TableTerms terms;
    if (count < std::size_t(terms.seats)) return;
    for (std::size_t i = 0; i < count; ++i)
        lobby.PlayUnseen(terms, {all[i], all[(i + 1) % count], all[(i + 5) % count]});
}

// --- What clients ask for

Leagues::Json Leagues::Row(const std::string& uid, const std::string& name) const {
    const auto account = house.people.AccountOf(uid);
    return account ? house.people.Json(*account) : Json{{"uid", uid}, {"displayName", EncodeBase64(name)}};
}

void Leagues::WritePage(Json& answer, int kind, int page, const std::string& wanted) {
    Begin();
    const int first = kind == CHIPS ? ThisMonth() : QuarterOf(ThisMonth());
    const std::string league = fmt::format("WITH league AS ({}), ranking AS (SELECT uid, rounds, value, "
                                           "RANK() OVER (ORDER BY value DESC) AS rank, "
                                           "ROW_NUMBER() OVER (ORDER BY value DESC, rounds, uid) - 1 AS place, "
                                           "COUNT(*) OVER () AS total FROM league) ",
                                           RankingOf(kind));
    const int last = first + (kind == CHIPS ? 0 : 2);
    if (!wanted.empty())
        if (auto row = house.database.Query((league + "SELECT place FROM ranking WHERE uid = ?").c_str(), first, last, wanted);
            row.Next())
            page = int(row.Number(0)) / rowsPerPage;
    answer["content"] = Json::array();
    answer["currentPage"] = page;
    answer["totalPages"] = 0;
    for (auto row = house.database.Query((league + "SELECT uid, name, rounds, value, rank, total FROM ranking "
                                                   "JOIN league_players USING (uid) WHERE place BETWEEN ? AND ? ORDER BY place")
                                             .c_str(),
                                         first, last, page * rowsPerPage, page * rowsPerPage + rowsPerPage - 1);
         row.Next();) {
        Json entry = Row(row.Text(0), row.Text(1));
        entry["rounds"] = row.Number(2);
        entry["score"] = row.Real(3);
        entry["rank"] = row.Number(4);
        answer["content"].push_back(std::move(entry));
        answer["totalPages"] = (row.Number(5) + rowsPerPage - 1) / rowsPerPage;
    }
}

void Leagues::GetPage(const GatewayRequest& request, Json& answer) {
    const int page = request.Number("page").value_or(0);
    if (page < 0 || page > 1000000) throw BackendErrorType::ERROR_UNKNOWN;
    WritePage(answer, request.Number("mode").value_or(-1), page);
}

void Leagues::GetMyPage(const GatewayRequest& request, Json& answer) {
    WritePage(answer, request.Number("mode").value_or(-1), 0, request.account->Uid());
}

// The best of every period that is over, the newest first. The date is the day after it.
void Leagues::GetHallOfFame(const GatewayRequest& request, Json& answer) {
    const int mode = request.Number("mode").value_or(-1), page = request.Number("page").value_or(0);
    if ((mode != 0 && mode != 2) || page < 0 || page > 1000000) throw BackendErrorType::ERROR_UNKNOWN;
    const int months = mode == 0 ? 3 : 1, now = ThisMonth() / months;
    const char* sum = mode == 0 ? "score" : "chips";
    answer["content"] = Json::array();
    answer["currentPage"] = page;
    answer["totalPages"] = 0;
    const std::string sql = fmt::format(
        "WITH periods AS (SELECT month / {0} AS period, uid, SUM(rounds) AS rounds, SUM({1}) AS value FROM league_months "
        "WHERE month / {0} < ? GROUP BY period, uid), winners AS (SELECT *, RANK() OVER (PARTITION BY period ORDER BY "
        "value DESC) AS rank FROM periods), halls AS (SELECT *, COUNT(*) OVER () AS total FROM winners WHERE rank = 1) "
        "SELECT uid, name, rounds, value, period, total FROM halls JOIN league_players USING (uid) "
        "ORDER BY period DESC, uid LIMIT ? OFFSET ?",
        months, sum);
    for (auto row = house.database.Query(sql.c_str(), now, rowsPerPage, page * rowsPerPage); row.Next();) {
        Json entry = Row(row.Text(0), row.Text(1));
        entry["rounds"] = row.Number(2);
        entry["score"] = row.Real(3);
        entry["rank"] = 1;
        entry["date"] = WriteFirstDay(int(row.Number(4) + 1) * months);
        answer["content"].push_back(std::move(entry));
        answer["totalPages"] = (row.Number(5) + rowsPerPage - 1) / rowsPerPage;
    }
}

} // namespace pino::practice
