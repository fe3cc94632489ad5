/*
 * Books finished games straight at the desk and reads the rankings through the same requests a
 * client sends. The first test checks places, pages and scores, then moves the clock into the next
 * quarter to see the scores emptied and the winner kept in the hall of fame. The second starts the
 * service twice on one database file and checks that the computer players come back as they were.
 */
#include <filesystem>
#include <gtest/gtest.h>

#include "base/Crypto.h"
#include "practice/House.h"
#include "practice/PlayedGame.h"
#include "practice/PracticeClient.h"

namespace pino::practice {
namespace {

struct LeaguesTest : testing::Test {
    // Without computer players the rankings hold only the games booked here, and the session below
    // belongs to the first account, uid 1.
    PracticeWorld world{{.computerPlayers = 0}};
    std::string session = world.NewSession();

    void Play(int winner, int loser, int chips) {
        House& house = world.service.House();
        // The 3 counts as rounds: after three such games account 45 shows 9 of them.
        house.desk.GamePlayed({3, {{house.accounts.Find(winner), chips, true}, {house.accounts.Find(loser), -chips, false}}});
    }
    nlohmann::json Ask(const std::string& action, int mode, int page = 0) {
        return world.Ask(action, {{"session", session}, {"mode", mode}, {"page", page}, {"itemsPerPage", 20}, {"cid", 0}});
    }
};

TEST_F(LeaguesTest, RankWhatWasPlayed) {
    // With the session's own account there are now 45. Each from 2 to 44 then beats the next one,
    // so 2 has only won, 45 has only lost, and 1 has not played.
    for (int i = 0; i < 44; ++i) world.NewSession();
    for (int i = 2; i < 45; ++i) Play(i, i + 1, i);
    EXPECT_EQ(Ask("league/get_my_page", 0)["content"].size(), 20u) << "the first page for whoever has no place";
    Play(45, 1, 1000);
    Play(45, 1, 1000);

    const auto best = Ask("league/get_page", 0);
    // 45 people at 20 to a page fill two pages and begin a third.
    EXPECT_EQ(best["totalPages"], 3);
    EXPECT_EQ(best["content"][0]["uid"], "45");
    EXPECT_EQ(best["content"][0]["score"], 7);
    EXPECT_EQ(best["content"][0]["rounds"], 9);
    EXPECT_EQ(best["content"][1]["rank"], best["content"][2]["rank"]) << "equal scores share a place";
    const auto mine = Ask("league/get_my_page", 3);
    // Pages count from 0, so the last of the three is 2. Two losses of 1000 put account 1 at the
    // very end of it with -2000.
    EXPECT_EQ(mine["currentPage"], 2);
    EXPECT_EQ(mine["content"].back()["uid"], "1");
    EXPECT_EQ(mine["content"].back()["score"], -2000);
    EXPECT_EQ(world.service.House().accounts.Find(45)->leagueScore, 7) << "the profile shows the same";
    EXPECT_NE(Ask("league/get_page", 17)["error"], "0");

    // A new quarter begins at nothing; the last one's winner is remembered.
    EXPECT_TRUE(Ask("league/get_hall_of_fame", 0)["content"].empty());
    PracticeClient me(world);
    me.LogIn(session);
    const auto account = world.service.House().accounts.Find(1);
    // Makes the zero below mean something.
    EXPECT_GT(account->leagueScore, 0);
    // No quarter is longer than 92 days, so this surely leaves the present one.
    world.clock.SetNow(PracticeWorld::someDay + std::chrono::days(92));
    world.Run(0.1);
    EXPECT_EQ(account->leagueScore, 0) << "also for whoever is here";
    EXPECT_TRUE(Ask("league/get_page", 0)["content"].empty());
    for (const int mode : {0, 2}) {
        const auto hall = Ask("league/get_hall_of_fame", mode);
        ASSERT_EQ(hall["content"].size(), 1u);
        EXPECT_EQ(hall["content"][0]["uid"], "45");
    }
}

// Computer players are made anew when the service starts.
TEST(LeagueRestartTest, RanksBySkillThatIsShown) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::filesystem::create_directory(folder);
    std::vector<int> chips;
    // A different seed on the same file: equal chips can then only come from what was stored.
    for (const std::uint64_t seed : {1, 2}) {
        PracticeWorld world{{.accounts = folder / "practice.db", .seed = seed, .computerPlayers = 20}};
        std::vector<int> now;
        for (const Player* computer : world.service.House().people.Computers()) now.push_back(computer->account->chips);
        if (!chips.empty()) EXPECT_EQ(now, chips) << "they are the same people";
        chips = now;
        const auto ask = [&](int mode) {
            return world.Ask("league/get_page", {{"session", world.NewSession()}, {"mode", mode}, {"page", 0}});
        };
        const auto page = ask(2);
        EXPECT_EQ(page["content"].size(), 20u);
        for (const auto& row : page["content"]) EXPECT_EQ(row["experience"], row["score"]) << "start " << seed;
        world.clock.SetNow(PracticeWorld::someDay + std::chrono::days(92));
        world.Run(5); // some have played already
        EXPECT_EQ(ask(0)["content"].size(), 20u) << "the next league has begun, too, for whoever comes back in it";
    }
    // The world of the last start ended with the loop body, so the database is closed before its
    // file goes.
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace pino::practice
