// The lobby as players use it, with the whole client and a practice service.
#include <gtest/gtest.h>

#include "app/scenes/SceneContexts.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/popups/PopupEvent.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/LevelEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "game/table/TableData.h"
#include "lobby/create/TableCreation.h"
#include "lobby/screens/LobbyPages.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/GamelistView.h"
#include "practice/Features.h"
#include "practice/lobby/Lobby.h"
#include "profile/Settings.h"
#include "profile/levels/Leveling.h"
#include "protocol/ServerErrors.h"
#include "runtime/draw/Pixels.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"
#include "support/GuestClient.h"
#include "ui/inputs/KavrinDropDown.h"

namespace pino {
namespace {

// Holds one client together with its practice service. The driver is null until Start has run, and
// the other helpers need it. A second Start in the same test throws the old client away and begins
// with a new one.
struct LobbyJourney : testing::Test {
    // Leaves the test in the lobby as a guest, with the profile question cancelled. Tests that
    // count requests or name a certain table pass 0 or 1 computer players, so that strangers do
    // not open tables in between.
    void Start(bool isMobile, int computerPlayers = 60) {
        driver = std::make_unique<ClientDriver>(ClientSetup{.language = "en"},
                                                PracticeOptions{.computerPlayers = computerPlayers});
        driver->client.GetWorld().System<Screen>().SetMobile(isMobile);
        driver->client.GetWorld().System<Screen>().SetSize(isMobile ? Vec2{390, 844} : Vec2{1280, 800});
        driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver->WaitFor("Button_Quickjoin", 20);
        driver->Run(1);
    }
    AppScreen CurrentScreen() { return driver->Shared<ScreenModel>().Screen(); }
    RoomType Room() { return driver->Shared<RoomModel>().currentRoom; }
    // The player as the service knows him, looked up by the name that the client holds. Service
    // and client each keep their own numbers, so a test that changes chips, rounds or premium time
    // has to choose the side, or set both.
    practice::Player& Me() { return *driver->Service().FindPlayer(driver->Shared<KavrinUser>().Name()); }
    std::string TextOf(const char* name) { return driver->WaitFor(name).GetInChildren<Text>()->GetText(); }

    std::unique_ptr<ClientDriver> driver;
};

TEST_F(LobbyJourney, PhonesSwipeAndTapBetweenTheScreens) {
    Start(true);
    int requests = 0;
    driver->client.Context().dispatcher.AddListener(ScreenEvent::SCREEN_REQUEST, this, [&] { ++requests; });
    const auto pages = OfferedPages(driver->client.GetWorld());
    // The page left of the menu in the offered order; the menu must not be the first page for
    // this.
    const AppScreen before = std::ranges::find(pages, AppScreen::MENU, &LobbyPage::screen)[-1].screen;
    // Distance and speed decide together. 100 units in a second are too slow, 14 units in 0.05
    // seconds too short, and 120 units in 0.08 seconds turn the page. The last swipe is slow but
    // covers 270 of 390 units. It starts on the page that the fourth has opened, so the order of
    // the cases matters.
    const struct {
        const char* what;
        Vec2 from, to;
        double seconds;
        AppScreen end;
    } swipes[] = {
        {"a little, slowly", {200, 600}, {300, 600}, 1, AppScreen::MENU},
        {"up and down", {300, 600}, {200, 200}, 0.1, AppScreen::MENU},
        {"a finger slips on a button", {200, 600}, {214, 600}, 0.05, AppScreen::MENU},
        {"with a swing", {180, 600}, {300, 600}, 0.08, before},
        {"slowly beyond the middle", {320, 600}, {50, 600}, 1, AppScreen::MENU},
    };
    for (const auto& swipe : swipes) {
        // Has to be read before the swipe. It also serves as the expected count: one request when
        // the page changes, none when it stays.
        const bool isOther = CurrentScreen() != swipe.end;
        requests = 0;
        driver->Drag(swipe.from, swipe.to, swipe.seconds);
        driver->Run(1);
        EXPECT_EQ(CurrentScreen(), swipe.end) << swipe.what;
        EXPECT_EQ(requests, isOther) << swipe.what;
    }
    // Three in a row, each while the page still glides.
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, pages.front().screen);
    driver->Run(1);
    // Each swipe is 80 units in 0.05 seconds, and the next follows 0.05 seconds later. The current
    // screen has to change with the request and not at the end of the gliding, or the second swipe
    // would start from the wrong page.
    for (int i = 1; i <= 3; ++i) {
        driver->Drag({230, 600}, {150, 600}, 0.05);
        EXPECT_EQ(CurrentScreen(), pages[i].screen);
        driver->Run(0.05);
    }
    for (const AppScreen screen : {before, pages.front().screen}) {
        driver->Click("Footer/" + std::string(std::ranges::find(pages, screen, &LobbyPage::screen)->tab));
        EXPECT_EQ(CurrentScreen(), screen);
    }
    driver->Dispatch(ScreenEvent::SCREEN_LEFT_RIGHT, Direction::LEFT); // there is nothing
    EXPECT_EQ(CurrentScreen(), pages.front().screen);

    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    driver->Run(1);
    driver->Click("Button_Gamelist");
    EXPECT_TRUE(driver->WaitFor("POPUP_GAMELIST/List").IsRunning());
    driver->Run(1);
    driver->Click("POPUP_GAMELIST/Taken");
    driver->Click("POPUP_PLAYER_INFO/Button_Close");
    EXPECT_FALSE(Me().table) << "who taps on a face wants to know who that is";
    driver->Click("POPUP_GAMELIST/Button_Back");
    driver->WaitFor("Button_Quickjoin");

    // Client and service get the same ten rounds, since each has a count of its own.
    driver->Shared<KavrinUser>().SetRoundsPlayed(10);
    Me().account->roundsPlayed = 10;
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::SLOTMACHINE);
    driver->Run(1);
    EXPECT_TRUE(driver->FindShown("Header/Text_Chips")) << "chips fly there";
    EXPECT_FALSE(driver->FindShown("My_Picture"));
}

TEST_F(LobbyJourney, PlayNowFindsATable) {
    Start(false);
    driver->Click("Button_Quickjoin");
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table != nullptr; }));
    EXPECT_FALSE(driver->FindShown("Text_Chips")) << "the popup fills the screen";
    driver->Run(0.5);
    EXPECT_FALSE(TextOf("Text_Max_Bet").starts_with("Stake up to")) << "this table has a stake of its own";
    driver->Click("POPUP_QUICKJOIN/Button_Back");
    driver->WaitFor("Text_Chips");
    // Leaving the popup must also give up the seat in the service, which takes a moment.
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table == nullptr; })) << "nobody stays at a table he does not see";

    // He had asked for other seats, too, and hears of them right before and after his own table begins.
    const auto refuse = [&](ServerErrorType error) { driver->Dispatch(ServerCommandTypes::ERROR, TypedArray{Short(error)}); };
    driver->Click("Button_Quickjoin");
    for (const auto error : {ServerErrorType::GAME_ENDED, ServerErrorType::IP_PROBLEM}) refuse(error);
    EXPECT_TRUE(driver->RunUntil([&] { return Room() == RoomType::GAME; }, 60));
    for (const auto error : {ServerErrorType::LOBBY_MISMATCH, ServerErrorType::NOT_ENOUGH_TRUST}) refuse(error);
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_QUICKJOIN") || driver->FindShown("POPUP_MESSAGE"));
    // Unlike the errors above, this one has to reach the player even while he sits at a table.
    driver->Dispatch(ServerCommandTypes::NOT_ENOUGH_CHIPS, TypedArray()); // for another game
    driver->Click("POPUP_MESSAGE/Button_OK");

    // Whoever cannot pay any stake learns what he can do.
    driver->Service().PutIntoRoom(Me(), "lobby");
    driver->WaitFor("Button_Quickjoin", 20);
    driver->Run(1);
    // Changes what the client knows and leaves the account in the service alone, so the message
    // comes from the client's own view of his chips.
    driver->Shared<KavrinUser>().SetChips(2);
    // The wish comes from a message here and not from the button; it needs the same answer.
    driver->Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{.deeplink = "", .action = PopupAction::TABLE_QUICKJOIN});
    driver->WaitFor("POPUP_MESSAGE");
}

TEST_F(LobbyJourney, PlayNowAsksForNoOtherTableWhileTheGameBegins) {
    Start(false, 0);
    // Counts the requests of the whole test. The numbers expected below are running totals: 1, 2
    // and then 3.
    int requests = 0;
    driver->client.Context().dispatcher.AddListener(LobbyEvent::QUICK_JOIN_VISIBLE, this, [&] { ++requests; });
    driver->Click("Button_Quickjoin");
    driver->Run(2);
    ASSERT_TRUE(Me().table && Room() == RoomType::LOBBY);
    driver->Service().Lobby().Leave(Me()); // the table leaves the list, as it does when the game begins
    // 14 seconds after the table has gone no second request is out yet, and after 16 there is one.
    // The client therefore waits between these two before it takes the table for closed and not
    // for begun.
    driver->Run(14);
    EXPECT_EQ(requests, 1);
    driver->Run(2);
    EXPECT_EQ(requests, 2) << "it was only closed";

    driver->Click("POPUP_QUICKJOIN/Button_Back");
    ASSERT_TRUE(driver->RunUntil([&] { return !Me().table; }));
    driver->Service().switches.isGameSilent = true; // at quiet hours a server looks for long
    driver->Click("Button_Quickjoin");
    // The silence lasts as long as the wait above, but there was no table that could have closed.
    // So the click stays the only new request.
    driver->Run(16);
    EXPECT_EQ(requests, 3);
    // What the list tells as a game begins is no reason to look for another table.
    const auto sitDown = [&](int players) {
        const auto table = std::make_shared<GamelistEntry>(driver->client.GetWorld().GetClock(), "");
        table->players.assign(std::size_t(players), std::make_shared<PlayerInfo>());
        table->maxPlayers = 3;
        driver->Dispatch(GamelistEvent::MY_ENTRY_CHANGED, table);
        return table;
    };
    const auto isReady = [&] { return driver->Run(1), driver->FindShown("Text_Ready") != nullptr; };
    // When the own table vanishes with two of three seats taken, it was closed and nothing is
    // ready. With three of three the game begins.
    for (const int players : {2, 3}) {
        sitDown(players);
        driver->Dispatch(GamelistEvent::MY_ENTRY_CHANGED, GamelistEntryPtr());
        EXPECT_EQ(isReady(), players == 3);
    }
    // A full table may also lose its players before it vanishes. That still means a beginning
    // game, not an empty table.
    sitDown(3)->ResetPlayers();
    EXPECT_TRUE(isReady());
}

TEST_F(LobbyJourney, AMessageFindsATableWhileThePhoneShowsAPage) {
    Start(true);
    driver->Click("Button_Settings");
    driver->Dispatch(GameEvent::HELP);
    driver->WaitFor("POPUP_HELP");
    driver->Run(0.5);
    for (int message = 0; message < 2; ++message) // the second one finds him searching
        driver->Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{.deeplink = "", .action = PopupAction::TABLE_QUICKJOIN});
    driver->WaitFor("POPUP_QUICKJOIN");
    driver->Run(0);
    // The settings are hidden and not closed: at the end of this part their close button can be
    // clicked again, after the search has been left.
    EXPECT_FALSE(driver->FindShown("POPUP_SETTINGS")) << "it would shine through";
    EXPECT_FALSE(driver->FindShown("POPUP_HELP")) << "it would hide the table";
    driver->Dispatch(GameEvent::HELP); // as the cards of those who wait with him lead to other pages
    driver->Click("POPUP_HELP/Button_Close");
    driver->Click("POPUP_QUICKJOIN/Button_Back");
    driver->Click("POPUP_SETTINGS/Button_Close");

    // Another one closes the list behind the form for a table.
    driver->Click("Button_Gamelist");
    driver->Click("POPUP_GAMELIST/Button_Create_Table");
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    // The form has to keep working although the list from which it was opened is gone.
    driver->Click("Button_Create");
    driver->Click("POPUP_FIRST_TIME_TABLE_CREATION/Button_OK");
    driver->Click("Button_Leave");
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table == nullptr; }));
}

// After a refusal he may try again, and waits as long for that answer as for the first.
TEST_F(LobbyJourney, EachWishForASeatWaitsForItsOwnAnswer) {
    Start(false, 1);
    practice::Player& host = *driver->Service().House().people.Computers()[0];
    // Because of this relation the service answers the first wish with a question, which Button_NO
    // declines.
    driver->Service().House().relations.Set(Me().uid, host.uid, practice::Relations::IGNORED);
    driver->Service().Lobby().Open(host, {.rounds = 4, .seats = 4});
    driver->Run(2);
    // The pointer is kept for the whole test, also for times when the row is hidden, covered or
    // gone.
    const GamelistEntryPtr entry = driver->WaitFor("List").GetInChildren<GamelistEntryView>()->Entry();
    const auto join = [&] { driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, entry); };
    join();
    driver->Click("POPUP_MESSAGE/Button_NO");
    EXPECT_FALSE(entry->isJoining);
    driver->Run(5);
    // From here on the service answers nothing, so the question about the ignored host does not
    // come either and the wish has to run out by itself.
    driver->Service().switches.isGameSilent = true;
    join();
    // The limit lies between 12 and 16 seconds. A timer left over from the first wish, at least
    // five seconds older, would fire 7 to 11 seconds after the second and show the message too
    // early.
    driver->Run(12);
    EXPECT_TRUE(entry->isJoining && !driver->FindShown("POPUP_MESSAGE"));
    driver->WaitFor("POPUP_MESSAGE", 4);
    EXPECT_FALSE(entry->isJoining);
    driver->Dispatch(ServerCommandTypes::PING); // the line itself lives
    // He gets his seat after all.
    const Value me = Me().Info(driver->client.GetWorld().GetClock());
    // The seat makes the message about the missing answer obsolete, so it has to close by itself.
    // The PLAYER_LEFT below frees the player for the next wishes.
    driver->Dispatch(ServerCommandTypes::PLAYER_JOINED, TypedArray{Int(entry->id), me});
    driver->WaitUntilGone("POPUP_MESSAGE");
    driver->Dispatch(ServerCommandTypes::PLAYER_LEFT, TypedArray{Int(entry->id), Utf(Me().account->name)});
    // The host's no stands there for a while, and a second one as long as the first.
    for (int i = 0; i < 2; ++i) {
        join();
        EXPECT_TRUE(entry->isJoining && !entry->isRefused);
        // The service is still silent, so the test sends the host's answer itself; the 0 is a no.
        driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(entry->id), Short(0)});
        EXPECT_TRUE(entry->isRefused && !entry->isJoining);
        // A refusal stays for more than three and at most five seconds. If the first one's time
        // ran on, the second would vanish two seconds after it came and fail this check.
        driver->Run(3);
        EXPECT_TRUE(entry->isRefused);
    }
    driver->Run(2);
    EXPECT_FALSE(entry->isRefused);
    // Whoever takes his wish back hears no refusal.
    join();
    // The wish is withdrawn before the answer arrives, so the late no must not mark the row.
    driver->Dispatch(LobbyButtonEvent::TABLE_LEAVE);
    driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(entry->id), Short(0)});
    EXPECT_FALSE(entry->isRefused || entry->isJoining);
    join();
    driver->Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(driver->Shared<ShopService>().GetProducts().front()));
    EXPECT_FALSE(entry->isJoining) << "who buys does the same";
    driver->Run(0.5);
    driver->Press(Key::ESCAPE);
    driver->Run(0.5);
    // Elsewhere nobody sees the row.
    join();
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::SHOP);
    driver->Run(1);
    // The row is out of sight on the shop page, so the refusal has to come as a message. The same
    // goes for the lobby when the help covers it.
    driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(entry->id), Short(0)});
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    driver->Run(1);
    join();
    driver->Dispatch(GameEvent::HELP); // or he writes to the host
    driver->Run(1);
    driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(entry->id), Short(0)});
    driver->Run(1);
    // The help lies in front and has to go before the message can be pressed.
    driver->Press(Key::ESCAPE);
    driver->Run(1);
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Run(1);
    // Whatever the number, he has been let in when he sits there.
    join();
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::SHOP);
    driver->Run(1);
    // A refusal directly followed by the seat itself: the seat counts, and no message may be left
    // over from the no.
    driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(entry->id), Short(0)});
    driver->Dispatch(ServerCommandTypes::PLAYER_JOINED, TypedArray{Int(entry->id), me});
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE"));
    driver->Dispatch(ServerCommandTypes::PLAYER_LEFT, TypedArray{Int(entry->id), Utf(Me().account->name)});
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    driver->Run(1);
    // The table begins without him.
    join();
    driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(entry->id), Short(0)});
    // The -1 takes the table off the list while the refusal is still shown. The entry is closed at
    // once, but its row may go to another table only when the refusal has had its time.
    driver->Dispatch(ServerCommandTypes::GAME_LIST_UPDATE, TypedArray{Int(entry->id), Short(-1)});
    driver->Run(1);
    EXPECT_TRUE(entry->closed && entry->isRefused && !entry->IsRecyclable()) << "another table would take the answer away";
    driver->Run(4);
    EXPECT_TRUE(entry->IsRecyclable());
}

TEST_F(LobbyJourney, HearsThatTheOnlyTableHasNoSeatForHim) {
    Start(false, 1);
    practice::Player& host = *driver->Service().House().people.Computers()[0];
    host.account->premiumUntil = driver->client.GetWorld().GetClock().Now() + std::chrono::hours(1);
    driver->Service().Lobby().Open(host, {.rounds = 4, .seats = 4, .privacy = GamePrivacy::PRIVATE});
    driver->Run(2);
    driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, driver->WaitFor("List").GetInChildren<GamelistEntryView>(false)->Entry());
    driver->Run(1);
    // No answer is sent for the wish; the player has to learn it from the disappearance of the
    // table.
    driver->Service().Lobby().Leave(host); // and its row goes
    driver->WaitFor("POPUP_MESSAGE", 2);
}

TEST_F(LobbyJourney, TellsWhatTheLastGameAndTheLastDaysHaveBrought) {
    Start(false);
    Me().account->chips = 4321;
    // Two levels at once, the second with two items. That gives one popup for each level, and the
    // items follow after the chips of level 3.
    driver->Shared<Leveling>().AddProgress({.currentXp = 15, .levelUps = {{2, 150, 40, {}}, {3, 200, 60, {{"tbl_3", LevelItemType::TABLE}, {"cb_4", LevelItemType::CARD_BACK}}}}});
    driver->Service().PutIntoRoom(Me(), "pino_1");
    driver->Run(2);
    // What was earned is told on the way back to the lobby, not when it was added.
    driver->Service().PutIntoRoom(Me(), "lobby");
    bool isCalledAway = true;
    // Level 2 stands here twice, because the first time he is called away before he has pressed
    // anything. It has to be shown again, not skipped.
    for (const char* level : {"2", "2", "3"}) {
        SceneObject& popup = driver->WaitFor("POPUP_LEVELUP", 20);
        // Switching the popup off and on must not carry it on to the next page.
        for (const bool isShown : {false, true}) popup.SetActive(isShown); // another popup comes and goes
        EXPECT_EQ(TextOf("POPUP_LEVELUP/Text_Level"), level);
        driver->Run(1);
        // True in the first round only: exchange returns the old value and clears it. The continue
        // then leaves out the clicks.
        if (std::exchange(isCalledAway, false)) { // to a table: the rest waits
            driver->Service().PutIntoRoom(Me(), "pino_1");
            driver->Run(2);
            driver->Service().PutIntoRoom(Me(), "lobby");
            continue;
        }
        driver->Click("POPUP_LEVELUP/Button_Continue_Level");
        driver->Click("POPUP_LEVELUP/Button_Continue_Chips");
        driver->Run(1);
    }
    for (const char* reward : {"You can use a new table.", "You can use a new card back."}) {
        EXPECT_EQ(TextOf("POPUP_LEVELUP/Text_Info"), reward);
        EXPECT_TRUE(driver->FindShown("POPUP_LEVELUP/Image_Item")) << "no picture of it";
        driver->Click("POPUP_LEVELUP/Button_Continue_Rewards");
        driver->Run(1);
    }
    EXPECT_FALSE(driver->FindShown("POPUP_LEVELUP"));
    EXPECT_EQ(TextOf("Text_Chips"), "4,321");
    EXPECT_EQ(TextOf("Container_Level"), "3");

    // The last two minutes of premium time count by seconds, also after a popup has covered the frame.
    Me().account->premiumUntil = {};
    driver->Shared<KavrinUser>().SetPremium(100);
    // 100 seconds are shown as 2 minutes, so a started minute counts as a whole one.
    EXPECT_EQ(TextOf("Text_Premium"), "2 minutes");
    driver->Click("Button_Help");
    // About 50 of the 100 seconds are left afterwards, which is less than a minute and has to be
    // shown in seconds. The help covers the frame during that time.
    driver->Run(50);
    driver->Press(Key::ESCAPE);
    driver->WaitFor("Text_Premium");
    const std::string before = TextOf("Text_Premium");
    EXPECT_TRUE(before.ends_with("seconds")) << before;
    driver->Run(2);
    EXPECT_NE(TextOf("Text_Premium"), before);
    driver->MoveTo(driver->client.GetWorld().System<Input>().PlaceOnScreen(driver->WaitFor("Image_Icon_Premium"))); // more exactly to whoever asks
    driver->Run(1);
    EXPECT_TRUE(TextOf("PREMIUM_TOOLTIP/Text_Content").starts_with("00:00:00:")) << TextOf("PREMIUM_TOOLTIP/Text_Content");
    // The name is golden when its text has a gradient, and that has to end together with the
    // premium time.
    const auto isGolden = [&] { return driver->WaitFor("My_Picture").Parent()->FindDeepChild("Text_Name")->Require<Text>().Gradient().has_value(); };
    EXPECT_TRUE(isGolden());
    driver->Run(60); // it is over
    EXPECT_FALSE(isGolden());

    driver->Shared<WelcomeData>().gifts = {3, 1500};
    // The gifts are set without an event, so the screen has to report ready once more before they
    // are told.
    driver->Dispatch(ScreenEvent::SCREEN_READY);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "Your friends have sent you 3 gifts, together 1,500 chips.");
}

TEST_F(LobbyJourney, WhatIsNewIsMarkedUntilThePlayerHasLookedThere) {
    Start(true);
    // Goes to a table and back, so that the lobby is built anew and the mark cannot survive in a
    // view.
    const auto visitTable = [this] {
        for (const char* room : {"pino_1", "lobby"}) {
            driver->Service().PutIntoRoom(Me(), room);
            driver->Run(3);
        }
        driver->WaitFor("Button_Quickjoin", 20);
    };
    driver->Dispatch(LobbyEvent::INFO_MESSAGE_RECEIVED, UnreadMessageData{AppScreen::SHOP, 1});
    visitTable();
    EXPECT_EQ(TextOf("Footer/Text_New_Message_Info_Shop"), "1");
    driver->Click("Footer/Button_Shop");
    EXPECT_FALSE(driver->FindShown("Footer/Text_New_Message_Info_Shop"));
    driver->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    // The second visit shows that looking at the shop has cleared the stored count and not just
    // hidden the text.
    visitTable();
    EXPECT_FALSE(driver->FindShown("Footer/Text_New_Message_Info_Shop"));
}

TEST_F(LobbyJourney, ATapBesideTheFormForATableThrowsNoChoiceAway) {
    Start(true);
    driver->client.GetWorld().System<Screen>().SetSize({844, 390});
    driver->Click("Button_Gamelist");
    // The first pass changes the form, so a tap beside it has to leave it open and the button
    // closes it. In the second pass nothing is chosen, and the same tap closes it.
    for (const bool hasChosen : {true, false}) {
        driver->Click("POPUP_GAMELIST/Button_Create_Table");
        driver->Run(0.8);
        if (hasChosen) driver->Click("PINO_POPUP_CREATE_TABLE/Toggle_4");
        driver->ClickAt({30, 100});
        driver->Run(0.5);
        EXPECT_EQ(driver->FindShown("PINO_POPUP_CREATE_TABLE") != nullptr, hasChosen);
        if (hasChosen) driver->Click("PINO_POPUP_CREATE_TABLE/Button_Close");
    }
}

TEST_F(LobbyJourney, OpensAPrivateTableAndLetsPeopleIn) {
    Start(false);
    driver->Click("Button_Create_Table");
    driver->Click("Toggle_4");
    driver->Click("Container_Rounds/Input");
    driver->Type("1");
    driver->Press(Key::RETURN); // a single round has no stake: he has to see that first
    EXPECT_FALSE(Me().table);
    driver->Click("Container_Input/Input");
    driver->Type("4");
    driver->Press(Key::RETURN); // there is no such stake: he has to see the other one first
    EXPECT_FALSE(Me().table);
    // The second entry of the list, which is expected as PRIVATE further down.
    driver->WaitFor("Dropdown_Privacy").Require<KavrinDropDown>().SetValue(1);
    driver->Click("Button_Rule_Help"); // and the choice is still there afterwards
    driver->WaitFor("CELL_SPECIAL_RULES");
    driver->Run(0.3);
    driver->Press(Key::ESCAPE);
    driver->Click("Button_Create");
    driver->Click("POPUP_FIRST_TIME_TABLE_CREATION/Button_OK"); // told once
    ASSERT_TRUE(Me().table);
    // He typed one round and a stake of 4; the table has four rounds and a stake of 5. The
    // corrected values were shown before he pressed Create, and these have to be the ones that are
    // sent.
    EXPECT_EQ(Me().table->terms.seats, 4);
    EXPECT_EQ(Me().table->terms.stake, 5);
    EXPECT_EQ(Me().table->terms.rounds, 4);
    EXPECT_EQ(Me().table->terms.privacy, GamePrivacy::PRIVATE);

    const GamelistEntryPtr mine = driver->WaitFor("List/Mine").GetInParents<GamelistEntryView>()->Entry();
    driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, mine);
    EXPECT_FALSE(mine->isJoining) << "nobody asks himself for a seat";

    // The requests come from the computer players, whenever they like, hence the long limit.
    driver->Click("GAMELIST_PRIVATE_GAME_REQUEST/Button_No", 30);
    driver->WaitUntilGone("GAMELIST_PRIVATE_GAME_REQUEST");
    // A no must leave the host alone at his table.
    EXPECT_EQ(Me().table->players.size(), 1u);
    driver->Click("GAMELIST_PRIVATE_GAME_REQUEST/Button_Yes", 30);
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table->players.size() == 2; }));
    driver->WaitFor("GAMELIST_PRIVATE_GAME_REQUEST", 30);
    // The third asker is neither accepted nor refused. He has to disappear by himself and without
    // a message.
    driver->WaitUntilGone("GAMELIST_PRIVATE_GAME_REQUEST", 40); // who gets no answer goes
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE"));

    // Nobody moves under the finger when another one gives up.
    Me().table->terms.clan = -1; // nor does the service send others
    // Sends a request for table 1000 + i, or withdraws it when the second element is null. Each
    // asker has a number of his own, so they can go independently.
    const auto news = [&](int i, bool asks) {
        practice::Player& guest = *driver->Service().House().people.Computers()[i];
        const Value who = asks ? Value(guest.Info(driver->client.GetWorld().GetClock())) : Value(nullptr);
        driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_REQUEST, TypedArray{Int(1000 + i), who});
        driver->Run(0.5);
    };
    // Four ask, but three rows are shown, so the last one has to wait for a free place.
    for (int i = 0; i < 4; ++i) news(i, true);
    // Returns the height at which the asker with this name is shown, or 0 when none of the three
    // rows has him. The text may hold more than the name, so its end is compared.
    const auto placeOf = [&](int i) {
        const std::string& name = driver->Service().House().people.Computers()[i]->account->name;
        for (int row = 1; row <= 3; ++row) {
            const SceneObject* asker = driver->FindShown(fmt::format("GAMELIST_PRIVATE_GAME_REQUEST#{}", row));
            if (asker && asker->FindDeepChild("Text_Name")->Require<Text>().GetText().ends_with(name)) return asker->WorldPosition().y;
        }
        return 0.0f;
    };
    const float places[]{placeOf(0), placeOf(1), placeOf(2)};
    news(1, false);
    EXPECT_EQ(placeOf(0), places[0]);
    EXPECT_EQ(placeOf(2), places[2]);
    EXPECT_EQ(placeOf(3), places[1]) << "who waited takes the free place";
    news(4, true);
    // The place is taken once. The first tap lets somebody in, and the next asker may move to
    // exactly this place, where the second tap must not answer for him.
    const Vec2 yes = *driver->FindPlace(driver->WaitFor("GAMELIST_PRIVATE_GAME_REQUEST/Button_Yes"));
    driver->ClickAt(yes);
    driver->ClickAt(yes);
    driver->Run(1);
    EXPECT_NE(placeOf(4), 0) << "nor does the second tap let somebody else in";
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE")) << "whoever has gone meanwhile is nobody's fault";

    // Whoever was answered right before another page hid the lobby is gone afterwards, and leaves his place to others.
    driver->ClickAt(yes);
    // Switches the part with the requests off and on within the same frame, so the answered row
    // has no time to leave in the usual way. Three were shown, one is answered, so afterwards
    // there must be two.
    SceneObject& waiting = *driver->WaitFor("GAMELIST_PRIVATE_GAME_REQUEST").Parent()->Parent();
    waiting.SetActive(false);
    waiting.SetActive(true);
    driver->Run(1);
    EXPECT_TRUE(driver->FindShown("GAMELIST_PRIVATE_GAME_REQUEST#2"));
    EXPECT_FALSE(driver->FindShown("GAMELIST_PRIVATE_GAME_REQUEST#3"));

    // The next table begins as this one was; opening it leaves the other.
    driver->Click("Button_Create_Table");
    driver->Click("Button_Create");
    // One player shows that this is the new table, since somebody had already been let in at the
    // old one.
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table && Me().table->players.size() == 1; }));
    EXPECT_EQ(Me().table->terms.seats, 4);
}

TEST_F(LobbyJourney, AHostSeesOnEachPageOfAPhoneWhoAsksForASeat) {
    Start(true, 1);
    driver->Shared<LoginData>().verified = true;
    driver->Shared<Settings>().SetTermsConfirmed(true);
    const TypedArray guest = driver->Service().House().people.Computers()[0]->Info(driver->client.GetClock());
    // One request, which has to be shown in the page that lies in front: first in the list, then
    // in the chat, then in the general place. The checks for the other places make sure that it is
    // not shown twice.
    driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_REQUEST, TypedArray{Int(1000), guest});
    driver->Click("Button_Gamelist");
    driver->WaitFor("POPUP_GAMELIST/GAMELIST_PRIVATE_GAME_REQUEST");
    EXPECT_FALSE(driver->FindShown("Requests"));
    driver->Dispatch(ChatEvent::CHAT, PlayerInfo::Read(guest)); // the list stays behind it
    driver->WaitFor("Requests_In_Chat/GAMELIST_PRIVATE_GAME_REQUEST");
    driver->Dispatch(GameEvent::HELP);
    driver->WaitFor("Requests/GAMELIST_PRIVATE_GAME_REQUEST");
    EXPECT_FALSE(driver->FindShown("Requests_In_Chat"));
}

TEST_F(LobbyJourney, AHostOnADesktopAnswersWhoAsksForASeatBesideAPage) {
    Start(false, 1);
    const TypedArray guest = driver->Service().House().people.Computers()[0]->Info(driver->client.GetClock());
    driver->Dispatch(GameEvent::HELP);
    driver->WaitFor("POPUP_HELP_DESKTOP");
    driver->Dispatch(ServerCommandTypes::PRIVATE_GAME_REQUEST, TypedArray{Int(1000), guest});
    driver->Run(0.4);
    // This tap falls 0.4 seconds after the request came and must not count. The same button
    // pressed after 0.4 seconds more is accepted.
    driver->ClickAt(driver->client.GetWorld().System<Input>().PlaceOnScreen(driver->WaitFor("GAMELIST_PRIVATE_GAME_REQUEST/Button_Yes")));
    driver->Run(0.4);
    EXPECT_TRUE(driver->FindShown("GAMELIST_PRIVATE_GAME_REQUEST")) << "it came under his finger";
    driver->Click("GAMELIST_PRIVATE_GAME_REQUEST/Button_Yes");
    driver->WaitUntilGone("GAMELIST_PRIVATE_GAME_REQUEST");
}

TEST_F(LobbyJourney, TellsWhyATableCannotBeOpened) {
    Start(false, 0);
    auto& user = driver->Shared<KavrinUser>();
    // Each choice is sent without the form, so the reasons are checked where the table is opened.
    // The case that succeeds has to stand last, because it leaves the player at a table.
    const struct {
        const char* what;
        TableData choice;
        bool hasPremium;
        const char* popup; // none: it is opened
    } cases[] = {
        {"a newcomer's stake", {.rounds = 3, .input = 10, .playerNum = 3}, true, "POPUP_MESSAGE"},
        {"rules without premium", {.rounds = 3, .playerNum = 3, .rules = {1}}, false, "POPUP_PREMIUM_TOUR"},
        {"for the best only, without premium", {.rounds = 3, .requiredExp = 33, .playerNum = 3}, false, "POPUP_PREMIUM_TOUR"},
        {"for better players than oneself", {.rounds = 3, .requiredExp = 33, .playerNum = 3}, true, "POPUP_MESSAGE"},
        {"a clan's, without one", {.rounds = 3, .playerNum = 3, .privacy = GamePrivacy::CLAN_INTERNAL}, true, "POPUP_MESSAGE"},
        {"for everybody", {.rounds = 3, .playerNum = 3}, false, nullptr},
    };
    for (const auto& [what, choice, hasPremium, popup] : cases) {
        user.SetPremium(hasPremium ? 1000 : 0);
        driver->Dispatch(LobbyButtonEvent::TABLE_OPEN, choice);
        driver->Run(1);
        // He has a table exactly when no popup is expected.
        EXPECT_EQ(Me().table == nullptr, popup != nullptr) << what;
        if (!popup) continue;
        ASSERT_TRUE(driver->FindShown(popup)) << what;
        driver->Press(Key::ESCAPE);
        driver->WaitUntilGone(popup);
    }
}

TEST_F(LobbyJourney, TellsWhyATableIsNotForThePlayer) {
    Start(false, 0);
    practice::Lobby& lobby = driver->Service().Lobby();
    // The newcomer's limit is checked on both sides of its edge: with 19 rounds a stake of 5 is
    // allowed and 10 is not, with 20 rounds 10 is allowed as well.
    const struct {
        const char* what;
        int rounds, stake, skill;
        bool isFull;
        const char* notice; // the beginning; none when he may sit down
    } cases[] = {
        {"a newcomer's stake", 19, 5, 0, false, nullptr},
        {"too high for a newcomer", 19, 10, 0, false, "Until you have played 20 rounds"},
        {"no newcomer any more", 20, 10, 0, false, nullptr},
        {"skill", 20, 0, 10, false, "This table asks for"},
        {"a full table", 20, 0, 0, true, "Somebody was faster"},
    };
    for (const auto& [what, rounds, stake, skill, isFull, notice] : cases) {
        practice::TableTerms terms;
        terms.stake = stake, terms.requiredSkill = skill;
        // Set in the account and in the client, or the two would judge the same table differently.
        Me().account->roundsPlayed = rounds;
        driver->Shared<KavrinUser>().SetRoundsPlayed(rounds);
        practice::Player& host = lobby.Computers().Find(lobby, terms);
        host.account->premiumUntil = Clock::WallTime::max();
        lobby.Open(host, terms);
        GamelistEntryView* row = nullptr;
        // Tables of earlier cases may still be on the list, so the row is found by the id of this
        // host's table and not by its place.
        ASSERT_TRUE(driver->RunUntil([&] {
            for (auto* view : driver->WaitFor("List").GetAllInChildren<GamelistEntryView>(false))
                if (view->Entry() && view->Entry()->id == host.table->id) row = view;
            return row != nullptr;
        })) << what;
        driver->Run(0.1);
        if (stake == 10) EXPECT_EQ(row->Object().FindDeepChild("Text_Jackpot")->Require<Text>().GetText(), "27") << "less the house's share";
        // No frame is run between the last seat and the request, so the player asks as somebody
        // who has just been overtaken.
        if (isFull)
            while (!host.table->IsFull()) lobby.Join(lobby.Computers().Find(lobby, terms), host.table->id);
        driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, row->Entry());
        if (notice) {
            EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").starts_with(notice))
                << what << ": " << TextOf("POPUP_MESSAGE/Text_Message");
            driver->Click("POPUP_MESSAGE/Button_OK");
            driver->WaitUntilGone("POPUP_MESSAGE");
        } else {
            EXPECT_TRUE(driver->RunUntil([&] { return Me().table == host.table; })) << what;
            driver->Click("Button_Leave");
            EXPECT_TRUE(driver->RunUntil([&] { return Me().table == nullptr; })) << what;
        }
    }
    // Each table explains itself, also one that asks for nothing.
    driver->Run(0.6); // a second tap on what has just closed is not meant for a table
    driver->MoveTo(*driver->FindPlace(*driver->WaitFor("Icon_Details").Parent()));
    driver->Run(1);
    // The tooltip is already open, so it has to follow the entry and not just read it once.
    driver->WaitFor("Icon_Details").GetInParents<GamelistEntryView>()->Entry()->UpdateRounds(30);
    driver->Run(0.1);
    EXPECT_EQ(TextOf("TOOLTIP_GAMELIST_ENTRY_STATS/Line_Rounds/Text_Value"), "30");

    // A tap on what a table asks for explains it, and does not join.
    practice::TableTerms special;
    special.rules = {0, 3};
    practice::Player& host = lobby.Computers().Find(lobby, special);
    host.account->premiumUntil = Clock::WallTime::max();
    lobby.Open(host, special);
    const SceneObject& book = driver->WaitFor("Icon_Rules");
    driver->Run(0.4);
    driver->ClickAt(book.ToWorld().Point(book.LocalRect().Center()).XY());
    // The popup has one description for each rule, so "#2" belongs to the second of the two.
    EXPECT_TRUE(TextOf("POPUP_PREREQUESITES/Rules/Text_Description#2").starts_with("The declarer"));
    EXPECT_FALSE(Me().table);
    driver->Run(0.5);
    driver->Click("POPUP_PREREQUESITES/Button_Join");
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table == host.table; }));

    driver->Click("Button_Leave");
    EXPECT_TRUE(driver->RunUntil([&] { return !Me().table; }));

    // With somebody whom he ignores he sits down if he says so; if not, no table keeps waiting for an answer.
    driver->Service().House().relations.Set(Me().uid, host.uid, practice::Relations::IGNORED);
    const GamelistEntryPtr table = driver->WaitFor("Icon_Rules").GetInParents<GamelistEntryView>()->Entry();
    // The entry of the client has to lose him first, or the next wish would be for a table that
    // still counts as his.
    EXPECT_TRUE(driver->RunUntil([&] { return !table->IsPlayersGame(); }));
    for (const char* answer : {"NO", "OK"}) {
        driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, table);
        // The wish counts as open until the service asks back. TextOf waits for that question, so
        // the second check of isJoining sees the state after it.
        EXPECT_TRUE(table->isJoining);
        EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").starts_with("Somebody you ignore"));
        EXPECT_FALSE(table->isJoining);
        driver->Click(std::string("POPUP_MESSAGE/Button_") + answer);
        // The comparison is true for "OK" alone: a yes starts the wish again, a no leaves it
        // ended.
        EXPECT_EQ(table->isJoining, *answer == 'O');
        driver->WaitUntilGone("POPUP_MESSAGE");
    }
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table == host.table; }));
    driver->Click("Button_Leave");
    EXPECT_TRUE(driver->RunUntil([&] { return !Me().table; }));
    // Marks the wish directly, without a request, so that the ban is the only news that can end
    // it.
    table->SetJoining(true);
    driver->Dispatch(ServerCommandTypes::BANNED_FROM_NEW_GAME, TypedArray{Int(60)}); // he has left another table too early
    driver->Click("POPUP_MESSAGE/Button_OK");
    EXPECT_FALSE(table->isJoining);

    // A table that has gone: its number would mean "leave".
    auto gone = std::make_shared<GamelistEntry>(driver->client.GetWorld().GetClock(), "");
    gone->Close();
    // A closed entry and a null pointer both have to be ignored; nothing is expected afterwards
    // except that the test goes on.
    driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, gone);
    driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, GamelistEntryPtr());

    // The list is subscribed while somebody sees one.
    SceneObject& second = *Library::Instantiate(TemplateId::GAMELIST_BROWSER, driver->WaitFor("DESKTOP_GAMELIST_SCREEN"));
    driver->Run(0.5);
    second.Destroy();
    driver->Run(0.5);
    EXPECT_TRUE(Me().seesTableList);
    driver->WaitFor("List").Parent()->Destroy();
    driver->Run(0.5);
    EXPECT_FALSE(Me().seesTableList);
}

// The game server tells of tables only who follows the list.
TEST_F(LobbyJourney, WhoWaitsOnAPhoneHearsWhoComes) {
    Start(true, 0);
    EXPECT_FALSE(Me().seesTableList);
    driver->Click("Button_Quickjoin");
    EXPECT_TRUE(driver->RunUntil([&] { return Me().table != nullptr; }));
    // No list is shown on this phone, so the search itself has to subscribe, and leaving it has to
    // end that again.
    EXPECT_TRUE(Me().seesTableList);
    driver->Click("POPUP_QUICKJOIN/Button_Back");
    EXPECT_TRUE(driver->RunUntil([&] { return !Me().seesTableList; }));

    driver->Click("Button_Gamelist");
    driver->WaitFor("POPUP_GAMELIST/List");
    driver->Dispatch(LobbyButtonEvent::TABLE_OPEN, TableCreationModel().Data());
    driver->Click("POPUP_FIRST_TIME_TABLE_CREATION/Button_OK");
    driver->Click("POPUP_GAMELIST/Button_Back");
    driver->WaitUntilGone("POPUP_GAMELIST");
    driver->Run(1);
    // The list is closed, but his own table keeps the subscription; it ends when he leaves the
    // table.
    EXPECT_TRUE(Me().table && Me().seesTableList);
    driver->Click("Button_Leave");
    EXPECT_TRUE(driver->RunUntil([&] { return !Me().table && !Me().seesTableList; }));

    // The host takes his time, and nobody has to look at the list until then.
    practice::Lobby& lobby = driver->Service().Lobby();
    const practice::TableTerms terms{.privacy = GamePrivacy::PRIVATE};
    practice::Player& host = lobby.Computers().Find(lobby, terms);
    host.account->premiumUntil = Clock::WallTime::max();
    lobby.Open(host, terms);
    driver->Click("Button_Gamelist");
    driver->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST,
                     driver->WaitFor("POPUP_GAMELIST/Icon_Privacy").GetInParents<GamelistEntryView>()->Entry());
    driver->Click("POPUP_GAMELIST/Button_Back");
    // A mere wish does not keep the subscription once the list is closed. The host's yes still has
    // to reach him, as the leave button shows.
    EXPECT_TRUE(driver->RunUntil([&] { return !Me().seesTableList; }));
    lobby.AnswerRequest(host, Me().id, true);
    driver->Click("Button_Leave");
    EXPECT_TRUE(driver->RunUntil([&] { return !Me().table && !Me().seesTableList; }));

    // His table begins while he asks for another, and lets him go.
    driver->Service().PutIntoRoom(Me(), "pino_1");
    driver->Run(1);
    // He gets a table of his own while he is in a game room, so the lobby finds him seated when it
    // is built again.
    lobby.Open(Me(), {});
    driver->Service().PutIntoRoom(Me(), "lobby");
    driver->Click("Button_Leave", 10);
    EXPECT_TRUE(driver->RunUntil([&] { return !Me().table && !Me().seesTableList; }));
}

TEST_F(LobbyJourney, ANewNameOrPictureLeavesThePlayerHisSeat) {
    Start(false, 0);
    driver->Click("Button_Quickjoin");
    driver->Run(1);
    ASSERT_EQ(Room(), RoomType::LOBBY);
    // Such a change leads to the login, as the end of the test shows. While he waits for a game
    // and plays it, that has to be put off.
    driver->Dispatch(LevelEvent::AVATAR_PUBLISHED);
    EXPECT_TRUE(driver->RunUntil([&] { return Room() == RoomType::GAME; }, 60));
    driver->Run(5);
    EXPECT_EQ(CurrentScreen(), AppScreen::GAME);
    driver->Shared<Leveling>().AddProgress({.currentXp = 15, .levelUps = {{2, 150, 40, {}}}});
    driver->Dispatch(GameEvent::LEAVE);
    driver->Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    driver->WaitFor("POPUP_LEVELUP", 20);
    driver->Run(3);
    // The new level comes first, and the login follows when its popup has been closed.
    EXPECT_EQ(CurrentScreen(), AppScreen::MENU) << "he reads of his new level first";
    driver->Click("POPUP_LEVELUP/Button_Continue_Level");
    driver->Click("POPUP_LEVELUP/Button_Continue_Chips");
    EXPECT_TRUE(driver->RunUntil([&] { return CurrentScreen() == AppScreen::LOGIN; }, 20)) << "which shows it everywhere";
}

TEST_F(LobbyJourney, APictureThatTookLongToArriveInterruptsNothing) {
    Start(false, 0);
    driver->Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
    EXPECT_TRUE(driver->RunUntil([&] { return CurrentScreen() == AppScreen::TUTORIAL; }));
    driver->Dispatch(ProfileEvent::NAME_CHANGED_SUCCESS, std::string("Eva"));
    driver->Run(5);
    // The tutorial is not interrupted either; the login comes after it has been left.
    EXPECT_EQ(CurrentScreen(), AppScreen::TUTORIAL);
    driver->Dispatch(AppEvent::LEFT_TUTORIAL, AppScreen::MENU);
    EXPECT_TRUE(driver->RunUntil([&] { return CurrentScreen() == AppScreen::LOGIN; }, 20));

    // A new client, since the first one has ended at the login.
    Start(false, 0);
    driver->Dispatch(LobbyButtonEvent::SETTINGS);
    driver->WaitFor("POPUP_SETTINGS_DESKTOP");
    driver->Dispatch(LevelEvent::AVATAR_PUBLISHED);
    driver->Run(5);
    // An open popup holds the login back in the same way, and closing it lets it go on.
    EXPECT_EQ(CurrentScreen(), AppScreen::MENU);
    driver->Click("POPUP_SETTINGS_DESKTOP/Button_Close");
    driver->WaitFor("POPUP_LOADING"); // whatever he pressed now would be lost
    EXPECT_TRUE(driver->RunUntil([&] { return CurrentScreen() == AppScreen::LOGIN; }));
}

TEST_F(LobbyJourney, WhatChangesAsTheGameBeginsIsShownAfterIt) {
    for (const bool isPicture : {false, true}) {
        Start(false, 0);
        driver->Shared<Settings>().SetTermsConfirmed(true);
        // Sets the account in the service and the login data in the client in one line.
        driver->Shared<LoginData>().verified = Me().account->isVerified = true;
        driver->Dispatch(LobbyButtonEvent::PROFILE);
        driver->WaitFor("POPUP_PROFILE_DESKTOP");
        // Makes the change at the moment when the room is already the game but its screen is just
        // being requested. Requests from the lobby are passed over.
        driver->client.Context().dispatcher.AddListener(ScreenEvent::SCREEN_REQUEST, this, [&] {
            if (Room() != RoomType::GAME) return;
            if (isPicture) driver->Dispatch(LevelEvent::SAVED_AVATAR_SETTINGS, std::shared_ptr<const Pixels>());
            else driver->Dispatch(ProfileEvent::NAME_CHANGED_SUCCESS, std::string("Eva"));
        });
        driver->Dispatch(LobbyButtonEvent::QUICKJOIN);
        ASSERT_TRUE(driver->RunUntil([&] { return CurrentScreen() == AppScreen::GAME; }, 60));
        driver->Run(5);
        // The change came too late for the lobby and has to wait until the game is left, both for
        // a picture and for a name.
        EXPECT_EQ(CurrentScreen(), AppScreen::GAME);
        driver->Dispatch(GameEvent::LEAVE);
        driver->Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
        EXPECT_TRUE(driver->RunUntil([&] { return CurrentScreen() == AppScreen::LOGIN; }, 20)) << isPicture;
    }
}

TEST_F(LobbyJourney, NobodyJoinsTheTableThatCameUnderHisFinger) {
    Start(false);
    const auto rows = driver->WaitFor("List").GetAllInChildren<GamelistEntryView>(false);
    auto& input = driver->client.GetWorld().System<Input>();
    int requests = 0;
    driver->client.Context().dispatcher.AddListener(GamelistEntryViewEvent::JOIN_REQUEST, this, [&] { ++requests; });
    const Vec2 place = *driver->FindPlace(rows[0]->Object());
    // Shows one table when the finger goes down and perhaps another when it goes up. Returns how
    // many requests that gave and sets the count back to 0 for the next press.
    const auto press = [&](const GamelistEntryPtr& before, const GamelistEntryPtr& during) {
        driver->Run(0.4);
        rows[0]->Bind(before);
        input.MovePointer(place);
        input.PressPointer(place);
        driver->Run(0);
        rows[0]->Bind(during);
        input.ReleasePointer(place);
        driver->Run(0);
        return std::exchange(requests, 0);
    };
    const GamelistEntryPtr table = rows[0]->Entry(), other = rows[1]->Entry();
    // The first press changes the table under the finger. It leaves the row with the other table,
    // so the second press binds a new one right before the finger goes down. The third finds the
    // same table as before, which has been there for 0.4 seconds, and is the first that counts.
    EXPECT_EQ(press(table, other), 0);
    EXPECT_EQ(press(table, table), 0) << "it came just before";
    EXPECT_EQ(press(table, table), 1);
}

TEST_F(LobbyJourney, ANewTableShowsItsPotFromItsFirstFrameOn) {
    Start(false, 0);
    SceneObject& list = driver->WaitFor("Columns").GetInParents<GamelistView>()->Object();
    practice::Lobby& lobby = driver->Service().Lobby();
    const practice::TableTerms terms{.stake = 5};
    lobby.Open(lobby.Computers().Find(lobby, terms), terms);
    const GamelistEntryView* row = nullptr;
    // The condition is asked while the client runs and stops as soon as there is a row, so the
    // text below is read before later frames can fill it in.
    EXPECT_TRUE(driver->RunUntil([&] { return (row = list.GetInChildren<GamelistEntryView>()) != nullptr; }));
    EXPECT_EQ(row->Object().FindDeepChild("Text_Jackpot")->GetInChildren<Text>()->GetText(), "13");
}

TEST_F(LobbyJourney, TheSecondTapOnWhatOpensTheListJoinsNoTable) {
    Start(true);
    // The taps below go to this place, whatever lies there by then: first the button, later a
    // table of the list.
    const Vec2 place = *driver->FindPlace(driver->WaitFor("Button_Gamelist"));
    const auto tap = [&](double seconds) { driver->ClickAt(place), driver->Run(seconds); };
    tap(0);
    auto& client = driver->client;
    client.GetClock().Step(0.1, 0.5, client.GetClock().Now()); // the list took the device long
    client.RunFrame();
    // The second tap comes after the long frame and must still count as meant for the button. The
    // one a second later is meant for the table and joins it.
    driver->Run(0.35); // slower than a double tap
    tap(1);
    EXPECT_FALSE(Me().table);
    tap(1);
    EXPECT_TRUE(Me().table);
}

TEST_F(LobbyJourney, EndsAtTheLogin) {
    Start(false);
    // Whoever is there already wants to enter twice: one request goes out, and the service hears of it.
    for (int i = 0; i < 2; ++i) driver->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{" "});
    driver->Run(1);
    int warnings = 0;
    // Adds one for each report that holds these words, so the two dispatches above have to give a
    // single warning.
    for (const auto& [category, trace] : driver->Service().Features().reports.Log())
        warnings += trace.find("JOIN_MAIN_LOBBY double coming from: ServerEvent.RECONNECT") != trace.npos;
    EXPECT_EQ(warnings, 1);
    driver->Click("Button_Logout");
    // After the cancel he is still in the lobby, where the same button has to work again.
    driver->Click("POPUP_LOGOUT/Button_Cancel");
    driver->WaitUntilGone("POPUP_LOGOUT");
    driver->Click("Button_Logout");
    driver->Click("POPUP_LOGOUT/Button_OK");
    driver->WaitFor("POPUP_LOGIN", 10);
    driver->Click("Button_Anonymous_Login", 10); // the same player again
    driver->WaitFor("Button_Quickjoin", 20);
}

TEST_F(LobbyJourney, TheWheelGoesFromTableToTable) {
    Start(false);
    auto& list = *driver->WaitFor("Container_Elements").GetInParents<RecyclingList>();
    // The wheel turns what lies under the pointer.
    driver->MoveTo(*driver->FindPlace(list.Object()));
    const auto turn = [&](float notches) {
        driver->client.GetWorld().System<Input>().TurnWheel({0, notches});
        driver->Run(0.1);
        // The cell that lies one unit below the top edge of the view, so a row that just ends at
        // the edge is not taken.
        return list.CellAt(list.Position() + 1);
    };
    list.SetPosition(20);
    // Half notches add up: the first moves nothing, the second completes a notch and moves one
    // row. Two notches more lead to row 3, and one back to row 2.
    EXPECT_EQ(turn(-0.5f), 0); // half a notch is none yet
    EXPECT_EQ(turn(-0.5f), 1);
    EXPECT_EQ(turn(-2), 3);
    EXPECT_EQ(turn(1), 2);
}

// Five hundred tables cost no more than those in sight.
TEST_F(LobbyJourney, TouchesOnlyRowsInSight) {
    Start(false, 0);
    World& world = driver->client.GetWorld();
    std::vector<GamelistEntryPtr> entries;
    // Inserts a table at the given place. The id is the number of tables so far, so it stays
    // unique wherever the table goes.
    const auto add = [&](std::size_t place) {
        auto entry = std::make_shared<GamelistEntry>(world.GetClock(), "me");
        entry->id = int(entries.size());
        entry->rounds = entry->maxPlayers = 3;
        entry->canEverJoin = true;
        entries.insert(entries.begin() + std::ptrdiff_t(place), entry);
    };
    while (entries.size() < 500) add(entries.size());
    auto& list = *driver->WaitFor("List").GetInParents<GamelistView>();
    list.Create(entries);
    driver->Run(1);
    // 500 tables are in the list, but rows exist for those in sight and a few more.
    const std::size_t rows = list.Object().GetAllInChildren<GamelistEntryView>().size();
    EXPECT_GE(rows, 6u);
    EXPECT_LE(rows, 10u);

    // Counts the changes in the world caused by the given step. A table far down may cause none at
    // all, while one in sight has to cause some.
    const auto changesAfter = [&](const std::function<void()>& change) {
        const auto before = world.Changes();
        change();
        driver->Run(0.05);
        return world.Changes() - before;
    };
    EXPECT_EQ(changesAfter([&] { entries[400]->UpdateRounds(2); }), 0u);
    EXPECT_GT(changesAfter([&] { entries[2]->UpdateRounds(2); }), 0u);
    // New tables below leave the rows as they are, and the pointer on them.
    SceneObject* row = list.Object().GetInChildren<GamelistEntryView>(false)->Object().Get<Button>()->Object().Parent();
    changesAfter([&] {
        // Place 300 is far below the rows in sight, so the button under the pointer has to stay
        // switched on.
        for (int i = 0; i < 10; ++i) add(300), list.ResizeData();
    });
    EXPECT_TRUE(row->IsRunning());
    // Goes down to 14,700 in steps of 300. Rows have to be used again on the way; two more than at
    // the start are allowed.
    for (int i = 0; i < 50; ++i) {
        list.Object().GetInChildren<RecyclingList>()->SetPosition(float(i) * 300);
        driver->Run(0.01);
    }
    EXPECT_LE(list.Object().GetAllInChildren<GamelistEntryView>().size(), rows + 2);
    // Those above leave the rows to which the player has scrolled where they are.
    auto& scrolled = *list.Object().GetInChildren<RecyclingList>();
    SceneObject& cell = *scrolled.Cell(scrolled.FirstVisible() + 1);
    const GamelistEntryPtr table = cell.Require<GamelistEntryView>().Entry();
    const float height = cell.ToWorld().Point({}).y;
    // Two tables come in above the visible rows, so the position has to move by two rows for the
    // same table to stay at the same height. The cell itself has to keep its entry, too.
    add(2), add(0), list.ResizeData();
    driver->Run(0.1);
    EXPECT_EQ(cell.Require<GamelistEntryView>().Entry(), table);
    EXPECT_NEAR(cell.ToWorld().Point({}).y, height, 0.1f);
}

// The news of five minutes come at once.
TEST_F(LobbyJourney, WhoeverWakesUpFindsOpenTables) {
    Start(false);
    // A second client at the same service, with a world of its own that stands still while it is
    // not run.
    GuestClient sleeper(*driver, {.seed = 2});
    sleeper.driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    sleeper.driver.Run(60);
    // 1,200 steps of 0.25 seconds are five minutes in which the sleeper gets no frame and the news
    // pile up for him.
    for (int i = 0; i < 1200; ++i) driver->client.Step(0.25);
    sleeper.driver.Run(1);
    const auto tables = sleeper.driver.WaitFor("Button_Quickjoin").GetInParents<LobbyRoot>()->Context()->GetInstance<GamelistModel>();
    // Tables that opened and closed in the meantime must not fill his list; fewer than four closed
    // ones may be left a second after he wakes.
    EXPECT_LT(std::ranges::count_if(tables->Entries(), [](const GamelistEntryPtr& each) { return each->closed; }), 4);
}

} // namespace
} // namespace pino
