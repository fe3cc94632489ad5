/*
 * Takes the message popup through its life: how it opens, is answered, moves out of the way and
 * closes, and what its answer sets off in the client. The fixture writes the popup's signals, the
 * ACTION events and the opened web addresses into one trace, so comparing it checks their order as
 * well. Take empties the trace while reading it, and each check therefore sees only what came
 * after the last one. Later tests go through the dispatcher instead, with service messages, errors
 * and events that end a popup, and look at what is shown or passed on.
 */
#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "core/config/ClientSetup.h"
#include "core/links/WebService.h"
#include "core/popups/ClanQuestion.h"
#include "core/popups/MessageCommands.h"
#include "core/popups/PopupFixture.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "core/views/SafeArea.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProductCategory.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "net/Http.h"
#include "protocol/ServerCommandTypes.h"
#include "protocol/Value.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {
namespace {

using Trace = std::vector<std::string>;

struct MessagePopupTest : PopupTest {
    // The base class has already started the client and cleared away the login's popups when this
    // runs, so the trace holds only what the test itself sets off.
    MessagePopupTest() {
        World().System<WebService>().onOpen = [this](const std::string& url) { trace.push_back("opens " + url); };
        driver.client.Context().dispatcher.AddListener(PopupEvent::ACTION, this, [this](const Event& event) {
            const auto& data = event.Data<MessagePopupActionEventData>();
            // The action's number and its deep link, with a space between. An action without a
            // link therefore leaves a space at the end, as in "action 0 ".
            trace.push_back("action " + std::to_string(int(data.action)) + " " + data.deeplink);
        });
    }
    // Hands back the popup it was given, so that opening, listening and setting up fit into one
    // expression. The listeners belong to that one popup and have to be added again for the next.
    MessagePopupView& Listen(MessagePopupView& popup) {
        popup.onConfirm.AddListener(this, [this] { trace.push_back("yes"); });
        popup.onDismiss.AddListener(this, [this] { trace.push_back("no"); });
        popup.onClose.AddListener(this, [this] { trace.push_back("closed"); });
        return popup;
    }
    std::string TextOf(const std::string& name) { return driver.WaitFor("POPUP_MESSAGE/" + name).Require<Text>().GetText(); }
    Trace Take() { return std::exchange(trace, {}); }
    Trace trace;
};

TEST_F(MessagePopupTest, WhoGoesOnWritingAnswersNothing) {
    Listen(OpenMessage()).SetMode(MessagePopupMode::OKAY);
    driver.Run(1);
    // The A shows that the player is typing, so the Return right after it still belongs to his
    // text, although the popup has been open for a second. Only the next Return answers.
    for (const Key key : {Key::A, Key::RETURN}) driver.Press(key);
    EXPECT_EQ(Take(), Trace());
    driver.Press(Key::RETURN);
    // Only the first entry is compared, because the ACTION event follows the signal in the same
    // trace.
    EXPECT_EQ(Take().front(), "yes");
}

TEST_F(MessagePopupTest, EachAnswerTellsOnceWhatFollows) {
    using enum MessagePopupMode;
    // One way to answer a popup, with the trace it must leave. The answer is a function because a
    // click is one step, while a key takes two presses with a pause.
    struct Case {
        MessagePopupMode mode;
        MessagePopupConfig config;
        bool isMobile;
        std::function<void(Driver&)> answer;
        Trace expected;
    };
    const auto click = [](const char* name) { return [=](Driver& d) { d.Click(name); }; };
    // Presses the key twice, 0.4 seconds apart. The first press comes just as the popup opens and
    // must leave it open, the second confirms.
    const auto press = [](Key key) {
        return [=](Driver& d) {
            d.Press(key);
            d.Run(0.4);
            EXPECT_TRUE(d.FindShown("POPUP_MESSAGE")) << "it was meant for what he was writing";
            d.Press(key);
        };
    };
    const MessagePopupConfig shop{.action = PopupAction::CHIPS, .dismissDeeplink = "dl://?a=b"};
    const MessagePopupConfig page{.link = "https://example.org/a"}, pageAction{.link = "https://example.org/a", .action = PopupAction::LINK};
    const MessagePopupConfig both{.deeplink = "dl://?x=y", .link = "https://example.org/a", .action = PopupAction::CHIPS};
    const std::string opened = "opens https://example.org/a";
    // A yes is signalled before its action is sent, a no after it. The X only tells that it
    // closed, without the deep link for dismissing. An action without a deep link of its own gets
    // one made from it, as CHIPS does here. Where a deep link, a web link and an action are all
    // set, the deep link alone is followed: the trace shows action 0, and no page opens.
    for (const Case& c : {
             Case{YES_NO, shop, false, click("Button_OK"), {"yes", "action 17 dl://?action=goto&scene=SHOP&category=CHIP"}},
             Case{YES_NO, shop, true, click("Button_NO"), {"action 0 dl://?a=b", "no"}},
             Case{OKAY_X, shop, false, click("Button_Close"), {"closed"}},
             Case{OKAY, {}, false, press(Key::RETURN), {"yes", "action 0 "}},
             Case{OKAY, page, false, click("Button_OK"), {"yes", "action 0 ", opened}},
             Case{OKAY, page, true, click("Button_OK"), {"yes", "action 0 ", opened}},
             Case{OKAY, pageAction, false, click("Button_OK"), {"yes", "action 3 ", opened}},
             Case{OKAY, both, true, click("Button_OK"), {"yes", "action 0 dl://?x=y"}},
         }) {
        SCOPED_TRACE(testing::PrintToString(c.expected));
        World().System<Screen>().SetMobile(c.isMobile);
        auto& popup = Listen(OpenMessage());
        popup.Init(c.config);
        popup.SetMode(c.mode);
        c.answer(driver);
        // Long enough for the popup to go, and for a second answer to show up in the trace if
        // there were one.
        driver.Run(1);
        EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
        EXPECT_EQ(Take(), c.expected);
        // The popup must have left the model too, or it would go on counting as the one in front.
        EXPECT_EQ(Model().Top(), nullptr);
    }
}

TEST_F(MessagePopupTest, MovesAwayFromABannerBeforeItShrinks) {
    auto& screen = World().System<Screen>();
    screen.SetMobile(true);
    screen.SetSize({568, 320});
    SceneObject& popup = OpenMessage().Object();
    SetLabelText(popup, "Text_Message", "One line\nand another one\nand the last one");
    driver.Run(1);
    const float height = popup.Size().y;
    screen.SetBanner(50);
    driver.Run(1);
    // The height is the same to the last digit, so the popup has moved and not shrunk.
    EXPECT_EQ(popup.Size().y, height);
    // The position plus half the height is the popup's upper edge, counted from the middle of its
    // parent. With a parent 320 high and a top padding of 50 it may lie at 160 - 50 = 110 at most.
    EXPECT_LE(popup.Rectangle().anchoredPosition.y + height / 2, popup.Parent()->Size().y / 2 - SafePadding(popup).top);
}

// The client's own way back: closes the popup in front as the player most likely means it.
TEST_F(MessagePopupTest, BackKeyAndTapBesideAnswerClosablePopups) {
    World().System<Screen>().SetMobile(true);
    auto& asked = Listen(OpenMessage());
    asked.SetMode(MessagePopupMode::YES_NO);
    driver.Run(0.4);
    // A corner of the screen, beside the popup. The question stays open and only swells for a
    // moment: it is larger than 1 after 0.05 seconds and back at exactly 1 after another 0.2.
    driver.ClickAt({5, 5});
    EXPECT_EQ(Take(), Trace()) << "a question wants an answer";
    driver.Run(0.05);
    EXPECT_GT(asked.Object().Scale().x, 1) << "it moves";
    driver.Run(0.2);
    EXPECT_EQ(asked.Object().Scale().x, 1);
    asked.Object().Destroy();
    driver.Run(0.1);

    auto& offer = Listen(OpenMessage());
    offer.SetMode(MessagePopupMode::OKAY);
    // With one button, a tap beside the popup could count as its yes. The action forbids that
    // here, since the yes would lead to another place.
    offer.SetAction(PopupAction::SALE);
    driver.Run(0.4);
    driver.ClickAt({5, 5});
    EXPECT_EQ(Take(), Trace()) << "he did not ask for the shop";
    offer.Object().Destroy();
    driver.Run(0.1);

    Listen(OpenMessage()).SetMode(MessagePopupMode::OKAY);
    // The same popup is tapped twice: after 0.4 seconds in vain, after 0.8 with success. As it has
    // no action that leads anywhere, the tap counts as a yes.
    driver.Run(0.4);
    driver.ClickAt({5, 5});
    EXPECT_EQ(Take(), Trace()) << "a slow second tap on what has opened it";
    driver.Run(0.4); // he has seen it
    driver.ClickAt({5, 5});
    driver.WaitUntilGone("POPUP_MESSAGE");
    EXPECT_EQ(Take(), (Trace{"yes", "action 0 "}));
    // The blocker must let presses through again, or the screen behind would stay dead after the
    // last popup.
    EXPECT_FALSE(driver.FindShown("Blocker")->Get<Graphic>()->TakesPointer());
}

TEST_F(MessagePopupTest, TextsAreTermsOrWords) {
    auto& popup = OpenMessage();
    popup.SetHeadlineTerm("<b>Anna</b> & Bernd"); // no markup from outside
    // The number is handed over as a number and written in the manner of the language: 1,234 in
    // English and 1.234 in German. The open popup follows when the language changes.
    popup.SetMessageTerm("lang/message/codes/SUPPORT_ADDED_CHIPS", {1234});
    popup.SetMode(MessagePopupMode::OKAY);
    EXPECT_EQ(TextOf("Text_Popup_Headline"), "<b>Anna</b> & Bernd");
    EXPECT_EQ(TextOf("Text_Message"), "Our support has given you 1,234 chips.");
    World().System<Localisation>().SetLanguage("de");
    driver.Run(0.1);
    EXPECT_NE(TextOf("Text_Message").find("1.234 Chips"), std::string::npos);
    // The picture's mode cannot be chosen through SetMode. In the tests below it comes about
    // through an imageUrl in the config.
    EXPECT_THROW(popup.SetMode(MessagePopupMode::IMAGE), std::out_of_range);
}

TEST_F(MessagePopupTest, EndsWithWhatItBelongsTo) {
    log::SetListener(nullptr); // others hear of the logout, too, and nobody is logged in
    // Opens a popup, lets prepare change it, sends the event and tells whether the popup has
    // survived. The payload is a pack, so that events with and without data can share this.
    const auto isOpenAfter = [&](EnumValue event, auto prepare, auto... payload) {
        auto& popup = OpenMessage();
        prepare(popup);
        driver.Run(0.1);
        driver.Dispatch(event, payload...);
        driver.Run(0.1);
        const bool isOpen = driver.FindShown("POPUP_MESSAGE");
        // Only a survivor is destroyed here, since the event has already taken the others. Left
        // open, it would be found in the next round and falsify the result.
        if (isOpen) popup.Object().Destroy();
        driver.Run(0);
        return isOpen;
    };
    const auto nothing = [](MessagePopupView&) {};
    EXPECT_FALSE(isOpenAfter(ProfileEvent::LOGOUT, nothing));
    EXPECT_TRUE(isOpenAfter(AppEvent::ENTERED_GAME, nothing));
    for (const AppEvent entered : {AppEvent::ENTERED_GAME, AppEvent::ENTERED_TOURNAMENT})
        EXPECT_FALSE(isOpenAfter(entered, [](auto& popup) { popup.destroyOnGameEntered = true; }));
    const auto ofClan = [](MessagePopupView& popup) { popup.Object().AddComponent<ClanQuestion>().cid = 7; };
    // The payload names the clan that changed. The question about clan 7 ends with 7 and also with
    // 0, which names no single clan, but not with 8.
    for (const int changed : {0, 7, 8})
        EXPECT_EQ(isOpenAfter(ClanEvent::CLANS_CHANGED, ofClan, changed), changed == 8) << "another clan";
    EXPECT_FALSE(isOpenAfter(AppEvent::FOCUS, [](auto& popup) { popup.isGamePopup = true; })) << "no table";
    // With the room set, a game popup has its table, so it is the event that ends it and no longer
    // the missing table.
    driver.Shared<RoomModel>().currentRoom = RoomType::GAME;
    for (const EnumValue end : {EnumValue(GameEvent::CLOSE), EnumValue(ServerEvent::RECONNECT)}) {
        EXPECT_FALSE(isOpenAfter(end, [](auto& popup) { popup.isGamePopup = true; })) << end.Name();
        EXPECT_FALSE(isOpenAfter(end, [](auto& popup) { popup.isLoginError = true; })) << end.Name();
        // The counterpart: an ordinary popup outlives the same events, so it is the flags that
        // make the difference.
        EXPECT_TRUE(isOpenAfter(end, nothing)) << end.Name();
    }
}

// --- Pictures

TEST_F(MessagePopupTest, AnnouncementsAreAnsweredOnThePicture) {
    const std::string web = driver.Shared<ClientSetup>().webAddress;
    const std::string picture = web + "avatar_get.php?uid=3&size=128&isNpc=1";
    // The words go along with each picture as a substitute in case it cannot be shown.
    const auto open = [&](const std::string& url, const std::string& words) {
        auto& popup = Listen(OpenMessage());
        popup.SetMode(MessagePopupMode::OKAY);
        popup.Init({.messageTerm = words, .imageUrl = url, .action = PopupAction::CHIPS, .dismissDeeplink = "dl://?a=b"});
    };
    const std::string shop = "action 17 dl://?action=goto&scene=SHOP&category=CHIP";
    // The whole picture serves as the yes button. Its X counts as a no here and sends the deep
    // link for dismissing, unlike the X of OKAY_X, which only tells that it closed.
    for (const auto& [name, answer] : {std::pair("Image_Picture", Trace{"yes", shop}),
                                       {"Image_Button_Popup_Close", {"action 0 dl://?a=b", "no"}}}) {
        open(picture, "A sale");
        driver.WaitFor("Image_Button_Popup_Close");
        // While the picture is there, the words stay hidden.
        EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE/Text_Message"));
        driver.Click(name);
        driver.WaitUntilGone("POPUP_MESSAGE");
        EXPECT_EQ(Take(), answer);
    }

    // A picture that cannot be had, or takes too long: the words have to do.
    open(web + "nowhere.png", "A sale");
    EXPECT_EQ(TextOf("Text_Message"), "A sale");
    driver.Click("Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");
    driver.Service().switches.isBackendSilent = true;
    // The added parameter makes this an address that has not been loaded before, so the silent
    // backend is really asked.
    open(picture + "&v=2", "A sale");
    // After 5 seconds the popup still waits for the picture, and after 11 it shows the words. The
    // limit lies between the two.
    driver.Run(5);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE/Text_Message"));
    driver.Run(6);
    EXPECT_EQ(TextOf("Text_Message"), "A sale");
    driver.Click("Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");
    // Without words there is nothing to fall back on, so the popup closes by itself once the wait
    // is over. The 12 seconds leave room for that.
    open(picture + "&v=3", "");
    driver.WaitUntilGone("POPUP_MESSAGE", 12);
}

// --- What the service sends

TEST_F(MessagePopupTest, ServiceMessages) {
    // The payload's order is fixed: the type's name, the number of the action, then the settings
    // as JSON in a string.
    const auto send = [&](const char* type, int action, const char* settings) {
        driver.Dispatch(ServerCommandTypes::MESSAGE_POPUP, TypedArray{Utf(type), Short(action), Utf(settings)});
        driver.Run(0.3);
    };
    driver.Shared<ScreenModel>().isLobbyReady = true;
    // Values are taken in either form: the icon comes as a text and the second parameter as a
    // number. A locationId of 2.5 is not a whole number and ends up as 0, without spoiling the
    // rest.
    send("SUPPORT_ADDED_CHIPS", 4, R"({"icon":"6","messageParams":["1000",7],"player":{},"locationId":2.5})");
    EXPECT_EQ(TextOf("Text_Message"), "Our support has given you 1,000 chips.");
    const auto& config = driver.WaitFor("POPUP_MESSAGE").Require<MessagePopupView>().Config();
    EXPECT_EQ(config.icon, IconType::PURCHASE);
    EXPECT_EQ(config.messageParams, (Trace{"1000", "7"}));
    EXPECT_EQ(config.locationId, 0u);
    ProductCategory category{};
    driver.client.Context().dispatcher.AddListener(
        ShopEvent::JUMP_TO_CATEGORY, this, [&](const Event& event) { category = event.Data<ProductCategory>(); });
    driver.Click("Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");
    EXPECT_EQ(category, ProductCategory::PREMIUM);

    // An icon of 99 does not keep the message from being shown. The amount comes from deltaChips
    // and loses its minus sign, as the sentence already says that chips were taken.
    send("SUPPORT_REMOVED_CHIPS", 0, R"({"icon":99,"deltaChips":-1500})");
    EXPECT_EQ(TextOf("Text_Message"), "Our support has taken back 1,500 chips.");
    driver.Click("Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");
    // Empty settings are allowed. Without an amount the sentence is chosen that names none.
    send("SUPPORT_ADDED_CHIPS", 0, "");
    EXPECT_EQ(TextOf("Text_Message"), "Our support has given you chips.");
    driver.Click("Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");

    auto& room = driver.Shared<RoomModel>().currentRoom;
    // Keeps the room he was in, so that it can be put back after the check.
    const RoomType lobby = std::exchange(room, RoomType::GAME);
    driver.Shared<ScreenModel>().SetScreen(AppScreen::GAME);
    driver.Shared<ScreenModel>().isLobbyReady = false;
    send("CLAN_KICKED", 0, "");
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "he plays";
    room = lobby;
    driver.Shared<ScreenModel>().isLobbyReady = true;
    // The message was sent while he played and is not sent again. It can only be clicked if it was
    // kept until the lobby was ready.
    driver.Click("Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");

    Trace complaints;
    // Takes the place of the fixture's listener, which would turn these expected complaints into
    // failures.
    log::SetListener([&](LogLevel, std::string_view text) { complaints.emplace_back(text); });
    send("MAINTENANCE", 0, "{broken");
    send("maintenance", 0, "");
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "neither broken nor unknown ones";
    // One complaint for the unreadable settings and one for the type in small letters, as the
    // names of the codes must match exactly.
    EXPECT_EQ(complaints.size(), 2u);
}

TEST_F(MessagePopupTest, ActionsLeadToTheirPlaces) {
    driver.Shared<ScreenModel>().isLobbyReady = true; // else some wait for it
    std::vector<EnumValue> heard;
    for (const EnumValue event : {EnumValue(LobbyButtonEvent::PROFILE),
                                  EnumValue(PlayerEvent::INVITE_FRIENDS), EnumValue(ClanEvent::INBOX),
                                  EnumValue(CompetitionEvent::TOURNAMENTS)})
        driver.client.Context().dispatcher.AddListener(event, this, [&](const Event& e) { heard.push_back(e.Key()); });
    for (const auto& [action, event] : {std::pair(PopupAction::MY_PROFILE, EnumValue(LobbyButtonEvent::PROFILE)),
                                        {PopupAction::INVITE, EnumValue(PlayerEvent::INVITE_FRIENDS)},
                                        {PopupAction::SHOW_CLAN_INVITATIONS, EnumValue(ClanEvent::INBOX)},
                                        {PopupAction::SHOW_UPCOMING_TOURNAMENTS, EnumValue(CompetitionEvent::TOURNAMENTS)}}) {
        driver.Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{.deeplink = "", .action = action});
        // Compared as a whole list, so an action that sets off a second of these events fails as
        // well.
        EXPECT_EQ(heard, std::vector{event}) << int(action);
        heard.clear();
    }

    auto& cookies = driver.Shared<CookieService>();
    // Starts from an automatic login, so that the change to MANUAL can only come from the logout.
    cookies.SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::ANONYMOUS));
    log::SetListener(nullptr);
    driver.Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{.deeplink = "", .action = PopupAction::LOGOUT});
    EXPECT_EQ(cookies.GetInt(CookieType::LOGIN_TYPE), int(AutoLoginType::MANUAL)) << "or it would log in again";
    // Has to stay last, because the client no longer runs afterwards.
    driver.Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{.deeplink = "", .action = PopupAction::FORCE_EXIT});
    EXPECT_FALSE(driver.client.IsRunning());
}

TEST_F(MessagePopupTest, ErrorsAreSeenThroughBlackScreens) {
    auto& transition = driver.Shared<TransitionService>();
    // The error arrives while the screen is black, and without the error mode it would be open but
    // not seen.
    transition.InstantBlack();
    driver.Dispatch(AppEvent::GENERIC_ERROR, AppErrorType::DECK_LOADING_FAILED);
    driver.Run(0.2);
    EXPECT_TRUE(transition.IsClear());
    bool isDeckAskedFor = false;
    driver.client.Context().dispatcher.AddListener(AppEvent::DECK_SELECTED, this, [&] { isDeckAskedFor = true; });
    // A second error opens and closes over the first. The mode must last until no error is open,
    // not just until the next one closes.
    auto& other = OpenMessage();
    other.isError = true;
    driver.Run(0.1);
    other.Object().Destroy();
    driver.Run(0.1);
    EXPECT_TRUE(transition.IsInErrorMode()) << "the first one is still open";
    bool doesRestart = false;
    driver.client.Context().dispatcher.AddListener(AppEvent::RESTART, this, [&] { doesRestart = true; });
    driver.Click("Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");
    // The button of this one error sets off both: the deck is chosen anew and the client restarts.
    EXPECT_TRUE(isDeckAskedFor && doesRestart);
    EXPECT_FALSE(transition.IsInErrorMode());
}

} // namespace
} // namespace pino
