/*
 * Follows links from their text to the place they open, and messages from their tokens to the
 * words shown. A link is read into arguments, held back until the lobby is free, and then sent out
 * as an event, one link after the other. The tests watch those events, the screen, the popups and
 * the reports that reach the practice service. Many of them first check that nothing has happened
 * yet and then remove the obstacle, so the order of their steps matters. The last two tests cover
 * the tokens in messages, first with the shop's prices and then the bare replacement.
 */
#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "connection/server/IServer.h"
#include "connection/user/LoginData.h"
#include "core/links/Deeplink.h"
#include "core/links/IDeeplinkService.h"
#include "core/links/WebService.h"
#include "core/popups/PopupModel.h"
#include "core/screens/ScreenModel.h"
#include "devtools/outside/OutsideStandIns.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/CompetitionEvent.h"
#include "events/DeeplinkEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "integrations/messaging/IPriceList.h"
#include "marketing/messages/MessageTokens.h"
#include "practice/Features.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/layout/Screen.h"
#include "support/ClientDriver.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

// What a link's query leads to; empty for links that are passed over.
TEST(Links, AreReadStrictly) {
    // Values are unescaped after the query is split, so "a%3Db" gives "a=b", and only the first
    // "=" parts key from value, so "YQ==" stays whole. Both "+" and "%20" become a space, and what
    // follows "#" is dropped. One flaw refuses the whole link: an empty part after "&", a key
    // given twice, a key without "=", no query, or no scheme.
    const std::pair<const char*, const char*> cases[]{
        {"nomatter://?action=goto&scene=shop", "action=goto scene=shop "},
        {"https://any.where/path?action=link&url=a%3Db#end", "action=link url=a=b "},
        {"x:?ref=YQ==", "ref=YQ== "},
        {"x:?action=trigger&id=a+b%20c", "action=trigger id=a+b c "},
        {"x:?action=goto&", nullptr},
        {"x:?a=1&a=2", nullptr},
        {"x:?action", nullptr},
        {"x://host", nullptr},
        {"?action=goto", nullptr},
    };
    for (const auto& [text, expected] : cases) {
        const auto link = Deeplink::Read(text);
        // Has to be an ASSERT: past this line a link that was read has an expected text, so the
        // comparison below never meets a null pointer.
        ASSERT_EQ(link.has_value(), expected != nullptr) << text;
        if (!link) continue;
        std::string arguments;
        for (const auto& [key, value] : link->arguments) arguments += key + "=" + value + " ";
        EXPECT_EQ(arguments, expected);
    }
}

// Keeps a record of the links that were followed, by listening to the events they turn into. Login
// is a separate step here, so that a test can send links before it.
struct LinkDriver : ClientDriver {
    explicit LinkDriver(ClientSetup setup = {}) : ClientDriver(std::move(setup)) {
        for (const auto event : {DeeplinkEvent::GOTO, DeeplinkEvent::BUY, DeeplinkEvent::LINK})
            client.Context().dispatcher.AddListener(event, this, [this, event] {
                // Each name ends in a space, so "GOTO BUY " tells both number and order. Links
                // with other actions, such as quickjoin, leave no trace here.
                followed += EnumValue(event).Member() + " ";
            });
    }
    void Login() {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        WaitFor("Text_Chips", 30);
    }
    std::string followed;
};

TEST(Links, WaitForTheLobbyAndComeOneByOne) {
    LinkDriver driver({.link = "x:?action=goto&scene=menu"});
    // A link can carry another one in its "ref", written in Base64. It is escaped as well, because
    // a "+" in Base64 would otherwise be read as a space.
    const std::string wrapped = EncodeBase64("x:?action=buy&product=chips100");
    driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=GoTo&scene=menu&ref=" + EscapeUrl(wrapped));
    driver.Run(2);
    EXPECT_EQ(driver.followed, "");
    driver.Login();
    driver.Run(1);
    // Two links make three events, since the wrapped one is followed too. "GoTo" counts as "goto".
    EXPECT_EQ(driver.followed, "GOTO BUY GOTO ");

    driver.followed.clear();
    for (int i = 0; i < 3; ++i) driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=link&url=file%3A%2F%2F%2Fetc");
    std::string opened;
    // Set before the driver runs again, so that no page opened by the three links could be missed.
    driver.client.GetWorld().System<WebService>().onOpen = [&](const std::string& url) { opened = url; };
    // Long enough for one link but not for the next, which shows that they don't all come at once.
    driver.Run(0.05);
    EXPECT_EQ(driver.followed, "LINK ");
    driver.Run(0.5);
    EXPECT_EQ(driver.followed, "LINK LINK LINK ");
    EXPECT_EQ(opened, ""); // only pages of the web
}

TEST(Links, WaitWhereverThereIsNoLobby) {
    LinkDriver driver;
    driver.Login();
    driver.Run(1);
    // Forgets what was followed before, so the result holds only what came within half a second of
    // sending. Links still waiting go on being recorded in driver.followed afterwards.
    const auto send = [&](const char* query) {
        driver.followed.clear();
        driver.Shared<IDeeplinkService>().DispatchDeeplink(std::string("x:?action=") + query);
        driver.Run(0.5);
        return driver.followed;
    };
    // Expects a "buy" to be waiting already and adds a "link" behind it. Since send() clears the
    // record, "BUY LINK " proves that both waited for the greeting to be closed and kept their
    // order.
    const auto expectAfterGreeting = [&](const char* where) {
        driver.WaitFor("POPUP_SAVE_ACCOUNT", 20);
        EXPECT_EQ(send("link&url=none"), "") << where;
        driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel");
        driver.Run(1);
        EXPECT_EQ(driver.followed, "BUY LINK ") << where;
        driver.Shared<LoginData>().hasAnsweredClaim = false; // so that there is a greeting the next time, too
    };
    // The link is sent before the driver runs again, so the old lobby is still there, and yet the
    // link has to wait.
    driver.Dispatch(AppEvent::RESTART);
    EXPECT_EQ(send("buy&product=none"), "");
    expectAfterGreeting("before the restart begins");
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.WaitFor("Button_Anonymous_Login");
    EXPECT_EQ(send("buy&product=none"), "");
    driver.Click("Button_Anonymous_Login");
    expectAfterGreeting("at the login");
    driver.Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
    driver.WaitFor("TutorialRoot");
    EXPECT_EQ(send("buy&product=none"), "");
    // In the tutorial a "goto" is followed at once, ahead of the "buy" that was sent earlier. The
    // "buy" gets its turn afterwards, as the next line waits for.
    EXPECT_EQ(send("goto&scene=shop&category=chip"), "GOTO ");
    EXPECT_TRUE(driver.RunUntil([&] { return driver.followed == "GOTO BUY "; }, 20));
}

TEST(Links, OutliveALostConnection) {
    LinkDriver driver;
    driver.Login();
    driver.Run(1);
    driver.Shared<IServer>().KillConnection();
    driver.WaitFor("POPUP_RECONNECT/Button_OK", 30);
    // Sent while the connection is down. The link has to last through the reconnection, the login
    // and the greeting before it opens the shop.
    driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=goto&scene=shop");
    driver.Run(1);
    driver.Click("POPUP_RECONNECT/Button_OK");
    driver.Click("Button_Anonymous_Login", 10);
    EXPECT_EQ(driver.followed, "");
    driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20);
    driver.Run(1);
    EXPECT_EQ(driver.followed, "GOTO ");
    EXPECT_EQ(driver.Shared<ScreenModel>().Screen(), AppScreen::SHOP);
}

TEST(Links, WaitForGreetingsButAnAnswerDoesNot) {
    LinkDriver driver;
    driver.Login();
    driver.Dispatch(ServerCommandTypes::NOT_ENOUGH_CHIPS); // one stays open behind the other
    driver.Dispatch(ServerCommandTypes::NOT_ENOUGH_CHIPS);
    driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=buy&product=none");
    driver.Run(1);
    // Closes one of the two messages. The answer leads to the shop at once, while the link is
    // still held back by the message that remains.
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.Run(1);
    EXPECT_EQ(driver.followed, "");
    EXPECT_EQ(driver.Shared<ScreenModel>().Screen(), AppScreen::SHOP);
}

TEST(Links, LeadFromNoTableStraightToAnotherOne) {
    LinkDriver driver;
    driver.Login();
    driver.Run(1);
    auto& links = driver.Shared<IDeeplinkService>();
    links.DispatchDeeplink("x:?action=quickjoin");
    driver.WaitFor("Button_Options", 60);
    // Sent at a table, so both links wait. The "buy" stands behind the second "quickjoin" as a
    // mark: once it is followed, the "quickjoin" has had its turn.
    links.DispatchDeeplink("x:?action=quickjoin");
    links.DispatchDeeplink("x:?action=buy&product=none");
    driver.Dispatch(GameEvent::LEAVE);
    driver.Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    EXPECT_TRUE(driver.RunUntil([&] { return driver.followed == "BUY "; }, 30));
    driver.Run(2);
    // Still the menu two seconds later, so the second "quickjoin" has not put the player at a new
    // table.
    EXPECT_EQ(driver.Shared<ScreenModel>().Screen(), AppScreen::MENU);
}

TEST(Links, OffersTooLateWaitForTheEndOfTheGame) {
    LinkDriver driver;
    // Set before the login, so that the list of products is late whenever the client first asks
    // for it.
    driver.Service().switches.nextFault = {"payment/get_products", PracticeSwitches::Fault::ANSWER_LATE, 18};
    driver.Login();
    driver.Run(1);
    driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=buy&product=h24");
    driver.Run(0.5);
    // The link itself is followed on time; what is missing is the list from which its offer could
    // be shown.
    EXPECT_EQ(driver.followed, "BUY ");
    driver.Dispatch(LobbyButtonEvent::QUICKJOIN);
    driver.WaitFor("Button_Options", 15);
    // Twenty seconds at the table outlast the delay of 18, so the products have arrived and the
    // offer is held back by the game alone.
    EXPECT_FALSE(driver.RunUntil([&] { return driver.FindShown("POPUP_PAYMENT") != nullptr; }, 20));
    driver.Dispatch(GameEvent::LEAVE);
    driver.Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    driver.WaitFor("POPUP_PAYMENT", 30);
}

TEST(Links, LeadOutOfWhatIsOpen) {
    LinkDriver driver;
    auto& screen = driver.client.GetWorld().System<Screen>();
    screen.SetMobile(true); // where pages hide the lobby
    screen.SetSize({390, 844});
    driver.Login();
    driver.Run(1);
    // EnumValue lets events of different enums share one list.
    for (const EnumValue page : {EnumValue(CompetitionEvent::CLANS), EnumValue(LobbyButtonEvent::PROFILE), EnumValue(ChatEvent::CHAT_PARTNERS), EnumValue(LobbyButtonEvent::LEGAL)}) {
        driver.Dispatch(page);
        driver.Run(1);
        // Makes sure that the page did open, or the check after the link would prove nothing.
        ASSERT_TRUE(driver.Shared<PopupModel>().Top()) << page.Member();
        // From the second page on, the player is already among the friends, so the link has to
        // close what is open even where the screen stays the same.
        driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=goto&scene=friend");
        driver.Run(0.5);
        EXPECT_FALSE(driver.Shared<PopupModel>().Top()) << page.Member();
    }
    screen.SetMobile(false);
    driver.Dispatch(LobbyButtonEvent::SETTINGS); // over the friends, with numbers that nobody has written
    driver.Run(1);
    driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=goto&scene=friend");
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shared<PopupModel>().Top());
}

// Where each link leads; what is written to the operators stands behind a "!".
TEST(Links, LeadOnlyToKnownPlaces) {
    // Declared before the driver, whose setup refers to it, so that it is still there when the
    // driver is destroyed.
    OutsideStandIns outside;
    LinkDriver driver({.bindOutside = [&](BaseContext& context) { outside.Bind(context); }});
    driver.Login();
    driver.Run(1);
    std::string heard;
    for (const EnumValue event : std::initializer_list<EnumValue>{
             ScreenEvent::SCREEN_REQUEST, ShopEvent::JUMP_TO_CATEGORY, ShopEvent::PURCHASE_REQUEST, CompetitionEvent::TOURNAMENTS,
             LobbyButtonEvent::PROFILE, LobbyButtonEvent::QUICKJOIN, PlayerEvent::INVITE_FRIENDS, AppEvent::RESTART})
        driver.client.Context().dispatcher.AddListener(event, &heard, [&heard, event] {
            // Keeps only the first event of each link.
            if (heard.empty()) heard = event.Member(); // what follows is the place's own affair
        });
    // An unknown category still leads to the shop, by SCREEN_REQUEST instead of JUMP_TO_CATEGORY.
    // Capitals don't matter in "Shop", but they do in "Profile" and "CHIPS100". Unknown scenes and
    // actions pass in silence, while a missing argument or an unknown product is reported. The
    // long number comes with scene=profile, so taking it for a "goto" would be heard as PROFILE.
    // "restart" stands last, because links sent after it would have to wait for a new login.
    const std::pair<const char*, const char*> cases[]{
        {"goto&scene=shop&category=chip", "JUMP_TO_CATEGORY"},
        {"goto&scene=Shop&category=chips", "SCREEN_REQUEST"},
        {"goto&scene=tournament", "TOURNAMENTS"},
        {"goto&scene=profile", "PROFILE"},
        {"goto&scene=Profile", ""},
        {"goto&scene=game", ""},
        {"goto", "!Deeplink_Format_Error"},
        {"buy&product=chips100", "PURCHASE_REQUEST"},
        {"buy&product=CHIPS100", "!Deeplink_Unknown_Product_Error"},
        {"link", "!Deeplink_Format_Error"},
        {"trigger&id=42", ""},
        {"delete&id=42", ""},
        {"4294967296&scene=profile", ""},
        {"invite", "INVITE_FRIENDS"},
        {"quickjoin", "QUICKJOIN"},
        {"restart", "RESTART"},
    };
    const auto& log = driver.Service().Features().reports.Log();
    for (const auto& [query, expected] : cases) {
        const std::size_t written = log.size();
        heard.clear();
        driver.Shared<IDeeplinkService>().DispatchDeeplink(std::string("x:?action=") + query);
        driver.Run(0.3);
        // Looks only at reports added since this link was sent, and cuts the name out of the trace
        // from "Deeplink_" up to the next quotation mark, or to the end if there is none.
        for (std::size_t i = written; i < log.size(); ++i)
            if (const auto at = log[i].trace.find("Deeplink_"); at != std::string::npos)
                heard += "!" + log[i].trace.substr(at, log[i].trace.find('"', at) - at);
        EXPECT_EQ(heard, expected) << query;
    }
    // The "trigger" link is heard by none of the listeners; it shows up only outside, with its id
    // as the campaign.
    EXPECT_TRUE(outside.Has("Deeplink_Triggered campaignid=42"));
}

TEST(Messages, NameThePricesOfTheShop) {
    OutsideStandIns outside;
    LinkDriver driver({.language = "en", .bindOutside = [&](BaseContext& context) { outside.Bind(context); }});
    driver.Login();
    driver.Run(1);
    // Taken from the price list, so that the test doesn't depend on a certain price. value()
    // throws if the list doesn't have the product yet.
    const std::string price = driver.Shared<IPriceList>().PriceOf("chips1000").value();
    // "&amp;" and "&" part the arguments equally well. A token of another type vanishes, so
    // "a$[type=other]b" becomes "ab". One with a mistake in it loses only its "$[" and "]", so
    // that the text inside stays readable, and causes a report.
    const struct {
        std::string message, shown;
        const char* error = ""; // that operators read
    } cases[]{
        {"$[type=product&amp;product=chips1000&amp;param=price]!", price + "!"},
        {"$[type=product&product=adFree168&param=price] chips", "1,000 chips"},
        {"a$[type=other]b $[name], $[game]", "ab name, Pinochle"},
        {"$[type=product&product=chips1000]", "type=product&product=chips1000", "missing param parameter"},
        {"$[type=product]", "type=product", "missing product parameter"},
        {"$[type=product&product=none&param=price]", "type=product&product=none&param=price", "product none in token not found"},
        {"$[type=product&product=chips1000&param=amount]", "type=product&product=chips1000&param=amount", "Product does not support parameter amount"},
    };
    const auto& log = driver.Service().Features().reports.Log();
    for (const auto& [message, shown, error] : cases) {
        const std::size_t written = log.size();
        EXPECT_EQ(outside.writer(message), shown);
        driver.Run(0.3);
        // Exactly one report for a message with a mistake and none for the others. Being an
        // ASSERT, it also makes sure that back() below is the report on this very message.
        ASSERT_EQ(log.size(), written + (*error ? 1 : 0)) << message;
        if (*error) EXPECT_NE(log.back().trace.find(error), std::string::npos) << log.back().trace;
    }
}

// What the writer returns is not searched again, so "$[x]" ends as "$[y]" and not as "<y>".
TEST(Messages, TokensAreReplacedOnce) {
    const auto write = [](const std::string& token) { return token == "x" ? "$[y]" : "<" + token + ">"; };
    // Inside a token, entities become characters before the writer sees them: "&#33;" is "!" and
    // "&#x3f;" is "?". Unknown names stay as they are, and so does "&#xd800;", half of a surrogate
    // pair and no character by itself. A token has at least one character, so in "$[]]" the first
    // "]" is its content, while in "$[a]b]" the first "]" ends it. A token that is never closed,
    // or is broken by a new line, remains plain text, and the search goes on behind it.
    const std::pair<const char*, const char*> cases[]{
        {"no token", "no token"},
        {"a $[b] c $[b]", "a <b> c <b>"},
        {"$[x]", "$[y]"},
        {"$[a&amp;b&#33;&#x3f;&nope;]", "<a&b!?&nope;>"},
        {"$[&eacute;&yuml;&hellip;&hearts;&#xd800;]", "<éÿ…♥&#xd800;>"},
        {"$[]] $[a]b]", "<]> <a>b]"},
        {"$[a\nb] $[c]", "$[a\nb] <c>"},
        {"$[open", "$[open"},
        {"$[", "$["},
    };
    for (const auto& [message, expected] : cases) EXPECT_EQ(ReplaceTokens(message, write), expected);
}

} // namespace
} // namespace pino
