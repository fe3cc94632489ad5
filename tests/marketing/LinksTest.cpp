#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "core/links/Deeplink.h"
#include "core/links/IDeeplinkService.h"
#include "core/links/WebService.h"
#include "core/screens/ScreenModel.h"
#include "events/DeeplinkEvent.h"
#include "marketing/messages/MessageTokens.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// What a link's query leads to; empty for links that are passed over.
TEST(Links, AreReadStrictly) {
    const std::pair<const char*, const char*> cases[]{
        {"nomatter://?action=goto&scene=shop", "action=goto scene=shop "},
        {"https://any.where/path?action=link&url=a%3Db#end", "action=link url=a=b "},
        {"x:?ref=YQ==", "ref=YQ== "},
        {"x:?action=goto&", nullptr},
        {"x:?a=1&a=2", nullptr},
        {"x:?action", nullptr},
        {"x://host", nullptr},
        {"?action=goto", nullptr},
    };
    for (const auto& [text, expected] : cases) {
        const auto link = Deeplink::Read(text);
        ASSERT_EQ(link.has_value(), expected != nullptr) << text;
        if (!link) continue;
        std::string arguments;
        for (const auto& [key, value] : link->arguments) arguments += key + "=" + value + " ";
        EXPECT_EQ(arguments, expected);
    }
}

struct LinkDriver : ClientDriver {
    explicit LinkDriver(ClientSetup setup = {}) : ClientDriver(std::move(setup)) {
        for (const auto event : {DeeplinkEvent::GOTO, DeeplinkEvent::BUY, DeeplinkEvent::LINK})
            client.Context().dispatcher.AddListener(event, this, [this, event] {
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
    const std::string wrapped = EncodeBase64("x:?action=buy&product=chips100");
    driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=GoTo&scene=menu&ref=" + EscapeUrl(wrapped));
    driver.Run(2);
    EXPECT_EQ(driver.followed, "");
    driver.Login();
    driver.Run(1);
    EXPECT_EQ(driver.followed, "GOTO BUY GOTO ");

    driver.followed.clear();
    for (int i = 0; i < 3; ++i) driver.Shared<IDeeplinkService>().DispatchDeeplink("x:?action=link&url=file%3A%2F%2F%2Fetc");
    std::string opened;
    driver.client.GetWorld().System<WebService>().onOpen = [&](const std::string& url) { opened = url; };
    driver.Run(0.05);
    EXPECT_EQ(driver.followed, "LINK ");
    driver.Run(0.5);
    EXPECT_EQ(driver.followed, "LINK LINK LINK ");
    EXPECT_EQ(opened, ""); // only pages of the web
}

TEST(Messages, TokensAreReplacedOnce) {
    const auto write = [](const std::string& token) { return token == "x" ? "$[y]" : "<" + token + ">"; };
    const std::pair<const char*, const char*> cases[]{
        {"no token", "no token"},
        {"a $[b] c $[b]", "a <b> c <b>"},
        {"$[x]", "$[y]"},
        {"$[a&amp;b&#33;&#x3f;&nope;]", "<a&b!?&nope;>"},
        {"$[]] $[a]b]", "<]> <a>b]"},
        {"$[a\nb] $[c]", "$[a\nb] <c>"},
        {"$[open", "$[open"},
        {"$[", "$["},
    };
    for (const auto& [message, expected] : cases) EXPECT_EQ(ReplaceTokens(message, write), expected);
}

} // namespace
} // namespace pino
