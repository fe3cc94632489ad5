#include "practice/lobby/Champions.h"

#include "core/text/Times.h"
#include "practice/House.h"
#include "practice/PlayedGame.h"

namespace pino::practice {

namespace {

constexpr int scoreForGame = 1, scoreForVictory = 3;
constexpr double newsInterval = 300;

} // namespace

Champions::Champions(House& aHouse) : house(aHouse) {
    house.database.Build("champions", {"CREATE TABLE champion_days (day INTEGER NOT NULL, uid TEXT NOT NULL, "
                                       "score INTEGER NOT NULL, rounds INTEGER NOT NULL, wins INTEGER NOT NULL, "
                                       "PRIMARY KEY (day, uid)) WITHOUT ROWID"});
    house.desk.OnGamePlayed(this, &Champions::OnGamePlayed);
    house.desk.OnLogin(this, &Champions::LogIn);
    house.desk.OnLeave(this, &Champions::OnLeave);
    house.desk.OnStep(this, &Champions::Step);
}

int Champions::Today() const {
    return int(std::chrono::sys_days(LocalDate(house.clock.Now())).time_since_epoch().count());
}

void Champions::OnGamePlayed(const PlayedGame& game) {
    house.database.Keep([this, game, day = Today()] {
        for (const auto& [account, chips, isWon] : game.seats)
            house.database.Run("INSERT INTO champion_days VALUES (?, ?, ?, ?, ?) ON CONFLICT (day, uid) DO UPDATE SET "
                               "score = score + excluded.score, rounds = rounds + excluded.rounds, "
                               "wins = wins + excluded.wins",
                               day, account->Uid(), isWon ? scoreForVictory : scoreForGame, game.rounds, int(isWon));
    });
    hasNews = true;
}

TypedArray Champions::Best(const char* value, int firstDay) const {
    const std::string sql = fmt::format("SELECT uid, SUM({}) AS value, SUM(rounds) AS played FROM champion_days "
                                        "WHERE day >= ? GROUP BY uid ORDER BY value DESC, played, uid LIMIT 1",
                                        value);
    auto row = house.database.Query(sql.c_str(), firstDay);
    if (!row.Next()) return {};
    const auto account = house.people.AccountOf(row.Text(0));
    if (!account) return {};
    return {Value(house.people.Info(*account)), TypedArray{Int(row.Number(1)), Int(row.Number(2))}};
}

void Champions::LogIn(Player& player, TypedObject& answer) {
    const auto today = LocalDate(house.clock.Now());
    const auto firstOf = [&](unsigned month) {
        return int(std::chrono::sys_days(today.year() / std::chrono::month(month) / 1).time_since_epoch().count());
    };
    const unsigned month = unsigned(today.month());
    TypedArray parameters = answer.GetOr<TypedArray>("params", {});
    parameters.Add(TypedArray{Value(Best("score", Today())), Best("score", firstOf(month)),
                              Best("score", firstOf((month - 1) / 3 * 3 + 1)), TypedArray()});
    answer.Set("params", std::move(parameters));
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
    const int week = Today() - 6;
    // Nobody writes down single rounds: there is no best one.
    return {blog, newest, TypedArray(), Best("wins", week), Best("score", week)};
}

void Champions::Step() {
    const double now = house.clock.RealTime();
    if (hasNews && now >= nextNews) {
        hasNews = false;
        nextNews = now + newsInterval;
        newcomers = house.people.Online();
    }
    if (newcomers.empty()) return;
    const TypedArray awards = LiveAwards();
    for (Player* player : std::exchange(newcomers, {})) player->Send(ServerCommandTypes::LIVE_AWARDS, awards);
}

} // namespace pino::practice
