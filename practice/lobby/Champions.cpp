/*
 * Keeps a tally per player and day in the database and derives from it the champions of a day,
 * week, month or quarter. Finished games add score, rounds and wins, while finished rounds only
 * raise the day's best round. A login gets its champions at once in the answer, and the live
 * awards follow from the next Step, which also sends them to everybody online after new games, at
 * most once per interval.
 */
#include "practice/lobby/Champions.h"

#include "core/text/Times.h"
#include "practice/House.h"
#include "practice/PlayedGame.h"
#include "practice/PlayedRound.h"
#include "practice/leagues/Leagues.h"
#include "practice/table/TableRound.h"

namespace pino::practice {

namespace {

// A victory earns 3 instead of the 1, not on top of it: two wins and a loss make 7.
constexpr int scoreForGame = 1, scoreForVictory = 3;
constexpr double newsInterval = 300;

using std::chrono::year_month;

// Days since 1 January 1970, so that periods are plain integer ranges, even across months and
// years.
int DayNumber(std::chrono::year_month_day date) { return int(std::chrono::sys_days(date).time_since_epoch().count()); }

// The first month of the quarter that clients name beside its champions: in its last month it is the running one,
// before that the one that is over.
year_month ShownQuarter(std::chrono::year_month_day today) {
    // Integer division counts the quarters whose last month has been reached: May gives 1 and thus
    // January, June gives 2 and thus April, December gives 4 and thus October.
    const unsigned quarter = unsigned(today.month()) / 3;
    // January and February give 0, and their last finished quarter began in October of the year
    // before.
    if (quarter == 0) return (today.year() - std::chrono::years(1)) / std::chrono::October;
    return today.year() / std::chrono::month(quarter * 3 - 2);
}

} // namespace

Champions::Champions(House& aHouse, const Leagues& theLeagues) : house(aHouse), leagues(theLeagues) {
    // The later columns default to 0, which BestRound reads as no round yet.
    house.database.Build("champions", {"CREATE TABLE champion_days (day INTEGER NOT NULL, uid TEXT NOT NULL, "
                                       "score INTEGER NOT NULL, rounds INTEGER NOT NULL, wins INTEGER NOT NULL, "
                                       "PRIMARY KEY (day, uid)) WITHOUT ROWID",
                                       "ALTER TABLE champion_days ADD COLUMN best_round INTEGER NOT NULL DEFAULT 0",
                                       "ALTER TABLE champion_days ADD COLUMN best_kind INTEGER NOT NULL DEFAULT 0"});
    house.desk.OnGamePlayed(this, &Champions::OnGamePlayed);
    house.desk.OnRoundPlayed(this, &Champions::OnRoundPlayed);
    house.desk.OnLogin(this, &Champions::LogIn);
    house.desk.OnLeave(this, &Champions::OnLeave);
    house.desk.OnStep(this, &Champions::Step);
}

int Champions::Today() const {
    return DayNumber(LocalDate(house.clock.Now()));
}

void Champions::OnGamePlayed(const PlayedGame& game) {
    // The day is fixed here and captured, so the result counts for the day on which the game
    // ended, whenever the write runs.
    house.database.Keep([this, game, day = Today()] {
        for (const auto& [account, chips, isWon] : game.seats)
            house.database.Run("INSERT INTO champion_days (day, uid, score, rounds, wins) VALUES (?, ?, ?, ?, ?) ON CONFLICT (day, uid) DO UPDATE SET "
                               "score = score + excluded.score, rounds = rounds + excluded.rounds, "
                               "wins = wins + excluded.wins",
                               day, account->Uid(), isWon ? scoreForVictory : scoreForGame, game.rounds, int(isWon));
    });
    hasNews = true;
}

// Notes each player's team score as a best round. Unlike a finished game, this doesn't set
// hasNews.
void Champions::OnRoundPlayed(const PlayedRound& played) {
    if (!played.round) return;
    const OpenRound& open = played.round->Open();
    // The scores are copied out first, so that the write needs neither the round nor its players.
    std::vector<std::pair<std::string, int>> scores;
    for (std::size_t seat = 0; seat < played.players.size(); ++seat)
        scores.emplace_back(played.players[seat]->Uid(), played.round->Score(open.form.Team(int(seat))));
    // A new row starts with zero score, rounds and wins, because OnGamePlayed adds those and they
    // would otherwise count twice. An existing row changes only for a higher score: after 120, a
    // round of 90 or another of 120 leaves both the value and its kind alone.
    house.database.Keep([this, scores, day = Today(), kind = int(open.contract.game)] {
        for (const auto& [uid, score] : scores)
            if (score > 0)
                house.database.Run("INSERT INTO champion_days (day, uid, score, rounds, wins, best_round, best_kind) "
                                   "VALUES (?, ?, 0, 0, 0, ?, ?) ON CONFLICT (day, uid) DO UPDATE SET best_round = "
                                   "excluded.best_round, best_kind = excluded.best_kind WHERE excluded.best_round > best_round",
                                   day, uid, score, kind);
    });
}

// Among equal rounds the earliest day wins, then the lower uid. The result is empty if there is no
// round or its account can't be found.
TypedArray Champions::BestRound(int firstDay) const {
    auto row = house.database.Query("SELECT uid, best_round, best_kind FROM champion_days WHERE day >= ? AND best_round > 0 "
                                    "ORDER BY best_round DESC, day, uid LIMIT 1",
                                    firstDay);
    const auto account = row.Next() ? house.people.AccountOf(row.Text(0)) : nullptr;
    if (!account) return {};
    return {Value(house.people.Info(*account)), TypedArray{Int(row.Number(1)), Byte(row.Number(2))}};
}

// Sums one column per player from firstDay up to, but not including, endDay. On a tie, whoever
// needed fewer rounds is ahead.
TypedArray Champions::Best(const char* value, int firstDay, int endDay) const {
    // A column name can't be bound as a parameter, so it is put into the text; callers must pass
    // only fixed column names, never input. HAVING drops players whose sum is 0, such as those
    // with only a best round.
    const std::string sql = fmt::format("SELECT uid, SUM({}) AS value, SUM(rounds) AS played FROM champion_days "
                                        "WHERE day >= ? AND day < ? GROUP BY uid HAVING value > 0 "
                                        "ORDER BY value DESC, played, uid LIMIT 1",
                                        value);
    auto row = house.database.Query(sql.c_str(), firstDay, endDay);
    if (!row.Next()) return {};
    const auto account = house.people.AccountOf(row.Text(0));
    if (!account) return {};
    return {Value(house.people.Info(*account)), TypedArray{Int(row.Number(1)), Int(row.Number(2))}};
}

void Champions::LogIn(Player& player, TypedObject& answer) {
    const auto today = LocalDate(house.clock.Now());
    const year_month quarter = ShownQuarter(today);
    TypedArray parameters = answer.GetOr<TypedArray>("params", {});
    // Adds a single element to the parameters already there, holding in this order the best of the
    // day, the month and the shown quarter, then the best clan. The quarter's end is the first day
    // three months on: October to December ends before 1 January of the next year.
    parameters.Add(TypedArray{Value(Best("score", Today())), Best("score", DayNumber(today.year() / today.month() / 1)),
                              Best("score", DayNumber(quarter / 1), DayNumber((quarter + std::chrono::months(3)) / 1)),
                              leagues.BestClan(quarter)});
    answer.Set("params", std::move(parameters));
    // The pointer is kept until the next Step, so the player has to exist until then.
    newcomers.push_back(&player);
}

TypedArray Champions::LiveAwards() const {
    const TypedObject blog{{"de", TypedArray{Utf("Willkommen!"), Utf("Neues aus dem Kartenzimmer: Lies, was sich getan hat."), Utf(""),
                                             Utf("https://pinochle.example/de/blog")}},
                           {"*", TypedArray{Utf("Welcome!"), Utf("News from the card room: read what has changed."), Utf(""),
                                            Utf("https://pinochle.example/en/blog")}}};
    TypedArray newest;
    if (auto row = house.database.Query("SELECT MAX(uid) FROM accounts"); row.Next())
        if (const auto account = house.people.AccountOf(row.Text(0))) newest.Add(house.people.Info(*account));
    // With today included, this makes seven days.
    const int week = Today() - 6;
    return {blog, newest, BestRound(week), Best("wins", week), Best("score", week)};
}

void Champions::Step() {
    const double now = house.clock.RealTime();
    // While the interval runs, hasNews stays set, so games are gathered into one message: after
    // one at 0 seconds, games at 10 and 200 lead to a single one at 300.
    if (hasNews && now >= nextNews) {
        hasNews = false;
        nextNews = now + newsInterval;
        // Replaces the list instead of adding to it, so that nobody who has just logged in gets
        // the awards twice.
        newcomers = house.people.Online();
    }
    if (newcomers.empty()) return;
    // Queried once for all recipients, and not at all when nobody is waiting.
    const TypedArray awards = LiveAwards();
    // The list is emptied before the first Send, so the loop runs over its own copy and the next
    // Step starts afresh.
    for (Player* player : std::exchange(newcomers, {})) player->Send(ServerCommandTypes::LIVE_AWARDS, awards);
}

} // namespace pino::practice
