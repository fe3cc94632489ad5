/*
 * Books changes to what players own. "balances" holds the present amounts, "bookings" a row for
 * each change with its key, and both are written by Write in one transaction. Book lets Write
 * refuse when too little is there, while Settle and GiveBack force the change and hand it to
 * Database::Keep. Because a booked key is skipped, running the same booking again does no harm.
 */
#include "practice/Ledger.h"

#include <algorithm>
#include <limits>

#include "base/Crypto.h"
#include "practice/Accounts.h"

namespace pino::practice {

namespace {

// Clients read balances as 32 bits.
constexpr std::int64_t mostOwned = std::numeric_limits<std::int32_t>::max();

std::int64_t ToSeconds(Clock::WallTime time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

} // namespace

Ledger::Ledger(Database& aDatabase, const Clock& aClock) : database(aDatabase), clock(aClock) {}

std::string Ledger::NewKey(std::string_view purpose) {
    return std::string(purpose) + " " + SecureRandom::Letters(16);
}

// A key counts as booked once it has a row. Write adds none for computer players or a change of 0,
// so a call with nothing else leaves its key free.
bool Ledger::IsBooked(const std::string& key) const {
    return database.Query("SELECT 1 FROM bookings WHERE key = ?", key).Next();
}

bool Ledger::Book(const std::string& key, const std::vector<Booking>& bookings) {
    try {
        Write(key, bookings, false);
        return true;
    } catch (TooLittle) {
        // The exception has left Transact by then, so earlier bookings of the same call are undone
        // too. Other errors go on to the caller.
        return false;
    }
}

void Ledger::Settle(const std::string& key, const std::vector<Booking>& bookings) {
    // Key and bookings are captured by copy, so that the function does not depend on the caller's
    // variables, however long it is kept.
    database.Keep([=, this] { Write(key, bookings, true); });
}

void Ledger::GiveBack(const std::string& key, const std::vector<std::string>& owners) {
    database.Keep([=, this] {
        std::vector<Booking> bookings;
        for (auto row = database.Query("SELECT owner, good, change FROM bookings WHERE key = ?", key); row.Next();)
            if (std::ranges::find(owners, row.Text(0)) != owners.end())
                bookings.push_back({row.Text(0), row.Text(1), -row.Number(2)});
        // The key of its own makes a second return do nothing. What was booked as -500 comes back
        // as +500.
        Write("back: " + key, bookings, true);
    });
}

void Ledger::Write(const std::string& key, const std::vector<Booking>& bookings, bool isForced) {
    database.Transact([&] {
        // Asked inside the transaction, so that the check and the writing belong together.
        if (IsBooked(key)) return;
        const std::int64_t now = ToSeconds(clock.Now());
        for (const auto& [owner, good, change] : bookings) {
            if (owner.starts_with(Account::COMPUTER) || change == 0) continue;
            // Read anew for each booking, so that several for the same owner and good add up: with
            // 100 chips, two changes of -60 leave 40 and then fail, unless forced.
            const std::int64_t before = Balance(owner, good);
            std::int64_t total = before + change;
            // Times count from now or from their end, whichever is later: at 1000, adding 60 to an
            // end of 400 gives 1060, to an end of 1500 gives 1560.
            if (good == goods::PREMIUM || good == goods::AD_FREE)
                total = std::max(before, now) + change;
            else if (total < 0 && !isForced)
                throw TooLittle();
            else
                total = std::clamp<std::int64_t>(total, 0, mostOwned);
            database.Run("INSERT OR REPLACE INTO balances VALUES (?, ?, ?)", owner, good, total);
            // Records what really moved, not what was asked: who has 300 and is forced to pay 500
            // gets a row with -300, and GiveBack later returns just these 300.
            database.Run("INSERT INTO bookings (key, owner, good, change, total, time) VALUES (?, ?, ?, ?, ?, ?)", key,
                         owner, good, total - before, total, now);
            // Waits for the commit, since a later booking in this loop may still throw and undo
            // this balance.
            if (onChange) database.AfterCommit([=, this] { onChange(owner, good, total); });
        }
    });
}

std::int64_t Ledger::Balance(std::string_view owner, std::string_view good) const {
    auto row = database.Query("SELECT amount FROM balances WHERE owner = ? AND good = ?", owner, good);
    return row.Next() ? row.Number(0) : 0;
}

std::map<std::string, std::int64_t> Ledger::Items(std::string_view owner) const {
    std::map<std::string, std::int64_t> items;
    for (auto row = database.Query("SELECT good, amount FROM balances WHERE owner = ? AND amount > 0 "
                                   "AND good NOT IN (?, ?, ?, ?)",
                                   owner, goods::CHIPS, goods::SPINS, goods::PREMIUM, goods::AD_FREE);
         row.Next();)
        items[row.Text(0)] = row.Number(1);
    return items;
}

// Sorted by id, as bookings within the same second have equal times. With first 20 and count 10,
// the 20 newest are skipped and the next 10 returned.
std::vector<Ledger::Entry> Ledger::History(std::string_view owner, std::string_view good, int first, int count) const {
    std::vector<Entry> entries;
    for (auto row = database.Query("SELECT key, change, total, time FROM bookings WHERE owner = ? AND good = ? "
                                   "ORDER BY id DESC LIMIT ? OFFSET ?",
                                   owner, good, count, first);
         row.Next();)
        entries.push_back(
            {row.Text(0), row.Number(1), row.Number(2), Clock::WallTime(std::chrono::seconds(row.Number(3)))});
    return entries;
}

} // namespace pino::practice
