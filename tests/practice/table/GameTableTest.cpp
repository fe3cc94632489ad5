/*
 * Runs a whole GameTable on a clock that the tests move, with a TableObserver at the other end
 * that checks each message. Hall ties these together: time passes only in Run, half a second at a
 * time, and requests go straight to the table in between. Some games are left to computer players,
 * others get a Meddler at seat 0 who sends random requests. The rest follow one matter step by
 * step: waiting times, votes, pauses, expired time.
 */
#include "base/Random.h"
#include "practice/table/TableObserver.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;
using enum PinoRule;

// A table whose time is moved by hand.
struct Hall {
    // The order of these members matters, for they are initialised as they are declared: the
    // observer reads the options, and the table is given observer, options and clock.
    TableOptions options;
    TableObserver observer{options};
    Clock clock;
    GameTable table;

    explicit Hall(const TableOptions& someOptions, std::uint64_t seed = 1)
        : options(someOptions), table(observer, options, seed, clock) {}

    // Rounds up to whole steps: 0.7 seconds become two. Halves are exact in binary, so long runs
    // gather no error.
    void Run(double seconds) {
        for (double left = seconds; left > 0; left -= 0.5) {
            clock.Step(0.5);
            table.Step();
        }
    }
    // Gives up after 50000 steps, almost seven hours of table time. The condition is asked before
    // each step and once more at the end, so one that sends requests does so an extra time. A
    // failed ASSERT leaves only this function; the test itself goes on.
    template <class Condition>
    void RunUntil(Condition isReached) {
        for (int steps = 0; steps < 50000 && !isReached(); ++steps) Run(0.5);
        ASSERT_TRUE(isReached());
    }
    // A command that was never sent counts as 0, because the map makes the entry when asked.
    int Count(ServerCommandTypes command) { return observer.counts[command]; }
};

// Other games each time with --gtest_shuffle --gtest_repeat=500.
std::uint64_t Seed() {
    // Zero without --gtest_shuffle, so a plain run plays the same games each time.
    return static_cast<std::uint64_t>(testing::UnitTest::GetInstance()->random_seed());
}

TEST(GameTableTest, ComputerPlayersFinishEveryFormOfGame) {
    for (const rules::TableForm& form : KindsOfRounds()) {
        Hall hall({form.players, 2, form.rules, 0, {true, true, true, true}}, Seed());
        hall.RunUntil([&] { return hall.observer.isClosed; });
        EXPECT_TRUE(hall.observer.isOver);
        EXPECT_EQ(hall.observer.rounds, 2);
        EXPECT_EQ(hall.observer.timeOuts, 0);
    }
}

// Somebody at seat 0 who tries everything: mostly in the right form, sometimes allowed.
struct Meddler {
    Hall& hall;
    Random random;
    // Drawn with equal chance, so PLAY_CARD, which stands here three times among 18, comes once in
    // six requests.
    std::vector<ServerCommandTypes> commands = {
        PINO_BID,           PINO_PASS,         PINO_REQUEST_DAPP, PINO_SEND_DAPP,    PINO_CALLING,
        PINO_CALLING_TRADE, PINO_TRADING,      PINO_MELD_SEEN,    PINO_ANNOUNCEMENT, PINO_MELD,
        PINO_GIVE_UP,       PLAY_CARD,         PLAY_CARD,         PLAY_CARD,         CHECK_LAST_TRICK,
        COMMON_C_PAUSE,     COMMON_C_CONTINUE, ROUND_START};
    int playedCards = 0;

    void Send(int count) {
        for (; count > 0; --count) {
            // About one request in fifty comes from a seat drawn at random, which need not exist,
            // such as -1.
            const int before = hall.Count(PLAY_CARD), seat = random.Below(50) ? 0 : random.Between(-1, 5);
            try {
                // A ProtocolError is the proper answer to nonsense. Anything else that is thrown
                // gets through and fails the test.
                hall.table.OnRequest(seat, commands[random.Below(int(commands.size()))], AnyArguments());
            } catch (const ProtocolError&) {
            }
            // Counts cards announced while the request was handled, not those that fall while the
            // clock moves.
            playedCards += hall.Count(PLAY_CARD) - before;
        }
    }

    TypedArray AnyArguments() {
        std::vector<CardFace> cards;
        if (!hall.observer.hands.empty()) cards = hall.observer.hands[0];
        std::shuffle(cards.begin(), cards.end(), random.Engine());
        // More than four cards are at least five, so this only ever shortens the list and makes up
        // no cards.
        if (cards.size() > 4) cards.resize(random.Between(3, 5));
        ByteArray bytes;
        for (int i = random.Below(8); i > 0; --i)
            bytes.push_back(Byte(random.Below(random.Below(2) ? 256 : 42)));

        TypedArray arguments;
        switch (random.Below(9)) {
            case 0:
                return arguments;
            // Nothing but the number that is added at the end, which is all that many requests
            // carry.
            case 7:
            case 8:
                break;
            case 1:
                arguments.Add(Byte(random.Below(12)));
                break;
            case 2:
                arguments.Add(Short(10 * random.Between(-20, 220)));
                break;
            case 3:
                arguments.Add(random.Below(2) == 0);
                break;
            case 4:
                arguments.Add(bytes);
                break;
            case 5:
                arguments.Add(WriteCards(cards));
                break;
            default:
                if (!cards.empty())
                    arguments = random.Below(2) ? WriteCard<Byte>(cards[0]) : WriteCard<Short>(cards[0]);
        }
        return arguments.Add(Short(random.Below(1000)));
    }
};

TEST(GameTableTest, NoRequestBreaksTheTable) {
    // Leaves room for the nine forms: run 1 uses the seeds 101 to 109, run 2 uses 201 to 209.
    std::uint64_t seed = 100 * Seed();
    int playedCards = 0;
    for (const rules::TableForm& form : KindsOfRounds()) {
        Hall hall({form.players, 1, form.rules, 0, {false, true, true, true}}, ++seed);
        Meddler meddler{hall, Random(seed)};
        hall.RunUntil([&] {
            meddler.Send(100);
            return hall.observer.isOver;
        });
        EXPECT_LE(hall.Count(PAUSE), GameTable::PAUSES);
        playedCards += meddler.playedCards;
    }
    EXPECT_GT(playedCards, 0); // some of it was allowed
}

TEST(GameTableTest, SpecialRulesCanBeReadBeforeTheFirstBid) {
    // Returns, for the first two rounds, the seconds from the deal to the first bid.
    const auto waits = [](const rules::RuleSet& rules) {
        Hall hall({3, 3, rules, 0, {true, true, true}});
        std::array<double, 2> seconds{};
        for (int round = 0; round < 2; ++round) {
            // Each of the three players gets a ROUND_START of his own: the first round begins with
            // message 1, the second with message 4.
            hall.RunUntil([&] { return hall.Count(ROUND_START) > 3 * round; });
            const int bids = hall.Count(PINO_BID);
            const double start = hall.clock.RealTime();
            hall.RunUntil([&] { return hall.Count(PINO_BID) > bids; });
            seconds[std::size_t(round)] = hall.clock.RealTime() - start;
        }
        return seconds;
    };
    const auto usual = waits({}), special = waits({DURCH, UNTENDURCH});
    EXPECT_LT(usual[0], 5);
    EXPECT_GT(special[0], 10);
    EXPECT_LT(special[1], 5);
}

TEST(GameTableTest, AnotherGameWhenAllAgree) {
    Hall hall({4, 1, {}, 0, {false, true, true, true}});
    Meddler player{hall, Random(1)};
    const auto play = [&] {
        hall.RunUntil([&] {
            // So many tries in each half second that his time does not run out, which is checked
            // below.
            player.Send(500);
            return hall.observer.isOver;
        });
        ASSERT_EQ(hall.observer.timeOuts, 0);
    };
    play();
    EXPECT_EQ(hall.Count(COMMON_S_VOTE_RESTART), 1);
    hall.table.OnRequest(0, COMMON_C_VOTE_YES, {Short(0)});
    EXPECT_EQ(hall.Count(COMMON_S_VOTE_RESTART), 2);
    hall.Run(10);
    EXPECT_EQ(hall.table.Points(0), 0);
    // Four messages for each of the two games.
    EXPECT_EQ(hall.Count(ROUND_START), 8);
    play();
    hall.table.OnRequest(0, COMMON_C_VOTE_NO, {Short(0)});
    EXPECT_TRUE(hall.observer.isClosed);
}

TEST(GameTableTest, TimeRunsOutAndStandsStill) {
    Hall hall({3, 1, {}, 0, {false, false, false, false}});
    hall.RunUntil([&] { return hall.Count(PINO_BID) == 1; });
    // The first bid came without a request. Whoever has to answer it is the one whose time runs
    // now.
    const int asked = hall.observer.Bidding().Current();
    hall.Run(49);
    EXPECT_EQ(hall.Count(TEN_SECONDS_WARNING), 0);
    hall.Run(2);
    EXPECT_EQ(hall.Count(TEN_SECONDS_WARNING), 1);

    hall.table.OnRequest(asked, COMMON_C_PAUSE, {Short(0)});
    // Asking again during the pause changes nothing: PAUSE is counted once below.
    hall.table.OnRequest(asked, COMMON_C_PAUSE, {Short(1)});
    hall.Run(100);
    EXPECT_EQ(hall.Count(PAUSE), 1);
    EXPECT_EQ(hall.observer.timeOuts, 0);
    hall.table.OnRequest(asked, COMMON_C_CONTINUE, {Short(2)});
    hall.Run(5);
    EXPECT_EQ(hall.Count(FIVE_SECONDS_WARNING), 1);
    const int other = (asked + 1) % 3; // who ends his pause when it suits him
    hall.table.OnRequest(other, COMMON_C_PAUSE, {Short(0)});
    hall.table.OnRequest(other, COMMON_C_CONTINUE, {Short(1)});
    // Outside the long pause 49 + 2 + 5 + 13 = 69 seconds have now passed for him without a
    // time-out; three more bring it.
    hall.Run(13);
    EXPECT_EQ(hall.observer.timeOuts, 0);
    hall.Run(3);
    EXPECT_EQ(hall.observer.timeOuts, 1);
    hall.Run(3); // a computer player has taken over
    // The bid at the beginning and one answer from the computer player.
    EXPECT_EQ(hall.Count(PINO_BID) + hall.Count(PINO_PASS), 2);

    // With nobody left the table still plays to its end, and no further time runs out.
    for (int seat = 0; seat < 3; ++seat) hall.table.OnLeave(seat);
    hall.RunUntil([&] { return hall.observer.isClosed; });
    EXPECT_EQ(hall.observer.timeOuts, 1);
}

TEST(GameTableTest, APauseEndsByItselfOnlyWhereOthersWait) {
    for (const bool isAlone : {false, true}) {
        Hall hall({3, 1, {}, 0, {false, isAlone, isAlone}});
        hall.RunUntil([&] { return hall.Count(PINO_BID) > 0; });
        hall.table.OnRequest(0, COMMON_C_PAUSE, {Short(0)});
        hall.Run(3600);
        EXPECT_EQ(hall.table.IsPaused(), isAlone);
        hall.table.OnRequest(0, PINO_PASS, {Short(1)});
        EXPECT_FALSE(hall.table.IsPaused()) << "he plays on";
    }
}

} // namespace
} // namespace pino::practice
