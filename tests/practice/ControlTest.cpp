/*
 * Gives the service operator commands as paths such as "/set?version=..." and checks both the
 * status that comes back and what a player then sees. The effect is read from the other side: an
 * HTTP request for the version page or the welcome data, or a connected practice client. World
 * time moves only when a test runs the world, so effects on a client are looked for after such a
 * run or by waiting for a message.
 */
#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "practice/Control.h"
#include "practice/PracticeClient.h"

namespace pino::practice {
namespace {

struct ControlTest : testing::Test {
    PracticeWorld world;
    HttpResponse Operate(const std::string& command) { return practice::Operate(world.service, "/" + command); }
};

TEST_F(ControlTest, VersionAnswers) {
    // Turns whatever comes back into one short text: "silent" for no answer, the number for a
    // failed status, "page" for a body that is no JSON object. The parser is told not to throw, so
    // a broken body gives a discarded value, for which is_object() is false.
    const auto ask = [&]() -> std::string {
        const auto answer = world.service.OnHttp({"http://practice/entry_points/version.php?client=sa"});
        if (!answer) return "silent";
        if (!answer->IsOk()) return std::to_string(answer->status);
        const auto json = nlohmann::json::parse(answer->body, nullptr, false);
        return json.is_object()
                   ? json["version"].get<std::string>() + " " + json["version_desktop"].get<std::string>()
                   : "page";
    };
    const std::pair<const char*, const char*> cases[]{
        {"maintenance", "-1 1.0.0"}, {"outdated", "1.0.0 99.0.0"}, {"broken", "page"},
        {"failing", "500"},          {"silent", "silent"},         {"current", "1.0.0 1.0.0"}};
    for (const auto& [version, answer] : cases) {
        EXPECT_EQ(Operate(std::string("set?version=") + version).status, 200);
        EXPECT_EQ(ask(), answer);
    }
    EXPECT_EQ(Operate("set?version=none").status, 400);
    EXPECT_EQ(AnswerOperator(world.service, {"http://control/set?version=silent"}).status, 405); // any page's picture could
    // "current" was the last of the cases, so this answer shows that neither the unknown version
    // nor the refused request changed anything.
    EXPECT_EQ(ask(), "1.0.0 1.0.0");
}

TEST_F(ControlTest, Clients) {
    PracticeClient client(world);
    client.Enter();
    const std::string user = "user=" + EscapeUrl(client.game.MySelf()->name);
    // %7B%7D is an escaped {}, which must reach the client unescaped, with the action as a Short.
    Operate("message?type=MAINTENANCE&action=4&json=%7B%7D&" + user);
    EXPECT_EQ(client.Next(ServerCommandTypes::MESSAGE_POPUP), TypedArray({"MAINTENANCE", Short(4), "{}"}));
    Operate("room?name=slots&" + user);
    world.Run(0.1);
    EXPECT_EQ(client.game.Room()->name, "slots");
    Operate("cut?reason=kick&" + user);
    world.Run(0.1);
    EXPECT_FALSE(client.game.IsConnected());
    // The name belonged to a player who has been cut off, so there is nobody left to cut.
    EXPECT_EQ(Operate("cut?" + user).status, 404);
}

TEST_F(ControlTest, PutsPeopleToOneTable) {
    std::array clients{PracticeClient(world), PracticeClient(world)};
    for (PracticeClient& client : clients) client.Enter();
    const auto name = [&](int i) { return EscapeUrl(clients[std::size_t(i)].game.MySelf()->name); };
    const std::string table = "table?user=" + name(0);
    // Both refusals must leave the first player without a table, or the third command could not
    // seat him.
    EXPECT_EQ(Operate(table + "&with=Nobody").status, 404);
    EXPECT_EQ(Operate(table + "&seats=9").status, 409);
    EXPECT_EQ(Operate(table + "&with=" + name(1)).status, 200);
    world.Run(20);
    EXPECT_EQ(clients[0].game.Room()->name, clients[1].game.Room()->name);
    EXPECT_TRUE(clients[0].game.Room()->name.starts_with("pino"));
}

// Until the player has come to the lobby, and once.
TEST_F(ControlTest, APostboxWaitsForTheNextLogin) {
    const std::string session = world.NewSession();
    const auto welcome = [&] { return world.Ask("welcome", {{"session", session}}); };
    const std::string uid = "uid=" + welcome()["player"]["uid"].get<std::string>();
    EXPECT_EQ(Operate("postbox?type=OFFERS_AVAILABLE&action=5&json=%7B%22icon%22%3A6%7D&" + uid).status, 200);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(Operate("gift?chips=500&" + uid).status, 200);
    // Asking twice shows that reading the welcome data uses nothing up: two gifts of 500 stay 2
    // gifts worth 1000.
    for (int i = 0; i < 2; ++i) {
        const auto answer = welcome();
        EXPECT_EQ(answer["postbox"].dump(), R"([{"message":"OFFERS_AVAILABLE","params":{"icon":6},"type":5}])");
        EXPECT_EQ(answer["gifts"], 2);
        EXPECT_EQ(answer["gifts_total_value"], 1000);
    }
    PracticeClient client(world);
    client.LogIn(session);
    // Neither logging in nor being in another room empties the postbox; only the lobby, entered
    // below, does.
    world.service.PutIntoRoom(*world.service.FindPlayer(client.game.MySelf()->name), "pino_1");
    EXPECT_EQ(welcome()["gifts"], 2);
    client.Send(ServerCommandTypes::JOIN_MAIN_LOBBY);
    world.Run(0.1);
    client.game.KillConnection();
    world.Run(0.1);
    EXPECT_TRUE(welcome()["postbox"].empty());
    EXPECT_EQ(welcome()["gifts"], 0);
}

} // namespace
} // namespace pino::practice
