// An evening at tables for chips, at which people leave, lose their connection, spend their last chips and play again, while
// tables are called off and the service starts anew.
#include <gtest/gtest.h>

#include "base/Random.h"
#include "practice/House.h"
#include "practice/PracticeClient.h"
#include "practice/lobby/Lobby.h"
#include "practice/lobby/TableRoom.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;

// Keeps the accounts and the database folder while the service in between is thrown away and
// started again. Logins and clients have the same order, so one index serves for both.
struct Evening {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::unique_ptr<PracticeWorld> world;
    std::vector<nlohmann::json> logins;
    std::vector<std::unique_ptr<PracticeClient>> clients;
    Random random;
    // Also the seed of each new world, so every start within an evening plays differently, yet the
    // same way when the evening is repeated.
    int restarts = 0;

    // The first start finds no logins and makes no clients; it serves to register the accounts.
    // The second opens the same database again and logs all three in.
    explicit Evening(std::uint64_t seed) : random(seed) {
        std::filesystem::create_directories(folder);
        StartService();
        for (int i = 0; i < 3; ++i) {
            const std::string password = SecureRandom::Letters(20);
            logins.push_back({{"uid", world->Ask("standalone/register_anonymous", {{"pw", password}})["uid"]}, {"pw", password}});
        }
        StartService();
    }
    ~Evening() {
        // Clients refer to the world and the world has the database open, so they go in this
        // order, and the folder last.
        clients.clear();
        world.reset();
        std::filesystem::remove_all(folder);
    }

    House& House() { return world->service.House(); }
    void StartService() {
        clients.clear();
        // Without this the new world would be built, and open the database, while the old one
        // still exists.
        world.reset();
        world = std::make_unique<PracticeWorld>(
            PracticeOptions{.accounts = folder / "practice.db", .seed = std::uint64_t(++restarts), .computerPlayers = 10});
        for (const nlohmann::json& login : logins) {
            clients.push_back(std::make_unique<PracticeClient>(*world));
            LogIn(*clients.back(), login);
        }
    }
    void LogIn(PracticeClient& client, const nlohmann::json& login) {
        client.LogIn(world->Ask("session/create_anonymous", login)["sessionId"]);
        client.Send(JOIN_MAIN_LOBBY);
    }
    // One in a thousand sounds rare, but 3000 rounds with three players make 9000 calls of Act, so
    // such an event happens about nine times an evening.
    bool Happens(int perMille) { return random.Below(1000) < perMille; }

    void Act(PracticeClient& client, const nlohmann::json& login) {
        client.heard.clear();
        Player* player = House().people.Find(login["uid"].get<std::string>());
        // After a restart or a long absence the service may not know the player, and then all he
        // can do is log in again.
        if (!player) return LogIn(client, login);
        if (Happens(1)) client.game.KillConnection();
        // Half of these bookings give 100 chips, the others take all that he has, possibly while
        // he waits at a table.
        if (Happens(1)) Book(*player, Happens(500) ? 100 : -player->account->chips);
        if (player->table && player->table->isPlaying) {
            client.Send(COMMON_C_VOTE_YES, {Short(0)});
            if (Happens(1)) client.Send(JOIN_MAIN_LOBBY);
            if (Happens(1) && !player->table->room->IsGameOver()) player->table->room->CallOff();
        } else if (!player->table) {
            client.Send(REQUEST_AUTO_RECONNECT, {true}); // whom his time has put out
            if (const Table* table = FindCompany()) client.Send(JOIN_GAME, {Int(table->id)});
            else client.Send(GAME_LIST_ADD, {Short(3), Short(0), Short(0), "", Int(5), Short(0), Short(3)});
        }
    }
    // Gives the first table that still waits, has a free seat and has people at it. With null the
    // caller opens a table of his own, for the five chips that the checks at the end count on.
    const Table* FindCompany() {
        for (const auto& table : world->service.Lobby().Tables())
            if (!table->isPlaying && !table->IsFull() && table->HasPeople()) return table.get();
        return nullptr;
    }
    // Goes through the ledger with a new key, since the balances are compared with the sum of the
    // bookings at the end.
    void Book(const Player& player, int chips) {
        House().ledger.Settle(Ledger::NewKey("else"), {{player.uid, goods::CHIPS, chips}});
    }
    void Pass(double seconds) {
        // Each turn of the loop is one second, of which 0.95 are skipped and 0.05 really run,
        // which keeps hours of play affordable. A fraction counts as a full second.
        for (double left = seconds; left > 0; left -= 1) world->clock.Step(0.95), world->Run(0.05);
    }
    int Count(const char* question) {
        // No row gives -1, which fails the checks for 0 as well as the one for more than 0.
        auto row = House().database.Query(question);
        return row.Next() ? int(row.Number(0)) : -1;
    }
};

// Another evening each time with --gtest_shuffle --gtest_repeat=50.
TEST(Stakes, AreGivenBackOrPlayedForButNeverBoth) {
    // Without shuffling googletest gives 0 here, so an ordinary run starts from the same seed each
    // time.
    Evening evening(std::uint64_t(testing::UnitTest::GetInstance()->random_seed()));
    for (int i = 0; i < 3000; ++i) {
        for (std::size_t who = 0; who < evening.clients.size(); ++who) evening.Act(*evening.clients[who], evening.logins[who]);
        evening.Pass(5);
        if (evening.Happens(1)) evening.StartService();
    }
    // Comes first because the counts of 0 below would also hold if no game had ever begun.
    EXPECT_GT(evening.Count("SELECT COUNT(*) FROM bookings WHERE key LIKE 'game % stakes'"), 0);
    EXPECT_EQ(evening.Count("SELECT COUNT(*) FROM bookings WHERE key LIKE 'game % stakes' AND change <> -5"), 0);
    // A booking under 'game 7' needs one of the same owner under 'game 7 stakes'.
    EXPECT_EQ(evening.Count("SELECT COUNT(*) FROM bookings AS share WHERE key LIKE 'game %' AND key NOT LIKE '% stakes' AND NOT EXISTS "
                            "(SELECT 1 FROM bookings WHERE owner = share.owner AND key = share.key || ' stakes')"),
              0)
        << "nobody wins who has not paid";
    // The two ends of a game exclude each other: whoever has 'back: game 7 stakes' may have no
    // share under 'game 7'.
    EXPECT_EQ(evening.Count("SELECT COUNT(*) FROM bookings AS back JOIN bookings AS share ON share.owner = back.owner "
                            "AND back.key = 'back: ' || share.key || ' stakes'"),
              0);
    // Amounts are stored beside the bookings, so they could drift apart, for instance when the
    // service ends between two writes.
    EXPECT_EQ(evening.Count("SELECT COUNT(*) FROM balances WHERE good = 'chips' AND amount <> "
                            "(SELECT SUM(change) FROM bookings WHERE owner = balances.owner AND good = 'chips')"),
              0);
}

} // namespace
} // namespace pino::practice
