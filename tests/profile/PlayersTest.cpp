/*
 * Checks what a player gets to see of himself and of others. Two tests run a client through
 * ClientDriver, which clicks, moves the pointer and lets time pass until the views have caught up.
 * The others call the functions for chip counts and picture addresses directly, or render a share
 * picture in a small World of their own.
 */
#include <gmock/gmock.h>

#include "connection/user/KavrinUser.h"
#include "events/PlayerEvent.h"
#include "practice/House.h"
#include "profile/items/ItemPictures.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"
#include "ui/AvatarView.h"
#include "ui/CanvasToPngView.h"
#include "ui/ChipsCounterView.h"

namespace pino {
namespace {

TEST(PlayersTest, AClickTellsWhoItIs) {
    ClientDriver driver(ClientSetup{.language = "en"});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver.WaitFor("Button_Quickjoin", 20);
    const auto text = [&](const std::string& name) {
        return driver.WaitFor("POPUP_PLAYER_INFO/" + name).GetInChildren<Text>()->GetText();
    };
    const std::string me = driver.Shared<KavrinUser>().Info()->name;
    driver.MoveTo(*driver.FindPlace(driver.WaitFor("My_Picture")));
    driver.Run(1);
    EXPECT_EQ(driver.WaitFor("PLAYER_TOOLTIP/Text_Name").Require<Text>().GetText(), me);
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, driver.Shared<KavrinUser>().Info());
    driver.Run(0.5);
    EXPECT_EQ(text("Text_Name"), me);
    // The popup cuts to two decimals and does not round up: 12.345 is told as 12.34. The same
    // holds for trust below, where 0.425 gives 42%.
    driver.Shared<KavrinUser>().skill = 12.345;
    driver.Click("POPUP_PLAYER_INFO/Button_Stars");
    EXPECT_THAT(driver.WaitFor("POPUP_MESSAGE/Text_Message").Require<Text>().GetText(), testing::HasSubstr("is 12.34: two stars begin at 1, three at 10"));
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");

    // Somebody else takes his place; what only premium players learn of others is withheld. A free seat is nobody.
    driver.Shared<KavrinUser>().SetPremium(-1);
    driver.Run(0.1);
    // Without premium the player still sees his own trust; it is withheld for others.
    EXPECT_EQ(text("Text_Trust_COUNT/Text_Value"), "100%");
    const auto other = std::make_shared<PlayerInfo>(
        PlayerInfo{.uid = "bot3", .name = "Rosa <b>", .client = "ios", .roundsPlayed = 12345, .trust = 0.425});
    // Both events come before the next frame. The free seat must not replace Rosa in the popup,
    // and her name must appear with its angle brackets, not as markup.
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, other);
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, PlayerInfo::FreeSeat());
    driver.Run(0.5);
    EXPECT_EQ(text("Text_Name"), "Rosa <b>");
    EXPECT_EQ(text("Text_Rounds_COUNT/Text_Value"), "12,345");
    EXPECT_EQ(text("Text_Trust_COUNT/Text_Value"), "With premium");
    driver.Shared<KavrinUser>().SetPremium(100);
    // The same player is sent again so that the popup is filled anew, now with premium.
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, other);
    driver.Run(0.5);
    EXPECT_EQ(text("Text_Trust_COUNT/Text_Value"), "42%");
    driver.Click("POPUP_PLAYER_INFO/Button_Close");
    driver.WaitUntilGone("POPUP_PLAYER_INFO");
}

TEST(PlayersTest, WhoChangesIsSeenAtOnce) {
    ClientDriver driver(ClientSetup{.language = "en"});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver.WaitFor("Button_Quickjoin", 20);
    driver.Run(1);
    const auto first = [&] { return driver.WaitFor("Seats/Text_Name").Require<Text>().GetText(); };
    auto& people = driver.Service().House().people;
    // The label may have something in front of the name, so the seat's player is found by how the
    // text ends.
    const auto player = std::ranges::find_if(people.Computers(), [&](const practice::Player* each) {
        return first().ends_with(each->Name());
    });
    ASSERT_NE(player, people.Computers().end()) << first();
    (*player)->account->name = "Somebody Else";
    // The name was changed directly in the account, so TellLook has to announce it before the
    // client can show it.
    people.TellLook(*(*player)->account);
    driver.Run(0.5);
    EXPECT_TRUE(first().ends_with("Somebody Else")) << first();

    SceneObject& place = driver.WaitFor("My_Picture"); // any one: players at the tables come and go, too
    driver.MoveTo(*driver.FindPlace(place));
    driver.Run(1);
    // The pointer stays where it is, so the tooltip has to follow the new player without being
    // opened again. The long name checks that the text field has room for it.
    for (const char* name : {"Rosa", "Wilhelmina Morgenwald-Berg"}) {
        place.Require<AvatarView>().Init(std::make_shared<PlayerInfo>(PlayerInfo{.uid = "4711", .name = name}));
        driver.Run(0.1);
        auto& told = driver.WaitFor("PLAYER_TOOLTIP/Text_Name").Require<Text>();
        EXPECT_EQ(told.GetText(), name) << "tells of who was there before";
        EXPECT_FALSE(told.IsCut()) << name;
    }
}

// The difference is split into tenths and part is cut down to a whole number of them. From 1000 to
// 1500 at 0.31 that is 3 steps of 50, so 1150. From 100 to 103 at 0.64 it is 6 times 0.3, so 101.
// A falling count jumps to its end at once.
TEST(PlayersTest, ChipsAreCountedUpInTenSteps) {
    const struct {
        int from, to;
        float part;
        int shown;
    } cases[]{{1000, 1500, 0, 1000}, {1000, 1500, 0.31f, 1150}, {1000, 1500, 1, 1500}, {100, 103, 0.4f, 101},
              {100, 103, 0.64f, 101}, {100, 103, 0.7f, 102},    {1500, 1200, 0, 1200}, {0, 2000000000, 0.5f, 1000000000}};
    // The last case guards the order of the arithmetic: 2000000000 times 5 does not fit an int,
    // although the result does.
    for (const auto& [from, to, part, shown] : cases) EXPECT_EQ(ChipsCounterView::ValueAt(from, to, part), shown) << part;
}

TEST(PlayersTest, ItemsOfOthersNameNoOtherFile) {
    const std::string web = "https://assets.example/";
    EXPECT_EQ(CardBackAddress(web, "cb_1", CardDeck::QV_PINOCHLE), web + "asset-bundles/v4/cardBacks/254x408/cb_1.png");
    EXPECT_EQ(TableAddress(web, "tbl_12"), web + "asset-bundles/v4/tables/tbl_12.jpg");
    // An id needs the prefix tbl_ and a number after it. Anything else gives an empty address, so
    // path or query characters never get into one.
    for (const char* id : {"", "tbl_", "../x", "tbl_../../x", "tbl_1?x=", "cb_1"}) EXPECT_EQ(TableAddress(web, id), "") << id;
}

TEST(PlayersTest, ASharePictureIsNeverOnTheScreen) {
    Clock clock;
    World world(clock);
    SceneObject& share = world.CreateRoot("Share");
    share.AddComponent<Canvas>().SetPictureSize({1024, 1024});
    share.AddComponent<CanvasScaler>();
    auto& view = share.AddComponent<CanvasToPngView>();
    SceneObject& content = share.AddChild("Content");
    content.SetRectangle(RectSettings::Stretched());
    content.AddComponent<Shape>().SetColor({1, 0, 0, 1});
    std::vector<Pixels> pictures;
    // The listener is added before the start, so that the picture cannot be missed.
    view.onTextureCreated.AddListener(&view, [&](const Pixels& picture) { pictures.push_back(picture); });
    view.InitCanvasToPNG();
    // Three frames must yield a single picture. The object is gone afterwards, so share, view and
    // content must not be used below the loop.
    for (int i = 0; i < 3; ++i) clock.Step(0.1), world.RunFrame();
    ASSERT_EQ(pictures.size(), 1u);
    EXPECT_EQ(pictures[0].width, 1024);
    EXPECT_EQ(pictures[0].At(500, 500)[0], 255);
    EXPECT_EQ(world.Find("Share"), nullptr);
}

} // namespace
} // namespace pino
