// Daily reward and gift box, with the whole client and a practice service.
#include <gtest/gtest.h>

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "events/RewardEvent.h"
#include "events/ScreenEvent.h"
#include "events/TableEvents.h"
#include "practice/Control.h"
#include "practice/Features.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Follows a player through the daily reward, the gift box and a reward from a link, and checks
// that each is shown at the right moment and counted once. The constructor brings a new player
// with 1000 chips into the lobby, and every test goes on from there with the same driver. Some
// tests reach into the service's database, clock or rooms to bring about a situation, then click
// through the client and compare the balance on the screen.
struct RewardJourney : testing::Test {
    ClientDriver driver{ClientSetup{.language = "en"}, PracticeOptions{.chips = 1000, .rounds = 20}};

    RewardJourney() {
        driver.client.GetWorld().System<Screen>().SetMobile(true);
        driver.client.GetWorld().System<Screen>().SetSize({390, 844});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.WaitFor("Text_Chips", 20);
        driver.Run(1);
    }
    // Reads the text on the screen and not the model, hence the comma in "1,000". The two may
    // differ while chips are still flying, so the tests let some seconds pass first.
    std::string Balance() { return driver.WaitFor("Text_Chips").GetInChildren<Text>()->GetText(); }
};

TEST_F(RewardJourney, TheBalanceShowsTheDaysChipsWhenTheyArrive) {
    // Moves the last reward back by one day instead of moving the clock, so the login after the
    // restart counts as the next day's.
    driver.Service().House().database.Run("UPDATE rewards SET day = day - 1");
    driver.Dispatch(AppEvent::RESTART);
    driver.WaitFor("POPUP_DAILY_REWARD_VIDEO", 30);
    driver.Run(3);
    EXPECT_EQ(Balance(), "1,000");
    driver.Click("POPUP_DAILY_REWARD_VIDEO/Button_OK");
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_SAVE_ACCOUNT")) << "it would cover the chips that fly";
    // With the second before, this makes eight seconds, enough for the chips to land and for the
    // popup that had to wait.
    driver.Run(7);
    EXPECT_TRUE(driver.FindShown("POPUP_SAVE_ACCOUNT"));
    EXPECT_EQ(Balance(), "1,030"); // 20, and 10 for premium time
    EXPECT_EQ(driver.Shared<KavrinUser>().Chips(), 1030);
    // Once for each login
    driver.Dispatch(ScreenEvent::SCREEN_READY);
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_DAILY_REWARD_VIDEO"));
}

// He has left the program open, as people do with phones.
TEST_F(RewardJourney, WhoComesBackToItTheNextDayIsRewarded) {
    driver.Sleep(std::chrono::hours(24));
    driver.client.OnReturn();
    driver.Click("POPUP_DAILY_REWARD_VIDEO/Button_OK", 30);
    driver.Run(8);
    // A second return on the same day must bring nothing more, so the balance stays at 1,030.
    driver.client.OnReturn();
    driver.Run(3);
    EXPECT_EQ(Balance(), "1,030") << "he stays logged in";
}

// The service tells of it once.
TEST_F(RewardJourney, WaitsForWhoWasCalledAwayFromIt) {
    driver.Service().House().database.Run("UPDATE rewards SET day = day - 1");
    // Cuts the connection and goes through both popups back to the same anonymous player, as a new
    // login for the service.
    const auto loginAnew = [&] {
        driver.Shared<IServer>().KillConnection();
        driver.Click("POPUP_RECONNECT/Button_OK", 20);
        driver.Click("POPUP_LOGIN/Button_Anonymous_Login", 20);
    };
    loginAnew();
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 20));
    loginAnew(); // before he has seen it
    driver.WaitFor("POPUP_DAILY_REWARD_VIDEO", 30);
    loginAnew(); // before he has taken it
    // Removes the popup without a click, so the reward is not taken. It has to come again at the
    // next login, with the balance still at 1,000.
    driver.WaitFor("POPUP_DAILY_REWARD_VIDEO", 30).Destroy(); // as the end of the program does
    driver.Run(1);
    loginAnew();
    driver.WaitFor("POPUP_DAILY_REWARD_VIDEO", 30);
    EXPECT_EQ(Balance(), "1,000");
    practice::Operate(driver.Service(), "/table?seats=3&user=" + driver.Shared<KavrinUser>().Name());
    driver.WaitFor("Button_Options", 20);
    // The reward was open when the table began. It has to wait until he is back in the lobby and
    // can then be taken once.
    driver.Dispatch(GameEvent::LEAVE);
    driver.Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    driver.Click("POPUP_DAILY_REWARD_VIDEO/Button_OK", 30);
    driver.Run(8);
    EXPECT_EQ(Balance(), "1,030");
    EXPECT_FALSE(driver.FindShown("POPUP_DAILY_REWARD_VIDEO"));
    loginAnew();
    driver.WaitFor("Text_Chips", 20);
    driver.Run(5);
    EXPECT_FALSE(driver.FindShown("POPUP_DAILY_REWARD_VIDEO"));
}

// A message in front of the reward may lead there.
TEST_F(RewardJourney, TheBalanceIsRightForWhoOpensItBesideTheSlotMachine) {
    driver.Service().House().database.Run("UPDATE rewards SET day = day - 1");
    driver.Dispatch(AppEvent::RESTART);
    driver.WaitFor("POPUP_DAILY_REWARD_VIDEO", 30);
    // The balance of the lobby is out of sight when the chips are taken here, so it has to be
    // right on return without having seen them arrive.
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::SLOTMACHINE);
    driver.Run(3);
    driver.Click("POPUP_DAILY_REWARD_VIDEO/Button_OK");
    driver.Run(8);
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    driver.Run(1);
    EXPECT_EQ(Balance(), "1,030");
}

TEST_F(RewardJourney, IsNotShownToWhoHasJustLeft) {
    driver.Dispatch(ScreenEvent::SCREEN_READY, 1);
    // Follows without a Run in between, so whatever the ready screen has set off meets a player
    // who is already gone.
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.Run(3);
    EXPECT_TRUE(driver.FindShown("POPUP_LOGIN"));
    EXPECT_FALSE(driver.FindShown("POPUP_DAILY_REWARD_VIDEO"));
}

TEST_F(RewardJourney, TheGiftBoxOpensAgainAndAgain) {
    int opened = 0;
    driver.client.Context().dispatcher.AddListener(RewardEvent::GIFT_RECEIVAL_COMPLETED, this, [&] { ++opened; });
    driver.Click("Button_Shop");
    driver.Run(6);
    for (int i = 1; i <= 2; ++i) {
        driver.Click("Button_Chest");
        driver.Run(0.5);
        // Leaves the screen half a second after the click; the opening has to be completed all the
        // same, or the box would stay blocked for the third try.
        if (i == 2) driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU); // in the middle of it
        driver.Run(7);
        EXPECT_EQ(opened, i);
    }
    driver.Click("Button_Shop"); // nothing is blocked
    driver.Click("Button_Chest");
    driver.Run(3);
    EXPECT_EQ(opened, 3);
}

TEST_F(RewardJourney, WhatALinkBringsIsReadInTheLobby) {
    practice::Operate(driver.Service(), "/reward?token=T&item=chips100");
    // The same token that the operator has just created. The restart lets the client log in with
    // it, as if the link had opened the program.
    driver.client.GetWorld().System<AppConfig>().deepLinkQuery = {{"rewardLinkId", "T"}};
    driver.Dispatch(AppEvent::RESTART);
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 30);
    // Only waited for and not clicked: the message is still unread when the table begins, must
    // vanish there and come back after he leaves. Its 100 chips then make 1,100.
    driver.WaitFor("POPUP_MESSAGE");
    practice::Operate(driver.Service(), "/table?seats=3&user=" + driver.Shared<KavrinUser>().Name());
    driver.WaitFor("Button_Options", 20);
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "over the cards";
    driver.Dispatch(GameEvent::LEAVE);
    driver.Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    driver.Click("POPUP_MESSAGE/Button_OK", 20);
    driver.Run(5);
    EXPECT_EQ(Balance(), "1,100");
}

} // namespace
} // namespace pino
