/*
 * Opens the developer scenes, each in a started client of its own, and uses them as a developer
 * would. One test runs over all scenes and fails on any warning in the log; another measures the
 * dialogs of the table on several phones in both languages. The rest play single scenes by key and
 * click and then read the popups or the table's model. Time in a scene moves on through the
 * driver, so the length of each run is part of what is tested.
 */
#include <gtest/gtest.h>

#include "app/PictureTool.h"
#include "base/Log.h"
#include "devtools/Flaws.h"
#include "devtools/console/ConsoleBindings.h"
#include "devtools/scenes/Scene.h"
#include "events/AppEvent.h"
#include "game/table/GameModel.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/input/Button.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "support/ClientDriver.h"
#include "table/phases/TableDialog.h"

namespace pino {
namespace {

// StartedClient must stay the first base: bases are built in this order, and Driver is handed the
// world of the client that StartedClient has made. The name is captured by value so that the
// opener does not depend on the caller's string.
struct SceneDriver : StartedClient, Driver {
    explicit SceneDriver(const std::string& name)
        : StartedClient({.bindConsole = MapConsole, .openScene = [name](World& world) { return ShowTemplate(world, "test/" + name); }}, {}),
          Driver(client.GetWorld(), [this](double seconds) { client.Step(seconds); }) {}
};

std::vector<std::string> SceneNames() {
    std::vector<std::string> names;
    for (const devtools::Scene& scene : devtools::AllScenes()) names.push_back(scene.name);
    return names;
}

struct DeveloperScene : testing::TestWithParam<std::string> {};

// Whoever opens it presses its buttons and tries the keys.
TEST_P(DeveloperScene, RunsWithoutATrouble) {
    std::vector<std::string> complaints;
    // Collects warnings and anything worse instead of failing at the first, so one run shows all
    // complaints of a scene.
    log::SetListener([&](LogLevel level, std::string_view text) {
        if (level >= LogLevel::WARNING) complaints.emplace_back(text);
    });
    {
        // The inner block ends the client while the listener is still set, so complaints made on
        // closing count as well.
        SceneDriver driver(GetParam());
        driver.Run(6);
        for (const Key key : {Key::SPACE, Key::SPACE, Key::SPACE, Key::SPACE, Key::UP, Key::DOWN, Key::RIGHT, Key::LEFT}) {
            driver.Press(key);
            driver.Run(0.5);
        }
        // The scene's own; what they open may cover the others.
        const SceneObject* front = driver.client.GetWorld().Find("Canvas_Scene");
        // The list is taken once, before the first press, so buttons that appear later are not
        // pressed. They are fired directly, without the pointer, and a scene without this canvas
        // simply has none.
        for (Button* button : front ? front->GetAllInChildren<Button>() : std::vector<Button*>()) {
            button->onClick.Dispatch();
            driver.Run(3);
        }
    }
    // Has to happen before `complaints` goes out of scope, since the listener writes into it by
    // reference.
    log::SetListener(nullptr);
    EXPECT_EQ(complaints, std::vector<std::string>());
}

// The scene's name becomes part of the test's name, so it must be unique and made of letters,
// digits and underscores only, as GoogleTest demands.
INSTANTIATE_TEST_SUITE_P(Every, DeveloperScene, testing::ValuesIn(SceneNames()), [](const auto& scene) { return scene.param; });

// In both languages and with the longest names: on the smallest phones, on a tall one, which has the least room across, and on
// those with a notch.
TEST(DeveloperScenes, DialogsOfTheTableFit) {
    std::vector<std::string> found;
    for (const devtools::Scene& scene : devtools::DialogScenes()) {
        SceneDriver driver(scene.name);
        auto& screen = driver.client.GetWorld().System<Screen>();
        screen.SetMobile(true);
        // Five phones in two languages make ten looks at each dialog. The insets take room away:
        // on 393 by 852 they leave 852 - 59 - 34 = 759 in height, and on 812 by 375 they leave 724
        // across.
        const std::pair<Vec2, Border> phones[] = {{{320, 568}, {}}, {{568, 320}, {}}, {{360, 800}, {}}, {{393, 852}, {.bottom = 34, .top = 59}}, {{812, 375}, {.left = 44, .bottom = 21, .right = 44}}};
        for (const auto& [size, covered] : phones) {
            screen.SetSize(size);
            screen.SetSafeInsets(covered);
            for (const char* language : {"en", "de"}) {
                // Size and language change while the dialog is open, so it also has to lay itself
                // out again and not just fit when it is built.
                driver.client.GetWorld().System<Localisation>().SetLanguage(language);
                driver.Run(4);
                for (const std::string& flaw : FindFlaws(driver.client.GetWorld())) found.push_back(std::string(scene.name) + ": " + flaw);
            }
        }
    }
    EXPECT_EQ(found, std::vector<std::string>());
}

TEST(DeveloperScenes, BelowANotchABidLeavesTheNamesOfTheOthersInSight) {
    SceneDriver driver("dialog_bid");
    auto& screen = driver.client.GetWorld().System<Screen>();
    screen.SetMobile(true);
    screen.SetSize({393, 852});
    screen.SetSafeInsets({.bottom = 34, .top = 59});
    driver.WaitFor("POPUP_BID");
    driver.Run(1);
    for (const char* seat : {"Player_View_1", "Player_View_2", "Player_View_3"})
        EXPECT_FALSE(driver.FindShown(seat)->GetInChildren<NamePlate>()->IsCovered()) << seat;
}

TEST(DeveloperScenes, EscapeClosesWhatTheyOpen) {
    SceneDriver driver("messages");
    driver.Click("Postbox");
    driver.WaitFor("POPUP_MESSAGE");
    driver.Press(Key::ESCAPE);
    driver.WaitUntilGone("POPUP_MESSAGE");
}

// The scene answers inside the click.
TEST(DeveloperScenes, ARefusalEndsTheVote) {
    SceneDriver driver("restart");
    driver.Click("Button_No");
    driver.WaitFor("Button_Continue");
}

// The model belongs to the scene's stage, so the reference is good only as long as that scene
// stands.
const GameModel& TableOf(SceneDriver& driver) {
    return driver.client.GetWorld().Find("GameRoot")->Require<devtools::Stage>().Get<GameModel>();
}

TEST(DeveloperScenes, TheSpaceKeyMovesTheDabb) {
    SceneDriver driver("game");
    const GameModel& table = TableOf(driver);
    driver.Run(6);
    // Presses once, lets the given time pass and returns how many cards lie in the dabb then.
    const auto press = [&](double seconds) {
        driver.Press(Key::SPACE);
        driver.Run(seconds);
        return table.dabb.Size();
    };
    // The work is done in the condition: at most three presses, ending with the first that leaves
    // the dabb empty. From there the steps below are the same wherever the scene began.
    for (int i = 0; i < 3 && press(2) > 0; ++i) {} // it goes on where the last visit ended
    EXPECT_EQ(table.hands[3].Size(), 16u);
    // Only 0.2 passes here, so that the next press comes too early and is lost. The dabb holds 4
    // after three presses in a row, and just the last one empties it.
    EXPECT_EQ(press(0.2), 4u); // laid back
    EXPECT_EQ(press(2), 4u);   // too early: nobody listens
    EXPECT_EQ(press(2), 4u);   // turned
    EXPECT_EQ(press(2), 0u);
}

TEST(DeveloperScenes, ARestartOpensThemAnew) {
    SceneDriver driver("tables");
    const auto addTable = [&] {
        driver.Run(2);
        driver.Press(Key::UP);
        driver.Run(0.1);
        int newest = 0;
        // The highest id stands for the newest table, and an empty list gives 0.
        for (const auto& table : driver.client.Context().GetInstance<GamelistModel>()->Entries()) newest = std::max(newest, table->id);
        return newest;
    };
    const int first = addTable();
    driver.client.Context().dispatcher.Dispatch(AppEvent::RESTART);
    // The ids go on across the restart: if the newest was 5 before, it has to be 6 now. The wait
    // at the start of addTable gives the scene time to come back.
    EXPECT_EQ(addTable(), first + 1);
}

TEST(DeveloperScenes, FourHandsGetTenCardsAtEachDeal) {
    SceneDriver driver("round_end");
    driver.Run(1);
    // The second deal adds to the first and does not replace it: 10 cards in each hand, then 20.
    for (const std::size_t count : {10u, 20u}) {
        driver.Click("Deal");
        driver.Run(3);
        for (const CardStack& hand : TableOf(driver).hands) EXPECT_EQ(hand.Size(), count);
    }
}

TEST(DeveloperScenes, TwoHandsFaceEachOther) {
    SceneDriver driver("full_deal");
    driver.Run(3);
    const GameModel& table = TableOf(driver);
    EXPECT_EQ(table.hands[0].Size(), 11u);
    EXPECT_EQ(table.hands[2].Size(), 11u);
    EXPECT_EQ(std::ranges::count_if(table.hands[2].GetCards(), &Card::IsKnown), 3); // the others were no cards of the message
    // 11 and 11 in the hands and 26 left with the dealer make the 48 cards of a full deck.
    EXPECT_EQ(table.dealer.Size(), 26u);
}

TEST(DeveloperScenes, TheSpaceKeyPlaysTricks) {
    SceneDriver driver("trick");
    const GameModel& table = TableOf(driver);
    driver.Run(6);
    driver.Press(Key::A);
    driver.Run(0.1);
    // The table must be empty before counting starts, or the nine cards below would not fall into
    // whole tricks.
    EXPECT_TRUE(table.discard.IsEmpty());
    for (int card = 0; card < 9; ++card) {
        driver.Press(Key::SPACE);
        driver.Run(0.1);
    }
    // Nine cards are three tricks of three. Five from the start and three more make 8, so each
    // player has taken exactly one of them.
    for (const auto& player : table.serverPlayers) EXPECT_EQ(player->won->Size(), 8u) << player->seat; // five from the start
}

} // namespace
} // namespace pino
