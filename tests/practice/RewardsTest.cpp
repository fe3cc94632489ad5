/*
 * Checks the daily login rewards and the slot machine by comparing what clients are told with what
 * the ledger has booked. Days pass by setting the world's clock, and the machine's next line is
 * prescribed where a result matters. Several tests cut the connection at a chosen moment, since a
 * reward or a spin must count once whether or not its answer arrived. The last test draws from the
 * machine directly and measures its average return.
 */
#include <gtest/gtest.h>

#include "base/Dates.h"
#include "practice/Features.h"
#include "practice/PracticeClient.h"
#include "support/TimeZone.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;

// The session belongs to the first account of a new world, which is why the ledger is asked for
// "1" throughout. It needs the world, so it has to be declared after it.
struct RewardsFixture : testing::Test {
    PracticeWorld world{{.chips = 1000, .premiumDays = 0, .rounds = 10}};
    std::string session = world.NewSession();

    Ledger& Book() { return world.service.House().ledger; }
    Slots& Machine() { return world.service.Features().slots; }
    // Sets the clock ahead in one leap, without letting the service take any steps in between.
    void GoOnBy(int days) { world.clock.SetNow(world.clock.Now() + std::chrono::hours(24 * days)); }
    std::int64_t Chips() { return Book().Balance("1", goods::CHIPS); }
    // What the entries add up to.
    std::int64_t Sum(const char* good) {
        // The starting chips have to be an entry too, or the sum would fall 1000 short of the
        // balance. At most 1000 entries are read.
        std::int64_t sum = 0;
        for (const auto& entry : Book().History("1", good, 0, 1000)) sum += entry.change;
        return sum;
    }
};

TEST_F(RewardsFixture, EachDayInARowBringsMoreAndIsBookedOnce) {
    const struct {
        // Chips and spins are what a visit adds. Level 5 is the highest and repeats, and a day
        // left out leads back to level 1. By the end 370 chips and 13 spins have been added.
        int daysLater, level, chips, spins;
    } visits[] = {{0, 0, 0, 0},  {0, 0, 0, 0},  {1, 1, 20, 0},  {0, 0, 0, 0},  {1, 2, 30, 0}, {1, 3, 40, 3},
                  {1, 4, 60, 0}, {1, 5, 100, 5}, {1, 5, 100, 5}, {2, 1, 20, 0}};
    std::int64_t chips = 1000, spins = 0;
    for (const auto& visit : visits) {
        GoOnBy(visit.daysLater);
        PracticeClient client(world);
        client.LogIn(session);
        EXPECT_EQ(client.login.Get<Short>("loginRewardLevel"), visit.level);
        EXPECT_EQ(client.login.Get<Int>("chips"), chips += visit.chips);
        EXPECT_EQ(Book().Balance("1", goods::SPINS), spins += visit.spins);
        // The reward counts as seen once the lobby is reached. Without this, a second visit on the
        // same day would report its level again instead of 0.
        client.Send(JOIN_MAIN_LOBBY);
        world.Run(0.1);
    }
}

// Whoever plays in the evening and comes back the next afternoon comes back the next day.
TEST_F(RewardsFixture, ADayEndsAtMidnight) {
    const TimeZone there("America/New_York");
    const struct {
        const char* time;
        // Local days decide, neither UTC nor a span of 24 hours. The first two visits are 20 hours
        // apart and both fall on April 2 in UTC, yet the second one is a new day in New York.
        int level;
    } visits[] = {{"2024-04-01T21:00:00-04", 0}, {"2024-04-02T17:00:00-04", 1}, {"2024-04-02T23:59:00-04", 0}, {"2024-04-03T23:59:00-04", 2}};
    for (const auto& [time, level] : visits) {
        world.clock.SetNow(*ReadDate(time));
        PracticeClient client(world);
        client.LogIn(session);
        EXPECT_EQ(client.login.Get<Short>("loginRewardLevel"), level) << time;
        client.Send(JOIN_MAIN_LOBBY);
        world.Run(0.1);
    }
    // The video that doubles it lasts until after midnight.
    world.clock.SetNow(*ReadDate("2024-04-04T00:01:00-04"));
    // The last reward was given at 23:59 and it is now 00:01 of the next day. The 30 chips of
    // level 2 are still granted a second time, which makes 1080.
    EXPECT_TRUE(world.service.Features().rewards.GrantAgain(*world.service.House().accounts.Find(1)));
    EXPECT_EQ(Chips(), 1000 + 20 + 30 + 30);
}

// Whoever has not reached the lobby has not seen his reward, which is booked all the same.
TEST_F(RewardsFixture, ALostConnectionNeitherTakesNorDoublesAReward) {
    PracticeClient(world).LogIn(session);
    GoOnBy(1);
    // In the first round the connection breaks before the answer can be heard. The other two hear
    // of level 1 both times, as none of them reaches the lobby, but the 20 chips are booked once.
    for (const bool hearsAnswer : {false, true, true}) {
        PracticeClient client(world);
        client.Connect();
        client.game.Send(LoginRequest{session, "", "pino", {{"client", "desktop"}}});
        if (hearsAnswer) world.Run(0.1);
        else client.game.KillConnection();
        world.Run(0.2);
        if (hearsAnswer) EXPECT_EQ(client.login.Get<Short>("loginRewardLevel"), 1);
        client.game.KillConnection();
        world.Run(0.2);
    }
    EXPECT_EQ(Chips(), 1020);
    EXPECT_EQ(Sum(goods::CHIPS), 1020);
}

struct SlotsFixture : RewardsFixture {
    std::unique_ptr<PracticeClient> client;
    void Enter() {
        // The new client is made before the old one is destroyed. Waiting for the machine's answer
        // also clears away what was heard on the way there.
        client = std::make_unique<PracticeClient>(world);
        client->LogIn(session);
        client->Send(JOIN_MAIN_LOBBY);
        client->Send(MINISLOTS_INIT, {Short(1), false, false});
        client->Next(MINISLOTS_INIT);
    }
    void Play(int stake, bool isFree) { client->Send(MINISLOTS_PLAY, {Int(stake), isFree}); }
};

TEST_F(SlotsFixture, WhoLiesGetsNothing) {
    Enter();
    const struct {
        const char* what;
        int stake;
        bool isFree;
        ServerCommandTypes answer;
    } lies[] = {{"a free spin that nobody gave", 5000, true, MINISLOTS_UNAVAILABLE},
                {"more than there is", 5000, false, NOT_ENOUGH_CHIPS},
                {"a stake that is none", 7, false, MINISLOTS_UNAVAILABLE},
                {"a stake that would be paid out", -50, false, MINISLOTS_UNAVAILABLE}};
    for (const auto& lie : lies) {
        // A winning line, so that a play accepted by mistake would show in the balance.
        Machine().switches.nextLine = "III";
        Play(lie.stake, lie.isFree);
        client->Next(lie.answer);
        EXPECT_EQ(Chips(), 1000) << lie.what;
    }
    // Free spins that were won are worth the stake at which they were won.
    Machine().switches.nextLine = "XXX";
    // Costs 5 chips and wins ten free spins worth 5 each. Asking for one at 1000 is refused, while
    // one at 5 pays 250 times the stake: 995 + 1250 = 2245 chips, with nine spins left.
    Play(5, false);
    EXPECT_EQ(client->Next(MINISLOTS_PLAY).Get<Short>(2), 10);
    Play(1000, true);
    client->Next(MINISLOTS_UNAVAILABLE);
    Machine().switches.nextLine = "III";
    Play(5, true);
    EXPECT_EQ(client->Next(MINISLOTS_PLAY).Get<Int>(1), 995 + 250 * 5);
    EXPECT_EQ(Book().Balance("1", goods::SPINS), 9);
}

TEST_F(SlotsFixture, ALostConnectionNeitherTakesNorDoublesASpin) {
    std::int64_t expected = 1000;
    for (const bool arrives : {false, true}) {
        Enter();
        Machine().switches.nextLine = "FFF";
        if (!arrives) client->game.KillConnection();
        Play(10, false);
        // Takes the steps of PracticeWorld::Run but leaves out the client's part. The spin is
        // played, and the connection ends before its answer is processed.
        if (arrives) world.service.Step(), world.transport.Step(), client->game.KillConnection();
        world.Run(0.2);
        // A play that never arrived costs nothing. The one that did pays 40 times its stake of 10,
        // less the stake itself.
        expected += arrives ? 390 : 0;
        Enter();
        EXPECT_EQ(client->login.Get<Int>("chips"), expected);
        EXPECT_EQ(Sum(goods::CHIPS), expected);
    }
}

// Given spins wait until the won ones, which play for more, are used up; the last answer tells of them.
TEST_F(SlotsFixture, FreeSpinsOfDifferentStakesFollowOneAnother) {
    Enter();
    Machine().switches.nextLine = "XXX";
    Play(50, false);
    client->Next(MINISLOTS_PLAY);
    // Booked behind the machine's back, as a present from elsewhere would be.
    Book().Settle("gift", {{"1", goods::SPINS, 3}});
    // Ten won spins, counted down to zero. Only the answer to the last one announces the three
    // given spins that come next.
    for (int left = 9; left >= 0; --left) {
        Machine().switches.nextLine = "ABC";
        Play(50, true);
        const TypedArray answer = client->Next(MINISLOTS_PLAY);
        EXPECT_EQ(answer.Get<Short>(2), left ? 0 : 3);
        EXPECT_EQ(answer.Get<Int>(3), left ? 0 : 2);
    }
    // The given spins are played at 10, not at the 50 of the won ones.
    Play(10, true);
    client->Next(MINISLOTS_PLAY);
    EXPECT_EQ(Book().Balance("1", goods::SPINS), 2);
    Machine().switches.nextLine = "XXX"; // wins more of the same stake
    Play(10, true);
    EXPECT_EQ(client->Next(MINISLOTS_PLAY).Get<Short>(2), 10);
    // Of the two left one was played and ten were won, and as the stake is the same they form a
    // single group of 11.
    EXPECT_EQ(Machine().NextFreeSpins("1").count, 11);
    Machine().switches.nextLine = "ABC"; // paid, before the client has heard of a present
    Play(10, false);
    // Eleven free spins are still waiting, but a paid spin reports just what it has won itself.
    EXPECT_EQ(client->Next(MINISLOTS_PLAY).Get<Short>(2), 0) << "its account tells of that";
}

// The house lives on it, and the players on what comes back.
TEST(SlotMachine, ReturnsMostOfItsStakes) {
    double returned = 0;
    PracticeWorld world;
    Slots& machine = world.service.Features().slots;
    constexpr int spins = 200000;
    // Payouts are multiples of the stake, so the average over all draws is the share that comes
    // back: between 160000 and 200000 stakes here.
    for (int i = 0; i < spins; ++i) returned += PayoutOf(machine.Draw());
    EXPECT_GT(returned / spins, 0.8);
    EXPECT_LT(returned / spins, 1);
}

} // namespace
} // namespace pino::practice
