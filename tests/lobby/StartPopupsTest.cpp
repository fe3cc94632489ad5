/*
 * Checks which popups meet a player in the lobby, first as a plain decision and then in a running
 * client. DecideStartPopups is fed with a table of situations, while the other tests drive a whole
 * client against a practice service. They change shared state such as LoginData, WelcomeData or
 * the cookies, dispatch an event and look at what is shown once the client has run on. LobbyNews
 * brings the client into the lobby with the welcome popup open, so its tests have to answer that
 * popup first. The Arrival tests build their own driver, since they need other options or a second
 * login.
 */
#include "lobby/start/StartPopups.h"

#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/config/AppConfig.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ServerEvent.h"
#include "integrations/store/IStoreReview.h"
#include "practice/Control.h"
#include "profile/Settings.h"
#include "protocol/ServerCommandTypes.h"
#include "protocol/Value.h"
#include "runtime/input/InputField.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

using enum StartPopup;

// Fields that a row does not name keep the defaults of StartSituation, and the rows lean on that:
// a reward link alone yields just REWARD_LINK. Rows that are about something later than the
// tutorial therefore switch asksForTutorial off by hand. A changed default would change the
// meaning of many rows at once.
TEST(StartPopups, ComeInTheirOrderAndNotTooOften) {
    // The base for the later rows. By itself it brings no popup, as the row "back from a table"
    // shows, so whatever a row gets comes from the flags it adds. Its 20 rounds lie above the ten
    // that the rating needs, and are still few enough for the tutorial in "both parts".
    const StartSituation winner{.roundsPlayed = 20, .asksForTutorial = false, .isBack = true, .hasWon = true};
    // The situation is taken by value, changed and handed back through the comma operator, so
    // winner itself stays as it is and the rows cannot influence each other.
    const auto with = [](StartSituation situation, auto change) { return change(situation), situation; };
    const struct {
        const char* what;
        StartSituation situation;
        std::vector<StartPopup> popups;
    } cases[] = {
        {"the first visit", {.isNewAccount = true}, {TUTORIAL}},
        {"a reward comes first", {.hasRewardLink = true}, {REWARD_LINK}},
        {"knows the game by now", {.roundsPlayed = 30}, {}},
        {"wants no tutorial", {.asksForTutorial = false, .isNewAccount = true}, {INVITATION}},
        {"must train", {.asksForTutorial = false, .mustTrain = true, .hasDeck = false}, {TRAINING}},
        {"the deck has run out", {.asksForTutorial = false, .hasDeck = false, .mayChooseDeck = true}, {EXPIRED_DECK}},
        {"has never chosen a deck", {.roundsPlayed = 1, .asksForTutorial = false, .mayChooseDeck = true}, {DECK}},
        {"reads another screen", {.roundsPlayed = 10, .isElsewhere = true, .asksForTutorial = false, .mayChooseDeck = true}, {}},
        {"has a reward there", with(winner, [](auto& s) { s.isElsewhere = s.hasRewardLink = s.canRate = true; }), {REWARD_LINK}},
        {"has not played yet", {.asksForTutorial = false, .mayChooseDeck = true}, {}},
        {"back from a table", winner, {}},
        {"the rating", with(winner, [](auto& s) { s.canRate = s.canLike = true; }), {RATING}},
        {"the rating was answered", with(winner, [](auto& s) { s.canRate = s.canLike = s.wasAsked = true; }), {LIKE}},
        {"has lost", with(winner, [](auto& s) { s.canRate = true, s.hasWon = false; }), {}},
        {"from the login", with(winner, [](auto& s) { s.canRate = true, s.isBack = false; }), {}},
        {"ten rounds", with(winner, [](auto& s) { s.canRate = s.canLike = true, s.roundsPlayed = 10; }), {RATING}},
        {"nine rounds", with(winner, [](auto& s) { s.canRate = s.canLike = true, s.roundsPlayed = 9; }), {}},
        {"other games, also for losers", with(winner, [](auto& s) { s.canSeeGames = true, s.hasWon = false; }), {MORE_GAMES}},
        {"one thing at a time", with(winner, [](auto& s) { s.canSeeGames = s.canLike = true; }), {LIKE}},
        {"both parts", with(winner, [](auto& s) { s.canRate = s.asksForTutorial = true; }), {TUTORIAL, RATING}},
    };
    // The lists are compared as a whole, so a popup too many or a wrong order fails as well. With
    // canRate and canLike set, nine rounds give an empty list, ten give RATING alone, and LIKE
    // gets its turn once wasAsked is set.
    for (const auto& [what, situation, popups] : cases) EXPECT_EQ(DecideStartPopups(situation), popups) << what;
}

// GoogleTest builds this anew for each test, so popups, cookies and counters do not leak from one
// test into the next. The store is declared before the driver because the client uses it: members
// are destroyed in reverse order, and the client has to go first.
struct LobbyNews : testing::Test {
    // Declining the profile question lets the client go on without an account. The second after
    // the lobby button has appeared gives the welcome popup time to open, which the tests then
    // expect to find.
    LobbyNews() {
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Run(1);
    }
    // Answers at once from within Prepare, so no test has to wait for a store. Show opens nothing
    // and just counts, which lets WelcomesAndTells check that the store was asked exactly once.
    struct : IStoreReview {
        int shown = 0;
        void Prepare(Callback<bool> onReady) override { onReady(true); }
        void Show() override { ++shown; }
    } review;
    // The client must get this very review object, or its counter would stay at zero. English is
    // set because ComeBackUntilTheyAreRead compares whole sentences. The tutorial offer is what
    // the welcome popup with its tutorial button depends on.
    ClientDriver driver{{.language = "en",
                         .bindOutside = [this](BaseContext& context) { context.Bind<IStoreReview>().ToValue(review).CrossContext(); }},
                        {.offersTutorial = true}};
};

// Whoever is new here has other things to look at.
TEST_F(LobbyNews, ThePostboxSparesNewcomers) {
    driver.Click("POPUP_WELCOME/Button_Close");
    // Two degrees of being new are told apart. A new account gets no letter at all, not even a
    // plain one. An old account that is new to this game is spared the sale but reads the plain
    // letter, and somebody who is new in neither way gets the sale, too.
    const struct {
        bool isNewAccount, isNewHere;
        PopupAction action;
        bool isShown;
    } cases[] = {{true, true, PopupAction::NONE, false}, {false, true, PopupAction::SALE, false}, {false, true, PopupAction::NONE, true}, {false, false, PopupAction::SALE, true}};
    for (const auto& [isNewAccount, isNewHere, action, isShown] : cases) {
        driver.Shared<LoginData>().firstAccountLogin = isNewAccount;
        driver.Shared<LoginData>().firstGameLogin = isNewHere;
        // Assigning replaces the whole postbox, so a letter that the case before held back does
        // not pile up and appear in this one. It has to be there before SCREEN_READY, which makes
        // the lobby look into it.
        driver.Shared<WelcomeData>().postbox = {*MessagePopupConfig::FromService("OFFERS_AVAILABLE", action, "")};
        driver.Dispatch(ScreenEvent::SCREEN_READY);
        driver.Run(0.5);
        EXPECT_EQ(driver.FindShown("POPUP_MESSAGE") != nullptr, isShown);
        if (!isShown) continue;
        driver.Click("POPUP_MESSAGE/Button_OK");
        // Without this wait the next case could still find the closing popup and take it for its
        // own.
        driver.WaitUntilGone("POPUP_MESSAGE");
    }
}

TEST_F(LobbyNews, AsksNewcomersOnceForTheirFriends) {
    driver.Click("POPUP_WELCOME/Button_Close");
    driver.Run(1);
    // The tutorial goes before the invitation: as long as it may be asked, a new account gets that
    // question instead. Hiding it leaves the way free for the question about friends.
    driver.Shared<Settings>().SetHidesTutorialQuestion(true);
    driver.Shared<LoginData>().firstAccountLogin = true;
    for (const bool isAsked : {true, false}) { // after each table
        for (const char* room : {"pino_1", "lobby"}) {
            // The service moves the player, as if a table had begun and ended, so no game has to
            // be played. The player is looked up by name each time and must be connected, because
            // the result is dereferenced unchecked.
            driver.Service().PutIntoRoom(*driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name()), room);
            driver.Run(5);
        }
        EXPECT_EQ(driver.FindShown("POPUP_MESSAGE") != nullptr, isAsked);
        // The answer closes the popup. In the second round the same trip to a table and back must
        // bring nothing, although the account still counts as new.
        if (isAsked) driver.Click("POPUP_MESSAGE/Button_NO");
    }
}

TEST_F(LobbyNews, LeadsToTheTutorial) {
    driver.Click("POPUP_WELCOME/Button_Tutorial");
    EXPECT_TRUE(driver.RunUntil([&] { return driver.Shared<SceneLoader>().IsLoaded(Scenes::TUTORIAL_SCENE); }, 10));
    EXPECT_FALSE(driver.FindShown("POPUP_WELCOME"));

    // A cut during the tutorial must end its scene and lead to the login. The question about
    // saving the account comes before the welcome at this second login, so it has to be answered
    // first, and then the tutorial is offered again.
    driver.Shared<IServer>().KillConnection();
    driver.Click("POPUP_RECONNECT/Button_OK");
    EXPECT_FALSE(driver.Shared<SceneLoader>().IsLoaded(Scenes::TUTORIAL_SCENE));
    driver.Click("POPUP_LOGIN/Button_Anonymous_Login", 10);
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20);
    driver.WaitFor("POPUP_WELCOME/Button_Tutorial", 10);
}

TEST_F(LobbyNews, OffersTheTutorialAgainToWhoWasCutOff) {
    driver.WaitFor("POPUP_WELCOME");
    // Here the popup is still unanswered when the line breaks. That must not count as an answer,
    // so it has to return after the new login.
    driver.Shared<IServer>().KillConnection();
    driver.Click("POPUP_RECONNECT/Button_OK");
    driver.Click("POPUP_LOGIN/Button_Anonymous_Login", 10);
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20);
    driver.WaitFor("POPUP_WELCOME", 10);

    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::SHOP); // a link has led him on, which is an answer
    driver.Dispatch(ScreenEvent::SCREEN_READY);
    driver.Run(0.5);
    EXPECT_FALSE(driver.FindShown("POPUP_WELCOME"));
}

TEST_F(LobbyNews, WelcomesAndTells) {
    driver.WaitFor("POPUP_WELCOME");
    // The popup is still open at this moment. A second one opened on top of it or below would
    // survive the single click on Button_Close, and WaitUntilGone would then fail.
    driver.Dispatch(ScreenEvent::SCREEN_READY); // a new login in the same lobby
    driver.Run(0.5);
    driver.Click("POPUP_WELCOME/Button_Close");
    driver.WaitUntilGone("POPUP_WELCOME");
    driver.Dispatch(ScreenEvent::SCREEN_READY); // once after each login
    driver.Run(0.5);
    EXPECT_FALSE(driver.FindShown("POPUP_WELCOME"));

    // Each message of the day four times on a device, however often the program starts.
    const auto tell = [&](int id, const char* image = "") {
        // The text and the image address travel in Base64, and the id by which showings are
        // counted comes last. The result tells whether a popup came, and a shown one is closed
        // again so that the next call starts with none.
        driver.Dispatch(ServerCommandTypes::MESSAGE_OF_THE_DAY,
                        TypedObject{{"*", TypedArray{Short(0), EncodeBase64("Hello"), Utf(""), Utf(""), EncodeBase64(image), Int(id)}}});
        driver.Run(0.3);
        if (!driver.FindShown("POPUP_MESSAGE")) return false;
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.WaitUntilGone("POPUP_MESSAGE");
        return true;
    };
    // The calls one to four return true and the fifth returns false. Id 8 below has its own count,
    // so it is shown although id 7 is used up.
    for (int times = 1; times <= 5; ++times) EXPECT_EQ(tell(7), times <= 4) << times;
    EXPECT_TRUE(tell(8, "https://nowhere.example/news.png")) << "the words have to do";

    // Some stores ask by themselves.
    driver.Shared<AppConfig>().client = ClientPlatform::GOOGLE_PLAY;
    driver.Dispatch(LobbyEvent::RATE_POPUP);
    driver.Click("POPUP_RATEUS_QUESTION/Button_Yes");
    driver.Click("POPUP_RATEUS/Button_Close");
    driver.WaitUntilGone("POPUP_RATEUS");
    EXPECT_EQ(review.shown, 1);

    // Who closes the question is asked again. "No" is the last word; it leads to somebody who listens.
    driver.Dispatch(LobbyEvent::RATE_POPUP);
    driver.Click("POPUP_RATEUS_QUESTION/Button_Close");
    driver.WaitUntilGone("POPUP_RATEUS_QUESTION");
    // APP_LIKE is what remembers the answer: closing the question leaves it true, so the next
    // RATE_POPUP may ask again, while "No" turns it to false.
    EXPECT_TRUE(driver.Shared<CookieService>().GetBool(CookieType::APP_LIKE));
    driver.Dispatch(LobbyEvent::RATE_POPUP);
    driver.Click("POPUP_RATEUS_QUESTION/Button_No");
    EXPECT_FALSE(driver.Shared<CookieService>().GetBool(CookieType::APP_LIKE));
}

// The service sends it with each login, also with the one after a cut.
TEST_F(LobbyNews, WaitOnceForWhoIsAtATable) {
    driver.Click("POPUP_WELCOME/Button_Close");
    driver.Click("Button_Quickjoin");
    driver.Dispatch(ServerCommandTypes::MESSAGE_POPUP, TypedArray{Utf("MAINTENANCE"), Short(0), Utf("")});
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::GAME; }, 60));
    driver.Run(1);
    driver.Click("POPUP_MESSAGE/Button_OK"); // it concerns his game
    driver.Run(1);
    const auto tell = [&] {
        for (const int id : {0, 7})
            driver.Dispatch(ServerCommandTypes::MESSAGE_OF_THE_DAY,
                            TypedObject{{"*", TypedArray{Short(0), EncodeBase64("Hello"), Utf(""), Utf(""), Utf(""), Int(id)}}});
    };
    tell();
    // A new account would be spared the postbox, and the letter put there in the next step would
    // never come up.
    driver.Shared<LoginData>().firstAccountLogin = false;
    practice::Operate(driver.Service(), "/postbox?type=SUPPORT_ADDED_CHIPS&uid=" + driver.Shared<KavrinUser>().Uid());
    for (int cut = 0; cut < 2; ++cut) {
        driver.Shared<IServer>().KillConnection();
        // The loss has to be seen first. Otherwise the next condition would be met at once by the
        // old connection and the old table, and no second login would have taken place.
        ASSERT_TRUE(driver.RunUntil([&] { return !driver.Shared<IServer>().IsConnected(); }));
        ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<IServer>().IsConnected() && driver.Shared<RoomModel>().currentRoom == RoomType::GAME; }, 20));
    }
    // The same two messages are sent as before the cuts. They must replace or join those that are
    // waiting, not double them, and none may appear at the table.
    tell();
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    driver.Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{});
    driver.WaitFor("Button_Quickjoin", 20);
    // Exactly three popups may come: two messages and one letter, although the messages were told
    // twice and the letter came with more than one login. The names are just labels for a failure,
    // since the clicks do not check which popup is open.
    for (const char* each : {"the message of the day", "another one", "the letter"}) {
        SCOPED_TRACE(each);
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.Run(2);
    }
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
}

TEST_F(LobbyNews, LeaveTheKeysToWhoeverWrites) {
    driver.Click("POPUP_WELCOME/Button_Close");
    driver.Click("Button_Friends");
    driver.Click("Button_Search");
    driver.Click("InputField");
    driver.Type("Gentle");
    driver.Dispatch(ServerCommandTypes::MESSAGE_POPUP, TypedArray{Utf("SUPPORT_ADDED_CHIPS"), Short(0), Utf("")});
    const TypedArray host{EncodeBase64("Host"), Utf("5"), Utf(""), Int(0), Int(0), 1.0, Utf(""), Short(0)};
    driver.Dispatch(ServerCommandTypes::CLAN_INVITE_PLAYER,
                    TypedArray{host, TypedArray{Int(7), EncodeBase64("Aces")}, Short(2)});
    driver.Run(1);
    // The letter and the invitation have arrived by now. Had one of them opened and taken the
    // focus, this half of the name would be missing from the field.
    driver.Type(" Koala");
    EXPECT_EQ(driver.WaitFor("InputField").Require<InputField>().GetText(), "Gentle Koala");
    // The friends page has to cover the lobby first, or the check after the click on the menu
    // would prove nothing.
    ASSERT_FALSE(driver.FindShown("Button_Quickjoin"));
    driver.Click("Button_Menu_Main"); // counts, though the first one comes as soon as he leaves the field
    EXPECT_TRUE(driver.FindShown("Button_Quickjoin"));
    driver.Click("POPUP_MESSAGE/Button_OK", 15);
    driver.Click("POPUP_MESSAGE/Button_OK");
}

TEST_F(LobbyNews, AreReadBeforeThePageThatOpensMeanwhile) {
    driver.Click("POPUP_WELCOME/Button_Close");
    const TypedArray host{EncodeBase64("Host"), Utf("5"), Utf(""), Int(0), Int(0), 1.0, Utf(""), Short(0)};
    const std::tuple<ServerCommandTypes, TypedArray, const char*> news[]{
        {ServerCommandTypes::MESSAGE_POPUP, {Utf("SUPPORT_ADDED_CHIPS"), Short(0), Utf("")}, "POPUP_MESSAGE/Button_OK"},
        {ServerCommandTypes::MESSAGE_POPUP, {Utf("BUY_FROM_ANOTHER_USER"), Short(0), Utf(R"({"messageParams": ["adFree168"]})")}, "POPUP_PURCHASE_SUCCESS/Button_OK"},
        {ServerCommandTypes::CLAN_INVITE_PLAYER, {host, TypedArray{Int(7), EncodeBase64("Aces")}, Short(2)}, "POPUP_MESSAGE/Button_Close"}};
    for (const auto& [type, message, button] : news) {
        SCOPED_TRACE(button);
        // The delayed answer keeps the profile page loading, so the news arrives in the gap
        // between the click on the picture and the opening of the page.
        practice::Operate(driver.Service(), "/set?delayAnswer=account/is_verified");
        driver.Click("My_Picture");
        driver.Dispatch(type, message);
        driver.Run(1);
        // Find also sees a loading popup that something else covers, whereas FindShown would take
        // it for gone too early. After that the news must be on top, and the profile below it must
        // still be there to be closed.
        ASSERT_TRUE(driver.RunUntil([&] { return !driver.client.GetWorld().Find("POPUP_LOADING"); }, 60));
        driver.Run(1);
        driver.Click(button);
        driver.Click("POPUP_PROFILE_DESKTOP/Button_Close");
    }
}

// Whoever is in the lobby has his letters, to the service's mind.
TEST_F(LobbyNews, OutliveALoginThatWasCutOff) {
    driver.Click("POPUP_WELCOME/Button_Close");
    driver.Shared<LoginData>().firstAccountLogin = false;
    practice::Operate(driver.Service(), "/postbox?type=SUPPORT_ADDED_CHIPS&uid=" + driver.Shared<KavrinUser>().Uid());
    const auto loginAnew = [&] {
        driver.Shared<IServer>().KillConnection();
        driver.Click("POPUP_RECONNECT/Button_OK");
        driver.Click("POPUP_LOGIN/Button_Anonymous_Login");
    };
    loginAnew();
    // Stops as soon as the room is the lobby, before the letter can be read. The filled postbox
    // then proves that the service has already handed it over, so after the next cut it has to
    // come from the client's own memory or be lost.
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 20));
    ASSERT_FALSE(driver.Shared<WelcomeData>().postbox.empty());
    loginAnew();
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20);
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.Run(2);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
}

// One after the other, whatever comes between him and his letters.
TEST_F(LobbyNews, ComeBackUntilTheyAreRead) {
    driver.Click("POPUP_WELCOME/Button_Close");
    driver.Run(1);
    const auto write = [&](const char* chips) {
        driver.Dispatch(ServerCommandTypes::MESSAGE_POPUP,
                        TypedArray{Utf("SUPPORT_ADDED_CHIPS"), Short(0), Utf(std::string(R"({"messageParams":[")") + chips + "\"]}")});
    };
    const auto read = [&] {
        // The text is copied before the click, since closing the popup may take its Text object
        // along.
        const std::string text = driver.WaitFor("POPUP_MESSAGE/Text_Message", 20).Require<Text>().GetText();
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.Run(0.3);
        return text;
    };
    for (const char* chips : {"1", "2", "3", "4"}) write(chips);
    driver.Run(0.5);
    EXPECT_EQ(read(), "Our support has given you 1 chip.");
    driver.WaitFor("POPUP_MESSAGE");

    // The event is dispatched directly because the second letter lies over the lobby button. That
    // letter is open but unread, so after the table it has to be the first to come back.
    driver.Dispatch(LobbyButtonEvent::QUICKJOIN);
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::GAME; }, 60));
    driver.Run(2);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    driver.Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{});
    driver.WaitFor("Button_Quickjoin", 20);
    EXPECT_EQ(read(), "Our support has given you 2 chips.");

    driver.WaitFor("POPUP_MESSAGE");
    driver.Shared<IServer>().KillConnection();
    driver.Click("POPUP_RECONNECT/Button_OK", 30);
    driver.Click("Button_Anonymous_Login", 10);
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20);
    // The third letter was open when the line broke. It returns after the new login and the fourth
    // follows, so neither the order nor the number has suffered.
    EXPECT_EQ(read(), "Our support has given you 3 chips.");
    EXPECT_EQ(read(), "Our support has given you 4 chips.");
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
}

TEST(Arrival, AsksOneThingAfterTheOther) {
    ClientDriver driver({}, {.rounds = 50});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.WaitFor("Button_Quickjoin", 20);
    driver.Run(2);
    driver.Dispatch(AppEvent::RESTART);
    driver.WaitFor("POPUP_SAVE_ACCOUNT", 20);
    driver.Run(2);
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel");
    const SceneObject& deck = driver.WaitFor("POPUP_DECKS/DECK_GENERIC");
    driver.Run(0.5);
    // Clicks on a spot of the screen rather than on an object, half a second after the decks took
    // the place of the former popup. Such an early click must not choose a deck, or the popup
    // would be gone.
    driver.ClickAt(driver.client.GetWorld().System<Input>().PlaceOnScreen(deck));
    driver.Run(0.1);
    EXPECT_TRUE(driver.FindShown("POPUP_DECKS")) << "he meant what it has just covered";
}

TEST(Arrival, AsksNothingBetweenTwoLetters) {
    ClientDriver driver({}, {.rounds = 50});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.WaitFor("Button_Quickjoin", 20);
    driver.Run(2);
    driver.Shared<CookieService>().SetInt(CookieType::ANONYMOUS_LOGIN_COUNT, 0); // or he would be asked for his mail address
    driver.Dispatch(AppEvent::RESTART);
    // The restart leaves the old room in place for a moment. Waiting for NONE first makes sure
    // that LOBBY means the new one, so that the letters arrive while it is opening.
    for (const RoomType room : {RoomType::NONE, RoomType::LOBBY})
        ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == room; }, 20));
    for (int letter = 0; letter < 2; ++letter)
        driver.Dispatch(ServerCommandTypes::MESSAGE_POPUP, TypedArray{Utf("SUPPORT_ADDED_CHIPS"), Short(0), Utf("")});
    driver.Click("POPUP_MESSAGE/Button_OK", 20);
    driver.Run(1);
    EXPECT_FALSE(driver.client.GetWorld().Find("POPUP_DECKS")) << "it would lie unseen below the second one";
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitFor("POPUP_DECKS");
}

TEST(Arrival, WaitsForTheNextVisitOfWhoIsAtATable) {
    ClientDriver driver;
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 10));
    driver.Service().switches.isBackendSilent = true; // no pictures of items
    driver.Run(2);
    driver.Dispatch(LobbyButtonEvent::QUICKJOIN);
    driver.Run(2);
    ASSERT_EQ(driver.Shared<RoomModel>().currentRoom, RoomType::GAME);
    driver.Service().switches.isBackendSilent = false; // what was asked before stays without an answer
    driver.Run(35);
    // The deck question could not open in time because the backend was silent, and then the player
    // was at a table. FIRST_LOGIN must still be set after the waiting requests had 35 seconds to
    // run out, which leaves the question to a later visit.
    EXPECT_TRUE(driver.Shared<CookieService>().GetBool(CookieType::FIRST_LOGIN));
}

} // namespace
} // namespace pino
