// The slot machine as players use it, with the whole client and a practice service.
#include <gtest/gtest.h>

#include "connection/user/KavrinUser.h"
#include "practice/Features.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct SlotMachineJourney : testing::Test {
    ClientDriver driver{ClientSetup{.language = "en"}, PracticeOptions{.chips = 1000, .rounds = 20}};

    SlotMachineJourney() {
        driver.client.GetWorld().System<Screen>().SetMobile(true);
        driver.client.GetWorld().System<Screen>().SetSize({390, 844});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.Click("Button_Slotmachine", 20);
        driver.WaitFor("Button_Play");
        driver.Run(1);
    }
    practice::Slots& Machine() { return driver.Service().Features().slots; }
    std::string TextOf(const char* name) { return driver.WaitFor(name).GetInChildren<Text>()->GetText(); }
    int Chips() { return driver.Shared<KavrinUser>().Chips(); }
};

TEST_F(SlotMachineJourney, AWinIsSeenInTheBalanceOnceTheReelsStand) {
    EXPECT_EQ(TextOf("Text_Chips"), "1,000");
    Machine().switches.nextLine = "FFF"; // pays 40 times the stake
    driver.Click("Button_Play");
    driver.Run(0.5);
    EXPECT_EQ(TextOf("Text_Chips"), "999");
    EXPECT_EQ(TextOf("Text_Won_Chips"), "0");
    driver.Run(7);
    EXPECT_EQ(TextOf("Text_Won_Chips"), "40");
    EXPECT_EQ(TextOf("Text_Chips"), "1,039");
    EXPECT_EQ(Chips(), 1039);
}

} // namespace
} // namespace pino
