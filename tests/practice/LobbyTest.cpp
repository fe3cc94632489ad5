/*
 * Acts as clients in the lobby: listing, opening, joining and leaving tables, quick play,
 * training, and private tables whose host decides. Messages are read as they come over the
 * connection, while the service's own players and accounts are used to set up a case or to check
 * its outcome. Computer players act in the same lobby all the time, so tests that wait for news of
 * one table or person skip what concerns others.
 */
#include <gmock/gmock.h>
#include <map>

#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/PracticeClient.h"
#include "practice/lobby/Lobby.h"
#include "protocol/TableRecords.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;

// What a client that only reads the messages knows of the table list.
struct ListReader {
    using Seats = std::vector<std::string>;
    // Names in the seats of a table, by its number. Kept up to date from messages alone, never
    // from the service.
    std::map<int, Seats> tables;
    int changes = 0;

    static std::string Name(const TypedArray& player) { return DecodeBase64(player.Get<Utf>(0)); }
    void Add(const TypedArray& entry) {
        // Emptied first, as an entry tells the whole state of its table.
        Seats& seats = tables[entry.Get<Int>(0)] = {};
        for (int i = 0; i < entry.Get<Short>(3); ++i)
            seats.push_back(Name(entry.Get<TypedArray>(std::size_t(4 + i))));
        // Twelve fields besides the players, who stand in the middle from index 4 on. With two
        // people seated the names are at 4 and 5 and the entry has 14 fields.
        EXPECT_EQ(entry.Size(), 12 + seats.size());
        EXPECT_LT(int(seats.size()), entry.Get<Short>(2) + 1);
    }
    void Read(PracticeClient& client) {
        // Takes the messages out of the client, so that no change is applied twice at the next
        // reading.
        for (const auto& [command, arguments] : std::exchange(client.heard, {})) {
            if (command == LIVE_AWARDS) continue;
            ++changes;
            if (command == GAMELIST) {
                // A full list replaces all that was known, also tables that are gone.
                tables.clear();
                for (const Value& entry : arguments) Add(*entry.As<TypedArray>());
                continue;
            }
            if (command == GAME_LIST_ADD) {
                Add(arguments.Get<TypedArray>(0));
                continue;
            }
            const auto table = tables.find(arguments.Get<Int>(0));
            // News of a table the reader never heard of means the list has gone wrong. The
            // assertion leaves only this method, so the caller has to look for the failure itself.
            ASSERT_NE(table, tables.end());
            Seats& seats = table->second;
            if (command == PLAYER_JOINED) {
                seats.push_back(Name(arguments.Get<TypedArray>(1)));
            } else if (command == PLAYER_LEFT) {
                // Exactly one must go: none would mean a missed arrival, two a doubled one.
                EXPECT_EQ(std::erase(seats, arguments.Get<Utf>(1)), 1u);
            } else {
                ASSERT_EQ(command, GAME_LIST_UPDATE);
                // In this list an update takes the table away.
                tables.erase(table);
            }
        }
    }
};

struct LobbyTest : testing::Test {
    PracticeWorld world;
    PracticeClient client{world};

    void SetUp() override { client.Enter(); }
    static Account& AccountOf(PracticeClient& who) {
        // The live account and not a copy, so tests can set chips or trust on it. The client must
        // be logged in, or there is no player to find.
        return *who.world.service.FindPlayer(who.game.MySelf()->name)->account;
    }
    // Rounds, skill, trust, rules, stake, privacy, seats.
    static TypedArray Terms(int rounds, int skill, int trust, const char* rules, int stake, int privacy,
                            int seats) {
        return {Short(rounds), Short(skill), Short(trust), rules, Int(stake), Short(privacy), Short(seats)};
    }
    // The table's number.
    static int OpenTable(PracticeClient& host, const TypedArray& terms) {
        host.Send(GAME_LIST_ADD, terms);
        return host.WaitForTable();
    }
    static const Table& TableOf(PracticeClient& who) {
        // The player has no table until the service has seated him, so the wait has to come first.
        who.WaitForTable();
        return *who.world.service.FindPlayer(who.game.MySelf()->name)->table;
    }
};

TEST_F(LobbyTest, ListStaysTrueThroughHundredsOfChanges) {
    ListReader reader;
    client.Send(GAMELIST);
    world.Run(0.1);
    reader.Read(client);
    EXPECT_GE(reader.tables.size(), 4u);
    for (int minutes = 0; minutes < 10; ++minutes) {
        world.Run(60);
        reader.Read(client);
        if (HasFatalFailure()) return;
        // What the changes alone have built up, to be held against a full list asked for right
        // after it.
        const auto known = reader.tables;
        client.Send(GAMELIST);
        // Kept short, since a change arriving in this time would make the two lists differ.
        world.Run(0.05);
        reader.Read(client);
        EXPECT_EQ(known, reader.tables);
        EXPECT_GE(reader.tables.size(), 1u);
    }
    // Lively, but a client takes no more than ten a second.
    EXPECT_GT(reader.changes, 200);
    // Ten minutes are 600 seconds, so the bounds stand for an average between one change in three
    // seconds and five in one second.
    EXPECT_LT(reader.changes, 3000);

    client.Send(GAMELIST_UNSUBSCRIBE);
    world.Run(60);
    // Read before the messages of the last minute are taken in, so the numbers agree only if none
    // of them concerned the list.
    const int before = reader.changes;
    reader.Read(client);
    EXPECT_EQ(reader.changes, before);
}

TEST_F(LobbyTest, RefusedTables) {
    constexpr Short general = Short(NOT_OFFERED), failed = Short(ServerErrorType::STARTING_TABLE_FAILED);
    const struct {
        TypedArray terms;
        ServerCommandTypes answer;
        Short error;
    } cases[]{
        {Terms(2, 0, 0, "", 0, 0, 3), ERROR, failed},
        {Terms(1, 0, 0, "", 5, 0, 3), ERROR, failed},
        {Terms(39, 0, 0, "", 5, 0, 3), ERROR, failed},
        {Terms(5, 0, 0, "", 5, 0, 5), ERROR, failed},
        {Terms(3, 0, 0, "", -5, 0, 3), ERROR, failed},
        {Terms(3, 0, 0, "4", 5, 0, 3), ERROR, failed},
        {Terms(3, 0, 0, "", 5, 2, 3), ERROR, failed},
        {Terms(3, 0, 0, "", 6, 0, 3), ERROR, Short(ServerErrorType::SERVER_ROUNDS_LIMITED)},
        {Terms(3, 0, 0, "", 5, 3, 3), ERROR, Short(ServerErrorType::CLAN_LEAGUE_NO_CLAN)},
        {Terms(3, 1, 0, "", 5, 0, 3), NOT_ENOUGH_EXPERIENCE, 0},
        {Terms(3, 0, 95, "", 5, 0, 3), NOT_ENOUGH_TRUST, 0},
        {Terms(3, 0, 0, "", 5, 0, 3), NOT_ENOUGH_CHIPS, 0},
    };
    // Trust is asked for in percent: 0.94 is just short of the 95 in the table above.
    AccountOf(client).trust = 0.94;
    // With 4 chips the stake of 5 is too high in nearly all cases, yet only the last one is told
    // so. The other checks must therefore come before the one for chips.
    AccountOf(client).chips = 4;
    for (const auto& [terms, answer, error] : cases) {
        client.Send(GAME_LIST_ADD, terms);
        const TypedArray arguments = client.Next(answer);
        // Only ERROR carries a number; the other answers say all by their name and are compared as
        // 0.
        EXPECT_EQ(answer == ERROR ? arguments.Get<Short>(0) : 0, error) << testing::PrintToString(terms);
    }
    // Ends the premium time, after which these terms are refused although they cost nothing.
    AccountOf(client).premiumUntil = {};
    client.Send(GAME_LIST_ADD, Terms(3, 0, 0, "0", 0, 0, 3));
    EXPECT_EQ(client.Next(ERROR).Get<Short>(0), general);
    // None of the refusals may have seated him.
    EXPECT_EQ(world.service.FindPlayer(client.game.MySelf()->name)->table, nullptr);
}

TEST_F(LobbyTest, JoiningAndLeaving) {
    PracticeClient guest(world);
    guest.Enter();
    // Asking for the list also subscribes to its changes, which is how the guest hears of arrivals
    // and departures.
    guest.Send(GAMELIST);
    const int id = OpenTable(client, Terms(4, 0, 0, "", 5, 0, 4));
    guest.Send(JOIN_GAME, {Int(id)});
    // What he hears of this table; much happens at others.
    const auto next = [&](ServerCommandTypes command) {
        TypedArray news;
        do news = guest.Next(command);
        while (news.Get<Int>(0) != id);
        return news;
    };
    // Computer players may sit down first, so arrivals are skipped until the guest's own name
    // comes.
    while (ListReader::Name(next(PLAYER_JOINED).Get<TypedArray>(1)) != guest.game.MySelf()->name) {}
    // The number -1 stands for no table and makes the player get up.
    client.Send(JOIN_GAME, {Int(-1)});
    EXPECT_EQ(next(PLAYER_LEFT).Get<Utf>(1), client.game.MySelf()->name);
    // Getting up without a table is no error: the next error the client hears has to be the one
    // for table 999.
    client.Send(JOIN_GAME, {Int(-1)});
    client.Send(JOIN_GAME, {Int(999)});
    EXPECT_EQ(client.Next(ERROR).Get<Short>(0), Short(ServerErrorType::GAME_ENDED));

    const auto quickPlay = [&](int maxBet, int players) {
        TypedObject parameters;
        parameters.Set(params::RECORD, WriteRecord(QuickPlayRequestData{maxBet, Short(players), false}));
        client.game.Send(ExtensionRequest{"900", parameters});
    };
    quickPlay(5, 5);
    EXPECT_EQ(client.Next(ERROR).Get<Short>(0), Short(ServerErrorType::QUICK_PLAY_INVALID_PLAYER_NUMBER));
    quickPlay(5, 3);
    EXPECT_EQ(TableOf(client).terms.seats, 3);
}

TEST_F(LobbyTest, PlayNowLeadsToNobodyWhomOneIgnores) {
    Player& me = *world.service.FindPlayer(client.game.MySelf()->name);
    Relations& relations = world.service.House().relations;
    int number = 0;
    // Ignores all but every fifth computer player; of the first ten only numbers 5 and 10 are left
    // to play with.
    for (const Player* player : world.service.House().people.Computers())
        if (++number % 5) relations.Set(me.uid, player->uid, Relations::IGNORED);
    world.service.Lobby().QuickPlay(me, 5, 3, false);
    // Waits for at most 1200 steps of 0.1, two minutes of world time. The table is used without a
    // check, so quick play must have seated the player at once.
    for (int tries = 0; tries < 1200 && !me.table->isPlaying; ++tries) world.Run(0.1);
    EXPECT_TRUE(me.table->isPlaying);
    for (const Player* other : me.table->players) EXPECT_FALSE(relations.Ignores(me.uid, other->uid));
}

TEST_F(LobbyTest, ATrainingTableIsFullAtOnce) {
    client.Send(JOIN_TRAINING);
    EXPECT_TRUE(TableOf(client).IsFull());
    client.Next(GAME_SETUP);
}

TEST_F(LobbyTest, HostsOfPrivateTablesDecide) {
    PracticeClient guest(world);
    guest.Enter();
    const auto ask = [&](int table) {
        // Forgets older messages, so that later checks see only what came after this request.
        guest.heard.clear();
        guest.Send(JOIN_GAME, {Int(table)});
        while (true) {
            const TypedArray request = client.Next(PRIVATE_GAME_REQUEST);
            // Computer players ask, too, so requests are skipped until the guest's comes. A
            // failure ends the loop, which would otherwise go on for ever if no request arrived.
            if (request.Get<Int>(0) == AccountOf(guest).uid || HasFailure()) return;
        }
    };
    const int id = OpenTable(client, Terms(3, 0, 0, "", 0, 1, 3));
    const int guestId = AccountOf(guest).uid;
    ask(id);
    guest.Send(PRIVATE_GAME_RESPONSE, {Int(guestId), true}); // nobody lets himself in
    client.Send(PRIVATE_GAME_RESPONSE, {Int(guestId), false});
    // The refusal also proves that the guest's own yes had no effect: had it counted, he would
    // have been let in with 1.
    EXPECT_EQ(guest.Next(PRIVATE_GAME_RESPONSE), TypedArray({Int(id), Short(0)}));
    ask(id);
    client.Send(PRIVATE_GAME_RESPONSE, {Int(guestId), true});
    EXPECT_EQ(guest.Next(PRIVATE_GAME_RESPONSE), TypedArray({Int(id), Short(1)}));
    EXPECT_EQ(guest.WaitForTable(), id);
    client.Send(PRIVATE_GAME_RESPONSE, {Int(guestId), true}); // too late, which is nobody's fault
    world.Run(0.1);
    EXPECT_FALSE(std::ranges::any_of(client.heard, [](const auto& one) { return one.first == ERROR; }));

    // Whoever asks again still waits; whoever sits down elsewhere need not wait any more.
    guest.Send(JOIN_GAME, {Int(-1)});
    ask(id);
    ask(id);
    // The second request cleared what was heard, so this covers the time since then: asking again
    // neither refuses nor admits.
    EXPECT_FALSE(std::ranges::any_of(guest.heard, [](const auto& one) { return one.first == PRIVATE_GAME_RESPONSE; }));
    guest.Send(JOIN_TRAINING);
    // Sitting down at the training table withdraws the request, which the guest hears as a refusal
    // from the private one.
    EXPECT_EQ(guest.Next(PRIVATE_GAME_RESPONSE), TypedArray({Int(id), Short(0)}));
}

TEST_F(LobbyTest, ComputerPlayersWaitForTheHostsAnswer) {
    OpenTable(client, Terms(3, 0, 0, "", 0, 1, 3));
    for (int i = 0; i < 6; ++i) {
        const Int asker = client.Next(PRIVATE_GAME_REQUEST).Get<Int>(0);
        const double asked = world.clock.RealTime();
        // The same number twice in a row: first the question, then its withdrawal. It also shows
        // that no second computer player asks in between.
        EXPECT_EQ(client.Next(PRIVATE_GAME_REQUEST).Get<Int>(0), asker) << "he gives up";
        // The host has more than 29 seconds to answer before the asker gives up, for six askers
        // one after another.
        EXPECT_GT(world.clock.RealTime() - asked, 29);
    }
}

} // namespace
} // namespace pino::practice
