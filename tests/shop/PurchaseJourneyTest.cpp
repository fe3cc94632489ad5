// The shop as players use it, with the whole client and a practice service.
#include <gtest/gtest.h>

#include "connection/user/KavrinUser.h"
#include "practice/Features.h"
#include "runtime/layout/Screen.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct ShopJourney : testing::Test {
    void Start(int chips = 10000) {
        driver = std::make_unique<ClientDriver>(ClientSetup{.language = "en"},
                                                PracticeOptions{.computerPlayers = 0, .chips = chips, .premiumDays = 0});
        driver->client.GetWorld().System<Screen>().SetMobile(true);
        driver->client.GetWorld().System<Screen>().SetSize({390, 844});
        driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver->WaitFor("Button_Shop", 20);
        driver->Run(1);
        driver->Click("Button_Shop");
        driver->Run(5); // the store had its time
    }
    KavrinUser& Me() { return driver->Shared<KavrinUser>(); }
    std::unique_ptr<ClientDriver> driver;
};

TEST_F(ShopJourney, ChipsForPracticeMoney) {
    Start();
    driver->Click("SHOP_CHIPS_ITEM");
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Run(3);
    EXPECT_EQ(Me().Chips(), 11000);
}

} // namespace
} // namespace pino
