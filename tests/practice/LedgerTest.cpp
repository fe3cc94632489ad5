/*
 * Checks the ledger, the database beneath it and the opening of old files. A booking has a key and
 * a list of changes, which take effect together and once for that key; Book refuses what an owner
 * cannot pay, while Settle takes what there is. The database adds three things: transactions that
 * undo a failed feature's bookings, build steps that extend tables between versions, and a queue
 * for writes that must wait for the disk.
 */
#include <gmock/gmock.h>
#include <sqlite3.h>

#include "practice/Features.h"
#include "practice/PracticeClient.h"

namespace pino::practice {
namespace {

using namespace goods;
using testing::ElementsAre;
using testing::Pair;

struct LedgerTest : testing::Test {
    // The ledger refers to the clock and the database, so it has to be declared after both.
    Clock clock;
    Database database;
    Ledger ledger{database, clock};
    std::int64_t Chips(const char* owner) { return ledger.Balance(owner, CHIPS); }
};

TEST_F(LedgerTest, AllOrNothingAndOnce) {
    ledger.Settle("start", {{"1", CHIPS, 100}});
    EXPECT_TRUE(ledger.Book("donation", {{"1", CHIPS, -60}, {"clan5", CHIPS, 60}}));
    // The key is known, so the answer is yes again but nothing moves: 100 - 60 leaves 40, not -20.
    EXPECT_TRUE(ledger.Book("donation", {{"1", CHIPS, -60}, {"clan5", CHIPS, 60}})); // asked again
    // Account 1 has only 40 of the 60. The clan's gain stands first in the list and still must not
    // remain.
    EXPECT_FALSE(ledger.Book("second", {{"clan5", CHIPS, 60}, {"1", CHIPS, -60}}));
    EXPECT_EQ(Chips("1"), 40);
    EXPECT_EQ(Chips("clan5"), 60);
    // A lost game cannot be refused, so the 40 that are left are taken and the balance stops at 0.
    // The computer player's balance stays at 0 although 60 were meant for him.
    ledger.Settle("lost game", {{"1", CHIPS, -60}, {"npc3", CHIPS, 60}});
    EXPECT_EQ(Chips("1"), 0);
    EXPECT_EQ(Chips("npc3"), 0);
    const auto history = ledger.History("1", CHIPS, 0, 2);
    ASSERT_EQ(history.size(), 2u);
    // The newest comes first, with the 40 really taken and not the 60 asked for. The refused
    // booking has left no entry, so the donation is next.
    EXPECT_EQ(history[0].change, -40);
    EXPECT_EQ(history[1].key, "donation");

    EXPECT_TRUE(ledger.Book("shop", {{"1", "deck_qv_german", 1}, {"1", SPINS, 5}}));
    // Spins are a balance and do not show up among the items.
    EXPECT_THAT(ledger.Items("1"), ElementsAre(Pair("deck_qv_german", 1)));
}

TEST_F(LedgerTest, PremiumTimeBeginsWhenTheOldEnds) {
    clock.SetNow(Clock::WallTime(std::chrono::seconds(1000)));
    ledger.Settle("a", {{"1", PREMIUM, 50}});
    ledger.Settle("b", {{"1", PREMIUM, 50}});
    // The balance is the second at which premium ends: 1000 + 50 = 1050, and the next 50 are added
    // to that.
    EXPECT_EQ(ledger.Balance("1", PREMIUM), 1100);
    clock.SetNow(Clock::WallTime(std::chrono::seconds(2000)));
    ledger.Settle("c", {{"1", PREMIUM, 50}});
    // At 2000 the old time has long run out, so the 50 count from now and not from 1100.
    EXPECT_EQ(ledger.Balance("1", PREMIUM), 2050);
}

TEST_F(LedgerTest, AFeatureThatFailsTakesItsBookingBack) {
    int heard = 0;
    ledger.onChange = [&](const std::string&, const std::string&, std::int64_t) { ++heard; };
    ledger.Settle("start", {{"1", CHIPS, 100}});
    // The unique item lets the second order fail only after its chips have been booked, which is
    // the moment to test.
    database.Build("shop", {"CREATE TABLE shop_orders (uid INTEGER, item TEXT UNIQUE)"});
    const auto buy = [&](const char* key) {
        database.Transact([&] {
            ASSERT_TRUE(ledger.Book(key, {{"1", CHIPS, -10}}));
            database.Run("INSERT INTO shop_orders VALUES (?, ?)", 1, "hat");
        });
    };
    buy("order 1");
    EXPECT_THROW(buy("order 2"), DatabaseError);
    EXPECT_EQ(Chips("1"), 90);
    // Heard for the start and the first order. The booking that was undone must not be announced,
    // since listeners would show chips that were never taken.
    EXPECT_EQ(heard, 2);
}

struct DatabaseTest : testing::Test {
    // The path of the file is built from the folder, so the folder has to stay above it.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    const std::filesystem::path file = folder / "practice.db";
    void SetUp() override { std::filesystem::create_directory(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }
};

TEST_F(DatabaseTest, FeaturesAddStepsFromVersionToVersion) {
    {
        // Closed at the end of the block, because a file cannot be opened by a second database
        // while the first has it.
        Database database(file);
        database.Build("hats", {"CREATE TABLE hats (uid INTEGER)"});
        database.Run("INSERT INTO hats VALUES (7)");
    }
    Database database(file);
    // The second step is good and the third fails. The new column has to go with it, or the next
    // attempt would add it a second time and fail.
    EXPECT_THROW(database.Build("hats", {"CREATE TABLE hats (uid INTEGER)",
                                         "ALTER TABLE hats ADD COLUMN colour TEXT DEFAULT 'red'", "nonsense"}),
                 DatabaseError);
    // The second time nothing is left to do. Running the steps again would fail, as the table and
    // the column exist.
    for (int i = 0; i < 2; ++i)
        database.Build("hats", {"CREATE TABLE hats (uid INTEGER)",
                                "ALTER TABLE hats ADD COLUMN colour TEXT DEFAULT 'red'"});
    auto row = database.Query("SELECT colour FROM hats WHERE uid = ?", 7);
    ASSERT_TRUE(row.Next());
    EXPECT_EQ(row.Text(0), "red");
}

TEST_F(DatabaseTest, WhatCanNeverBeWrittenHoldsNothingUp) {
    Database database(file);
    database.Run("CREATE TABLE hats (uid INTEGER)");
    database.beforeWrite = [] { throw DatabaseError(SQLITE_FULL, "the disk is full"); };
    // This one would fail on a good disk, too. It has to be dropped, or the insert kept after it
    // would never get its turn.
    database.Keep([] { throw std::logic_error("no such hat"); });
    database.Keep([&] { database.Run("INSERT INTO hats VALUES (7)"); });
    // False while the disk still refuses; the insert must stay in the queue and not get lost.
    EXPECT_FALSE(database.WriteWaiting());
    database.beforeWrite = nullptr;
    EXPECT_TRUE(database.WriteWaiting());
    EXPECT_TRUE(database.Query("SELECT uid FROM hats").Next());
}

// As the first version of the service wrote it, with a player who had a mail address and one who had none.
TEST_F(DatabaseTest, FilesOfTheFirstVersionOpenWithEverythingInThem) {
    sqlite3* old = nullptr;
    ASSERT_EQ(sqlite3_open(file.c_str(), &old), SQLITE_OK);
    ASSERT_EQ(sqlite3_exec(old, R"(
        PRAGMA journal_mode = WAL;
        CREATE TABLE secrets (name TEXT PRIMARY KEY, value TEXT NOT NULL);
        CREATE TABLE accounts (uid INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE, mail TEXT UNIQUE,
            salt TEXT, proof_salt TEXT NOT NULL, proof_hash TEXT NOT NULL, language TEXT NOT NULL, is_new INTEGER NOT NULL,
            chips INTEGER NOT NULL, rounds INTEGER NOT NULL, premium_until INTEGER NOT NULL, level INTEGER NOT NULL,
            experience INTEGER NOT NULL, skill REAL NOT NULL, trust REAL NOT NULL, elo INTEGER NOT NULL,
            league_score INTEGER NOT NULL, settings TEXT NOT NULL);
        CREATE TABLE offered_passwords (uid INTEGER PRIMARY KEY, hash TEXT NOT NULL);
        INSERT INTO secrets VALUES ('salts', 'HouseSecret');
        INSERT INTO accounts VALUES (3, 'Kluger Uhu', 'jo@example.org', 'salt', 'proofSalt',
            '86ad8ed5a7b3e2ed9c88ae5b7e3b6a56', 'de', 0, 1234, 42, 4102444800, 7, 55, 12.5, 0.9, 1100, 17,
            '{"card_deck":3}');
        INSERT INTO accounts VALUES (9, 'Sly Fox', NULL, '', 's', 'h', 'en', 1, 77, 0, 0, 1, 0, 0, 1, 1000, 0, '{}');)",
                           nullptr, nullptr, nullptr),
              SQLITE_OK);
    // Closed before the service's own database opens the file and locks it.
    sqlite3_close(old);

    // The first opening brings the old file up to date and the second meets the result. Anything
    // carried over twice would show, such as 1234 chips becoming 2468.
    for (int openings = 0; openings < 2; ++openings) {
        Clock clock;
        Database database(file);
        Ledger ledger(database, clock);
        Hasher hasher(false);
        Accounts accounts(database, ledger, hasher);
        EXPECT_EQ(accounts.SaltOf("jo@example.org"), "salt");
        const Account& jo = *accounts.Find(3);
        EXPECT_EQ(std::tie(jo.name, jo.language, jo.hasMail, jo.isNew, jo.chips, jo.roundsPlayed),
                  std::make_tuple("Kluger Uhu", "de", true, false, 1234, 42));
        EXPECT_EQ(std::tie(jo.level, jo.experience, jo.skill, jo.trust, jo.elo, jo.leagueScore, jo.settings),
                  std::make_tuple(7, 55, 12.5, 0.9, 1100, 17, "{\"card_deck\":3}"));
        EXPECT_EQ(jo.premiumUntil, Clock::WallTime(std::chrono::seconds(4102444800)));
        EXPECT_EQ(accounts.Find(9)->chips, 77);
        EXPECT_EQ(accounts.LogInAnonymous(9, "wrong"), std::nullopt);
        // The highest uid in the old file is 9, so the first opening gives 10. That account stays
        // in the file, and the second opening gives 11.
        EXPECT_EQ(accounts.RegisterAnonymous("en", "long random text"), 10 + openings);
    }
}

TEST(DeskTest, TwoFeaturesWithOneActionAreAnError) {
    PracticeWorld world;
    try {
        // The house already has these settings, so their action is taken, and the error has to
        // name it for whoever adds a feature.
        Settings second(world.service.House());
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("user/settings_update"));
    }
}

} // namespace
} // namespace pino::practice
