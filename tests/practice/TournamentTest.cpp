// Tournaments of the practice service, from the fee to the prize. Time is moved by hand.
#include <filesystem>
#include <gmock/gmock.h>

#include "base/Crypto.h"
#include "practice/House.h"
#include "practice/PracticeClient.h"
#include "practice/lobby/TableRoom.h"
#include "practice/tournaments/Plan.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;
// Tests call Start themselves instead of SetUp, because one of them begins twice and with a
// different number of computer players.
struct TournamentTest : testing::Test {
    void Start(int computerPlayers = 60) {
        client = nullptr; // before the world that it lives in
        world = std::make_unique<PracticeWorld>(PracticeOptions{.computerPlayers = computerPlayers});
        client = std::make_unique<PracticeClient>(*world);
        // Kept so that the same player can log in again after his connection was cut.
        session = world->NewSession();
        client->LogIn(session);
        client->Send(JOIN_MAIN_LOBBY);
        world->Run(1);
    }
    // Nothing happens in between that needs every moment.
    void Skip(double seconds) {
        // Only the 1.1 seconds after the jump are really run, enough for what happens once a
        // second. The clock therefore ends a little past the target, and the tests allow for a few
        // seconds.
        world->clock.Step(seconds);
        world->Run(1.1);
    }
    // Counts backwards: 300 is five minutes before the start, 0 the start itself and -55 is 55
    // seconds after it. The target should lie ahead of the present time.
    void SkipTo(double secondsBeforeStart, int id) {
        const double now = std::chrono::duration<double>(world->clock.Now().time_since_epoch()).count();
        Skip(double(Plan::Of(id).Start()) - secondsBeforeStart - now);
    }
    std::string Ask(const std::string& action, int id) {
        return world->Ask("tournament/tournament_" + action, {{"session", session}, {"id", id}})["error"];
    }
    // Looked up for each use, since Start replaces the whole world and with it the player.
    Player& Me() { return *world->service.FindPlayer(client->game.MySelf()->name); }
    int Chips() { return Me().account->chips; }
    // Meant for attempts that must fail, as it waits for the refusal and not for an entry into the
    // waiting room.
    int JoinError(int id) {
        client->Send(TOURNAMENT_JOIN, {Int(id)});
        return client->Next(TOURNAMENT_JOIN_FAILED).Get<Short>(0);
    }
    std::string Room() { return client->game.Room()->name; }
    // The quick one after the next.
    int SomeId() const { return Plan::IdAt(world->clock.Now()) + (Plan::IdAt(world->clock.Now()) % 6 == 5 ? 2 : 1); }

    // Ends the running match with this player ahead.
    void Win() {
        // Until this message he has no table for the lines below.
        client->Next(GAME_SETUP);
        Table& table = *Me().table;
        // Every seat gets 10 points and his own 2000, so he leads clearly and no cards are needed.
        TableResult result{std::vector<int>(std::size_t(table.terms.seats), 10)};
        result.points[std::size_t(table.room->SeatOf(Me()))] = 2000;
        table.room->OnGameOver(result);
        client->Send(JOIN_MAIN_LOBBY); // whoever has seen enough goes back to the others
        world->Run(0.2);
    }

    // The order matters: the client is declared later and so destroyed first, as Start does by
    // hand.
    std::unique_ptr<PracticeWorld> world;
    std::unique_ptr<PracticeClient> client;
    std::string session;
};

TEST_F(TournamentTest, FromTheFeeToThePrize) {
    Start();
    const int id = SomeId(), before = Chips();
    const Plan plan = Plan::Of(id);
    client->Send(TOURNAMENT_LIST_UPCOMING, {Byte(0)});
    EXPECT_GE(client->Next(TOURNAMENT_LIST_UPCOMING).Size(), 6u);
    EXPECT_EQ(Ask("participation_enroll", id), "0");
    // Asking again is answered with success too, but the fee is taken once, as the next line
    // shows.
    EXPECT_EQ(Ask("participation_enroll", id), "0"); // the answer got lost
    EXPECT_EQ(Chips(), before - plan.fee);

    SkipTo(300, id);
    // Seats him at an ordinary table that waits, which joining the tournament has to end.
    world->service.Lobby().Open(Me(), {});
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    EXPECT_EQ(Room(), "tnmnt_" + std::to_string(id));
    EXPECT_FALSE(Me().table) << "a table that waits would call him away";
    client->Send(TOURNAMENT_LOBBY_SYNC);
    const TypedArray state = client->Next(TOURNAMENT_LOBBY_SYNC);
    EXPECT_EQ(state.Get<TypedArray>(0).Get<Byte>(4), 0);
    // The allowance of 3 covers the time that the jump and the short runs have used up.
    EXPECT_NEAR(state.Get<TypedArray>(0).Get<Int>(9), 300, 3);
    SkipTo(50, id);
    EXPECT_EQ(client->Next(TOURNAMENT_LOBBY_STATE_UPDATE).Get<Byte>(0), 1);

    for (int match = 0; match < plan.matches; ++match) {
        // Match n is due n times the length of a match after the start, hence the minus. Win then
        // plays it and must bring him back to the waiting room, not to the lobby.
        SkipTo(-match * plan.SecondsPerMatch(), id);
        Win();
        EXPECT_EQ(Room(), "tnmnt_" + std::to_string(id));
    }
    SkipTo(-plan.Duration(), id);
    const TypedArray prizes = client->Next(TOURNAMENT_CHIPS_PAYOUT);
    int sum = 0;
    // Adds up the prizes of all places. The number of entries is also what the jackpot is computed
    // from, and the list of results below has the same length.
    for (std::size_t i = 0; i < prizes.Size(); ++i) sum += prizes.Get<Int>(i);
    EXPECT_EQ(sum, plan.Jackpot(int(prizes.Size()))) << "all of the pot is given away";
    // Leaves what new levels brought. Had he 2000 before, a fee of 100, a prize of 500 and 2450
    // now, this would be 2450 - 2000 + 100 - 500 = 50.
    const auto levels = Chips() - before + plan.fee - prizes.Get<Int>(0);
    EXPECT_GE(levels, 0) << "the winner has the first prize; new levels bring chips, too";
    EXPECT_LT(levels, 200);

    const auto finished = world->Ask("tournament/tournament_get_my_finished", {{"session", session}, {"page", 0}});
    ASSERT_EQ(finished["data"].size(), 1u);
    EXPECT_EQ(finished["data"][0]["id"], id);
    const auto results = world->Ask("tournament/tournament_get_results", {{"session", session}, {"id", id}});
    EXPECT_EQ(results["data"].size(), prizes.Size());
    // Sent from the waiting room this leads to the lobby, while the same message in Win led from
    // the table to the waiting room.
    client->Send(JOIN_MAIN_LOBBY);
    world->Run(0.2);
    EXPECT_EQ(Room(), "lobby");
}

// And nobody waits for minutes while nothing is played.
TEST_F(TournamentTest, EqualsWinTheSame) {
    Start();
    const int id = SomeId();
    const Plan plan = Plan::Of(id);
    EXPECT_EQ(Ask("participation_enroll", id), "0");
    SkipTo(300, id);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    for (int match = 0; match < plan.matches; ++match) {
        SkipTo(-match * plan.SecondsPerMatch(), id);
        client->Next(GAME_SETUP);
        // Gives all at his table the same 2000 points in each match, so they end level at the top.
        Me().table->room->OnGameOver({std::vector<int>(std::size_t(plan.seats), 2000)}); // later the best meet
        client->Send(JOIN_MAIN_LOBBY);
        world->Run(2);
    }
    Skip(60); // to the last match's planned end there are minutes
    // Each jump runs little more than a second at its end, so a second one lets the service follow
    // up on what the first has finished.
    Skip(20);
    const TypedArray prizes = client->Next(TOURNAMENT_CHIPS_PAYOUT);
    // The first three share the top and get equal prizes; the fourth gets less.
    EXPECT_GT(prizes.Get<Int>(0), prizes.Get<Int>(3));
    EXPECT_EQ(prizes.Get<Int>(0), prizes.Get<Int>(1));
    EXPECT_EQ(prizes.Get<Int>(0), prizes.Get<Int>(2));
}

// Or nobody comes to a table.
TEST(Plan, IsPlayable) {
    for (int id = 0; id < 12; ++id) { // then they begin anew
        const TableTerms terms = Plan::Of(id).Terms();
        // The extra parentheses are needed: the macro would otherwise split its argument at the
        // comma between the braces.
        EXPECT_TRUE((rules::TableForm{terms.seats, terms.RuleSet()}.IsPlayable())) << Plan::Of(id).title;
    }
}

TEST_F(TournamentTest, WhoIsLateHearsTheScoresOfTheOthers) {
    Start();
    const int id = SomeId();
    // A second person in the same world, with a session of his own. Ask uses the session of the
    // fixture, so both are enrolled by separate requests below.
    PracticeClient late(*world);
    const std::string other = world->NewSession();
    late.LogIn(other);
    late.Send(JOIN_MAIN_LOBBY);
    for (const std::string& each : {session, other})
        EXPECT_EQ(world->Ask("tournament/tournament_participation_enroll", {{"session", each}, {"id", id}})["error"], "0");
    SkipTo(300, id);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    // Stops at the start first, so that the matches begin on time, and then goes on to the moment
    // at which the second player arrives.
    SkipTo(0, id);
    SkipTo(-55, id);
    late.Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    // What he heard on arrival is dropped, so the score found below must have reached him after
    // the match was won.
    late.heard.clear();
    const std::string uid = Me().uid;
    Win();
    // Scores come in several messages and among those of many others. A hundred are searched for
    // the one entry with his uid and 2000 points, and finding it ends the test.
    for (int messages = 0; messages < 100; ++messages) {
        const TypedArray scores = late.Next(TOURNAMENT_LOBBY_USER_SCORE); // a player each
        for (const Value& score : scores)
            if (*score.As<TypedArray>() == TypedArray{uid, Int(2000), Short(1)}) return;
    }
    FAIL();
}

// Before it begins, and as long as he could still play.
TEST_F(TournamentTest, WhoLogsInIsCalled) {
    Start();
    const int id = SomeId();
    const Plan plan = Plan::Of(id);
    EXPECT_EQ(Ask("participation_enroll", id), "0");
    // With the sign turned for SkipTo, -30 is half a minute before the start, and the call must
    // name about 30 seconds. For 40 the start has passed, and max(0, -40) makes it 0.
    const struct {
        double seconds; // since the start
        int match;
    } cases[] = {{-30, 0}, {40, 0}, {double(plan.SecondsPerMatch()) + 20, 2}};
    for (const auto& [seconds, match] : cases) {
        client->game.KillConnection();
        SkipTo(-seconds, id);
        // Messages from before the cut must not pass for the call that this login brings.
        client->heard.clear();
        client->LogIn(session);
        client->Send(JOIN_MAIN_LOBBY);
        const TypedArray call = client->Next(TOURNAMENT_JOIN);
        EXPECT_EQ(call.Get<Byte>(1), match);
        EXPECT_NEAR(call.Get<Int>(2), std::max(0.0, -seconds), 5);
    }
}

// Else he would leave before he has seen his place.
TEST_F(TournamentTest, WhoAwaitsAPrizeIsCalledToTheNextOneAfterIt) {
    Start();
    const int id = SomeId();
    const Plan plan = Plan::Of(id);
    // The test makes sense only if one tournament ends as the next begins, so that the call to the
    // second falls into the first.
    ASSERT_EQ(plan.End(), Plan::Of(id + 1).Start());
    for (const int each : {id, id + 1}) EXPECT_EQ(Ask("participation_enroll", each), "0");
    SkipTo(300, id);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    SkipTo(0, id);
    SkipTo(-plan.SecondsPerMatch(), id);
    Win();
    client->heard.clear();
    // At this time before a start he would normally be called already; here the call has to wait
    // for the payout.
    SkipTo(50, id + 1);
    SkipTo(0, id + 1);
    std::vector<ServerCommandTypes> heard;
    // Other messages are left out. The comparison checks the order and also that neither of the
    // two comes twice.
    for (const auto& [command, parameters] : client->heard)
        if (command == TOURNAMENT_JOIN || command == TOURNAMENT_CHIPS_PAYOUT) heard.push_back(command);
    EXPECT_THAT(heard, testing::ElementsAre(TOURNAMENT_CHIPS_PAYOUT, TOURNAMENT_JOIN));
}

// His prize finds him, and his place among the results is the one that he is paid for.
TEST_F(TournamentTest, WhoMissedTheFirstMatchMayWinAndGo) {
    Start();
    const int id = SomeId();
    const Plan plan = Plan::Of(id);
    EXPECT_EQ(Ask("participation_enroll", id), "0");
    SkipTo(0, id);
    SkipTo(-plan.SecondsPerMatch(), id);
    // Half a minute into the third match, after he has let two go by.
    SkipTo(-plan.SecondsPerMatch() - 30, id); // called to the last one, he comes in time
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(1.1);
    Win();
    // Win has brought him to the waiting room; this second request takes him on to the lobby, away
    // from the tournament, before the prizes are given.
    client->Send(JOIN_MAIN_LOBBY);
    world->Run(0.2);
    const int before = Chips();
    client->heard.clear();
    SkipTo(-plan.Duration(), id);
    // He has not asked for this message: the service sends it with his new chips, which must agree
    // with the account.
    const int now = client->Next(RELOAD_MY_USER).Get<Int>(2);
    EXPECT_GT(now, before);
    EXPECT_EQ(now, Chips());
    const auto results = world->Ask("tournament/tournament_get_results", {{"session", session}, {"id", id}});
    for (const auto& each : results["data"]) EXPECT_EQ(each["matches_qualified"], plan.matches);
}

TEST_F(TournamentTest, WhoWasCutOffInOneMatchKeepsHisSeatInTheNext) {
    Start();
    // Despite its name this is the number of seconds from the start to the second match.
    const int id = SomeId(), second = Plan::Of(id).SecondsPerMatch();
    EXPECT_EQ(Ask("participation_enroll", id), "0");
    SkipTo(300, id);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    SkipTo(0, id);
    // Cut off during the first match, he comes back 40 seconds into the second and must find a
    // seat there.
    client->game.KillConnection();
    world->Run(0.5);
    SkipTo(-second, id);
    SkipTo(-second - 40, id);
    client->LogIn(session);
    client->Send(JOIN_MAIN_LOBBY);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(1.1);
    ASSERT_TRUE(Me().table);
    SkipTo(-second - 53, id); // nobody looks at the first one's result any more
    // Clearing away the first match must not pull him from the table of the second back into the
    // waiting room.
    EXPECT_NE(Room(), "tnmnt_" + std::to_string(id));
}

// On a slow line he cannot know yet that it has begun.
TEST_F(TournamentTest, WhoLeavesTheWaitingRoomAsTheMatchBeginsStaysInTheTournament) {
    Start();
    const int id = SomeId();
    EXPECT_EQ(Ask("participation_enroll", id), "0");
    SkipTo(30, id);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    const std::string waitingRoom = Room();
    SkipTo(0, id);
    // The service has seated him already, though to his client he still waits.
    ASSERT_TRUE(Me().table);
    const double trust = Me().account->trust;
    client->Send(JOIN_MAIN_LOBBY);
    world->Run(0.2);
    EXPECT_EQ(Room(), "lobby");
    // Leaving at this moment costs no trust, and the next request lets him in again, unlike a
    // departure from a match in progress.
    EXPECT_EQ(Me().account->trust, trust);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(0.2);
    EXPECT_EQ(Room(), waitingRoom);
}

TEST_F(TournamentTest, WhatDoesNotGoAsPlanned) {
    Start();
    const int before = Chips(), id = SomeId();
    EXPECT_EQ(JoinError(id), int(ServerErrorType::TOURNAMENT_USER_NOT_REGISTERED));
    // A plan can be computed for 7 as for any number, so it takes more than a valid plan to be
    // open for entries.
    EXPECT_EQ(JoinError(7), int(ServerErrorType::TOURNAMENT_NOT_FOUND));
    EXPECT_NE(Ask("participation_enroll", 7), "0");

    // Withdrawing brings half of the fee back, once, and only an hour before the start.
    const int later = Plan::IdAt(world->clock.Now()) / 6 * 6 + 12, fee = Plan::Of(later).fee;
    EXPECT_EQ(Ask("participation_enroll", later), "0");
    EXPECT_EQ(JoinError(later), int(ServerErrorType::TOURNAMENT_NOT_YET_OPEN));
    // The second request is answered with success as well, but half of the fee comes back once.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(Ask("participation_cancel", later), "0");
    EXPECT_EQ(Chips(), before - fee + fee / 2);
    EXPECT_EQ(Ask("participation_enroll", id), "0");
    // This one starts too soon for a withdrawal, and he stays enrolled for what follows.
    EXPECT_NE(Ask("participation_cancel", id), "0");

    // Who is somewhere else is called, and has a moment to come.
    SkipTo(55, id);
    EXPECT_EQ(client->Next(TOURNAMENT_JOIN).Get<Byte>(1), 0);
    SkipTo(0, id);
    // Half a minute after the start there is still a seat for him.
    SkipTo(-30, id);
    client->Send(TOURNAMENT_JOIN, {Int(id)});
    world->Run(1.1);
    client->Next(GAME_SETUP);
    // Who loses the connection finds the table again; who leaves it on purpose is out.
    client->game.KillConnection();
    world->Run(0.5);
    client->LogIn(session);
    client->Send(JOIN_MAIN_LOBBY);
    client->Next(SYNCHRONIZE);
    ASSERT_TRUE(Me().table);
    // Waits a little so that leaving counts as his decision and not as a message that crossed the
    // beginning of the match.
    world->Run(4);
    client->Send(JOIN_MAIN_LOBBY);
    world->Run(0.2);
    EXPECT_EQ(Room(), "lobby");
    EXPECT_EQ(JoinError(id), int(ServerErrorType::TOURNAMENT_USER_NOT_QUALIFIED));

    // Too few players: the fee comes back.
    Start(0);
    // A new world without computer players, in which he is the only entrant. His chips are noted
    // before the fee, so they must be the same after the tournament is called off.
    const int all = Chips(), lonely = SomeId();
    EXPECT_EQ(Ask("participation_enroll", lonely), "0");
    SkipTo(-1, lonely);
    EXPECT_EQ(client->Next(TOURNAMENT_ABORTED).Get<Int>(1), all);
    EXPECT_EQ(Chips(), all);
}

TEST(TournamentRestartTest, TellsWhoseTournamentTheEndOfTheServiceHasCut) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::filesystem::create_directory(folder);
    const PracticeOptions options{.accounts = folder / "practice.db"};
    // Has only the password at first; the uid is added after the registration. The lambda refers
    // to this object and so uses whatever it holds when called.
    nlohmann::json login = {{"pw", SecureRandom::Letters(20)}};
    const auto logIn = [&](PracticeWorld& world) { return world.Ask("session/create_anonymous", login)["sessionId"].get<std::string>(); };
    {
        PracticeWorld world(options);
        world.Run(1);
        login["uid"] = world.Ask("standalone/register_anonymous", login)["uid"];
        const int id = Plan::IdAt(world.clock.Now()) + 1;
        ASSERT_EQ(world.Ask("tournament/tournament_participation_enroll", {{"session", logIn(world)}, {"id", id}})["error"], "0");
        // Moves the entry back by six ids, so it now belongs to a tournament that had begun before
        // the service was started again.
        world.service.House().database.Run("UPDATE tournament_entries SET tournament = tournament - 6"); // an hour ago
    }
    {
        PracticeWorld world(options);
        PracticeClient client(world);
        // The first login must bring the notice and the second must not, so the service remembers
        // that it has told him.
        for (const bool isFirst : {true, false}) {
            client.notice.clear();
            client.LogIn(logIn(world));
            client.Send(JOIN_MAIN_LOBBY);
            world.Run(0.5);
            EXPECT_EQ(!client.notice.empty(), isFirst);
            // Ends the connection so that the next turn is a new login.
            client.game.KillConnection();
            world.Run(0.5);
        }
    }
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace pino::practice
