#include <gtest/gtest.h>

#include "base/Crypto.h"
#include "core/scenes/RoomModel.h"
#include "game/table/GameModel.h"
#include "practice/Features.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

std::vector<CardFace> HandOf(ClientDriver& driver) { return FacesOf(driver.Shared<GameModel>().hands[0].GetCards()); }

bool IsAtTable(ClientDriver& driver) {
    return driver.Shared<RoomModel>().currentRoom == RoomType::GAME && HandOf(driver).size() > 5;
}

// Killed in the middle of a round: the next start logs in by itself and shows the same cards.
TEST(ComebackAfterRestart, LeadsBackToTheOwnCards) {
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12), later = folder / "later";
    std::filesystem::create_directories(folder / "now");
    {
        ClientDriver driver({.userFolder = folder / "now"}, {.accounts = folder / "now/practice.db"});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
        driver.WaitFor("Text_Chips", 30);
        Player& player = *driver.Service().House().people.Online().front();
        driver.Service().Lobby().QuickPlay(player, 5, 3, false);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAtTable(driver); }, 60));
        driver.Run(5);
        const auto hand = HandOf(driver);
        driver.Service().Features().campaigns.WriteTo(*player.account, "CLAN_KICKED", 0, nlohmann::json::object());
        std::filesystem::copy(folder / "now", later, std::filesystem::copy_options::recursive);
        std::filesystem::remove(later / "practice.db-shm");

        ClientDriver next({.userFolder = later}, {.accounts = later / "practice.db"});
        ASSERT_TRUE(next.RunUntil([&] { return IsAtTable(next); }, 60));
        EXPECT_EQ(HandOf(next), hand);
        // His post waits in the lobby.
        next.Service().PutIntoRoom(*next.Service().House().people.Online().front(), "lobby");
        next.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 30);
        next.WaitFor("POPUP_MESSAGE");
    }
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace pino
