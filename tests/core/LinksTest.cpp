/*
 * Checks how avatar addresses are built, how addresses are shortened for comparison, and which
 * links WebService hands to onOpen. The callback collects the addresses in a list, so nothing is
 * really opened.
 */
#include <gtest/gtest.h>

#include "core/links/Links.h"
#include "core/links/WebService.h"
#include "people/AvatarUrl.h"
#include "runtime/World.h"

namespace pino {

TEST(LinksTest, AvatarUrls) {
    const std::string gateway = "https://example.org/",
                      start = gateway + "avatar_get.php?uid=3&gameId=8&size=128";
    AvatarQuery bot{.uid = "bot3", .isBot = true, .status = 1, .avatarUrl = "https://a.example/x.png"};
    EXPECT_EQ(AvatarUrl(gateway, bot), start + "&isNpc=1&status=1");
    bot.avatarUrl = "";
    // The version is 0 without an own picture, is copied from a query such as v=5, and is left out
    // when the picture's address has none.
    EXPECT_EQ(AvatarUrl(gateway, bot), start + "&isNpc=1&status=1&v=0");
    EXPECT_EQ(AvatarUrl(gateway, {.uid = "3", .avatarUrl = "http://a.example/x?v=5", .isMirror = true}),
              start + "&isNpc=0&status=0&mirror=1&v=5");
    EXPECT_EQ(AvatarUrl(gateway, {.uid = "3", .avatarUrl = "x.png"}), "");
    EXPECT_EQ(CleanUrl(" HTTPS://example.org/a/?b=1#c "), "example.org/a");
}

TEST(WebServiceTest, OpensOnlyWebAndMail) {
    Clock clock;
    World world(clock);
    auto& web = world.System<WebService>();
    std::vector<std::string> opened;
    web.onOpen = [&](const std::string& url) { opened.push_back(url); };
    for (int click = 0; click < 2; ++click) web.OpenUrl("https://example.org/a b"); // twice, and meant once
    // None of these may show up in the opened list compared below.
    for (const char* refused : {"file:///etc/passwd", "javascript:alert(1)", "example.org", "-h", "mailto:"})
        web.OpenUrl(refused);
    web.SendEmail("a@example.org", "1 + 1", "ä&b");
    // The plus and the ampersand must be escaped, or they could be read as a space and as the
    // start of another field. The letter ä becomes its two UTF-8 bytes, C3 and A4.
    EXPECT_EQ(opened, (std::vector<std::string>{"https://example.org/a%20b",
                                                "mailto:a@example.org?subject=1%20%2B%201&body=%C3%A4%26b"}));
}

} // namespace pino
