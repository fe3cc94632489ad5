/*
 * Keeps the score of finished games by player, clan and month, and answers clients with rankings
 * and halls of fame computed from those rows at each request. A new period therefore needs no
 * reset: the queries just look at other months. Accounts carry a copy of their sums for the
 * quarter, which Complete refills after a game and when the quarter changes. Step does what
 * depends on time: it renews the tickets of clans and hands the results of finished quarters to
 * the ClanBook. A ticket, paid from the clan's bank, decides at the end of a game whether it
 * counts in the ranking of clans.
 */
#include "practice/leagues/Leagues.h"

#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Encoding.h"
#include "base/Random.h"
#include "core/text/Times.h"
#include "practice/House.h"
#include "practice/PlayedGame.h"
#include "practice/clans/Clans.h"
#include "practice/lobby/Lobby.h"

namespace pino::practice {

namespace {

// A victory brings 3 in all, not 3 on top of the 1 for playing. BeginPast relies on that when it
// adds only the difference for each victory.
constexpr int scoreForGame = 1, scoreForVictory = 3;
constexpr int rowsPerPage = 20;
constexpr int clanLeague = 4; // the mode of clients
constexpr int ticketSeconds = 30 * 24 * 3600;

// Months are counted from the year 0.
constexpr int NumberOf(std::chrono::year_month month) { return int(month.year()) * 12 + int(unsigned(month.month())) - 1; }
// Rounds down to the first month of the quarter. May 2024 is 2024 * 12 + 4 = 24292, and 24292 / 3
// * 3 = 24291, which is April. This works because 12 is a multiple of 3, so quarters begin in
// January, April, July and October.
constexpr int QuarterOf(int month) { return month / 3 * 3; }

std::int64_t SecondsAt(const Clock& clock) {
    return std::chrono::duration_cast<std::chrono::seconds>(clock.Now().time_since_epoch()).count();
}

// At noon, which is the same day almost everywhere.
std::string WriteFirstDay(int month) { return fmt::format("{:04}-{:02}-01 12:00:00Z", month / 12, month % 12 + 1); }

// The empty array is set at once so that a ranking without rows still answers with a list. Callers
// that pass 0 pages overwrite it with each row they write, so a page past the end keeps 0.
void BeginPage(nlohmann::json& answer, int page, int pages) {
    answer["content"] = nlohmann::json::array();
    answer["currentPage"] = page;
    answer["totalPages"] = pages; // 0: the rows will tell
}

// Rounds up: 40 rows are 2 pages, 41 are (41 + 19) / 20 = 3, and no rows are 0.
constexpr std::int64_t PagesOf(std::int64_t rows) { return (rows + rowsPerPage - 1) / rowsPerPage; }

} // namespace

Leagues::Leagues(House& aHouse, Lobby& aLobby, Clans& theClans) : house(aHouse), lobby(aLobby), clans(theClans) {
    house.database.Build("league", {"CREATE TABLE league_months (uid TEXT NOT NULL, month INTEGER NOT NULL, "
                                    "rounds INTEGER NOT NULL, score INTEGER NOT NULL, chips INTEGER NOT NULL, "
                                    "PRIMARY KEY (month, uid)) WITHOUT ROWID",
                                    "CREATE TABLE league_players (uid TEXT PRIMARY KEY, name TEXT NOT NULL, "
                                    "skill REAL NOT NULL) WITHOUT ROWID",
                                    // `internal`: against members of the own clan
                                    "CREATE TABLE league_clans (cid INTEGER NOT NULL, uid TEXT NOT NULL, month INTEGER NOT NULL, "
                                    "internal INTEGER NOT NULL, rounds INTEGER NOT NULL, score INTEGER NOT NULL, "
                                    "PRIMARY KEY (cid, month, internal, uid)) WITHOUT ROWID"});
    // Must be set before the next two steps, as BeginPast counts back from it and KeepClanResults
    // takes it as the end of what is finished. KeepClanResults comes after BeginPast so that the
    // invented quarters get their results too.
    currentQuarter = QuarterOf(ThisMonth());
    // Only an empty table gets a past. Later starts find rows and leave them as they are.
    if (auto row = house.database.Query("SELECT COUNT(*) FROM league_months"); row.Next() && row.Number(0) == 0) BeginPast();
    KeepClanResults();
    house.desk.OnGamePlayed(this, &Leagues::OnGamePlayed);
    house.desk.OnStep(this, &Leagues::Step);
    house.desk.OnAction("league/get_page", this, &Leagues::GetPage);
    house.desk.OnAction("league/get_my_page", this, &Leagues::GetMyPage);
    house.desk.OnAction("league/get_hall_of_fame", this, &Leagues::GetHallOfFame);
    house.desk.OnAction("league/get_clan_members", this, &Leagues::GetClanMembers);
    house.desk.OnAction("clan/clan_buy_league_ticket", this, &Leagues::BuyTicket);
    house.desk.OnAction("clan/clan_league_end_subscription", this, &Leagues::EndSubscription);
    for (Player* computer : house.people.Computers()) {
        Account& account = *computer->account;
        Complete(account);
        auto row = house.database.Query("SELECT skill FROM league_players WHERE uid = ?", account.Uid());
        if (row.Next()) account.skill = row.Real(0); // as before the service was started anew
    }
    house.accounts.OnUse([this](Account& account) { Complete(account); });
}

// Computer players have been here for a while: the halls of fame know some of them.
void Leagues::BeginPast() {
    // Fills the four quarters before this one and the months of this quarter that are over. The
    // current month stays empty here; Begin fills it with games that are really played.
    constexpr int quarters = 4, rounds = 3;
    Random random(house.options.seed + 2);
    house.database.Transact([&] {
        for (const Player* computer : house.people.Computers()) {
            const Account& account = *computer->account;
            house.database.Run("INSERT OR REPLACE INTO league_players VALUES (?, ?, ?)", account.Uid(), account.name, account.skill);
            for (int month = currentQuarter - 3 * quarters; month < ThisMonth(); ++month) {
                const int games = random.Between(1, 7), victories = random.Below(games + 1);
                // 5 games with 2 victories score 5 * 1 + 2 * (3 - 1) = 9, the same as 3 games at 1
                // and 2 at 3. The chips below follow from the same numbers: a victory wins two
                // stakes and a defeat loses one, so this player gains 3 * 2 - 5 = 1 stake.
                const int score = games * scoreForGame + victories * (scoreForVictory - scoreForGame), stake = random.Between(1, 20);
                house.database.Run("INSERT INTO league_months VALUES (?, ?, ?, ?, ?)", account.Uid(), month, games * rounds, score,
                                   (3 * victories - games) * stake);
                // The same numbers go in twice, as results against others and as results within
                // the clan, so that both kinds of clan tables have a past.
                for (const int isInternal : {0, 1})
                    if (account.clan.id)
                        house.database.Run("INSERT INTO league_clans VALUES (?, ?, ?, ?, ?, ?)", account.clan.id, account.Uid(), month, isInternal,
                                           games * rounds, score);
            }
        }
    });
}

// Everybody's rounds and value between two months.
const char* Leagues::RankingOf(int kind) {
    // Each query takes two parameters, the first and the last month, both included. The kind comes
    // from the client's mode as it is, so the default case is what refuses an unknown one.
    switch (kind) {
        case SCORE:
            return "SELECT uid, SUM(rounds) AS rounds, SUM(score) AS value FROM league_months "
                   "WHERE month BETWEEN ? AND ? GROUP BY uid";
        case SKILL:
            // The skill is not summed: it is the one value kept in league_players. Because the
            // rows come from league_months, only those who have played in the period are ranked by
            // it.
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
    return NumberOf(today.year() / today.month());
}

// Overwrites the account's sums with what the table holds for the current quarter, and never adds
// to them. It can be called as often as needed, but only after the rows of a game are written, or
// that game would be missing.
void Leagues::Complete(Account& account) const {
    const int quarter = QuarterOf(ThisMonth());
    auto row = house.database.Query("SELECT SUM(score), SUM(rounds) FROM league_months WHERE month BETWEEN ? AND ? "
                                    "AND uid = ?",
                                    quarter, quarter + 2, account.Uid());
    const bool hasPlayed = row.Next();
    account.leagueScore = hasPlayed ? int(row.Number(0)) : 0;
    account.leagueRounds = hasPlayed ? int(row.Number(1)) : 0;
}

// A new quarter begins at nothing, also for whoever sees it begin.
void Leagues::Step() {
    if (house.clock.RealTime() >= nextRenewal) RenewTickets();
    // The exchange stores the new quarter and returns the old one, so what follows runs once per
    // change. KeepClanResults needs the new value already in place, otherwise the quarter that has
    // just ended would not count as over.
    if (const int now = QuarterOf(ThisMonth()); std::exchange(currentQuarter, now) == now) return;
    KeepClanResults();
    for (const auto* players : {&house.people.Online(), &house.people.Computers()})
        for (Player* player : *players) Complete(*player->account);
}

void Leagues::OnGamePlayed(const PlayedGame& game) {
    struct ClanScore {
        int cid;
        std::string uid;
        bool isInternal;
        int score;
    };
    // Clans and tickets are looked up now and the month is captured below, so whatever changes
    // before the rows are written cannot move the game to another clan or month.
    std::vector<ClanScore> clanScores;
    for (const auto& [account, chips, isWon] : game.seats) {
        const int cid = account->clan.id, score = isWon ? scoreForVictory : scoreForGame;
        if (!cid) continue;
        if (HasTicket(cid)) clanScores.push_back({cid, account->Uid(), false, score});
        // The count includes the player himself, so more than 1 means that a clan mate was at the
        // table. One game can give a player both rows: if two of three seats belong to a clan with
        // a ticket and one of them wins, the winner gets 3 in each kind and his mate 1 in each.
        // Internal results need no ticket.
        const auto mates = std::ranges::count(game.seats, cid, [](const auto& seat) { return seat.account->clan.id; });
        if (mates > 1) clanScores.push_back({cid, account->Uid(), true, score});
    }
    house.database.Keep([this, game, clanScores, month = ThisMonth()] {
        // One row per clan, member, month and kind: the first game inserts it, later ones hit the
        // primary key and add their rounds and score.
        for (const auto& [cid, uid, isInternal, score] : clanScores)
            house.database.Run("INSERT INTO league_clans VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT DO UPDATE SET "
                               "rounds = rounds + excluded.rounds, score = score + excluded.score",
                               cid, uid, month, isInternal, game.rounds, score);
        for (const auto& [account, chips, isWon] : game.seats) {
            house.database.Run("INSERT INTO league_months VALUES (?, ?, ?, ?, ?) ON CONFLICT (month, uid) DO UPDATE SET "
                               "rounds = rounds + excluded.rounds, score = score + excluded.score, "
                               "chips = chips + excluded.chips",
                               account->Uid(), month, game.rounds, isWon ? scoreForVictory : scoreForGame, chips);
            // Keeps the latest name and skill. The rankings join this table, so a player without a
            // row here would not appear in them, and the constructor takes the skill of computer
            // players from it.
            house.database.Run("INSERT OR REPLACE INTO league_players VALUES (?, ?, ?)", account->Uid(), account->name,
                               account->skill);
            // Comes after the inserts, so that the account's sums include this game.
            Complete(*account);
        }
    });
}

void Leagues::Begin() {
    // A few players, so that some have won more often than others.
    const std::vector<Player*>& all = house.people.Computers();
    const std::size_t count = std::min<std::size_t>(all.size(), 20);
    // There is one row per player and month, so this counts who is ranked this month. Once there
    // are enough, later calls end here and no more games are started.
    auto ranked = house.database.Query("SELECT COUNT(*) FROM league_months WHERE month = ?", ThisMonth());
    if (ranked.Next() && std::size_t(ranked.Number(0)) >= count) return;
    TableTerms terms;
    terms.stake = 5;
    if (count < std::size_t(terms.seats)) return;
    std::vector<QuickGame> games;
    for (std::size_t i = 0; i < count; ++i) games.push_back(lobby.StartUnseen(terms));
    // Each seat is filled by going round the list at a different distance, which spreads the games
    // evenly. With 20 players, game 0 seats 0, 1 and 5, game 17 seats 17, 18 and 2, and everybody
    // plays three times.
    for (std::size_t i = 0; i < count; ++i)
        lobby.CountUnseen(terms, {all[i], all[(i + 1) % count], all[(i + 5) % count]}, games[i].Result().points);
}

// --- What clients ask for

Leagues::Json Leagues::Row(const std::string& uid, const std::string& name) const {
    // The name from the table is used only for those whose account is not found.
    const auto account = house.people.AccountOf(uid);
    return account ? house.people.Json(*account) : Json{{"uid", uid}, {"displayName", EncodeBase64(name)}};
}

void Leagues::WritePage(Json& answer, int kind, int page, const std::string& wanted) {
    Begin();
    // Chips are ranked by month, everything else by quarter, so the last month below is the same
    // one or two later.
    const int first = kind == CHIPS ? ThisMonth() : QuarterOf(ThisMonth());
    // Rank and place differ on purpose. Values of 9, 9 and 5 give the ranks 1, 1 and 3 but the
    // places 0, 1 and 2. Pages are cut by place, which is unique because fewer rounds and then the
    // uid settle a tie, so nobody appears on two pages or on none.
    const std::string league = fmt::format("WITH league AS ({}), ranking AS (SELECT uid, rounds, value, "
                                           "RANK() OVER (ORDER BY value DESC) AS rank, "
                                           "ROW_NUMBER() OVER (ORDER BY value DESC, rounds, uid) - 1 AS place, "
                                           "COUNT(*) OVER () AS total FROM league) ",
                                           RankingOf(kind));
    const int last = first + (kind == CHIPS ? 0 : 2);
    // Replaces the page by the one on which this player stands: place 45 is on 45 / 20 = 2, which
    // holds the places 40 to 59. Whoever is not ranked gets the page that was passed. It must
    // happen before BeginPage, which writes the page into the answer.
    if (!wanted.empty())
        if (auto row = house.database.Query((league + "SELECT place FROM ranking WHERE uid = ?").c_str(), first, last, wanted);
            row.Next())
            page = int(row.Number(0)) / rowsPerPage;
    BeginPage(answer, page, 0);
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
        answer["totalPages"] = PagesOf(row.Number(5));
    }
}

void Leagues::GetPage(const GatewayRequest& request, Json& answer) {
    const int page = request.Number("page").value_or(0);
    // The upper limit also keeps page * rowsPerPage far within the range of an int. A missing mode
    // becomes -1 below, which RankingOf refuses.
    if (page < 0 || page > 1000000) throw BackendErrorType::ERROR_UNKNOWN;
    const int mode = request.Number("mode").value_or(-1);
    mode == clanLeague ? RankClans(answer, page) : WritePage(answer, mode, page);
}

void Leagues::GetMyPage(const GatewayRequest& request, Json& answer) {
    if (request.Number("mode") == clanLeague) return RankClans(answer, 0); // they are few
    WritePage(answer, request.Number("mode").value_or(-1), 0, request.account->Uid());
}

// The best of every period that is over, the newest first. The date is the day after it.
void Leagues::GetHallOfFame(const GatewayRequest& request, Json& answer) {
    const int mode = request.Number("mode").value_or(-1), page = request.Number("page").value_or(0);
    // Mode 3 asks for the best clans, for which no cid is needed, and mode 4 for the best members
    // of the given clan.
    if (mode == 3 || mode == 4) return GetClanHall(mode == 4 ? request.Number("cid").value_or(0) : 0, mode == 4, answer);
    if ((mode != 0 && mode != 2) || page < 0 || page > 1000000) throw BackendErrorType::ERROR_UNKNOWN;
    // Periods are month numbers divided by their length, so a quarter is one number. Only those
    // below the current one are shown, as that is still being played.
    const int months = mode == 0 ? 3 : 1, now = ThisMonth() / months;
    const char* sum = mode == 0 ? "score" : "chips";
    BeginPage(answer, page, 0);
    // Everybody who shares the first rank of a period is listed. A period in which nobody got
    // above 0, as can happen with chips, has no winner. Total is counted after these filters and
    // before LIMIT, so it covers all pages.
    const std::string sql = fmt::format(
        "WITH periods AS (SELECT month / {0} AS period, uid, SUM(rounds) AS rounds, SUM({1}) AS value FROM league_months "
        "WHERE month / {0} < ? GROUP BY period, uid), winners AS (SELECT *, RANK() OVER (PARTITION BY period ORDER BY "
        "value DESC) AS rank FROM periods), halls AS (SELECT *, COUNT(*) OVER () AS total FROM winners WHERE rank = 1 AND value > 0) "
        "SELECT uid, name, rounds, value, period, total FROM halls JOIN league_players USING (uid) "
        "ORDER BY period DESC, uid LIMIT ? OFFSET ?",
        months, sum);
    for (auto row = house.database.Query(sql.c_str(), now, rowsPerPage, page * rowsPerPage); row.Next();) {
        Json entry = Row(row.Text(0), row.Text(1));
        entry["rounds"] = row.Number(2);
        entry["score"] = row.Real(3);
        entry["rank"] = 1;
        // The quarter from April to June 2024 is period 8097, and (8097 + 1) * 3 = 24294 is July
        // 2024.
        entry["date"] = WriteFirstDay(int(row.Number(4) + 1) * months);
        answer["content"].push_back(std::move(entry));
        answer["totalPages"] = PagesOf(row.Number(5));
    }
}

// --- Clans

Leagues::Json Leagues::ClanRow(int cid) const {
    // The clan must exist, as the result of Find is used without asking. Callers take the cid from
    // queries that join the table of clans, which drops the results of clans without a row there.
    const ClanInfo clan = clans.Book().Find(cid)->info;
    return {{"display_name", EncodeBase64(clan.name)}, {"cid", std::to_string(cid)}, {"tag", clan.tag}, {"image_url", clan.avatarUrl}};
}

void Leagues::RankClans(Json& answer, int page) {
    Begin();
    const int quarter = QuarterOf(ThisMonth());
    BeginPage(answer, page, 0);
    // The window functions work on the grouped clans before LIMIT cuts the page, so ranks go on
    // from page to page and the count is that of all ranked clans.
    for (auto row = house.database.Query("SELECT cid, SUM(rounds), SUM(score) AS value, RANK() OVER (ORDER BY SUM(score) DESC), "
                                         "COUNT(*) OVER () FROM league_clans JOIN clans USING (cid) "
                                         "WHERE internal = 0 AND month BETWEEN ? AND ? "
                                         "GROUP BY cid ORDER BY value DESC, cid LIMIT ? OFFSET ?",
                                         quarter, quarter + 2, rowsPerPage, page * rowsPerPage);
         row.Next();) {
        Json entry = ClanRow(int(row.Number(0)));
        entry["rounds"] = row.Number(1);
        entry["score"] = row.Number(2);
        entry["rank"] = row.Number(3);
        answer["content"].push_back(std::move(entry));
        answer["totalPages"] = PagesOf(row.Number(4));
    }
}

TypedArray Leagues::BestClan(std::chrono::year_month first) const {
    // Expects the first month of a quarter and does not round: another month would give three
    // months across two quarters. Of clans with equal scores the one with the lowest cid is taken,
    // and without any result the array is empty.
    const int quarter = NumberOf(first);
    auto row = house.database.Query("SELECT cid, SUM(score) AS value, SUM(rounds) FROM league_clans JOIN clans USING (cid) "
                                    "WHERE internal = 0 AND month BETWEEN ? AND ? GROUP BY cid ORDER BY value DESC, cid LIMIT 1",
                                    quarter, quarter + 2);
    if (!row.Next()) return {};
    const auto clan = clans.Book().Find(int(row.Number(0)));
    if (!clan) return {};
    const ClanInfo& info = clan->info;
    return {Value(TypedArray{Int(info.cid), EncodeBase64(info.name), info.tag, info.avatarUrl}),
            TypedArray{Int(row.Number(1)), Int(row.Number(2))}};
}

void Leagues::GetClanMembers(const GatewayRequest& request, Json& answer) {
    // Mode 1 asks for the games among members, any other for those that counted in the ranking of
    // clans.
    const int quarter = QuarterOf(ThisMonth()), isInternal = request.Number("mode") == 1;
    BeginPage(answer, 0, 1);
    for (auto row = house.database.Query("SELECT uid, name, SUM(rounds), SUM(score) FROM league_clans JOIN league_players "
                                         "USING (uid) WHERE cid = ? AND internal = ? AND month BETWEEN ? AND ? GROUP BY uid",
                                         request.Number("cid").value_or(0), isInternal, quarter, quarter + 2);
         row.Next();) {
        Json entry = Row(row.Text(0), row.Text(1));
        entry["rounds"] = row.Number(2);
        entry["score"] = row.Number(3);
        answer["content"].push_back(std::move(entry));
    }
}

// The best clan of every month, or the best member of a clan in every quarter.
void Leagues::GetClanHall(int cid, bool isInternal, Json& answer) const {
    const int months = isInternal ? 3 : 1;
    BeginPage(answer, 0, 1);
    // For members, the cid in the condition picks one clan. For clans, the third parameter is 0
    // and switches that condition off, so that all of them compete.
    const std::string sql = fmt::format(
        "WITH periods AS (SELECT month / {0} AS period, {1} AS who, SUM(rounds) AS rounds, SUM(score) AS value FROM league_clans "
        "JOIN clans USING (cid) WHERE internal = ? AND (cid = ? OR ? = 0) AND month / {0} < ? GROUP BY period, who), "
        "ranking AS (SELECT *, RANK() OVER (PARTITION BY period ORDER BY value DESC) AS rank FROM periods) "
        "SELECT who, rounds, value, period FROM ranking WHERE rank = 1 ORDER BY period DESC LIMIT ?",
        months, isInternal ? "uid" : "cid");
    for (auto row = house.database.Query(sql.c_str(), int(isInternal), cid, int(isInternal), ThisMonth() / months, rowsPerPage);
         row.Next();) {
        Json entry = isInternal ? Row(row.Text(0), "-") : ClanRow(int(row.Number(0)));
        entry["rounds"] = row.Number(1);
        entry["score"] = row.Number(2);
        entry["rank"] = 1;
        entry["date"] = WriteFirstDay(int(row.Number(3) + 1) * months);
        answer["content"].push_back(std::move(entry));
    }
}

void Leagues::KeepClanResults() const {
    // Goes through all finished quarters at each call, not just the latest, so AddResult gets the
    // same quarters again at every start. The date is computed from the quarter alone and thus is
    // the same each time.
    for (auto row = house.database.Query("SELECT cid, month / 3, RANK() OVER (PARTITION BY month / 3 ORDER BY SUM(score) DESC), "
                                         "SUM(score), SUM(rounds) FROM league_clans JOIN clans USING (cid) "
                                         "WHERE internal = 0 AND month < ? GROUP BY cid, month / 3",
                                         currentQuarter);
         row.Next();) {
        const auto date = ReadDate(WriteFirstDay(3 * (int(row.Number(1)) + 1)));
        clans.Book().AddResult(int(row.Number(0)), {.date = std::chrono::duration_cast<std::chrono::seconds>(date->time_since_epoch()).count(),
                                                    .rank = int(row.Number(2)),
                                                    .score = int(row.Number(3)),
                                                    .rounds = int(row.Number(4))});
    }
}

// The bank pays, a place each. What is added begins when the old ticket ends.
bool Leagues::PayTicket(int cid, const std::string& uid) {
    auto clan = clans.Book().Find(cid);
    if (!clan) return false;
    const double now = double(SecondsAt(house.clock));
    const int cost = Clans::Config().leagueCostPerSlot * clan->data.memberSlots;
    bool isPaid = false;
    // The booking and the new end of the ticket belong in one transaction, so that no clan pays
    // without getting its time. When the bank cannot pay, nothing of the clan is saved.
    house.database.Transact([&] {
        isPaid = clans.Book().Book(Ledger::NewKey("league ticket"), cid, uid, -cost, ClanBooking::LEAGUE_FEE);
        if (!isPaid) return;
        // With 10 days left the ticket then runs for 40 days from now; one that has run out starts
        // again from now and gets 30.
        clan->data.leagueEnd = std::max(now, clan->data.leagueEnd) + ticketSeconds;
        clan->data.isLeagueSubscriptionActive = true;
        clans.Book().Save(*clan);
    });
    return isPaid;
}

// Whose bank cannot pay takes part again once somebody buys a new one.
void Leagues::RenewTickets() {
    // The pace follows the real time, while the end of a ticket is compared with the clock's own
    // time.
    nextRenewal = house.clock.RealTime() + 60;
    // The clans are collected first, because the loop below changes the table that this query
    // reads.
    std::vector<int> due;
    for (auto row = house.database.Query("SELECT cid FROM clans WHERE has_league = 1 AND league_end <= ?", SecondsAt(house.clock));
         row.Next();)
        due.push_back(int(row.Number(0)));
    for (const int cid : due) {
        const auto members = clans.Book().MembersOf(cid); // the leader first
        const bool isPaid = !members.empty() && PayTicket(cid, members.front().uid);
        // Nothing was saved for such a clan, so it stays due and is tried again at the next
        // renewal. HasTicket lets it take part meanwhile.
        if (!isPaid && IsLedByComputer(cid)) continue; // it would never buy another one
        if (!isPaid) StopTickets(cid);
        clans.TellChange(cid);
    }
}

void Leagues::StopTickets(int cid) {
    ClanBook::Clan clan = *clans.Book().Find(cid);
    // Only the renewal ends. The end of the ticket stays, and that is what HasTicket looks at.
    clan.data.isLeagueSubscriptionActive = false;
    clans.Book().Save(clan);
}

void Leagues::BuyTicket(const GatewayRequest& request, Json&) {
    const std::string uid = request.account->Uid();
    const auto own = clans.Book().OwnClanOf(uid);
    const auto clan = own ? clans.Book().Find(own->cid) : std::nullopt;
    // A role with a greater number than the clan's setting is refused, an equal one passes. The
    // role is read only if there is a clan, which there is only if the player has one.
    if (!clan || own->role > clan->data.roleSetting) throw BackendErrorType::ERROR_CLAN_NO_PERMISSION;
    // Neither charges nor fails. After the subscription was ended, buying goes through even while
    // the old ticket runs: it adds 30 days to it and turns the renewal on again.
    if (clan->data.isLeagueSubscriptionActive && HasTicket(own->cid)) return; // somebody else was quicker
    if (!PayTicket(own->cid, uid)) throw BackendErrorType::ERROR_NOT_ENOUGH_CHIPS;
}

void Leagues::EndSubscription(const GatewayRequest& request, Json&) {
    const auto own = clans.Book().OwnClanOf(request.account->Uid());
    const auto clan = own ? clans.Book().Find(own->cid) : std::nullopt;
    if (!clan || own->role > clan->data.roleSetting) throw BackendErrorType::ERROR_CLAN_NO_PERMISSION;
    StopTickets(own->cid); // the one that is paid holds until it ends
}

// Those that computer players lead always take part.
bool Leagues::HasTicket(int cid) const {
    const auto clan = clans.Book().Find(cid);
    // A ticket that ends in this very second no longer counts, which matches RenewTickets, where
    // the same second is already due.
    return clan && (clan->data.leagueEnd > double(SecondsAt(house.clock)) || IsLedByComputer(cid));
}

bool Leagues::IsLedByComputer(int cid) const {
    const auto members = clans.Book().MembersOf(cid);
    // A clan without members or with a leader who is not found counts as led by a person, so its
    // ticket has to be paid.
    const Player* leader = members.empty() ? nullptr : house.people.Find(members.front().uid);
    return leader && leader->IsComputer();
}

} // namespace pino::practice
