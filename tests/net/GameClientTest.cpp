#include <gmock/gmock.h>

#include "net/EchoService.h"
#include "net/GameClient.h"
#include "net/InProcessTransport.h"

namespace pino {
namespace {

using testing::ElementsAre;

struct GameClientTest : testing::Test {
    EchoService service;
    InProcessTransport transport{service};
    GameClient client{transport};
    Heard heard{client};

    std::vector<std::string> Run() {
        transport.Step();
        client.ProcessEvents();
        return std::exchange(heard.log, {});
    }
};

TEST_F(GameClientTest, LoginRoomAndMessages) {
    client.Send(PublicMessageRequest{"dropped"});
    client.Connect("server", 9933);
    EXPECT_FALSE(client.IsConnected());
    EXPECT_THAT(Run(), ElementsAre("CONNECTION 1"));
    EXPECT_TRUE(client.IsConnected());
    EXPECT_FALSE(client.MySelf());

    client.Send(LoginRequest{"session", "", "pino", {{"pv", Short(6)}}});
    EXPECT_THAT(Run(), ElementsAre("LOGIN session 6", "ROOM_JOIN Lobby"));
    EXPECT_EQ(client.MySelf()->name, "session");
    EXPECT_EQ(client.Zone(), "pino");
    EXPECT_EQ(client.RoomCount(), 3);

    client.Send(ExtensionRequest{"23", {{"", TypedArray{Short(2), Short(11)}}}});
    client.Send(PublicMessageRequest{"hello"});
    client.Send(ExtensionRequest{"46", {}});
    EXPECT_THAT(Run(), ElementsAre("23 c0 2 11", "PUBLIC_MESSAGE session: hello", "46 c1"));

    service.session->Send(SocketEvent::ROOM_VARIABLES_UPDATE, {.room = {7, "", {{"usercount", 12}}}});
    Run();
    EXPECT_EQ(client.Room()->name, "Lobby");
    EXPECT_EQ(client.Room()->variables.Get<Int>("usercount"), 12);
}

TEST_F(GameClientTest, EveryEndOfAConnectionIsHeardOnce) {
    const auto connect = [&] {
        client.Connect("server", 9933);
        Run();
    };
    connect();
    service.session->Close("kick");
    EXPECT_THAT(Run(), ElementsAre("CONNECTION_LOST kick"));
    EXPECT_FALSE(client.IsConnected());
    EXPECT_EQ(service.session, nullptr);

    connect();
    client.Send(ExtensionRequest{"23", {}});
    client.KillConnection();
    EXPECT_THAT(Run(), ElementsAre("CONNECTION_LOST "));
    EXPECT_EQ(service.session, nullptr);

    connect();
    client.Disconnect();
    EXPECT_THAT(Run(), ElementsAre());
    EXPECT_EQ(service.session, nullptr);

    transport.isReachable = false;
    client.Connect("server", 9933);
    EXPECT_THAT(Run(), ElementsAre("CONNECTION 0"));
    EXPECT_THAT(Run(), ElementsAre());
}

TEST_F(GameClientTest, AFailingRequestEndsAlone) {
    client.Connect("server", 9933);
    Run();
    client.Send(ExtensionRequest{"no number", {}}); // the service throws
    client.Send(ExtensionRequest{"46", {}});
    EXPECT_THAT(Run(), ElementsAre("46 c0"));
}

TEST_F(GameClientTest, AListenerMayConnectAnew) {
    struct Reconnect {
        GameClient& client;
        int losses = 0;
        void Hear(SocketEvent event, const SocketEventData&) {
            if (event == SocketEvent::CONNECTION_LOST && ++losses == 1) client.Connect("server", 9933);
        }
    } reconnect{client};
    client.onEvent.AddListener(&reconnect, &Reconnect::Hear);
    client.Connect("server", 9933);
    Run();
    client.KillConnection();
    EXPECT_THAT(Run(), ElementsAre("CONNECTION_LOST "));
    EXPECT_THAT(Run(), ElementsAre("CONNECTION 1"));
}

TEST(GameClient, AMessageThatMakesNoSenseEndsTheConnection) {
    struct BrokenServer : IGameTransport, IGameConnection {
        std::vector<ConnectionEvent> events{
            {ConnectionEvent::MESSAGE, Encode(GameRequest(PublicMessageRequest{"a"}))},
            {ConnectionEvent::OPENED}};
        std::unique_ptr<IGameConnection> Connect(const std::string&, int) override {
            return std::make_unique<BrokenServer>();
        }
        void Send(std::string) override {}
        void Cut() override {}
        std::optional<ConnectionEvent> NextEvent() override {
            if (events.empty()) return {};
            const ConnectionEvent event = events.back();
            events.pop_back();
            return event;
        }
        bool HasEvent() const override { return !events.empty(); }
    } transport;
    GameClient client(transport);
    Heard heard(client);
    client.Connect("server", 1);
    client.ProcessEvents();
    EXPECT_THAT(heard.log, ElementsAre("CONNECTION 1", "CONNECTION_LOST protocol"));
}

} // namespace
} // namespace pino
