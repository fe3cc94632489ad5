// Clans as players live in them: whole clients at one practice service.
#include <gtest/gtest.h>

#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "net/InProcessTransport.h"
#include "people/ClanMembership.h"
#include "practice/Features.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Another client of the first one's service.
class SameServers : public Servers {
public:
    explicit SameServers(PracticeService& aService) : service(aService) {}
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return game; }
    void Step() override { game.Step(), web.Step(); }
    PracticeService* Practice() override { return &service; }

private:
    PracticeService& service;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }};
};

struct PlayerAtClient : Driver {
    PlayerAtClient(Client& aClient, std::function<void(double)> step, Vec2 size) : Driver(aClient.GetWorld(), std::move(step)), client(aClient) {
        client.GetWorld().System<Screen>().SetMobile(true);
        client.GetWorld().System<Screen>().SetSize(size);
        client.Start();
    }
    void Enter() {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        WaitFor("Button_Quickjoin", 20);
        Run(1);
        client.Practice()->FindPlayer(User().Name())->account->hasMail = true;
        client.Context().GetInstance<LoginData>()->verified = true;
    }
    KavrinUser& User() { return *client.Context().GetInstance<KavrinUser>(); }
    template <class... Payload>
    void Tell(EnumValue event, Payload... payload) {
        client.Context().dispatcher.Dispatch(event, std::move(payload)...);
    }
    std::string TextOf(const char* name) { return WaitFor(name).GetInChildren<Text>()->GetText(); }
    void Confirm(const char* start = "") { // a message that begins so
        EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").starts_with(start)) << TextOf("POPUP_MESSAGE/Text_Message");
        Run(0.5);
        Click("POPUP_MESSAGE/Button_OK");
        Run(0.5);
    }
    Client& client;
};

TEST(ClansJourney, APlayerFindsAClan) {
    Client client(ClientSetup{.language = "en"});
    PlayerAtClient player(client, [&](double seconds) { client.Step(seconds); }, {390, 844});
    player.Enter();
    player.Tell(CompetitionEvent::CLANS);
    player.Click("POPUP_CLAN_MAIN/Button_Search_Clan");
    player.Click("Input_Search");
    player.Type("lucky");
    player.Click("CLAN_SEARCH/Button_Search");
    player.Run(1);
    player.Click("CLAN_SEARCH/Button_Clan");
    EXPECT_EQ(player.TextOf("POPUP_CLAN_INFO/Text_Name_Clan"), "The Lucky Dabb");
    player.Click("POPUP_CLAN_INFO/Button_Apply");
    player.Confirm("Your application");
    EXPECT_TRUE(player.TextOf("POPUP_MESSAGE/Text_Message").ends_with("invites you to the clan The Lucky Dabb."));
    player.Confirm();
    player.Click("CLAN_INBOX/Button_Add");
    player.Confirm("Welcome to The Lucky Dabb");
    EXPECT_EQ(player.TextOf("POPUP_CLAN_MAIN/Text_Clan_Name"), "The Lucky Dabb");
    player.Click("POPUP_CLAN_MAIN/Button_Members");
    player.WaitFor("POPUP_CLAN_MEMBERS/Text_Trust");
    EXPECT_EQ(player.User().MyClan()->members.size(), 9u);
}

} // namespace
} // namespace pino
