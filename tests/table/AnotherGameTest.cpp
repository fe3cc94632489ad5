/*
 * Runs two whole clients against one practice service, up to the question whether to play again
 * and beyond it. The fixture brings both from the first popup to a table of one round; two
 * beginners then click their way to the end of the game. The test asks for another game twice:
 * once both agree, though the guest's connection is cut after his answer and again before the
 * start, and once the host does not agree. Time has to pass through the guest's driver, which
 * steps both clients.
 */
#include <gtest/gtest.h>

#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "devtools/Beginner.h"
#include "events/TableEvents.h"
#include "game/table/GameModel.h"
#include "practice/House.h"
#include "practice/lobby/Lobby.h"
#include "practice/lobby/Table.h"
#include "runtime/text/Text.h"
#include "support/GuestClient.h"

namespace pino {
namespace {

// Two people and a computer player.
struct AnotherGame : testing::Test {
    AnotherGame() {
        host.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 20);
        host.WaitFor("Text_Chips", 30);
        guest.driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 20);
        guest.driver.WaitFor("Text_Chips", 30);
        practice::Lobby& lobby = host.Service().Lobby();
        // The guest joins the newest table in the list, which is the one that the host opens here.
        lobby.Open(PlayerOf(host.Shared<IServer>()), {.rounds = 1});
        lobby.Join(PlayerOf(guest.Shared<IServer>()), lobby.Tables().back()->id);
        Wait([&] { return host.Shared<RoomModel>().currentRoom == RoomType::GAME; });
    }
    practice::Player& PlayerOf(IServer& server) { return *host.Service().FindPlayer(server.MyName()); }
    // Uses the guest's driver, as the host's own would step the host alone. Throwing also ends the
    // constructor, where an ASSERT could not stand.
    void Wait(const std::function<bool()>& isReached, double seconds = 120) {
        if (!guest.driver.RunUntil(isReached, seconds)) throw std::runtime_error("the game does not go on");
    }
    // Both play until they are asked for another game.
    void PlayToTheQuestion() {
        const std::array<Driver*, 2> drivers{&host, &guest.driver};
        std::array beginners{Beginner(host.client.GetWorld()), Beginner(guest.client.GetWorld())};
        const auto isAsked = [](const Driver* driver) { return driver->FindShown("POPUP_RESTART_TABLE/Button_Yes") != nullptr; };
        const auto areAsked = [&] { return std::ranges::all_of(drivers, isAsked); };
        // The limit ends a game that hangs: 1000 steps of 0.3 seconds are at least five minutes of
        // play.
        for (int step = 0; step < 1000 && !areAsked(); ++step) {
            guest.driver.Run(0.3);
            for (std::size_t i = 0; i < drivers.size(); ++i) {
                // One who has the question before him waits for the other; a click here might
                // answer it too early.
                if (isAsked(drivers[i])) continue;
                if (const SceneObject* close = drivers[i]->FindShown("POPUP_GAME_END/Button_Close")) {
                    guest.driver.Run(0.5);
                    // Kept for the second click, when the button may no longer be found under its
                    // name.
                    const Vec2 place = *drivers[i]->FindPlace(*close);
                    drivers[i]->ClickAt(place);
                    guest.driver.Run(0.6);
                    drivers[i]->ClickAt(place); // slowly once more, where the way out lies by now
                    continue;
                }
                if (const auto wish = beginners[i].Next()) drivers[i]->ClickAt(wish->place);
            }
        }
        ASSERT_TRUE(areAsked());
    }
    bool IsInLobby(Client& client) { return client.Context().GetInstance<RoomModel>()->currentRoom == RoomType::LOBBY; }

    ClientDriver host{{.language = "en"}};
    // Declared after the host, and so destroyed before him: the guest logs out through the host's
    // service, which has to be there still.
    GuestClient guest{host, {.language = "en", .seed = 2}};
};

TEST_F(AnotherGame, NeedsTheYesOfAll) {
    auto& table = host.Shared<GameModel>();
    Wait([&] { return table.pausesLeft > 0; }, 5);
    const int pauses = table.pausesLeft;
    // Uses up a pause, so that the check at the end can tell a fresh count from one that was never
    // touched.
    for (const GameEvent wish : {GameEvent::PAUSE, GameEvent::CONTINUE}) {
        host.Dispatch(wish);
        Wait([&] { return table.paused == (wish == GameEvent::PAUSE); }, 5);
    }
    EXPECT_LT(table.pausesLeft, pauses);
    PlayToTheQuestion();
    // In the order of the server's seats, so the comparison also notices players who have changed
    // places.
    const auto names = [&] {
        std::vector<std::string> all;
        for (const CardPlayerPtr& player : table.serverPlayers) all.push_back(player->info->name);
        return all;
    };
    const auto before = names();
    // The half second lets the click before it reach the service; cut at once, the answer might be
    // lost with the line.
    const auto cut = [&] {
        guest.driver.Run(0.5);
        guest.Shared<IServer>().KillConnection();
    };
    const auto isWaiting = [&] { return guest.driver.FindShown("POPUP_RESTART_TABLE/Button_Please_Wait") != nullptr; };
    guest.driver.Click("POPUP_RESTART_TABLE/Button_Yes");
    cut(); // his yes counts all the same
    // The popup has to go first and then come back. Waiting for its return alone would be
    // satisfied by the old one.
    Wait([&] { return !isWaiting(); }, 5);
    Wait(isWaiting, 20);
    EXPECT_FALSE(guest.driver.FindShown("Button_Options")); // but the way out
    Wait([&] { return guest.driver.WaitFor("POPUP_RESTART_TABLE/Text_Yes_COUNT").Require<Text>().GetText() == "1"; }, 5);
    EXPECT_EQ(host.WaitFor("POPUP_RESTART_TABLE/Text_Yes_COUNT").Require<Text>().GetText(), "1");
    host.Click("POPUP_RESTART_TABLE/Button_Yes");
    cut(); // it has not begun, and is not lost either
    // Cards alone would not do, nor would the end of the old game: the new one has begun when both
    // hold.
    Wait([&] { return !table.gameEnd && table.hands[0].Size() > 0; }, 20);
    Wait([&] { return guest.Shared<GameModel>().hands[0].Size() > 0; }, 20);
    EXPECT_EQ(names(), before);
    EXPECT_EQ(table.myPlayer->points, 0);
    EXPECT_EQ(table.pausesLeft, pauses);

    // Whoever does not answer says no, also to those who are on their way back.
    PlayToTheQuestion();
    guest.driver.Click("POPUP_RESTART_TABLE/Button_Yes");
    cut();
    // The host gives no Yes. The guest is expected in the lobby though he was cut off just before,
    // while the host stays until his own two clicks below.
    host.Press(Key::ESCAPE);
    Wait([&] { return IsInLobby(guest.client); }, 30);
    EXPECT_FALSE(IsInLobby(host.client)); // where he may still talk
    host.Click("POPUP_RESTART_TABLE/Button_Close");
    host.Click("Options_Container/Button_Close");
    Wait([&] { return IsInLobby(host.client); }, 10);
}

} // namespace
} // namespace pino
