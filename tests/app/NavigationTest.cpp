// One step back, out to the login, and in again by itself.
#include <gtest/gtest.h>

#include "connection/user/KavrinUser.h"
#include "core/files/ImageUploadService.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProductCategory.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "lobby/screens/LobbyPages.h"
#include "practice/Player.h"
#include "protocol/ServerCommandTypes.h"
#include "protocol/Value.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Starts each test in the lobby of a mobile client, with the question for a profile cancelled.
// gtest builds a new fixture, and so a new driver, for each test.
struct Navigation : testing::Test {
    Navigation() {
        // Qualified, because the fixture's own Screen() hides the class of that name here.
        driver.client.GetWorld().System<pino::Screen>().SetMobile(true);
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        // Only EXPECT is possible in a constructor: ASSERT returns from the function, which gtest
        // doesn't support there.
        EXPECT_TRUE(IsInLobbyWithin(10));
    }
    bool IsInLobbyWithin(double seconds) {
        return driver.RunUntil([&] { return IsInLobby(); }, seconds);
    }
    // A look at this moment, without letting time pass. A lobby that is ready still doesn't count
    // while a transition covers it or another room is the current one.
    bool IsInLobby() {
        return driver.Shared<ScreenModel>().isLobbyReady && driver.Shared<TransitionService>().IsClear() &&
               driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY;
    }
    AppScreen Screen() { return driver.Shared<ScreenModel>().Screen(); }
    void Go(AppScreen screen) { driver.Dispatch(ScreenEvent::SCREEN_REQUEST, screen); }

    ClientDriver driver;
};

TEST_F(Navigation, StepsBack) {
    for (const AppScreen screen : {AppScreen::SHOP, AppScreen::COMPETITION, AppScreen::FRIEND, AppScreen::SLOTMACHINE}) {
        // Not every client offers every page. A request for one that isn't offered has to leave
        // the user at the menu.
        const bool isOffered = std::ranges::count(OfferedPages(driver.client.GetWorld()), screen, &LobbyPage::screen);
        Go(screen);
        EXPECT_EQ(Screen(), isOffered ? screen : AppScreen::MENU);
        Go(AppScreen::MENU);
    }
    const AppScreen first = OfferedPages(driver.client.GetWorld()).front().screen;
    Go(first);
    driver.Press(Key::ESCAPE);
    EXPECT_EQ(Screen(), AppScreen::MENU);
    // If the first page offered is the menu itself, Escape has no page to leave and asks whether
    // to quit instead. The question must be answered before the test goes on.
    if (first == AppScreen::MENU) driver.Click("POPUP_MESSAGE/Button_NO");
    Go(first);
    driver.Dispatch(AppEvent::LOGO_BUTTON);
    EXPECT_EQ(Screen(), AppScreen::MENU);

    driver.Dispatch(AppEvent::LOGO_BUTTON);
    // Time for a popup to appear; without it, the check for its absence would prove nothing.
    driver.Run(0.2);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "the logo is no way out";
    driver.Press(Key::ESCAPE);
    // The question has to be up before the next event, or nothing would have to wait for its
    // answer.
    driver.WaitFor("POPUP_MESSAGE/Button_NO");
    driver.Dispatch(LobbyButtonEvent::LEGAL); // what comes meanwhile waits for his answer
    driver.Click("POPUP_MESSAGE/Button_NO");
    driver.Click("POPUP_LEGAL/Button_Close");
    driver.WaitUntilGone("POPUP_LEGAL");
    EXPECT_TRUE(driver.client.IsRunning());

    auto& transition = driver.Shared<TransitionService>();
    // Puts the client into the state of a scene change by hand. Escape must do nothing in it, and
    // the same key must work again once InstantDefault has ended it.
    transition.InstantBlack();
    driver.Press(Key::ESCAPE);
    driver.Run(0.2);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "in the middle of a change of scenes";
    transition.InstantDefault();
    driver.Press(Key::ESCAPE);
    driver.Click("POPUP_MESSAGE/Button_OK");
    EXPECT_FALSE(driver.client.IsRunning());
}

TEST_F(Navigation, WhoLeavesTheSlotMachineBeforeItsRoomOpensAsksForTheLobbyBeforeAnythingElse) {
    Go(AppScreen::SLOTMACHINE);
    // Follows the first request with no time run in between, so leaving overlaps with the room
    // that is still to open. The wish for the lobby must show in isJoining at once.
    Go(AppScreen::MENU);
    EXPECT_TRUE(driver.Shared<RoomModel>().isJoining) << "or it takes him away from his next table";
    // The request that comes next: a second later both must hold, the user is in the lobby and the
    // game list is open.
    driver.Dispatch(LobbyButtonEvent::MOBILE_MENU_GAMELIST);
    driver.Run(1);
    EXPECT_TRUE(IsInLobby());
    EXPECT_TRUE(driver.FindShown("POPUP_GAMELIST"));
}

TEST_F(Navigation, AMessageDimsThePageBehindIt) {
    World& world = driver.client.GetWorld();
    // The first pair is written out because the type of the list is deduced from it; the second
    // can then be plain braces.
    for (const auto& [button, page] : {std::pair(LobbyButtonEvent::PROFILE, "POPUP_PROFILE"), {LobbyButtonEvent::SETTINGS, "POPUP_SETTINGS"}}) {
        driver.Dispatch(button);
        driver.WaitFor(page);
        ShowError(world, "lang/generic/no_answer");
        driver.Run(0.5);
        const SceneObject* close = driver.FindShown(page + std::string("/Button_Close"));
        // Stops the test here, as the pointer is dereferenced next. The button must still be
        // shown, yet out of reach behind the message.
        ASSERT_TRUE(close) << page;
        EXPECT_FALSE(world.System<Input>().IsReachable(*close));
        driver.Click("POPUP_MESSAGE/Button_OK");
        // Works only after the message has been answered, which shows that the page can be reached
        // again.
        driver.Click(page + std::string("/Button_Close"));
        driver.WaitUntilGone(page);
    }
}

TEST_F(Navigation, TwoQuickStepsBackLeaveAMessageThatNobodyHasRead) {
    for (int i = 0; i < 2; ++i)
        ShowMessagePopup(driver.client.GetWorld(), MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/info", "lang/generic/no_answer");
    driver.Run(0.5);
    // Presses at about 0.5, 0.65 and 0.8 seconds for two messages. If each press closed one, none
    // would be left after the second; one is still expected there, and only the third press clears
    // it.
    for (const bool isLeft : {true, true, false}) {
        driver.Press(Key::ESCAPE);
        driver.Run(0.15);
        EXPECT_EQ(driver.FindShown("POPUP_MESSAGE") != nullptr, isLeft);
    }
}

TEST_F(Navigation, AMessageThatHasJustComeCanBeReadAtTheTable) {
    // The round that leaves its message open comes last, so that no message is left over to spoil
    // the other round's check.
    for (const bool isRead : {true, false}) {
        ShowMessagePopup(driver.client.GetWorld(), MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/info", "lang/generic/no_answer");
        // After one second the message counts as read and goes when the table opens; after 0.3
        // seconds it has to stay.
        driver.Run(isRead ? 1 : 0.3);
        driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::GAME);
        driver.Run(0.3);
        EXPECT_EQ(driver.FindShown("POPUP_MESSAGE") == nullptr, isRead);
        driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    }
}

TEST_F(Navigation, WhoIsLedToTheShopSeesItButKeepsWhatHeHasWritten) {
    // The events come from three enumerations. EnumValue gives them one type, which the list
    // needs.
    for (const auto& [event, popup, isForm] : {std::tuple(EnumValue(LobbyButtonEvent::LEGAL), "POPUP_LEGAL", false),
                                               {EnumValue(GameEvent::HELP), "POPUP_HELP", false},
                                               {EnumValue(ProfileEvent::EMAIL_BUTTON_CLICKED), "POPUP_CHANGE_EMAIL", true}}) {
        driver.Dispatch(event);
        driver.WaitFor(popup);
        driver.Run(0.5);
        // Half an address, so that there is something to lose. The jump to the shop closes the
        // popups that are only read, but must leave this form open.
        if (isForm) {
            driver.Click("Container_New_Mail");
            driver.Type("somebody@");
        }
        driver.Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::CHIP);
        driver.Run(0.5);
        EXPECT_EQ(driver.FindShown(popup) != nullptr, isForm) << popup;
    }
    // A dialog with a field that the user hasn't touched. Unlike the form above, it has to make
    // way for the shop.
    driver.Shared<ImageUploadService>().CreateDialog({this, [](const ChosenPicture&) {}}, {}, 100);
    driver.Run(0.5);
    driver.Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::CHIP);
    driver.Run(0.5);
    EXPECT_FALSE(driver.FindShown("OPEN_FILE_DIALOG_STANDALONE")) << "he has not written the folder's name";
}

TEST_F(Navigation, AsksNothingBehindAnError) {
    practice::Player& player = *driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name());
    // The service moves the player, not a click, so the test has to wait until the client has
    // followed to the table.
    driver.Service().PutIntoRoom(player, "pino_1");
    ASSERT_TRUE(driver.RunUntil([&] { return Screen() == AppScreen::GAME; }, 10));
    driver.Run(2);
    ShowError(driver.client.GetWorld(), "lang/generic/info");
    driver.Run(0.5);
    driver.Press(Key::ESCAPE);
    driver.Click("POPUP_MESSAGE/Button_OK");
    // A question that had been waiting behind the error would show up in this half second. The
    // next Escape, with the error gone, must then bring it.
    driver.Run(0.5);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE_LEAVE_GAME"));
    driver.Press(Key::ESCAPE);
    driver.WaitFor("POPUP_MESSAGE_LEAVE_GAME");
}

TEST_F(Navigation, LoggingOutLeadsToTheLoginAndBack) {
    const std::string name = driver.Shared<KavrinUser>().Name();
    // Left open on purpose: logging out has to remove it along with the lobby.
    driver.Dispatch(ProfileEvent::EMAIL_BUTTON_CLICKED);
    driver.WaitFor("POPUP_CHANGE_EMAIL");
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.WaitFor("POPUP_LOGIN");
    EXPECT_FALSE(driver.client.GetWorld().Find("POPUP_CHANGE_EMAIL")) << "the next user would find it";
    EXPECT_EQ(Screen(), AppScreen::LOGIN);
    EXPECT_EQ(driver.Shared<RoomModel>().currentRoom, RoomType::NONE) << "what is slow at the login would wait unseen, as at a table";
    EXPECT_FALSE(driver.Shared<SceneLoader>().IsLoaded(Scenes::LOBBY_SCENE));
    driver.Click("Button_Anonymous_Login");
    EXPECT_TRUE(IsInLobbyWithin(10));
    // The name was taken before the logout, so this shows that the anonymous login leads back to
    // the same user.
    EXPECT_EQ(driver.Shared<KavrinUser>().Name(), name);
}

TEST_F(Navigation, WhoIsPutOutReadsWhyBeforeTheConnectionIsMissed) {
    // The reason can reach the client in two ways, as an administrator's message or as a command
    // for a popup. Both have to behave alike.
    for (const bool isByAdministrator : {false, true}) {
        auto& player = *driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name());
        if (isByAdministrator) player.Send(SocketEvent::ADMIN_MESSAGE, SocketEventData{.user = {0, "Admin"}, .message = "SFS_SWEAR_KICK"});
        else player.Send(ServerCommandTypes::MESSAGE_POPUP, TypedArray{Utf("SFS_SWEAR_KICK"), Short(0), Utf("")});
        // Closed right after the message, so that the reason and the loss of the connection arrive
        // close together. The order of the clicks below is the check: first the reason, then the
        // offer to reconnect.
        player.session->Close("kick");
        driver.Run(2);
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.Click("POPUP_RECONNECT/Button_OK");
        driver.Click("Button_Anonymous_Login", 10);
        // The next round needs a player who is logged in, so a failure ends the test here.
        ASSERT_TRUE(IsInLobbyWithin(10));
    }
}

// The service may ask a client to start anew, as after a maintenance.
TEST_F(Navigation, TheServiceRestartsTheClient) {
    const std::string name = driver.Shared<KavrinUser>().Name();
    int readies = 0;
    // Added when the first lobby is already up, so the count covers only what becomes ready after
    // the restart.
    driver.client.Context().dispatcher.AddListener(ScreenEvent::SCREEN_READY, &driver.client.GetWorld(), [&] {
        EXPECT_TRUE(driver.Shared<ScreenModel>().isLobbyReady) << "the new lobby";
        ++readies;
    });
    driver.Service().FindPlayer(name)->Send(ServerCommandTypes::MESSAGE_POPUP,
                                            TypedArray{Utf("SERVER_RECOVERY"), Short(7), Utf("")});
    driver.Click("POPUP_MESSAGE/Button_OK");
    // SCREEN_READY can come while the transition still runs, so the full check of the lobby
    // follows with its own time.
    EXPECT_TRUE(driver.RunUntil([&] { return readies == 1; }, 15));
    EXPECT_TRUE(IsInLobbyWithin(5));
    // No login button is clicked in this test: the client has to come back by itself, and as the
    // same user.
    EXPECT_EQ(driver.Shared<KavrinUser>().Name(), name);
}

} // namespace
} // namespace pino
