/*
 * Plays into a round with one client, copies its files while it is still running, and starts a
 * second client on the copy. That one has to find its way to the same table and cards, and then
 * show in the lobby what was waiting for the player, once. Both clients live in the same block, so
 * the first is never shut down before the copy is made.
 */
#include <gtest/gtest.h>

#include "base/Crypto.h"
#include "core/scenes/RoomModel.h"
#include "game/table/GameModel.h"
#include "practice/Features.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

std::vector<CardFace> HandOf(ClientDriver& driver) { return FacesOf(driver.Shared<GameModel>().hands[0].GetCards()); }

// The room alone is not enough, as it may be entered before the cards are dealt; more than five in
// hand show that they were.
bool IsAtTable(ClientDriver& driver) {
    return driver.Shared<RoomModel>().currentRoom == RoomType::GAME && HandOf(driver).size() > 5;
}

// Killed in the middle of a round: the next start logs in by itself and shows the same cards.
TEST(ComebackAfterRestart, LeadsBackToTheOwnCards) {
    // A random name keeps runs at the same time out of each other's files.
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12), later = folder / "later";
    std::filesystem::create_directories(folder / "now");
    {
        ClientDriver driver({.userFolder = folder / "now"}, {.accounts = folder / "now/practice.db"});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
        driver.WaitFor("Text_Chips", 30);
        practice::Player& player = *driver.Service().House().people.Online().front();
        driver.Service().Lobby().QuickPlay(player, 5, 3, false);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAtTable(driver); }, 60));
        driver.Run(5);
        // No frame runs between here and the copy, so the cards and the files belong to the same
        // moment.
        const auto hand = HandOf(driver);
        driver.Service().Features().campaigns.WriteTo(*player.account, "CLAN_KICKED", 0, nlohmann::json::object());
        // Yesterday's reward makes today's due at the next start.
        driver.Service().House().database.Run("UPDATE rewards SET day = day - 1");
        std::filesystem::copy(folder / "now", later, std::filesystem::copy_options::recursive);
        // SQLite builds this index anew from the write-ahead log, which is copied along with the
        // database.
        std::filesystem::remove(later / "practice.db-shm");

        ClientDriver next({.userFolder = later}, {.accounts = later / "practice.db"});
        ASSERT_TRUE(next.RunUntil([&] { return IsAtTable(next); }, 60));
        EXPECT_EQ(HandOf(next), hand);
        // His post and the day's chips wait in the lobby.
        next.Service().PutIntoRoom(*next.Service().House().people.Online().front(), "lobby");
        const auto balance = [&] { return next.WaitFor("Text_Chips").GetInChildren<Text>()->GetText(); };
        next.WaitFor("POPUP_DAILY_REWARD_VIDEO", 30);
        next.Run(3);
        // Read while the popup is still open, so that chips added too early show up as no change.
        const std::string before = balance();
        next.Click("POPUP_DAILY_REWARD_VIDEO/Button_OK");
        next.Run(8);
        EXPECT_NE(balance(), before) << "seen before he took them";
        next.Click("POPUP_SAVE_ACCOUNT/Button_Cancel");
        next.Click("POPUP_MESSAGE/Button_OK");
        next.Run(1);
        for (const char* popup : {"POPUP_DAILY_REWARD_VIDEO", "POPUP_MESSAGE"}) EXPECT_FALSE(next.FindShown(popup)) << "twice";
    }
    // After the block, when both clients have let go of their files.
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace pino
