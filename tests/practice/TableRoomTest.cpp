/*
 * Tests tables from opening to payment through the messages that clients send and hear, including
 * departures, lost connections and missing chips. Two clients share a world; one opens a table,
 * the other may join, and computer players take the seats left. To end a game at once the tests
 * hand a result straight to the room instead of playing the cards. Chips are changed through the
 * ledger, and what clients hear is compared with the service's own state.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "practice/House.h"
#include "practice/PracticeClient.h"
#include "practice/lobby/TableRoom.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;
using testing::ElementsAre;

struct TableRoomTest : testing::Test {
    PracticeWorld world;
    // Declared after the world, so they are destroyed before it.
    PracticeClient client{world}, friendly{world};

    // Looked up by name for every use, which needs a client that has logged in and is still known
    // to the service.
    Player& PlayerOf(PracticeClient& who) { return *world.service.FindPlayer(who.game.MySelf()->name); }
    int Chips(PracticeClient& who) { return PlayerOf(who).account->chips; }
    // Takes chips away if the number is negative. Booking them lets the service react as it would
    // to a purchase, which a change of the account alone would not show.
    void Give(PracticeClient& who, int chips) {
        world.service.House().ledger.Settle(Ledger::NewKey("test"), {{PlayerOf(who).uid, goods::CHIPS, chips}});
    }
    void SpendAll(PracticeClient& who) { Give(who, -Chips(who)); }
    // Ends the game with 300 points for this player and 100 for the others, without a card being
    // played. He has to sit at a table of three whose game has begun.
    void Win(PracticeClient& who) {
        TableRoom& room = *PlayerOf(who).table->room;
        TableResult result{{100, 100, 100}};
        result.points[std::size_t(room.SeatOf(PlayerOf(who)))] = 300;
        room.OnGameOver(result);
    }
    void SetUp() override {
        client.Enter();
        friendly.Enter();
    }
    // Three rounds for three players and five chips each.
    int OpenTable() {
        client.Send(GAME_LIST_ADD, {Short(3), Short(0), Short(0), "", Int(5), Short(0), Short(3)});
        const int id = client.WaitForTable();
        // Drops what came before, so that a later wait for a message cannot find an old one.
        client.heard.clear();
        return id;
    }
    // Returns when both have heard of the first round; the third seat goes to a computer player.
    void StartTogether() {
        friendly.Send(JOIN_GAME, {Int(OpenTable())});
        friendly.Next(ROUND_START);
        client.Next(ROUND_START);
    }
};

// On a slow line the game begins before the service hears of it. Later the same message is only sent to be sure.
TEST_F(TableRoomTest, WhoLeavesAWaitingTableAsItBeginsLosesNothing) {
    const int chips = Chips(client);
    OpenTable();
    client.Next(GAME_SETUP);
    // To the service the game has begun with GAME_SETUP, but he leaves as if the table still
    // waited. He must get his stake back and keep his trust.
    client.Send(JOIN_GAME, {Int(-1)});
    world.Run(0.1);
    EXPECT_FALSE(PlayerOf(client).table);
    EXPECT_EQ(Chips(client), chips);
    EXPECT_EQ(PlayerOf(client).account->trust, 1);
    OpenTable();
    client.Next(ROUND_START);
    world.Run(5);
    // Five seconds into the round the same message changes nothing, and he keeps his seat.
    client.Send(JOIN_GAME, {Int(-1)});
    world.Run(0.1);
    EXPECT_TRUE(PlayerOf(client).table);
}

TEST_F(TableRoomTest, WhoLeavesTheSlotMachineAsHisTableBeginsPlays) {
    OpenTable();
    client.Next(GAME_SETUP);
    // Unlike JOIN_GAME with -1 above, this does not mean that he gives up the table, so he stays.
    client.Send(JOIN_MAIN_LOBBY);
    world.Run(0.1);
    EXPECT_TRUE(PlayerOf(client).table);
}

TEST_F(TableRoomTest, ComputerPlayersFillATableWithinSeconds) {
    const int chips = PlayerOf(client).account->chips;
    const int id = OpenTable();
    const double opened = world.clock.RealTime();
    std::vector<ServerCommandTypes> order;
    // Runs in small steps and empties the list each time, so each message is recorded once and in
    // order. The limit of twelve seconds also ends the loop if no round ever starts.
    while (order.empty() || order.back() != ROUND_START) {
        world.Run(0.1);
        for (const auto& [command, arguments] : std::exchange(client.heard, {})) {
            order.push_back(command);
            if (command == GAME_SETUP) {
                ASSERT_EQ(arguments.Size(), 7u);
                EXPECT_EQ(arguments.Get<TypedArray>(1), PlayerOf(client).Info(world.clock));
                EXPECT_EQ(arguments.Get<Short>(4), 3);
                EXPECT_EQ(arguments.Get<Utf>(5), "[]");
                EXPECT_EQ(arguments.Get<Int>(6), 5);
            }
        }
        ASSERT_LT(world.clock.RealTime(), opened + 12);
    }
    EXPECT_THAT(order, ElementsAre(GAME_PRE_SETUP, GAME_SETUP, START_CHIPS_GAME, ROUND_START));
    EXPECT_EQ(client.game.Room()->name, fmt::format("pino_{}", id));

    world.Run(1);
    // Nobody is left behind, so going costs the stake and no more.
    client.Send(JOIN_MAIN_LOBBY);
    world.Run(0.1);
    EXPECT_EQ(client.game.Room()->name, "lobby");
    client.Send(RELOAD_MY_USER);
    EXPECT_EQ(client.Next(RELOAD_MY_USER).Get<Int>(2), chips - 5);
    // Works only if he is not banned; compare the test below in which he leaves another person
    // behind.
    OpenTable();
}

// Where only one can come nobody waits for others; see above.
TEST(ReachableTable, FriendsHaveTimeToFindEachOther) {
    PracticeWorld world({.isReachable = true});
    PracticeClient client(world);
    client.Enter();
    client.Send(GAME_LIST_ADD, {Short(3), Short(0), Short(0), "", Int(0), Short(0), Short(3)});
    // After 28 seconds he still sits alone, while the table above had to be full within twelve. At
    // 43 seconds the game has begun.
    world.Run(28);
    const Player& player = *world.service.FindPlayer(client.game.MySelf()->name);
    EXPECT_EQ(player.table->players.size(), 1u);
    world.Run(15);
    EXPECT_TRUE(player.table->isPlaying);
}

TEST_F(TableRoomTest, SeatsOfThoseWhoGoAreTaken) {
    StartTogether();
    const std::string name = client.game.MySelf()->name;
    // Noted before he goes, since afterwards his player no longer leads to this room.
    const int seat = PlayerOf(client).table->room->SeatOf(PlayerOf(client));
    world.Run(1);
    client.Send(JOIN_MAIN_LOBBY);
    const TypedArray late = friendly.Next(PLAYER_JOINED_LATELY);
    EXPECT_EQ(late.Get<Short>(0), seat);
    EXPECT_THAT(late.Get<TypedArray>(1).Get<Utf>(1), testing::StartsWith("npc"));
    EXPECT_EQ(friendly.left, name);

    client.Send(GAME_LIST_ADD, {Short(3), Short(0), Short(0), "", Int(0), Short(0), Short(3)});
    // Here a person was left behind, so unlike above he has to wait before he may open another
    // table.
    EXPECT_GT(client.Next(BANNED_FROM_NEW_GAME).Get<Int>(0), 60);
    // Now nobody is connected any more, and still the table has to stay for the one who was cut
    // off.
    friendly.game.KillConnection();
    world.Run(0.2);
    // A seat waits as long as the game lasts.
    EXPECT_TRUE(std::ranges::any_of(world.service.Lobby().Tables(),
                                    [](const auto& table) { return table->room && table->room->IsAwaited(); }));
}

// He reads that his time was up, and not also that the game has ended.
TEST_F(TableRoomTest, ACardThatComesTooLateIsForgotten) {
    StartTogether();
    TableRoom& room = *PlayerOf(client).table->room;
    // Lets his time run out directly; the pass sent after it then stands for a card that was
    // already on its way.
    room.OnTimeExpired(room.SeatOf(PlayerOf(client)));
    client.Next(PLAYER_TIME_EXPIRED);
    client.Send(PINO_PASS, {Short(0)});
    world.Run(0.1);
    EXPECT_FALSE(std::ranges::any_of(client.heard, [](const auto& one) { return one.first == ERROR; }));
}

TEST_F(TableRoomTest, WhoWasCutOffMayGiveHisSeatUp) {
    // Keeps the session, because the same player has to log in a second time.
    const std::string session = world.NewSession();
    PracticeClient other(world);
    other.LogIn(session);
    other.Send(JOIN_GAME, {Int(OpenTable())});
    other.Next(ROUND_START);
    other.game.KillConnection();
    world.Run(0.2);
    other.LogIn(session);
    // With false he declines to return, and a computer player takes the seat without the usual
    // wait.
    other.Send(REQUEST_AUTO_RECONNECT, {false});
    EXPECT_THAT(client.Next(PLAYER_JOINED_LATELY).Get<TypedArray>(1).Get<Utf>(1), testing::StartsWith("npc"));
    world.Run(30);
}

// The others see how long they still wait for him, whosever turn it is.
TEST_F(TableRoomTest, AMissingPlayerIsReplacedWhenHisTimeHasRunDown) {
    StartTogether();
    const auto isReplaced = [&] { return std::ranges::any_of(client.heard, [](const auto& one) { return one.first == PLAYER_JOINED_LATELY; }); };
    friendly.game.KillConnection();
    // The limit lies between 58 and 61 seconds after the loss of the connection.
    world.Run(58);
    EXPECT_FALSE(isReplaced());
    world.Run(3);
    EXPECT_TRUE(isReplaced());
}

TEST_F(TableRoomTest, TheWinnerGetsTheStakes) {
    const int chips = PlayerOf(client).account->chips;
    StartTogether();
    Table& table = *PlayerOf(client).table;
    const int seat = table.room->SeatOf(PlayerOf(client));
    Win(client);
    const TypedArray message = client.Next(GAME_RESULT);
    ASSERT_EQ(message.Size(), 8u);
    // Names and changes alternate from index 1 on. Of 3 * 5 = 15 chips the house takes 1.5,
    // rounded up to 2; the winner gets 13, which is 8 more than before his stake of 5.
    for (std::size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(message.Get<Utf>(1 + 2 * i), table.players[i]->Name());
        // The house keeps a tenth of 15, rounded up.
        EXPECT_EQ(message.Get<Int>(2 + 2 * i), int(i) == seat ? 8 : -5);
    }
    const TypedArray level = message.Get<TypedArray>(7);
    EXPECT_EQ(level.Get<Int>(3), level.Get<Int>(0) + level.Get<Int>(1));
    EXPECT_EQ(level.Get<Int>(5), level.Get<Int>(3));
    EXPECT_EQ(PlayerOf(client).account->chips, chips + 8);
    // All three rounds of the game count, though the result came before any was played to its end.
    EXPECT_EQ(PlayerOf(client).account->roundsPlayed, 3);

    client.Send(JOIN_MAIN_LOBBY); // the game is over: no penalty
    client.Send(RELOAD_MY_USER);
    EXPECT_EQ(client.Next(RELOAD_MY_USER).Get<Int>(2), chips + 8);
}

TEST_F(TableRoomTest, NobodySpendsWhatHePlaysFor) {
    OpenTable();
    // The stake is not taken until the game begins, so he can still spend it, and then has to
    // leave the table.
    SpendAll(client); // while the table waits
    client.Next(NOT_ENOUGH_CHIPS);
    EXPECT_EQ(PlayerOf(client).table, nullptr);

    // Exactly the stake, so he has nothing left once the game has begun. The friend goes from 2000
    // to 1995, and with the 13 from the pot to 2008.
    Give(client, 5);
    StartTogether();
    EXPECT_EQ(Chips(client), 0);
    EXPECT_EQ(Chips(friendly), 1995);
    // Taken from the friend, who stays at the table when the other one is sent away.
    TableRoom& room = *PlayerOf(friendly).table->room;
    Win(friendly);
    EXPECT_EQ(Chips(client), 0);
    EXPECT_EQ(Chips(friendly), 2008);

    // The next game costs the friend another five chips: 2008 - 5 = 2003. Calling it off gives
    // them back.
    room.OnAnotherGame(); // to which he has agreed while he still could
    EXPECT_EQ(client.Next(NOT_ENOUGH_CHIPS).Size(), 0u);
    EXPECT_EQ(client.game.Room()->name, "lobby");
    EXPECT_EQ(Chips(friendly), 2003);
    room.CallOff();
    EXPECT_EQ(Chips(friendly), 2008);
}

} // namespace
} // namespace pino::practice
