/*
 * Checks how the app's settings compute a stake and name their origin, and how launch parameters
 * are read from JSON and then applied to those settings.
 */
#include <gtest/gtest.h>

#include "core/config/AppConfig.h"
#include "core/config/LaunchParameters.h"
#include "runtime/World.h"

namespace pino {

TEST(AppConfigTest, CountsStakesLikeTheServer) {
    Clock clock;
    World world(clock);
    auto& config = world.System<AppConfig>();
    config.chipsDownbid = 0.2f; // as received
    // 101 * 0.2 is 20.2, and the part of a chip counts as a whole one, giving 21.
    EXPECT_EQ(config.Downbid(101), 21);
    config.client = ClientPlatform::GOOGLE_PLAY;
    EXPECT_EQ(config.Origin("-an"), "gp-an");
}

TEST(LaunchParametersTest, Read) {
    const auto read = LaunchParameters::Read(
        R"({"email": "w7w_Pg", "firstGameLogin": 1, "client": "winstore", "rewardLinkId": "r1", "emailStatus": "2"})");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->email, "ü?>");
    EXPECT_TRUE(read->isFirstGameLogin);
    // Numbers may come as strings, and flags as 1.
    EXPECT_EQ(read->emailStatus, 2);
    Clock clock;
    World world(clock);
    auto& config = world.System<AppConfig>();
    config.deepLinkQuery = {{"old", "1"}};
    read->ApplyTo(config);
    EXPECT_EQ(config.client, ClientPlatform::WINSTORE);
    // The new link replaces the old query instead of joining it.
    EXPECT_EQ(config.deepLinkQuery, (std::map<std::string, std::string>{{"rewardLinkId", "r1"}}));
    LaunchParameters::Read(R"({"firstGameLogin": "true"})")->ApplyTo(config);
    // Parameters without a link leave the earlier query in place.
    EXPECT_EQ(config.deepLinkQuery.size(), 1u);
    // An email that arrives as plain text must not spoil the other fields.
    EXPECT_EQ(LaunchParameters::Read(R"({"email": "a@b.example", "sessionId": "s"})").value().sessionId, "s");
    for (const char* wrong : {"", "[]", "{"}) EXPECT_FALSE(LaunchParameters::Read(wrong)) << wrong;
}

} // namespace pino
