/*
 * Checks which decks a player owns, may try or has to buy, and how the lists of his things are
 * laid out. The first test asks the inventory directly, two give handmade lists to the views, and
 * the last goes through events as a press would. The rounds played, kept in the user, decide
 * whether a deck that isn't owned can be used. Tests that need the lobby or the profile first
 * dismiss the question for a profile.
 */
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/scenes/RoomModel.h"
#include "events/InventoryEvent.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"
#include "profile/Settings.h"
#include "profile/inventory/InventoryPopup.h"
#include "runtime/input/Button.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct InventoryTest : testing::Test {
    ClientDriver driver;
    // Both references come from the driver, so it has to be declared before them.
    Inventory& inventory = driver.Shared<Inventory>();
    KavrinUser& user = driver.Shared<KavrinUser>();
};

TEST_F(InventoryTest, KnowsWhatIsOwnedAndWhatMayBeTried) {
    inventory.Read(Json::parse(R"([{"item":"deck3","amount":1},{"item":"deck13","amount":1}])"));
    std::string owned, rest;
    // Splits the decks by amount but keeps their order, so the strings check both. The deck13 that
    // was read appears in neither.
    for (const InventoryItem& deck : inventory.GetDecks()) (deck.amount ? owned : rest) += deck.id + " ";
    EXPECT_EQ(owned, "deck0 deck1 deck2 deck8 deck12 deck11 deck3 ");
    EXPECT_EQ(rest, "deck4 deck5 deck6 deck7 ");

    // The border lies between 99 and 100 rounds. An owned deck such as deck3 doesn't depend on it.
    for (const auto& [rounds, isFree] : {std::pair(99, true), {100, false}}) {
        user.SetRoundsPlayed(rounds);
        EXPECT_EQ(inventory.IsAvailable("deck5"), isFree);
        EXPECT_EQ(inventory.GetItem("deck5")->IsDemo(), isFree);
        EXPECT_TRUE(inventory.IsAvailable("deck3"));
    }
    // The trial is over by now, so deck7 can only be available through the bundle. The bundle adds
    // no entry to the 11 decks.
    inventory.Receive("bundle_ass"); // bought just now
    EXPECT_TRUE(inventory.IsAvailable("deck7"));
    EXPECT_EQ(inventory.GetAmountOfProduct("it_bundle_ass"), 1);
    EXPECT_EQ(inventory.GetDecks().size(), 11u);
}

TEST_F(InventoryTest, ALineShowsTheFirstThingsToUseUp) {
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.Click("My_Picture", 20);
    driver.Run(1);
    auto& line = Library::Make<ProfileContainerInventoryView>(TemplateId::CONTAINER_INVENTORY, *driver.WaitFor("scroller").FindDeepChild("Content"));
    line.Object().SetSiblingIndex(0);
    driver.Run(0.1);
    SceneObject& all = *line.Object().FindDeepChild("Button_Show_More");
    // One thing fits into the line, 20 don't. The larger number comes last, because the button
    // must be usable for the click below.
    for (const auto& [things, hasMore] : {std::pair(1, false), {20, true}}) {
        line.Show(std::vector<InventoryItem>(std::size_t(things), {.id = "deck3", .amount = 1}));
        EXPECT_EQ(all.Require<Button>().IsInteractable(), hasMore) << things;
    }
    driver.Click("Button_Show_More");
    driver.WaitFor("POPUP_INVENTORY");
}

TEST_F(InventoryTest, TilesFollowTheShapeOfTheirList) {
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.WaitFor("My_Picture", 20);
    auto& popup = *Library::Instantiate(TemplateId::POPUP_INVENTORY, driver.client.GetWorld());
    driver.Run(0.3);
    auto& grid = *popup.GetInChildren<InventoryView>();
    grid.Object().SetParent(popup.Parent()); // no layout decides its size
    EXPECT_THROW(grid.SetColumns("5 columns"), std::invalid_argument);
    // Pairs of a shape and a number of columns; text without such pairs throws. Ten tiles make 4
    // rows in 3 columns and 2 rows in 5 or 7. The 5 rows at width 50 mean 2 columns, fewer than
    // any pair names.
    grid.SetColumns("9:7 1.1:5 0.3:3");
    grid.Show(std::vector<InventoryItem>(10, {.id = "deck3", .amount = 1}));
    for (const auto& [width, rows] : {std::pair(208.f, 4), {508.f, 2}, {318.f, 2}, {218.f, 4}, {230.f, 4}, {260.f, 2}, {50.f, 5}}) {
        grid.Object().SetSize({width, 200}); // the list is 8 narrower
        driver.Run(0.25);
        EXPECT_EQ(grid.CellCount(), rows) << width;
    }
}

TEST_F(InventoryTest, ALockedDeckLeadsToTheShop) {
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 10));
    const auto& settings = driver.Shared<Settings>();
    std::vector<ProductCategory> jumps;
    driver.client.Context().dispatcher.AddListener(ShopEvent::JUMP_TO_CATEGORY, this, [&] { jumps.push_back(ProductCategory::DECK); });
    driver.Dispatch(InventoryEvent::SELECT_DECK, std::string("deck5")); // a newcomer may try it
    EXPECT_EQ(settings.Deck(), CardDeck::ASS_GERMAN);
    user.SetRoundsPlayed(100);
    driver.Dispatch(InventoryEvent::SELECT_DECK, std::string("deck4"));
    // An unknown id changes nothing and opens no shop, so only deck4 is counted as a jump.
    driver.Dispatch(InventoryEvent::SELECT_DECK, std::string("deck99"));
    EXPECT_EQ(settings.Deck(), CardDeck::ASS_GERMAN);
    EXPECT_EQ(jumps.size(), 1u);
}

} // namespace
} // namespace pino
