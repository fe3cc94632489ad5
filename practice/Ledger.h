#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Clock.h"
#include "practice/Database.h"

namespace pino::practice {

// What can be owned. Every other text is an item, by its id: "deck_qv_german".
namespace goods {
inline constexpr const char* CHIPS = "chips";
inline constexpr const char* SPINS = "spins";
// In seconds; what is added begins when the time that is left ends. The balance is when it ends, in Unix time.
inline constexpr const char* PREMIUM = "premium";
inline constexpr const char* AD_FREE = "adFree"; // likewise: no advertisements but those that the player asks for
} // namespace goods

struct Booking {
    std::string owner; // a player's uid, "17"; others by a name of their own: "clan5"
    std::string good;
    std::int64_t change;
};

// The only one that writes what has a value, and to whom it belongs. Nobody is told: the feature says when the client
// hears of it, since a win must not show before the reels stand.
//
// Each change has a key that no other change ever has, "voucher 17 ABC"; a key that was booked before changes nothing
// more. NewKey is for what may happen again and again. Computer players have no purse: they are left out.
class Ledger {
public:
    Ledger(Database& database, const Clock& clock);

    // All of it, or nothing: false when somebody owns too little. True also for a key that was booked before.
    // Throws when it cannot be written. Stands in one Transact with what the feature writes for it.
    [[nodiscard]] bool Book(const std::string& key, const std::vector<Booking>& bookings);
    // For what has happened and can no longer be refused, such as a game's result: who owns too little has nothing left.
    // Never lost: see Database::Keep.
    void Settle(const std::string& key, const std::vector<Booking>& bookings);
    // These owners get back what they have paid under that key, once.
    void GiveBack(const std::string& key, const std::vector<std::string>& owners);
    static std::string NewKey(std::string_view purpose);
    bool IsBooked(const std::string& key) const;

    std::int64_t Balance(std::string_view owner, std::string_view good) const;
    std::map<std::string, std::int64_t> Items(std::string_view owner) const;

    struct Entry {
        std::string key;
        std::int64_t change, total;
        Clock::WallTime time;
    };
    // The newest first.
    std::vector<Entry> History(std::string_view owner, std::string_view good, int first, int count) const;

    // For the copy that accounts have in memory.
    std::function<void(const std::string& owner, const std::string& good, std::int64_t balance)> onChange;

private:
    struct TooLittle {};
    void Write(const std::string& key, const std::vector<Booking>& bookings, bool isForced);

    Database& database;
    const Clock& clock;
};

} // namespace pino::practice
