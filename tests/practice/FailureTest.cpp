/*
 * Makes things fail under a running service and checks that people lose nothing and can go on. One
 * test plays a fixed story undisturbed and then once for each write it made, with the disk
 * refusing from that write on for three seconds, and compares what the database holds at the end.
 * Others break a connection, spoil a table in the middle of a game, and open damaged or locked
 * database files.
 */
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>
#include <sqlite3.h>

#include "practice/Features.h"
#include "practice/PracticeClient.h"
#include "practice/lobby/TableRoom.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;
using nlohmann::json;

// Two players register, play, win, leave in the middle and lose their connection, while the accounts cannot be written for
// some seconds. They ask again for what was refused, as people do.
struct Story {
    PracticeWorld world{{.computerPlayers = 20}};
    PracticeClient anna{world}, ben{world};
    std::vector<json> logins;
    // Counts attempts, refused ones included, since the hook below counts before it throws.
    int writes = 0;

    // The write with number firstFailure, counted from 0, starts a time in which all writes are
    // refused. With -1 no number ever matches and nothing fails.
    Story(int firstFailure, double seconds) {
        // The end of the bad time lives behind a shared pointer because the hook captures by
        // value: a plain double would be a constant inside it, and copies of the hook would not
        // share it.
        const auto end = std::make_shared<double>(0);
        world.service.House().database.beforeWrite = [=, this] {
            if (writes++ == firstFailure) *end = world.clock.RealTime() + seconds;
            if (world.clock.RealTime() < *end) throw DatabaseError(SQLITE_FULL, "the disk is full");
        };
    }
    json Ask(const std::string& action, const json& request) {
        // Ten tries with a second of world time between them outlast the three seconds of failure
        // used here. The step of the loop runs the world, so time passes only after an answer with
        // an error.
        for (int tries = 0; tries < 10; ++tries, world.Run(1))
            if (json answer = world.Ask(action, request); answer["error"] == "0") return answer;
        throw std::runtime_error(action + " is never answered");
    }
    void LogIn(PracticeClient& client) {
        const std::string password = SecureRandom::Letters(20);
        // The uid has to come first, because the session is created from it and the same password.
        // Sessions are kept in order of login, so Tell finds Anna's at 0 and Ben's at 1.
        const json login{{"uid", Ask("standalone/register_anonymous", {{"pw", password}})["uid"]}, {"pw", password}};
        logins.push_back({{"session", Ask("session/create_anonymous", login)["sessionId"]}});
        client.LogIn(logins.back()["session"]);
        client.Send(JOIN_MAIN_LOBBY);
        world.Run(0.1);
    }
    Player& PlayerOf(PracticeClient& client) { return *world.service.FindPlayer(client.game.MySelf()->name); }
    // Anna opens a table, Ben joins it by its number, and the world runs until a round is there.
    // Both must be in the lobby without a table, which is why Tell sends them back there before
    // calling this again.
    Table& PlayTogether() {
        Lobby& lobby = world.service.Lobby();
        TableTerms terms;
        terms.stake = 5;
        lobby.Open(PlayerOf(anna), terms);
        Table& table = *PlayerOf(anna).table;
        lobby.Join(PlayerOf(ben), table.id);
        while (!table.room || !table.room->Game().Round()) world.Run(0.1);
        return table;
    }
    std::string Tell() {
        LogIn(anna);
        LogIn(ben);
        Table& table = PlayTogether();
        // Everybody gets 100 points but Anna, whose seat gets 300, so she wins wherever she
        // happens to sit.
        TableResult result{{100, 100, 100}};
        result.points[std::size_t(table.room->SeatOf(PlayerOf(anna)))] = 300;
        table.room->OnGameOver(result);
        anna.Send(JOIN_MAIN_LOBBY);
        ben.Send(JOIN_MAIN_LOBBY);
        world.Run(0.1);
        PlayTogether();
        json settings = logins[0];
        settings["setting_data"] = {{"card_deck", 4}};
        Ask("user/settings_update", settings);
        world.Run(1);
        anna.Send(JOIN_MAIN_LOBBY); // costs the stake
        world.Run(0.1);
        ben.game.KillConnection(); // his seat waits
        world.Run(0.5);
        json claim = logins[1];
        claim.update({{"mail", "ben@example.org"}, {"pw", Sha256("x")}, {"salt", "s"}});
        Ask("standalone/claim_anonymous", claim);
        // Longer than the bad time, so writes still waiting get into the database before it is
        // read.
        world.Run(5);
        return Summary();
    }
    // What the file holds.
    std::string Summary() {
        std::string text;
        // Owners in the ledger are texts, as clans and computer players have balances under names,
        // too, so the number has to be cast before it can match. Reading from the database and not
        // from the accounts in memory shows what would survive a restart.
        for (auto row = world.service.House().database.Query(
                 "SELECT amount, rounds, level, settings, mail, is_new FROM accounts JOIN balances "
                 "ON owner = CAST(uid AS TEXT) AND good = 'chips' ORDER BY uid");
             row.Next();)
            text += fmt::format("chips {}, rounds {}, level {}, {}, {}, new {}\n", row.Number(0), row.Number(1),
                                row.Number(2), row.Text(3), row.Text(4), row.Number(5));
        return text;
    }
};

TEST(FailureTest, NothingIsLostWhicheverWriteFails) {
    Story undisturbed(-1, 0);
    const std::string expected = undisturbed.Tell();
    EXPECT_EQ(expected, "chips 2003, rounds 3, level 1, {\"card_deck\":4}, , new 0\n"
                        "chips 2990, rounds 3, level 1, {}, ben@example.org, new 0\n");
    // The undisturbed run tells how many writes there are to spoil. With 30 of them the story
    // would be told 30 more times, failing first at write 0, then at 1, and so on to 29.
    for (int write = 0; write < undisturbed.writes; ++write) {
        Story story(write, 3);
        EXPECT_EQ(story.Tell(), expected) << "from write " << write;
        // The count must have passed the chosen number, or the failure never came and the equal
        // summary would prove nothing.
        EXPECT_GT(story.writes, write);
    }
}

// A connection that breaks whatever is written to it.
struct BrokenSession : GameSession {
    void SendBytes(std::string) override { throw std::runtime_error("no memory"); }
    // Nothing reports the end of this connection by itself, so the test has to call
    // OnDisconnected.
    void CloseConnection() override {}
};

TEST(FailureTest, WhatCannotBeToldStopsNobody) {
    PracticeWorld world;
    PracticeClient client(world);
    client.Enter();
    BrokenSession broken;
    world.service.OnConnected(broken);
    world.service.OnRequest(broken, LoginRequest{world.NewSession(), "", "pino", {}});
    // The one who logged in last is expected at the end of the list.
    Player& stranger = *world.service.House().people.Online().back();
    Lobby& lobby = world.service.Lobby();
    lobby.Open(stranger, {});
    Table& table = *stranger.table;
    client.Send(JOIN_GAME, {Int(table.id)});
    // The round begins for the client although nothing can be sent to the host of the table.
    client.Next(ROUND_START);
    world.service.OnDisconnected(broken);
    world.Run(0.5);
    EXPECT_FALSE(client.left.empty());
    EXPECT_EQ(world.service.House().people.Online().size(), 1u);
}

TEST(FailureTest, ATableThatFailsReturnsItsPeopleToTheLobby) {
    PracticeWorld world;
    PracticeClient client(world);
    client.Enter();
    Player& player = *world.service.FindPlayer(client.game.MySelf()->name);
    const int chips = player.account->chips;
    TableTerms terms;
    terms.stake = 5;
    world.service.Lobby().Open(player, terms);
    while (!player.table->isPlaying) world.Run(0.1);
    EXPECT_EQ(player.account->chips, chips - 5);
    // A seat too few: dealing fails.
    Table& table = *player.table;
    // Puts the first player into the last seat and gets the one who sat there, whose link to the
    // table is cleared so that he does not point to a table without him. The doubled entry is then
    // removed, which leaves one seat too few.
    std::exchange(table.players.back(), table.players.front())->table = nullptr;
    table.players.pop_back();
    world.Run(0.1);
    EXPECT_EQ(player.table, nullptr);
    EXPECT_EQ(client.game.Room()->name, "lobby");
    // The stake of 5 taken at the start is paid back: the chips are what they were before the
    // table was opened.
    EXPECT_EQ(player.account->chips, chips);
    world.service.Lobby().Open(player, {});
    client.Next(ROUND_START);
}

TEST(DatabaseFileTest, DamagedFilesAreSetAside) {
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    const auto file = folder / "practice.db", aside = folder / "practice.db.damaged";
    const std::pair<const char*, std::function<void()>> cases[]{
        {"nonsense", [&] { std::ofstream(file) << std::string(5000, 'x'); }},
        {"a folder", [&] { std::filesystem::create_directory(file); }},
        {"a damaged page",
         [&] {
             { Database database(file); }
             // Opened for reading as well as writing, because writing alone would empty the file.
             // With SQLite's usual pages of 4096 bytes, byte 8192 begins the third page, so the
             // header stays whole and the damage lies further in.
             std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(8192) << std::string(4096, 'x');
         }},
    };
    for (const auto& [name, make] : cases) {
        // A new folder for each case, or a file set aside by the case before would make the checks
        // pass.
        std::filesystem::create_directory(folder);
        make();
        Clock clock;
        PracticeService service(clock, {.accounts = file});
        EXPECT_EQ(service.House().database.SetAside(), aside) << name;
        EXPECT_TRUE(std::filesystem::exists(aside)) << name;
        std::filesystem::remove_all(folder);
    }
    // The folder has just been removed, so the path has no parent to create a file in.
    EXPECT_ANY_THROW(Database(folder / "missing" / "practice.db")); // nothing can be written there
}

TEST(DatabaseFileTest, AFileBelongsToOneService) {
    const auto file = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    {
        const Database database(file);
        sqlite3* other = nullptr;
        ASSERT_EQ(sqlite3_open(file.c_str(), &other), SQLITE_OK);
        // Opening succeeds because SQLite does not lock a file until it is used. Even reading is
        // then refused, as the first database keeps the file to itself.
        EXPECT_EQ(sqlite3_exec(other, "SELECT * FROM accounts", nullptr, nullptr, nullptr), SQLITE_BUSY);
        sqlite3_close(other);
    }
    std::filesystem::remove(file);
}

} // namespace
} // namespace pino::practice
