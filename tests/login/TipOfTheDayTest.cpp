/*
 * Tips are read from JSON and drawn by weight for one platform, and the tip popup is followed
 * through a login. The first two tests work on the list alone, one with made-up tips and one with
 * those the game ships. The last drives a whole client, in which the room on the screen decides
 * whether the tip is shown.
 */
#include <gtest/gtest.h>

#include "base/Random.h"
#include "core/assets/Library.h"
#include "login/TipOfTheDay.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

TEST(TipOfTheDay, ComesByWeightAndPlatform) {
    // On "mobile" only A and B can come: C is for another platform, D's "Mobile" differs in case,
    // "none" has no weight and E's is negative. With 3 against 1, A is due 400 * 3 / 4 = 300
    // times.
    const GameTips tips = GameTips::Read(R"({"gameTips": [{"label": "A", "weight": 3}, {"label": "none"},
        {"label": "B", "weight": 1, "platform": "mobile"}, {"label": "C", "weight": 5, "platform": "web"},
        {"label": "D", "weight": 9, "platform": "Mobile"}, {"label": "E", "weight": -9}]})");
    Random random(1);
    std::map<std::string, int> drawn;
    for (int i = 0; i < 400; ++i) ++drawn[tips.Draw("mobile", random)];
    // Counted before drawn["A"] is read, as that would add an entry if A had never come.
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn["A"], 300, 40);
    EXPECT_EQ(GameTips::Read("nonsense").Draw("web", random), "");
}

TEST(TipOfTheDay, AllHaveTexts) {
    Clock clock;
    World world(clock);
    const GameTips tips = GameTips::Read(Library::ReadText(TextAssets::GAME_TIPS).value());
    EXPECT_FALSE(tips.tips.empty());
    for (const auto& tip : tips.tips) EXPECT_TRUE(world.System<Localisation>().Has(tip.term)) << tip.term;
}

TEST(TipOfTheDay, StaysUntilTheLogin) {
    ClientDriver driver;
    auto& screen = driver.client.GetWorld().System<Screen>();
    screen.SetMobile(true);
    screen.SetSize({844, 390});
    driver.WaitFor("TIP_OF_THE_DAY");
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    driver.WaitFor("POPUP_LOGIN");
    EXPECT_FALSE(driver.FindShown("TIP_OF_THE_DAY")) << "no room beside the login";
    screen.SetSize({390, 844});
    driver.WaitFor("TIP_OF_THE_DAY");
    driver.Click("Button_Anonymous_Login");
    driver.WaitUntilGone("TIP_OF_THE_DAY");
}

} // namespace
} // namespace pino
