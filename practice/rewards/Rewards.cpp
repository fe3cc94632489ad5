/*
 * Grants a reward at the first login of a day and climbs one level for each day in a row. The
 * table keeps one row per player with his last day, his level and whether he has seen the reward.
 * LogIn calls Grant inside a transaction, OnRoomLeft marks the reward as seen, and GrantAgain
 * books the chips of the stored day a second time.
 */
#include "practice/rewards/Rewards.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/text/Times.h"
#include "practice/House.h"

namespace pino::practice {

namespace {

constexpr int chips[]{20, 30, 40, 60, 100}, premiumChips[]{10, 15, 20, 30, 50}, freeSpins[]{0, 0, 3, 0, 5};
constexpr int lastLevel = 5;

// Whole days since 1970, so that yesterday is today - 1 in Grant, across months and years too.
std::int64_t Today(const Clock& clock) {
    return std::chrono::sys_days(LocalDate(clock.Now())).time_since_epoch().count();
}

} // namespace

// Level 3 gives 40 chips, or 40 + 20 = 60 with premium. Levels below 1 give 0; the caller must not
// pass more than 5, the length of the arrays.
int Rewards::ChipsOf(int level, bool hasPremium) {
    return level < 1 ? 0 : chips[level - 1] + (hasPremium ? premiumChips[level - 1] : 0);
}

Rewards::Rewards(House& aHouse) : house(aHouse) {
    // `seen`: the player has reached the lobby, where his reward is shown
    house.database.Build("rewards", {"CREATE TABLE rewards (uid TEXT PRIMARY KEY, day INTEGER NOT NULL, "
                                     "level INTEGER NOT NULL, seen INTEGER NOT NULL)"});
    house.desk.OnWelcome(this, &Rewards::Welcome);
    house.desk.OnLogin(this, &Rewards::LogIn);
    house.desk.OnRoomLeft(this, &Rewards::OnRoomLeft);
}

void Rewards::Welcome(const Account&, nlohmann::json& answer) {
    answer["config"]["daily_bonus"] = {{"chips", chips}, {"chipsPremium", premiumChips}, {"freespins", freeSpins}};
}

void Rewards::LogIn(Player& player, TypedObject& answer) {
    int level = 0;
    // What cannot be written now is granted at the next login.
    Guarded("a daily reward", [&] { house.database.Transact([&] { level = Grant(player); }); });
    answer.Set("loginRewardLevel", Short(level));
}

int Rewards::Grant(const Player& player) {
    const std::int64_t today = Today(house.clock);
    std::int64_t day = 0, level = 0, seen = 0;
    if (auto row = house.database.Query("SELECT day, level, seen FROM rewards WHERE uid = ?", player.uid); row.Next()) {
        day = row.Number(0), level = row.Number(1), seen = row.Number(2);
        // Another login on the same day books nothing. It repeats the level until the reward has
        // been seen, then gives 0.
        if (day >= today) return seen ? 0 : int(level);
        // A first login stores level 0, the next day gives 1, the day after 2 and so on up to 5. A
        // missed day leads back to 1.
        level = day == today - 1 ? std::min<std::int64_t>(level + 1, lastLevel) : 1;
    }
    house.database.Run("INSERT OR REPLACE INTO rewards VALUES (?, ?, ?, 0)", player.uid, today, level);
    if (level == 0) return 0;
    house.ledger.Settle("daily reward " + player.uid + " " + std::to_string(today),
                        {{player.uid, goods::CHIPS, ChipsOf(int(level), player.HasPremium(house.clock))},
                         {player.uid, goods::SPINS, freeSpins[level - 1]}});
    return int(level);
}

bool Rewards::GrantAgain(const Account& account) {
    const std::string uid = account.Uid();
    auto row = house.database.Query("SELECT day, level FROM rewards WHERE uid = ? AND level > 0", uid);
    if (!row.Next()) return false;
    // The name of the booking holds the stored day, so repeated requests for one day carry the
    // same name.
    return house.ledger.Book("daily video " + uid + " " + row.Text(0),
                             {{uid, goods::CHIPS, ChipsOf(int(row.Number(1)), account.HasPremium(house.clock))}});
}

void Rewards::OnRoomLeft(Player& player, const SocketRoom&) {
    // Takes a copy of the uid and not the player, so the work does not depend on him still being
    // there when it runs.
    if (player.IsInLobby() && !player.IsComputer()) house.database.Keep([database = &house.database, uid = player.uid] {
        database->Run("UPDATE rewards SET seen = 1 WHERE uid = ? AND seen = 0", uid);
    });
}

} // namespace pino::practice
