// A new player starts the program, joins a table and plays a whole game against computer players.
#include <gtest/gtest.h>

#include <fmt/format.h>

#include <cstdlib>

#include "app/PictureTool.h"
#include "core/scenes/RoomModel.h"
#include "game/table/GameModel.h"
#include "lobby/tables/GamelistView.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

TEST(GameJourney, FromTheStartToTheResult) {
    const char* pictures = std::getenv("PINO_PICTURES");
    int number = 0;
    ClientDriver driver{{.language = "en"}};
    const auto take = [&](const std::string& name) {
        if (pictures) WriteScreen(driver.client.GetWorld(), fmt::format("{}/{:02}_{}.png", pictures, ++number, name));
    };
    driver.Run(1);
    take("start");
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 20));
    driver.WaitFor("Invitation", 10);
    driver.Run(3);
    take("lobby");

    // The first table with a free seat that a newcomer may join.
    const auto entries = driver.client.GetWorld().Find("List")->GetAllInChildren<GamelistEntryView>(false);
    const auto table = std::ranges::find_if(entries, [](GamelistEntryView* view) {
        return view->Entry() && view->Entry()->IsJoinable() && view->Entry()->chips <= 5 &&
               view->Entry()->privacy == GamePrivacy::PUBLIC && !view->Entry()->requiredExperience;
    });
    ASSERT_NE(table, entries.end());
    const SceneObject& row = (*table)->Object();
    driver.ClickAt(row.ToWorld().Point(row.LocalRect().Center()).XY());
    driver.Run(1);
    take("joined");
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::GAME; }, 60));
    // Plays as a hurried beginner would: passes, takes what is suggested, and the first legal card.
    GameModel& game = driver.Shared<GameModel>();
    std::string shown;
    const auto isOver = [&] { return driver.FindShown("POPUP_GAME_END") != nullptr; };
    const bool isPlayed = driver.RunUntil(
        [&] {
            for (const char* button : {"POPUP_BID/Button_Pass", "POPUP_SELECT_MELDING/Button_OK", "POPUP_SHOW_MELDS/Button_OK",
                                       "POPUP_ANOUNCE/Button_OK", "POPUP_ROUND_END/Button_OK"}) {
                if (!driver.FindShown(button)) continue;
                driver.Run(0.3);
                if (!driver.FindShown(button)) continue;
                if (shown != button) take(std::string(button).substr(6, std::string(button).find('/') - 6));
                shown = button;
                driver.Click(button);
                driver.Run(0.3);
            }
            if (game.Phase() == GamePhase::PLAYING && game.activePlayer && game.activePlayer->isMe && !game.hands[0].IsEmpty()) {
                if (shown != "play") take("play");
                shown = "play";
                for (const CardPtr& card : Cards(game.hands[0].GetCards())) {
                    driver.Dispatch(CardEvent::TAPPED, CardAction{&game.hands[0], {card}});
                    if (!game.hands[0].Contains(card)) break;
                }
                driver.Run(1);
            }
            return isOver();
        },
        4000);
    take("end");
    EXPECT_TRUE(isPlayed);
}

} // namespace
} // namespace pino
