/*
 * Checks that a game survives the sudden end of the service. One world plays on while its database
 * files are copied at twelve moments, and a second world is started on each copy. The table there
 * must have the same id, cards, points and names, wait for the player, and go on once he is back.
 * At last the clock is turned back to show that an old game is not restored and its stake returned
 * instead.
 */
#include <gtest/gtest.h>

#include "base/Crypto.h"
#include "practice/Features.h"
#include "practice/House.h"
#include "practice/PracticeClient.h"
#include "practice/lobby/TableRoom.h"
#include "practice/table/RoundRecord.h"

namespace pino::practice {
namespace {

using enum ServerCommandTypes;

// A table that still waits has no room and is passed over; null means that nothing is being
// played.
const Table* TableOf(PracticeWorld& world) {
    for (const auto& table : world.service.Lobby().Tables())
        if (table->room) return table.get();
    return nullptr;
}

// The record as text makes two rounds comparable in one step. Between rounds it is empty.
std::string Cards(const Table& table) {
    const TableRound* round = table.room->Game().Round();
    return round ? WriteRecord(round->Record()) : "";
}

// The program is killed: what its files hold at that moment is all that another run has.
TEST(TableRestart, TheNextLoginLeadsBackToTheSameCards) {
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    const auto later = folder / "later";
    std::filesystem::create_directories(later);
    const std::string password = SecureRandom::Letters(20);
    PracticeWorld world({.accounts = folder / "practice.db"});
    const auto uid = world.Ask("standalone/register_anonymous", {{"pw", password}})["uid"];
    const auto login = [&](PracticeWorld& where) {
        return where.Ask("session/create_anonymous", {{"uid", uid}, {"pw", password}})["sessionId"].get<std::string>();
    };
    PracticeClient client(world);
    client.LogIn(login(world));
    ClanBook& clans = world.service.Features().clans.Book();
    // Gives the player a clan before the first copy, so its tag can be checked after his return.
    clans.SetRole(clans.Found("Aces and Jacks", "ACE", 10), uid.get<std::string>(), ClanRole::LEADER);
    client.Send(JOIN_MAIN_LOBBY);
    client.Send(GAME_LIST_ADD, {Short(3), Short(0), Short(0), "", Int(5), Short(0), Short(3)});
    client.Next(ROUND_START);

    const auto copyFiles = [&] {
        // SQLite may hold the latest changes in the -wal file alone, so without it the copy would
        // lack the last moves. The -shm file is an index that SQLite rebuilds; one left over from
        // the previous moment would not fit the new copy.
        for (const char* file : {"practice.db", "practice.db-wal"})
            std::filesystem::copy_file(folder / file, later / file, std::filesystem::copy_options::overwrite_existing);
        std::filesystem::remove(later / "practice.db-shm");
    };

    for (int moment = 0; moment < 12; ++moment) {
        world.Run(moment % 3 == 0 ? 26 : 7); // some of them longer than a turn may last
        const Table* before = TableOf(world);
        ASSERT_TRUE(before);
        copyFiles();
        // Ends with each turn of the loop, so its files are closed before the next copy overwrites
        // them.
        PracticeWorld next({.accounts = later / "practice.db"});
        const Table* after = TableOf(next);
        ASSERT_TRUE(after) << moment;
        // Much longer than a turn may last: had the game gone on without him, the cards compared
        // below would differ.
        next.Run(300); // time stands still until he is back
        EXPECT_EQ(after->id, before->id);
        EXPECT_EQ(Cards(*after), Cards(*before)) << moment;
        for (int seat = 0; seat < 3; ++seat) {
            EXPECT_EQ(after->room->Game().Points(seat), before->room->Game().Points(seat));
            EXPECT_EQ(after->players[std::size_t(seat)]->Name(), before->players[std::size_t(seat)]->Name());
        }
        PracticeClient back(next);
        back.LogIn(login(next));
        back.Send(JOIN_MAIN_LOBBY);
        EXPECT_GT(back.Next(SYNCHRONIZE).Size(), 10u);
        const Player& player = *next.service.FindPlayer(back.game.MySelf()->name);
        // He must sit on the seat that was his, found through the restored room and not through
        // the old one.
        EXPECT_EQ(after->players[std::size_t(after->room->SeatOf(player))]->uid, uid.get<std::string>());
        EXPECT_EQ(player.account->clan.tag, "ACE");
        next.Run(90); // and goes on
        EXPECT_NE(Cards(*after), Cards(*before));
    }

    // Not the next day: then he has his stake back.
    world.clock.SetNow(PracticeWorld::someDay - std::chrono::hours(20));
    world.Run(60);
    ASSERT_TRUE(TableOf(world));
    copyFiles();
    PracticeWorld next({.accounts = later / "practice.db"});
    EXPECT_FALSE(TableOf(next));
    auto stake = next.service.House().database.Query("SELECT COUNT(*) FROM bookings WHERE key LIKE 'back: game % stakes'");
    // One booking, as one registered player had paid a stake.
    EXPECT_TRUE(stake.Next() && stake.Number(0) == 1);
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace pino::practice
