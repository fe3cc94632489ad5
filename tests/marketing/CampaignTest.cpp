/*
 * Lets a player log in to a practice service and receive rewards by link and pictures in the
 * lobby. A test puts an offer or a card into the service's campaigns, arms a fault if an answer is
 * to go astray, sends the client an event, and then judges by the popups on the screen and the
 * player's account. Offer and fault must be in place before the event, because the event is what
 * sets the client asking.
 */
#include <gtest/gtest.h>

#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "events/AppEvent.h"
#include "practice/Features.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct CampaignDriver : ClientDriver {
    // Declines the question for a profile and waits for the chips, so a test begins with a player
    // whom Mine() can find.
    CampaignDriver() {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        WaitFor("Text_Chips", 30);
        Run(1);
    }
    void ComeAgain() {
        Shared<CookieService>().SetInt(CookieType::ANONYMOUS_LOGIN_COUNT, 0); // or he would be asked for his mail address
        Dispatch(AppEvent::RESTART);
        Run(3);
    }
    // The lobby has one for him, for so many seconds, but tells it late.
    void AwaitLatePicture(int seconds) {
        Service().Features().campaigns.ShowCard(Mine(), {.imageUrl = Picture(), .seconds = seconds});
        // Armed before the restart, so that the fault is waiting when the client asks for its
        // cards again.
        Service().switches.nextFault = {"content_card/data", PracticeSwitches::Fault::ANSWER_LATE, 8};
        ComeAgain();
    }
    // A picture that the service's own web address delivers, unlike the "none.png" of a test
    // below.
    std::string Picture() { return Shared<ClientSetup>().webAddress + "avatar_get.php?uid=3&size=128&isNpc=1"; }
    // The token travels twice, in the query kept by the configuration and as the argument of the
    // event.
    void OpenReward(const std::string& token) {
        client.GetWorld().System<AppConfig>().deepLinkQuery = {{"rewardLinkId", token}};
        Dispatch(AppEvent::DEEP_LINK, token);
    }
    // Looks the player up by the name the connection bears, so it needs one who is logged in.
    practice::Account& Mine() { return *Service().FindPlayer(Shared<IServer>().MyName())->account; }
};

TEST(Campaigns, ALinkBringsItsRewardOnce) {
    CampaignDriver driver;
    driver.Service().Features().campaigns.OfferReward("gift", "chips100");
    const int before = driver.Mine().chips;
    driver.OpenReward("gift");
    const std::string told = driver.WaitFor("POPUP_MESSAGE/Text_Message").Require<Text>().GetText();
    EXPECT_NE(told.find("100 "), told.npos) << told;
    driver.Click("POPUP_MESSAGE/Button_OK");
    // "gift" has been collected already and "none" was never offered. Both must end in the error
    // popup, and the sum below shows that neither paid anything.
    for (const char* refused : {"gift", "none"}) {
        driver.OpenReward(refused);
        driver.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
        driver.Run(1);
    }
    EXPECT_EQ(driver.Mine().chips, before + 100);

    driver.Service().Features().campaigns.OfferReward("other", "chips100");
    driver.Service().switches.nextFault = {"user/reward_link_collect", PracticeSwitches::Fault::ANSWER_LOST};
    driver.OpenReward("other");
    // The wait is long because the client first has to give up on an answer that never comes.
    driver.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK", 60);
    // Unlike the second "gift", this repetition must end in the reward's own message, since the
    // player was never told of the first success.
    driver.OpenReward("other");
    driver.WaitFor("POPUP_MESSAGE"); // it is here
}

TEST(Campaigns, ARewardOutlivesTheLineOnWhichItWasAskedFor) {
    CampaignDriver driver;
    driver.Service().Features().campaigns.OfferReward("gift", "chips100");
    // Here the request itself is lost, so the message at the end can only come from asking again
    // after the new login.
    driver.Service().switches.nextFault = {"user/reward_link_collect", PracticeSwitches::Fault::REQUEST_LOST};
    driver.OpenReward("gift");
    driver.Shared<IServer>().KillConnection();
    driver.Click("POPUP_RECONNECT/Button_OK", 30);
    driver.Click("Button_Anonymous_Login", 10);
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20);
    driver.WaitFor("POPUP_MESSAGE/Button_OK");
}

// The first picture that is still valid and can be had, one each time the player comes to the lobby.
TEST(Campaigns, GreetWithOnePictureAfterTheOther) {
    CampaignDriver driver;
    auto& campaigns = driver.Service().Features().campaigns;
    campaigns.ShowCard(driver.Mine(), {.imageUrl = driver.Shared<ClientSetup>().webAddress + "none.png", .seconds = 600});
    for (const int seconds : {600, 12, 600}) campaigns.ShowCard(driver.Mine(), {.imageUrl = driver.Picture(), .seconds = seconds}); // the second is over before its turn
    driver.ComeAgain();
    for (int visit = 0; visit < 2; ++visit) {
        // Visit 0 closes the second card, as the first has no picture to load. Visit 1 closes the
        // fourth.
        driver.Click("POPUP_MESSAGE/Image_Button_Popup_Close", 30);
        driver.WaitUntilGone("POPUP_MESSAGE");
        // These 12 seconds use up the whole time of the third card, so the next visit passes over
        // it.
        driver.Run(12);
        driver.Dispatch(AppEvent::ENTERED_LOBBY);
        driver.Run(2);
    }
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
}

TEST(Campaigns, APictureThatComesLateDoesNotCoverWhatIsReadByThen) {
    CampaignDriver driver;
    driver.AwaitLatePicture(600);
    driver.Click("Button_Settings", 30);
    // Longer than the delay of 8, so the card has arrived while the settings are still open.
    driver.Run(12);
    EXPECT_TRUE(driver.FindShown("POPUP_SETTINGS_DESKTOP/Button_Close"));
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    driver.Click("POPUP_SETTINGS_DESKTOP/Button_Close");
    const SceneObject& picture = driver.WaitFor("POPUP_MESSAGE/Image_Picture", 2);
    driver.Run(0.4);
    // Clicks a place and not a named button, so the click meets whatever lies on top there. It
    // comes 0.4 seconds after the picture was found, too soon to count as closing it.
    driver.ClickAt(driver.client.GetWorld().System<Input>().PlaceOnScreen(picture));
    driver.Run(0.1);
    EXPECT_TRUE(driver.FindShown("POPUP_MESSAGE")) << "he meant the button that it has just covered";
}

TEST(Campaigns, APictureWhoseTimeIsOverWhileSomethingElseIsReadIsNotShown) {
    CampaignDriver driver;
    auto& campaigns = driver.Service().Features().campaigns;
    driver.AwaitLatePicture(20);
    driver.Click("Button_Settings", 30);
    // The card is valid for 20 seconds and arrives after about 8, so it runs out behind the open
    // settings.
    driver.Run(30);
    driver.Click("POPUP_SETTINGS_DESKTOP/Button_Close");
    driver.Run(2);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    // A card that ran out unseen is still reported to the service, with the same fate as one that
    // was closed.
    EXPECT_EQ(campaigns.FatesOfCards(driver.Mine())[0]["fate"], "closed");
}

TEST(Campaigns, APictureThatComesLateWaitsForTheNextVisit) {
    CampaignDriver driver;
    driver.AwaitLatePicture(600);
    driver.WaitFor("Button_Quickjoin", 30);
    const auto goTo = [&](const char* room) { driver.Service().PutIntoRoom(*driver.Service().FindPlayer(driver.Shared<IServer>().MyName()), room); };
    goTo("pino_1");
    // The answer arrives while he is in the room, and with 600 seconds the card is still valid
    // when he returns.
    driver.Run(12);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    goTo("lobby");
    driver.WaitFor("POPUP_MESSAGE", 20);
}

} // namespace
} // namespace pino
