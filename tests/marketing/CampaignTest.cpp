#include <gtest/gtest.h>

#include "connection/server/IServer.h"
#include "core/config/AppConfig.h"
#include "events/AppEvent.h"
#include "practice/Features.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct CampaignDriver : ClientDriver {
    CampaignDriver() {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        WaitFor("Text_Chips", 30);
        Run(1);
    }
    Account& Mine() { return *Service().FindPlayer(Shared<IServer>().MyName())->account; }
};

TEST(Campaigns, ALinkBringsItsRewardOnce) {
    CampaignDriver driver;
    driver.Service().Features().campaigns.OfferReward("gift", "chips100");
    const int before = driver.Mine().chips;
    for (int time = 0; time < 2; ++time) {
        driver.Dispatch(AppEvent::DEEP_LINK, std::string("gift"));
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.Run(1);
        EXPECT_EQ(driver.Mine().chips, before + 100);
    }
    driver.Dispatch(AppEvent::DEEP_LINK, std::string("none"));
    driver.WaitFor("POPUP_MESSAGE_BACKEND_ERROR");
}

} // namespace
} // namespace pino
