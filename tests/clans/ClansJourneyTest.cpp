// Clans as players live in them: whole clients at one practice service.
#include <gmock/gmock.h>

#include "clans/ClanRecords.h"
#include "clans/profile/ClanProfile.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LoginEvent.h"
#include "events/PageEvents.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/ServerEvent.h"
#include "net/InProcessTransport.h"
#include "people/ClanMembership.h"
#include "people/chat/ChatModel.h"
#include "practice/Control.h"
#include "practice/Features.h"
#include "practice/House.h"
#include "profile/Settings.h"
#include "profile/levels/Leveling.h"
#include "runtime/draw/Picture.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"
#include "support/FarServers.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/inputs/SearchBar.h"
#include "ui/lists/Waiting.h"

namespace pino {
namespace {

// Another client of the first one's service.
class SameServers : public Servers {
public:
    // The service is borrowed from the first client, so that client has to outlive this one.
    explicit SameServers(PracticeService& aService) : service(aService) {}
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return game; }
    // Moves this client's two connections on, but not the service, which is not this object's to
    // step.
    void Step() override { game.Step(), web.Step(); }
    PracticeService* Practice() override { return &service; }

private:
    // Has to stay above the transport, which is built from it: members are initialised in the
    // order in which they are declared.
    PracticeService& service;
    InProcessTransport game{service};
    // Web requests go straight into the shared service, so what one client saves there is what the
    // other one reads.
    InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }};
};

// One person at one client. The driver underneath looks for things and taps them, and moves time
// on through the step function it is given; with two clients that function has to step both, or
// one would wait for an answer that the other never gets to cause.
struct PlayerAtClient : Driver {
    PlayerAtClient(Client& aClient, std::function<void(double)> step, Vec2 size) : Driver(aClient.GetWorld(), std::move(step)), client(aClient) {
        // Taller than wide means a phone: 390 by 844 gets the mobile layout, 1280 by 720 the
        // desktop one. Both settings come before Start, so that the first screen is already built
        // for them.
        client.GetWorld().System<Screen>().SetMobile(size.x < size.y);
        client.GetWorld().System<Screen>().SetSize(size);
        client.Start();
    }
    // Leads from the first start into the lobby. The question about a profile is turned down
    // first, since it lies in the way, and only then does the button for quick play tell that the
    // lobby has been reached.
    void Enter() {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        WaitFor("Button_Quickjoin", 20);
        Run(1);
        // The service's account and the client's login data each have a flag of their own, so both
        // are set; changing one here does not change the other.
        client.Practice()->FindPlayer(User().Name())->account->isVerified = true;
        client.Context().GetInstance<LoginData>()->verified = true;
    }
    KavrinUser& User() { return *client.Context().GetInstance<KavrinUser>(); }
    // Raises an event directly, as if some part of the app had done so, which spares the way
    // through the menus. Listeners read the payload by its type, so it has to be exactly the type
    // they expect; this is why an error code is cast to int further down.
    template <class... Payload>
    void Tell(EnumValue event, Payload... payload) {
        client.Context().dispatcher.Dispatch(event, std::move(payload)...);
    }
    // Waits until the object is shown and reads the first text found in or below it, so a name
    // with several texts beneath it yields just one of them.
    std::string TextOf(const char* name) { return WaitFor(name).GetInChildren<Text>()->GetText(); }
    int Lead(int chips) { // a clan of his own, with so much in its bank
        practice::ClanBook& book = client.Practice()->Features().clans.Book();
        // The clan starts with ten places. Tests below count on that: "2 / 10" members, and a
        // league ticket of 10 * 10 = 100 chips.
        const int cid = book.Found("Aces and Jacks", "ACE", 10);
        book.SetRole(cid, User().Uid(), ClanRole::LEADER);
        // The chips are booked before the clan's data is copied below. The other way round, the
        // client would begin with an empty bank although the service knows of the gift.
        EXPECT_TRUE(book.Book("a gift", cid, User().Uid(), chips, practice::ClanBooking::DONATION));
        // The client is not told by the service but gets a membership made by hand. Data and role
        // are copies: later changes to the book reach the client only through messages. The list
        // of members is not filled here and comes with the client's own requests.
        auto membership = ClanMembership::Of(std::make_shared<ClanInfo>(book.Find(cid)->info));
        membership->clanRole = ClanRole::LEADER;
        membership->clanData = book.Find(cid)->data;
        User().AddClan(membership);
        return cid;
    }
    void Confirm(const char* start = "") { // a message that begins so
        // Throws instead of just noting a failure, because the taps that follow would otherwise
        // hit whatever lies there and hide the cause.
        if (!RunUntil([this] { return FindShown("POPUP_MESSAGE"); })) throw std::runtime_error("nobody says: " + std::string(start));
        EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").starts_with(start)) << TextOf("POPUP_MESSAGE/Text_Message");
        Run(0.5);
        Click("POPUP_MESSAGE/Button_OK");
        // Gives the message time to close. Without it, a second Confirm straight afterwards would
        // find the old message still shown and compare the wrong text.
        Run(0.5);
    }
    Client& client;
};

// A phone with a practice service of its own and a player who is already in the lobby. The
// language is fixed to English because the tests compare the beginnings of messages.
struct ClansJourney : testing::Test {
    explicit ClansJourney(Vec2 size = {390, 844}, int chips = 2000)
        : client({.language = "en"}, PracticeOptions{.chips = chips}), player(client, [this](double seconds) { client.Step(seconds); }, size) {
        player.Enter();
    }
    // Declared before the player, who keeps a reference to it and starts it while being
    // constructed.
    Client client;
    PlayerAtClient player;
};
// The same journey on a wide screen, where clans have pages in the lobby instead of one popup. The
// player has 5000 chips here.
struct ClansOnDesktops : ClansJourney {
    ClansOnDesktops() : ClansJourney({1280, 720}, 5000) {}
};

TEST_F(ClansOnDesktops, WhatIsOpenFollowsTheOwnClan) {
    const int cid = player.Lead(1);
    const ClanMembershipPtr own = player.User().MyClan();
    // The membership is taken away but kept in the pointer above, so that the helper can give back
    // the very same clan whenever it needs one.
    player.User().RemoveClan(cid);
    // Checks one thing on offer three times: without a clan, with it, and without it again. The
    // dialog stays open throughout, so what it offers has to change in place and also change back.
    const auto expect = [&](const auto& offered, int outside, int inside) {
        player.Run(0.5);
        EXPECT_EQ(offered(), outside);
        player.User().AddClan(own);
        player.Run(0.5);
        EXPECT_EQ(offered(), inside);
        player.User().RemoveClan(cid);
        player.Run(0.5);
        EXPECT_EQ(offered(), outside);
    };
    player.Tell(PlayerEvent::PLAYER_CLICKED, std::make_shared<PlayerInfo>(PlayerInfo{.uid = "4711", .name = "Rosa", .client = "ios"}));
    expect([&] { return int(player.FindShown("POPUP_PLAYER_INFO/Button_Invite") != nullptr); }, 0, 1);
    player.Click("POPUP_PLAYER_INFO/Button_Close");
    player.Click("Button_Create_Table");
    // The choice of privacy has two entries for anybody and a third for whoever has a clan.
    expect([&] { return int(player.WaitFor("Dropdown_Privacy").Require<KavrinDropDown>().Options().size()); }, 2, 3);
    player.Tell(ClanEvent::INBOX); // a message has led him there
    player.Run(0.5);
    EXPECT_FALSE(player.FindShown("Dropdown_Privacy")) << "the form lies over what he wants to see";
}

TEST_F(ClansOnDesktops, ANewNameIsSeenWhereverTheClanIsOpen) {
    const int cid = player.Lead(1);
    // Opens three views on top of each other: the search, the clan's info and its history. Each
    // keeps the clan's name for itself and has to learn of the new one although two of them are
    // covered.
    player.Tell(CompetitionEvent::CLANS);
    player.Click("Button_Search_Clans");
    player.WaitFor("PAGE_CLAN_SEARCH/Button_Clan", 10);
    player.Tell(ClanEvent::INFO, player.User().MyClan());
    player.Run(1);
    player.Tell(ClanEvent::HISTORY, player.User().MyClan());
    player.Run(1);
    client.Practice()->Features().clans.Book().Rename(cid, "A new name", "NEW");
    // The book was changed behind the client's back. This command sets the news going, and the
    // client learns the new name from the service as any member would.
    client.Context().GetInstance<IServer>()->Send(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)});
    player.Run(2);
    // From the topmost view to the lowest, the reverse of the order in which they were opened,
    // since Escape closes the uppermost and uncovers the next.
    for (const char* place : {"POPUP_CLAN_HISTORY/Text_Clan", "POPUP_CLAN_INFO/Text_Name_Clan", "PAGE_CLAN_SEARCH/Text_Name"}) {
        EXPECT_EQ(player.TextOf(place), "A new name") << place;
        player.Press(Key::ESCAPE);
        player.Run(1);
    }
}

// Somebody else renames it, or dismisses him, while he looks at his chats or writes.
TEST_F(ClansJourney, ItsChatFollowsTheClan) {
    const int cid = player.Lead(1);
    const auto rename = [&](const char* name) {
        client.Practice()->Features().clans.Book().Rename(cid, name, "NEW");
        client.Context().GetInstance<IServer>()->Send(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)});
        player.Run(2);
    };
    player.Tell(ChatEvent::CHAT_PARTNERS);
    player.WaitFor("CLAN_CONVERSATION_CHAT", 10);
    rename("Kings and Queens");
    EXPECT_EQ(player.TextOf("CLAN_CONVERSATION_CHAT/Text_Name"), "Kings and Queens");
    player.Click("CLAN_CONVERSATION_CHAT/Button_Chat");
    // The question about the terms may come or not, so it gets one second and is answered only if
    // it is there.
    if (player.RunUntil([&] { return player.FindShown("POPUP_GOOGLE_PLAY_POLICY") != nullptr; }, 1)) player.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    player.WaitFor("POPUP_CHAT/Text_Chatpartner_Clan");
    rename("Tens and Nines");
    EXPECT_EQ(player.TextOf("POPUP_CHAT/Text_Chatpartner_Clan"), "Tens and Nines");
    // The headline of a clan's chat leads to the clan's info. That has to show the latest name
    // too, not the one the chat was opened with.
    player.Click("POPUP_CHAT/Text_Popup_Headline");
    EXPECT_EQ(player.TextOf("POPUP_CLAN_INFO/Text_Name_Clan"), "Tens and Nines");
    player.Click("POPUP_CLAN_INFO/Button_Close");
    player.Click("POPUP_CHAT/Button_Popup_Return");
    player.WaitFor("CLAN_CONVERSATION_CHAT", 10);
    // Removed at the client alone, while the list of chats is open. The entry has to go without
    // the list being opened again.
    player.User().RemoveClan(cid);
    player.Run(2);
    EXPECT_FALSE(player.FindShown("CLAN_CONVERSATION_CHAT")) << "nobody there would answer him";
}

// The service was so slow that he has logged in anew meanwhile, and knows nothing of his clan.
TEST_F(ClansJourney, AClanThatWasFoundedLateIsFound) {
    // The clan goes from the client but stays in the service's book, which is just the state the
    // test needs: one side knows of it, the other does not.
    player.User().RemoveClan(player.Lead(1));
    player.Tell(BackendResponseEvent::ERROR, int(BackendErrorType::ERROR_CLAN_USER_ALREADY_HAS_MAIN_CLAN));
    player.Run(0.5);
    player.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    // Once the error is read, the client has to fetch the clan by itself. Nothing in the test
    // gives it back, so a clan that turns up within twenty seconds can only have come from the
    // service.
    EXPECT_TRUE(player.RunUntil([&] { return player.User().MyClan() != nullptr; }, 20));
}

TEST_F(ClansJourney, APlayerFindsAClan) {
    player.Tell(CompetitionEvent::CLANS);
    player.Click("POPUP_CLAN_MAIN/Button_Search_Clan");
    player.Click("Input_Search");
    // Small letters and a trailing blank, as a phone's keyboard likes to add, still have to find
    // "The Lucky Dabb".
    player.Type("lucky ");
    player.Click("CLAN_SEARCH/Button_Search");
    player.Run(1);
    player.Click("CLAN_SEARCH/Button_Clan");
    const auto place = [&] { return client.GetWorld().System<Input>().PlaceOnScreen(player.WaitFor("POPUP_CLAN_INFO/Button_History")); };
    // Measured while the info knows only what the search told of the clan. The button for applying
    // appears with the rest of the data, and the second measurement after that shows whether the
    // layout has jumped.
    const Vec2 before = place();
    EXPECT_FALSE(player.FindShown("POPUP_CLAN_INFO/Button_Apply"));
    player.WaitFor("POPUP_CLAN_INFO/Button_Apply");
    player.Run(0.5);
    EXPECT_LT((place() - before).Length(), 10) << "what else is known of the clan moves the button";
    EXPECT_EQ(player.TextOf("POPUP_CLAN_INFO/Text_Name_Clan"), "The Lucky Dabb");
    EXPECT_FALSE(client.GetWorld().System<Input>().IsReachable(player.WaitFor("POPUP_CLAN_MAIN/Button_Close"))); // behind the dialog
    player.Click("POPUP_CLAN_INFO/Button_Apply");
    player.Run(6); // the answer leaves time to read that
    player.Confirm("Your application");
    // Two messages follow each other. The first confirms that the application was sent and the
    // second brings the clan's invitation, so the test waits again before it reads the end of the
    // text.
    player.WaitFor("POPUP_MESSAGE/Text_Message", 10);
    EXPECT_TRUE(player.TextOf("POPUP_MESSAGE/Text_Message").ends_with("invites you to the clan The Lucky Dabb."));
    player.Confirm();
    player.Click("CLAN_INBOX/Button_Add");
    // Accepting leads straight to the clan's own page; the name is read there without any further
    // tap.
    player.Confirm("Welcome to The Lucky Dabb");
    EXPECT_EQ(player.TextOf("POPUP_CLAN_MAIN/Text_Clan_Name"), "The Lucky Dabb");
    player.Click("POPUP_CLAN_MAIN/Button_Members");
    player.WaitFor("POPUP_CLAN_MEMBERS/Text_Trust");
    EXPECT_EQ(player.User().MyClan()->members.size(), 9u);
}

TEST_F(ClansJourney, WhoSwipesOnFromTheSearchStopsWriting) {
    // The driver acts as a finger from here on. The test is about a swipe that begins on the field
    // itself, where a tap would select it.
    player.isFinger = true;
    player.Tell(CompetitionEvent::CLANS);
    player.Click("POPUP_CLAN_MAIN/Button_Search_Clan");
    player.Click("CLAN_SEARCH/Input_Search");
    player.Run(0.5);
    const Vec2 field = *player.FindPlace(player.WaitFor("CLAN_SEARCH/Input_Search"));
    // Drags 130 to the left from the field, which turns to the next page. The field must lose its
    // selection although the finger came down on it.
    player.Drag(field, field - Vec2{130, 0});
    EXPECT_FALSE(client.GetWorld().System<Input>().Selected()) << "the keyboard would lie over the inbox";
}

// Some answers were written before the officer said no, or dismissed somebody.
TEST(ClansOnASlowLine, WhoWasSentAwayDoesNotComeBack) {
    // Set by the factory below while the client is being built. The client owns the servers, so
    // the pointer is good for as long as the client lives and lets the test change the delay
    // later.
    FarServers* servers = nullptr;
    Client client(ClientSetup{.language = "en"}, [&](World& world) {
        auto made = std::make_unique<FarServers>(world.GetClock());
        servers = made.get();
        return made;
    });
    PlayerAtClient player(client, [&](double seconds) { client.Step(seconds); }, {390, 844});
    player.Enter();
    const int cid = player.Lead(0);
    for (int i = 0; i < 5; ++i) client.Practice()->Features().clans.Book().Apply(cid, client.Practice()->House().people.Computers()[i]->uid);
    player.Tell(CompetitionEvent::CLANS);
    player.Click("POPUP_CLAN_MAIN/Button_Invitations");
    player.WaitFor("CLAN_INBOX/Button_Remove#5");
    player.Run(1);
    // The place is remembered instead of the button. Both taps go to the same spot, 0.4 seconds
    // apart, as those of an impatient finger would.
    const Vec2 first = *player.FindPlace(player.WaitFor("CLAN_INBOX/Button_Remove"));
    for (int tap = 0; tap < 2; ++tap, player.Run(0.4)) player.ClickAt(first); // not the next one, who has moved up
    // Five applied and one was declined, so there is still a fourth. Had the second tap counted as
    // well, three would be left and this would never appear.
    player.WaitFor("CLAN_INBOX/Button_Remove#4");
    // From now on answers take 1.5 seconds. Until here the line was quick, so that the inbox could
    // fill.
    servers->delay = 1.5;
    for (int left = 3; left > 0; --left) {
        player.Click("CLAN_INBOX/Button_Remove", 10);
        // Watches for two seconds, longer than the delay, that a declined applicant does not
        // return with a list written earlier. With left = 3 there must be no fourth button, and
        // with left = 1 no second one.
        EXPECT_FALSE(player.RunUntil([&] { return player.FindShown(fmt::format("CLAN_INBOX/Button_Remove#{}", left + 1)); }, 2)) << left;
    }

    const auto own = player.User().MyClan();
    for (int i = 0; i < 4; ++i) client.Practice()->Features().clans.Book().SetRole(cid, client.Practice()->House().people.Computers()[i]->uid, ClanRole::MEMBER);
    // Long enough for the regular refresh of the members plus the delay of the line. The leader
    // and four others make five.
    player.Run(14);
    ASSERT_EQ(own->members.size(), 5u);
    std::size_t known = 5;
    // The check sits in the listener because a dismissed member might come back for a moment only.
    // Looking at the list now and then could miss that, whereas here each change is compared with
    // the one before.
    own->onMembersChanged.AddListener(&player, [&] {
        EXPECT_LE(own->members.size(), known);
        known = own->members.size();
    });
    while (own->members.size() > 1) {
        player.Tell(ClanEvent::MEMBER_ROLE_CHANGE, ClanMemberRoleData{own->members.back(), ClanMemberAction::KICK_MEMBER, own});
        // Asks for the list ten times within a second, before the dismissal is confirmed. These
        // answers still name the member and arrive, because of the delay, around or after the
        // moment he is gone. That is the overlap the listener watches.
        for (int i = 0; i < 10; ++i, player.Run(0.1)) client.Context().GetInstance<IServer>()->Send(ServerCommandTypes::CLAN_MEMBERS, {Int(0), Int(cid)});
        player.Confirm("Dismiss");
        player.Confirm("The player no longer");
    }

    // Whoever logs out before the service has answered his no still finds the others when he is back.
    for (int i = 5; i < 7; ++i) client.Practice()->Features().clans.Book().Apply(cid, client.Practice()->House().people.Computers()[i]->uid);
    // The two new applications were entered in the book without news, so this event makes the
    // client ask for them.
    player.Tell(ClanEvent::DATA_CHANGED, own);
    player.Click("CLAN_INBOX/Button_Remove", 10);
    // Logs out without running any time after the tap, so the answer to the refusal is still on
    // its way. What the client had noted about it must not keep the other applicant out of the
    // inbox after the new login.
    player.Tell(ProfileEvent::LOGOUT);
    player.Click("Button_Anonymous_Login", 10);
    player.WaitFor("Button_Quickjoin", 30);
    player.Run(1);
    player.Tell(ClanEvent::INBOX);
    player.WaitFor("CLAN_INBOX/Button_Remove", 10);
}

// Whoever looks at an applicant before he answers finds a way to invite him there, too.
TEST_F(ClansJourney, AnInvitationAnswersTheApplication) {
    const int cid = player.Lead(100);
    practice::ClanBook& clans = client.Practice()->Features().clans.Book();
    const auto& computers = client.Practice()->House().people.Computers();
    // Picks the first computer player without a clan of his own. Somebody who has one could be
    // invited only as a guest, which would be another case.
    clans.Apply(cid, (*std::ranges::find_if(computers, [&](const auto* each) { return !clans.OwnClanOf(each->uid); }))->uid);
    player.Tell(ClanEvent::INBOX);
    // The row is found through its button, so that the tap below can go to the applicant's name in
    // that same row and open his profile, not the clan's answer.
    const SceneObject& row = *player.WaitFor("CLAN_INBOX/Button_Add").Parent();
    player.Run(1);
    player.ClickAt(*player.FindPlace(*row.FindDeepChild("Text_Name")->Parent()));
    player.Click("POPUP_PLAYER_INFO/Button_Invite");
    player.Confirm("Invite ");
    // The application is gone before the success message is read, since the invitation itself has
    // answered it.
    EXPECT_TRUE(clans.ApplicationsTo(cid).empty());
    player.Confirm("The invitation");
    player.Click("POPUP_PLAYER_INFO/Button_Close");

    // Another officer was quicker, or did not hear that it had worked.
    const std::string invited = clans.Invitations().front().uid;
    // The same person applies again while his invitation is open. Inviting him a second time is
    // refused by the service, and this error must leave the application where it is.
    clans.Apply(cid, invited);
    player.Tell(ClanEvent::DATA_CHANGED, player.User().MyClan());
    player.Click("CLAN_INBOX/Button_Add");
    player.Confirm("Invite ");
    player.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    player.Run(1);
    EXPECT_EQ(clans.ApplicationsTo(cid).size(), 1u) << "he may still refuse the invitation";

    // Makes the next request fail with the other error. Whoever is already a member needs no
    // answer any more, so here the application is dropped although the invitation failed, unlike
    // in the case above.
    client.Practice()->switches.nextBackendError = int(BackendErrorType::ERROR_CLAN_USER_ALREADY_MEMBER);
    player.Click("CLAN_INBOX/Button_Add");
    player.Confirm("Invite ");
    player.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    player.Run(1);
    EXPECT_TRUE(clans.ApplicationsTo(cid).empty()) << "he has what he wanted";
}

TEST_F(ClansJourney, TheOpenInboxShowsAnApplicantThoughTheAnswerAboutHimWasLost) {
    const int cid = player.Lead(1);
    player.Tell(ClanEvent::INBOX);
    player.Run(1);
    auto& clans = client.Practice()->Features().clans;
    clans.Book().Apply(cid, client.Practice()->House().people.Computers()[0]->uid);
    // Set before the news is sent, because the news makes the client ask for the list, and that
    // very answer has to be the one that is lost.
    practice::Operate(*client.Practice(), "/set?loseAnswer=clan/clan_player_application_list");
    clans.TellApplications(cid);
    // Nothing further is sent, so the applicant can appear only if the open inbox asks again by
    // itself. Seventy seconds leave room for that.
    player.WaitFor("CLAN_INBOX/Button_Remove", 70);
}

// Two clans invite at once: whoever has looked into his inbox is not told of the other one later.
TEST_F(ClansJourney, TheInboxAnswersAllMessagesAboutIt) {
    auto& clans = client.Practice()->Features().clans;
    for (const int cid : {clans.Book().All()[0], clans.Book().All()[1]}) {
        clans.Book().Invite(cid, player.User().Uid(), ClanRole::MEMBER);
        // The inviter is the first of the clan's members. Entering the invitation and telling of
        // it are two steps, so both are needed before the player's client hears anything.
        clans.TellInvitation(cid, clans.Book().MembersOf(cid).front().uid, player.User().Uid());
        player.Run(1);
    }
    player.Confirm(); // shows the inbox
    player.Click("CLAN_INBOX/Button_Add");
    player.Confirm("Welcome to ");
    player.Click("POPUP_CLAN_MAIN/Button_Close");
    player.Run(1);
    // The second clan's invitation was announced too, but its message must not come up later: the
    // player saw both in the inbox.
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));
}

// While the leader is away from his device.
TEST_F(ClansJourney, OneMessageTellsOfAllWhoApply) {
    const int cid = player.Lead(1);
    auto& clans = client.Practice()->Features().clans;
    const auto& computers = client.Practice()->House().people.Computers();
    // News of applications carries no more than the clan, and the client then asks for the list.
    // The second of time lets that exchange finish before anything is checked.
    const auto tell = [&] { clans.TellApplications(cid), player.Run(1); };
    // The news is sent after each application, so the client hears three times. One close has to
    // be enough, which shows that the messages were merged and not stacked.
    for (int i = 0; i < 3; ++i, tell()) clans.Book().Apply(cid, computers[i]->uid);
    player.Click("POPUP_MESSAGE/Popup_Header/Button_Close");
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));
    clans.Book().Apply(cid, computers[3]->uid), tell();
    tell(); // once more, without news
    EXPECT_TRUE(player.FindShown("POPUP_MESSAGE"));
    clans.Book().DropApplication(cid, computers[3]->uid), tell();
    EXPECT_TRUE(player.FindShown("POPUP_MESSAGE")) << "three still wait";
    // The number goes from four to three and back to four. Going back up must not put a second
    // message over the one that is still open, so one close clears the screen again.
    clans.Book().Apply(cid, computers[3]->uid), tell();
    player.Click("POPUP_MESSAGE/Popup_Header/Button_Close");
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE")) << "as many as before, and one message";
    clans.Book().Apply(cid, computers[4]->uid), tell();
    // Somebody else answers all five. The open message then has nothing left to tell and has to go
    // without being tapped.
    for (int i = 0; i < 5; ++i) clans.Book().DropApplication(cid, computers[i]->uid);
    tell();
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE")) << "an officer has answered them";
}

// Once the first is answered the second moves up under the finger.
TEST_F(ClansJourney, TwoTapsAnswerOneInvitation) {
    auto& clans = client.Practice()->Features().clans;
    for (const int cid : {clans.Book().All()[0], clans.Book().All()[1]}) {
        clans.Book().Invite(cid, player.User().Uid(), ClanRole::GUEST);
        // No time passes between the two invitations, so both are there when the first message is
        // confirmed and both rows stand in the inbox.
        clans.TellInvitation(cid, clans.Book().MembersOf(cid).front().uid, player.User().Uid());
    }
    player.Confirm();
    player.Run(1);
    const Vec2 no = *player.FindPlace(player.WaitFor("CLAN_INBOX/Button_Remove"));
    for (int tap = 0; tap < 2; ++tap, player.Run(0.4)) player.ClickAt(no);
    // The count is taken from the service. Two refusals sent would leave none, whatever the inbox
    // shows.
    EXPECT_EQ(clans.Book().InvitationsOf(player.User().Uid()).size(), 1u);
}

TEST_F(ClansJourney, AnInvitationGoesWithItsClan) {
    practice::ClanBook& clans = client.Practice()->Features().clans.Book();
    // The invitation exists only at the client; the service is asked about the clan when its row
    // is tapped. By then the clan is dissolved, and the answer has to clear the stale row as well.
    player.User().AddClanInvitation(ClanMembership::Of(std::make_shared<ClanInfo>(clans.Find(clans.All()[0])->info)));
    player.Tell(ClanEvent::INBOX);
    player.WaitFor("CLAN_INBOX/Button_Add");
    clans.Dissolve(clans.All()[0]);
    player.Click("CLAN_INBOX/Button_Clan");
    player.Confirm("This clan does not exist");
    EXPECT_FALSE(player.FindShown("CLAN_INBOX/Button_Add"));
}

TEST_F(ClansJourney, TheOpenInboxShowsWhoHasInvitedWhileTheLineWasDown) {
    player.Tell(ClanEvent::INBOX);
    player.Run(1);
    practice::ClanBook& clans = client.Practice()->Features().clans.Book();
    // Entered without TellInvitation, since news sent during a broken connection would not arrive.
    // The event for the new connection has to make the open inbox ask again.
    clans.Invite(clans.All()[0], player.User().Uid(), ClanRole::GUEST);
    player.Tell(ServerEvent::RECONNECT);
    player.WaitFor("CLAN_INBOX/Button_Add", 15);
}

// Who is back in the lobby before he has read that an invitation waits is told so once.
TEST_F(ClansJourney, OneReminderIsOpenAtATime) {
    // The clan 99 is made up at the client, which is enough for a reminder, because that looks at
    // the invitations the client already holds.
    player.User().AddClanInvitation(ClanMembership::Of(std::make_shared<ClanInfo>(ClanInfo{.cid = 99, .name = "Ours"})));
    for (int visit = 0; visit < 2; ++visit) {
        player.Tell(AppEvent::ENTERED_LOBBY);
        player.Run(1);
    }
    player.Click("POPUP_MESSAGE/Popup_Header/Button_Close");
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));

    player.Tell(ClanEvent::INBOX);
    // A tenth of a second is too short for the inbox to be in place. The reminder has to notice
    // that the player is on his way there, not merely that he has arrived.
    player.Run(0.1);
    player.Tell(AppEvent::ENTERED_LOBBY); // from the slot machine, where he has read of it
    player.Run(1);
    player.Click("POPUP_CLAN_MAIN/Button_Close");
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE")) << "he comes from the inbox";
}

TEST_F(ClansJourney, WhoeverIsInvitedWhileHeReadsOfANewLevelIsToldOnce) {
    client.Context().GetInstance<Leveling>()->AddProgress({.currentXp = 15, .levelUps = {{2, 150, 40, {}}}});
    // From the lobby to a table and back, because the new level is celebrated on the return and
    // not at once.
    for (const char* room : {"pino_1", "lobby"}) {
        client.Practice()->PutIntoRoom(*client.Practice()->FindPlayer(player.User().Name()), room);
        player.Run(2);
    }
    player.WaitFor("POPUP_LEVELUP", 20);
    auto& clans = client.Practice()->Features().clans;
    const int cid = clans.Book().All()[0];
    clans.Book().Invite(cid, player.User().Uid(), ClanRole::GUEST);
    // The invitation arrives while the celebration covers the lobby. Its message and the reminder
    // for whoever comes back would both be due afterwards, and they have to become one.
    clans.TellInvitation(cid, clans.Book().MembersOf(cid).front().uid, player.User().Uid());
    player.Run(1);
    player.Click("POPUP_LEVELUP/Button_Continue_Level");
    player.Click("POPUP_LEVELUP/Button_Continue_Chips");
    player.RunUntil([&] { return !player.FindShown("POPUP_LEVELUP"); }, 20);
    player.Run(1);
    player.Click("POPUP_MESSAGE/Popup_Header/Button_Close");
    player.Run(2);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));
}

// Applications and invitations lie side by side.
TEST_F(ClansOnDesktops, WhoWasLedToTheInboxIsNotRemindedOfItThere) {
    player.Lead(1);
    // Both reasons for a reminder are set at once: an application for the leader and an invitation
    // for himself. The application is told first, and as its message leads to the inbox, where the
    // invitation is visible too, the second message is dropped.
    player.User().MyClan()->clanData.numApplications = 1;
    player.User().AddClanInvitation(ClanMembership::Of(std::make_shared<ClanInfo>(ClanInfo{.cid = 99, .name = "Ours"})));
    player.Tell(AppEvent::ENTERED_LOBBY);
    player.Confirm("Somebody would like to join");
    player.WaitFor("PAGE_CLAN_INBOX");
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));
    player.Tell(ScreenEvent::SCREEN_REQUEST, AppScreen::SHOP);
    player.Run(1);
    player.Tell(ClanEvent::INBOX);
    player.Run(0.1);
    player.Tell(AppEvent::ENTERED_LOBBY); // as from the slot machine, while the inbox is still on its way into sight
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));
}

// Another officer is faster: the next place costs more than what he was asked for.
TEST_F(ClansJourney, NobodyPaysMoreForAPlaceThanHeHasRead) {
    player.Lead(1000000);
    const ClanMembershipPtr own = player.User().MyClan();
    player.Tell(ClanEvent::MEMBER_SLOT_BUY, own);
    const std::string question = player.TextOf("POPUP_MESSAGE/Text_Message");
    // Changes the number of places while the question is open, and with it the price. The old
    // question is kept as text, so that the next one can be compared with it.
    own->clanData.memberSlots += 10;
    // Agreeing to the outdated price buys nothing but brings a second question with the new one.
    // The bank still holds the full million afterwards; only the second yes takes chips from it.
    player.Confirm("Another place");
    EXPECT_NE(player.TextOf("POPUP_MESSAGE/Text_Message"), question);
    EXPECT_EQ(own->clanData.chips, 1000000);
    player.Confirm();
    EXPECT_TRUE(player.RunUntil([&] { return own->clanData.chips < 1000000; }));
    player.Confirm("Done! ");

    // After each he waits until he can read how many places there are now.
    client.Practice()->switches.isGameSilent = true;
    player.Tell(ClanEvent::MEMBER_SLOT_BUY, own);
    player.Confirm("Another place");
    player.Confirm("Done! ");
    // The purchase is answered, but with the game's connection silent no news of the clan comes.
    // The wait must end by itself within twelve seconds, or the player would be stuck.
    EXPECT_TRUE(player.FindShown("POPUP_LOADING"));
    player.WaitUntilGone("POPUP_LOADING", 12);
}

// Two names looked for at once: what is found for the first one never shows.
TEST_F(ClansJourney, OnlyTheLastSearchForGuestsIsAnswered) {
    const auto& computers = client.Practice()->House().people.Computers();
    auto own = ClanMembership::Of(std::make_shared<ClanInfo>(ClanInfo{.cid = 99, .name = "Ours"}));
    own->clanRole = ClanRole::LEADER;
    player.User().AddClan(own);
    player.Tell(ClanEvent::MEMBER_ROLE_CHANGE_REQUEST, ClanRoleChangeData{.membership = own, .action = ClanMemberAction::INVITE_GUEST});
    // Fires the search bar's event directly. Typing and tapping would put time between the two
    // searches, and both have to be under way together.
    auto& search = player.WaitFor("POPUP_CLAN_INVITE").GetInChildren<SearchBar>()->onSearchClicked;
    player.Run(1);
    std::vector<std::string> found;
    client.Context().dispatcher.AddListener(ClanEvent::REQUESTED_PLAYERS_RECEIVED, &player, [&](const Event& event) {
        for (const auto& one : event.Data<std::vector<RequestedPlayer>>()) found.push_back(one.playerInfo->name);
    });
    search.Dispatch(computers[0]->account->name);
    search.Dispatch(computers[1]->account->name);
    player.Run(2);
    // Each is also satisfied by an empty list. That an answer did come is shown by the next check,
    // which reads the second name from the dialog.
    EXPECT_THAT(found, testing::Each(computers[1]->account->name));
    EXPECT_THAT(player.TextOf("POPUP_CLAN_INVITE/Text_Name"), testing::EndsWith(computers[1]->account->name));

    // A search is no form that would stay over the page he asks for.
    player.Click("POPUP_CLAN_INVITE/Input_Search");
    // Typed text normally keeps a form open when a message leads elsewhere. A search has to give
    // way all the same.
    player.Type("Anna");
    player.Tell(ClanEvent::INBOX);
    player.WaitUntilGone("POPUP_CLAN_INVITE");
}

TEST_F(ClansOnDesktops, DesktopsHavePagesInTheLobby) {
    player.Click("Button_Liga");
    player.Click("Button_Clans");
    player.WaitFor("CLAN_HOUSE/Button_Search_Clan");
    // The button for the main menu at the end of the first round makes the second one start from
    // another screen.
    for (int i = 0; i < 2; ++i) { // from the clan's own page and from another screen
        player.Tell(ClanEvent::INBOX);
        player.WaitFor("PAGE_CLAN_INBOX");
        player.Run(1);
        EXPECT_TRUE(player.FindShown("PAGE_CLAN_INBOX"));
        player.Click("Button_Menu_Main");
        player.Run(1);
    }
    player.Tell(ClanEvent::INBOX);
    player.WaitFor("PAGE_CLAN_INBOX");
    // Joining a clan leads away from the inbox to the clan's page. The button there has to bring
    // the inbox back, which shows that it was left and not broken.
    player.User().AddClan(ClanMembership::Of(std::make_shared<ClanInfo>(ClanInfo{.cid = 99, .name = "Ours"})));
    player.WaitUntilGone("PAGE_CLAN_INBOX");
    player.Click("Button_Inbox");
    player.WaitFor("PAGE_CLAN_INBOX");
}

// Whoever has to confirm his address first comes to the tables in between.
TEST_F(ClansOnDesktops, WhoFoundsAClanSeesItsHouse) {
    player.Tell(ClanEvent::CREATE);
    player.Click("InputField_Clan_Name");
    player.Type("Asse und Buben");
    player.Click("InputField_Clan_Tag");
    player.Type("ACE");
    player.Click("POPUP_CLAN_CREATION/Button_Create_Clan");
    player.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    player.Confirm("Starting a clan costs 1,000");
    player.WaitUntilGone("POPUP_CLAN_CREATION");
    EXPECT_EQ(player.TextOf("CLAN_HOUSE/Text_Clan_Name"), "Asse und Buben");

    // Its bank has nothing to show yet, which is nothing to whoever has left it.
    client.Practice()->switches.nextFault = {"stats/get_clan_transactions_page", PracticeSwitches::Fault::ANSWER_LATE, 2};
    // The answer about the bank is held back, and the bank is closed before it arrives. The three
    // seconds below outlast the delay, so a message about the empty bank would have appeared by
    // then.
    player.Click("CLAN_HOUSE/Button_Banking");
    player.Click("POPUP_CLAN_BANKING_DESKTOP/Button_Close");
    player.Run(3);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));

    // A new login may have told of the clan before the news that it is founded.
    player.User().AddClan(ClanMembership::Of(player.User().MyClan()->clanInfo));
    // Adding a second membership with the same clan's info replaces the first one, so the player
    // is not in the clan twice.
    EXPECT_EQ(player.User().Clans().size(), 1u);
}

// The lead was passed on, but the answer got lost.
TEST_F(ClansJourney, TheListOfMembersTellsTheOwnRoleToo) {
    const int cid = player.Lead(0);
    // A little more than ten seconds, in which the client refreshes its list of members. Nothing
    // has changed yet, so he still leads.
    player.Run(11);
    EXPECT_EQ(player.User().MyClan()->clanRole, ClanRole::LEADER);
    // The first list says officer and is believed, since a leader can lose the lead unnoticed. The
    // next two say leader and guest, and neither may move him from officer again: a list may take
    // the lead away, but it does not promote or demote beyond that.
    for (const ClanRole told : {ClanRole::OFFICER, ClanRole::LEADER, ClanRole::GUEST}) { // by lists that were on their way before
        client.Practice()->Features().clans.Book().SetRole(cid, player.User().Uid(), told);
        player.Run(11);
        EXPECT_EQ(player.User().MyClan()->clanRole, ClanRole::OFFICER);
    }
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE"));
}

TEST_F(ClansOnDesktops, AnOpenInboxShowsWhoAppliesNow) {
    const int cid = player.Lead(0);
    player.Tell(ClanEvent::INBOX);
    player.WaitFor("PAGE_CLAN_INBOX");
    player.Run(1);
    auto& clans = client.Practice()->Features().clans;
    // This Apply belongs to the whole feature and takes the player first and the clan second, the
    // reverse of the book's Apply used elsewhere.
    clans.Apply(client.Practice()->House().people.Computers().back()->uid, cid);
    clans.TellApplications(cid);
    player.WaitFor("PAGE_CLAN_INBOX/Button_Add");
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE")) << "he sees it there";

    // An answer that is still on its way when the clan dismisses him concerns him no more.
    client.Practice()->switches.nextFault = {"clan/clan_player_application_list", PracticeSwitches::Fault::ANSWER_LATE, 2};
    // The news makes the client ask, and the answer is held back for longer than it takes to
    // remove the clan. After three more seconds it has arrived, and the inbox of somebody without
    // a clan must not show an applicant from it.
    clans.TellApplications(cid);
    player.Run(1);
    player.User().RemoveClan(cid);
    player.Run(0.5);
    player.Tell(ClanEvent::INBOX);
    player.Run(3);
    EXPECT_FALSE(player.FindShown("PAGE_CLAN_INBOX/Button_Add"));
}

TEST_F(ClansOnDesktops, WhoAppliesWhileAnotherIsDeclinedIsSeenAfterIt) {
    const int cid = player.Lead(0);
    auto& clans = client.Practice()->Features().clans;
    const auto& computers = client.Practice()->House().people.Computers();
    clans.Book().Apply(cid, computers[0]->uid);
    player.Tell(ClanEvent::INBOX);
    player.WaitFor("PAGE_CLAN_INBOX/Button_Remove");
    player.Run(1);
    clans.Book().DropApplication(cid, computers[0]->uid); // an officer was quicker: no other news follows
    // Stretches the refusal so that the other application falls between question and answer. The
    // news comes while the client is still busy with the refusal and must not be lost for that.
    client.Practice()->switches.nextFault = {"clan/clan_player_application_remove", PracticeSwitches::Fault::ANSWER_LATE, 1};
    player.Click("PAGE_CLAN_INBOX/Button_Remove");
    clans.Book().Apply(cid, computers[1]->uid);
    clans.TellApplications(cid);
    player.Run(2);
    EXPECT_TRUE(player.FindShown("PAGE_CLAN_INBOX/Button_Remove"));
}

// What a clan asks of everybody: a gift can be refused by closing, a duty only by leaving.
TEST_F(ClansJourney, AMemberIsAskedForDonations) {
    auto& clans = client.Practice()->Features().clans;
    const int cid = clans.Book().All().front();
    const std::string leader = clans.Book().MembersOf(cid).front().uid;
    // Role and data are set at the service and copied to the client by hand, as in Lead, but this
    // time he is a plain member of a clan that somebody else leads.
    clans.Book().SetRole(cid, player.User().Uid(), ClanRole::MEMBER);
    auto membership = ClanMembership::Of(std::make_shared<ClanInfo>(clans.Book().Find(cid)->info));
    membership->clanRole = ClanRole::MEMBER;
    membership->clanData = clans.Book().Find(cid)->data;
    player.User().AddClan(membership);
    // Enters a request and then plays the part of a login: the service writes its welcome with
    // whatever is still open, and the client reads it as an event. The request is shown with the
    // entry into the lobby that follows.
    const auto ask = [&](int amount, bool isCompulsory) {
        clans.Book().Ask(cid, leader, {.amount = amount, .message = "A cake", .compulsory = isCompulsory});
        nlohmann::json answer;
        client.Practice()->House().desk.Welcome(*client.Practice()->FindPlayer(player.User().Name())->account, answer);
        player.Tell(LoginEvent::WELCOME_DATA_RECEIVED, WelcomeAnswer(answer));
        player.Tell(AppEvent::ENTERED_LOBBY);
        player.Run(1);
    };
    ask(30, false);
    EXPECT_EQ(player.TextOf("POPUP_CLAN_DONATION_REQUESTED/Text_Reason"), "A cake");
    for (const char* room : {"pino_1", "lobby"}) { // it waits for him while he plays
        client.Practice()->PutIntoRoom(*client.Practice()->FindPlayer(player.User().Name()), room);
        player.Run(4);
        // The first letter tells the rooms apart: hidden at the table "pino_1", shown again in the
        // "lobby".
        EXPECT_EQ(bool(player.FindShown("POPUP_CLAN_DONATION_REQUESTED")), room[0] == 'l');
    }
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Close");
    player.WaitUntilGone("POPUP_CLAN_DONATION_REQUESTED");
    // Closing is settled only for the client. The request is answered in the book too, or the next
    // welcome would bring it up once more.
    clans.Book().Answer(clans.Book().RequestsFor(player.User().Uid()).front().id, player.User().Uid());

    // The duty of 300 is entered silently, and the voluntary 20 right after it triggers the
    // welcome that brings both. They are shown in the order in which they were asked, so the duty
    // comes first.
    clans.Book().Ask(cid, leader, {.amount = 300, .message = "A cake", .compulsory = true});
    ask(20, false);
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Input");
    // Five is far below the 300 asked for. The tap on the button must not quietly give 300
    // instead; the chips stay at 2000.
    player.Type("5");
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Send");
    player.Run(1);
    EXPECT_EQ(player.User().Chips(), 2000) << "nobody gives what he has not seen";
    // A duty cannot be waved away: closing asks whether he wants to leave the clan, and No brings
    // him back to the request.
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Close");
    EXPECT_TRUE(player.TextOf("POPUP_MESSAGE/Text_Message").starts_with("This donation is compulsory"));
    player.Run(0.5);
    player.Click("POPUP_MESSAGE/Button_NO");
    player.Run(0.5);
    // One chip too few at the client, while the service still counts 2000. This leads to the shop,
    // and the request comes back with the next entry into the lobby.
    player.User().SetChips(299);
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Send");
    player.Confirm("You need more chips");
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_CLAN_DONATION_REQUESTED")) << "nothing lies over the shop";
    player.Tell(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    player.Tell(AppEvent::ENTERED_LOBBY);
    player.Run(1);
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Send");
    player.Confirm("Thank you");
    // 2000 - 300 = 1700 by the service's count, not 299 - 300 by the one that was set at the
    // client.
    EXPECT_EQ(player.User().Chips(), 1700) << "no less than what was asked for";

    ask(10, true);
    // The voluntary 20 is still open and older, so the first close turns that down. The second one
    // further on meets the duty of 10.
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Close");
    player.Run(1);
    // Sets the role on both sides in one go: the inner assignment changes the client's, and its
    // result is handed to the book.
    const auto become = [&](ClanRole role) { clans.Book().SetRole(cid, player.User().Uid(), player.User().MyClan()->clanRole = role); };
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Close");
    player.Run(0.5);
    // He becomes the leader while the question is open. His yes can then no longer mean leaving,
    // so the role has to be looked at when he answers and not when he was asked.
    become(ClanRole::LEADER);
    player.Confirm("This donation is compulsory");
    player.Confirm("You lead this clan");
    player.Run(1);
    EXPECT_FALSE(player.FindShown("POPUP_CLAN_DONATION_REQUESTED")) << "he can make somebody else the leader";
    become(ClanRole::MEMBER);
    ask(15, true);
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Close");
    player.Run(1);
    // The book holds 20, 10 and 15 in this order, so index 1 is the duty of 10. It is settled
    // behind the client's back, and refusing it by leaving now fails with an error. The duty of 15
    // comes next, and with that one leaving works.
    clans.Book().Answer(clans.Book().RequestsFor(player.User().Uid())[1].id, player.User().Uid()); // it no longer waits there
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Close");
    player.Confirm("This donation is compulsory");
    player.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    player.Run(1);
    player.Click("POPUP_CLAN_DONATION_REQUESTED/Button_Close");
    player.Confirm("This donation is compulsory");
    player.Confirm("You have left the clan");
    EXPECT_FALSE(player.User().MyClan());
    // Checked at both ends: the client has dropped its clan and the service no longer lists him.
    EXPECT_FALSE(clans.Book().RoleOf(cid, player.User().Uid()));
    EXPECT_FALSE(player.FindShown("POPUP_CLAN_DONATION_REQUESTED")) << "whoever has left owes nothing";
}

TEST_F(ClansJourney, MembersAreAskedForWhatWasTyped) {
    practice::ClanBook& book = client.Practice()->Features().clans.Book();
    // Somebody else has to be in the clan, so that there are members to ask.
    book.SetRole(player.Lead(0), client.Practice()->House().people.Computers().back()->uid, ClanRole::MEMBER);
    player.Tell(ClanEvent::DONATION_PLEA, player.User().MyClan());
    player.Click("POPUP_CLAN_DONATION_PLEA/Input");
    player.Type("200");
    player.Click("Inputfield_Purpose");
    player.Type("A cake");
    player.Click("POPUP_CLAN_DONATION_PLEA/Button_Up");
    // The form is torn away without being closed. Opened again, it has to bring back the typed
    // amount, the step up from 200 to 201 and the purpose, which is what gets sent.
    player.WaitFor("POPUP_CLAN_DONATION_PLEA").Destroy(); // a table has begun
    player.Tell(ClanEvent::DONATION_PLEA, player.User().MyClan());
    player.Run(0.5);
    player.Click("POPUP_CLAN_DONATION_PLEA/Button_Send");
    player.Confirm("Your clan mates");
    ASSERT_EQ(book.OpenRequests().size(), 1u);
    EXPECT_EQ(book.OpenRequests()[0].first.amount, 201);
}

// In two clans: news of one change what is shown, not where the player is. Only from the search they lead home.
TEST_F(ClansJourney, NewsLeaveThePlayerWhereHeIs) {
    auto& clans = client.Practice()->Features().clans;
    const std::vector<int> all = clans.Book().All();
    for (const ClanRole role : {ClanRole::MEMBER, ClanRole::GUEST}) {
        // The first clan becomes his own and the second one makes him its guest. The page starts
        // with his own, so one tap to the right shows the guest's clan.
        const int cid = all[role == ClanRole::MEMBER ? 0 : 1];
        clans.Book().SetRole(cid, player.User().Uid(), role);
        auto membership = ClanMembership::Of(std::make_shared<ClanInfo>(clans.Book().Find(cid)->info));
        membership->clanRole = role;
        player.User().AddClan(membership);
    }
    player.Tell(CompetitionEvent::CLANS);
    player.Click("POPUP_CLAN_MAIN/Button_Clan_Right");
    // Tells of a change in each clan, not just the one on view. The page must take in the news and
    // stay with the clan that was open.
    const auto nameAfterNews = [&] {
        for (const int cid : all) clans.TellChange(cid);
        player.Run(1);
        return player.TextOf("CLAN_HOUSE/Text_Clan_Name");
    };
    // The membership above was made without the clan's data, so the first news fills the page. The
    // arrow must not move under the finger when that happens.
    const auto heightOfArrow = [&] { return client.GetWorld().System<Input>().PlaceOnScreen(player.WaitFor("POPUP_CLAN_MAIN/Button_Clan_Right")).y; };
    const float before = heightOfArrow();
    EXPECT_EQ(nameAfterNews(), "The Lucky Dabb");
    EXPECT_NEAR(heightOfArrow(), before, 1) << "though the clan has something to say now";
    EXPECT_EQ(player.TextOf("CLAN_HOUSE/Clan_Details_Members/Text_Value"), "8/12");
    player.Click("POPUP_CLAN_MAIN/Button_Search");
    // The search is the exception: from there the news leads to the page of his own clan, not to
    // the one he looked at before.
    EXPECT_EQ(nameAfterNews(), "Trumpf und Tee");

    // The chosen ranking stays the chosen one, whichever clan's page it is.
    player.Click("POPUP_CLAN_MAIN/Button_League");
    // The choice is made on one clan's league page and read on the other's, after going through
    // the house and the arrow.
    player.WaitFor("POPUP_CLAN_MAIN/Dropdown_Category").Require<KavrinDropDown>().SetValue(3);
    player.Click("POPUP_CLAN_MAIN/Button_House");
    player.Click("POPUP_CLAN_MAIN/Button_Clan_Right");
    player.Click("POPUP_CLAN_MAIN/Button_League");
    EXPECT_EQ(player.TextOf("POPUP_CLAN_MAIN/Text_Number"), "Month");
}

TEST_F(ClansJourney, TheBankPaysTheLeagueTicket) {
    practice::ClanBook& book = client.Practice()->Features().clans.Book();
    const int cid = player.Lead(60);
    player.Tell(CompetitionEvent::CLANS);
    player.Click("POPUP_CLAN_MAIN/Button_Settings");
    auto& guests = player.WaitFor("POPUP_CLAN_SETTINGS/Dropdown_Invite_Guests").Require<KavrinDropDown>();
    // A choice that is made but not saved. It has to live through the purchases below, although
    // each of them changes the clan's data while the form is open.
    guests.SetValue(int(ClanRole::LEADER));
    player.Click("POPUP_CLAN_SETTINGS/Button_Club_League");
    player.Confirm("A ticket for the clan league costs 10 chips per place, 100 in all.");
    // The bank holds 60 of the 100 chips needed. The donation that opens proposes the 40 that are
    // lacking, so it can be sent as it is, and the ticket then takes the bank down to 0.
    player.Confirm("The clan bank does not hold enough");
    player.Click("POPUP_CLAN_DONATION/Button_Send"); // offers what is missing
    player.Confirm("Thank you");
    player.Click("POPUP_CLAN_SETTINGS/Button_Club_League");
    player.Confirm("A ticket");
    player.Confirm("Done! ");
    EXPECT_EQ(player.User().MyClan()->clanData.chips, 0);
    EXPECT_EQ(player.TextOf("POPUP_CLAN_SETTINGS/Text_Club_Time"), "The league ticket is valid for 30 days");
    EXPECT_EQ(guests.Value(), int(ClanRole::LEADER)) << "chosen, but not saved yet";
    // The same button now stops the renewal. The ticket that was paid for runs on, so the end of
    // the league at the service stays set while the subscription is off.
    player.Click("POPUP_CLAN_SETTINGS/Button_Club_League");
    player.Confirm("The ticket is valid for another 30 days. Stop");
    player.Confirm("The ticket is valid for another 30 days and");
    EXPECT_FALSE(player.User().MyClan()->clanData.isLeagueSubscriptionActive);
    EXPECT_GT(book.Find(cid)->data.leagueEnd, 0);
    player.Click("POPUP_CLAN_SETTINGS/Button_Club_League");
    // The subscription turns active while the question is open, so his yes finds it done already.
    // The bank is at 0, and a second payment would have been turned down instead of ending with
    // success.
    player.User().MyClan()->clanData.isLeagueSubscriptionActive = true; // another officer is quicker: nobody pays again
    player.Confirm("A ticket");
    player.Confirm("Done! ");
    player.Click("POPUP_CLAN_SETTINGS/Button_Save");
    player.WaitUntilGone("POPUP_CLAN_SETTINGS");
    EXPECT_EQ(book.Find(cid)->data.roleInviteGuests, ClanRole::LEADER);
}

TEST_F(ClansJourney, ANewNameIsWrittenWhileOthersDonate) {
    const int cid = player.Lead(1000);
    player.Tell(ClanEvent::RENAME_REQUEST);
    player.Click("InputField_Clan_Name");
    player.Type("Jacks and Aces");
    // The news arrives between name and tag. If the form filled itself anew from the clan's data,
    // the name just typed would be lost and the rename below would carry the old one.
    client.Practice()->Features().clans.TellChange(cid);
    player.Run(1);
    player.Click("InputField_Clan_Tag");
    player.Type("JACK");
    // Return in the last field sends the form, as its button would.
    player.Press(Key::RETURN);
    player.Confirm("The new name costs");
    player.Confirm("Your clan has a new name");
    EXPECT_FALSE(player.FindShown("POPUP_CLAN_RENAME"));
    EXPECT_EQ(player.User().MyClan()->clanInfo->name, "Jacks and Aces");
    EXPECT_NE(player.TextOf("Standard/Text_Name").find("[JACK]"), std::string::npos) << "the header stayed behind";
}

TEST_F(ClansJourney, AFormWaitsForItsOwnAnswer) {
    player.Lead(0);
    // The status form lies on top of the profile. Both wait for news about the same clan, and the
    // answer to one must close just that one.
    for (const ClanEvent form : {ClanEvent::PROFILE, ClanEvent::STATUS}) player.Tell(form, player.User().MyClan());
    player.Click("POPUP_CHANGE_CLAN_STATUS/Button_Confirm");
    player.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    player.WaitUntilGone("POPUP_CHANGE_CLAN_STATUS");
    EXPECT_TRUE(client.GetWorld().Find("POPUP_CLAN_PROFILE"));
}

TEST_F(ClansJourney, NobodyActsForAClanThatDismissedHim) {
    const int cid = player.Lead(1000);
    const auto own = player.User().MyClan();
    // Opens a dialog of each kind that acts for the clan. They lie on top of each other, which is
    // why the test asks further down whether they exist and not whether they are shown.
    for (const ClanEvent dialog : {ClanEvent::DONATION, ClanEvent::DONATION_PLEA, ClanEvent::STATUS, ClanEvent::LEAVE}) player.Tell(dialog, own);
    for (const auto action : {ClanMemberAction::INVITE_GUEST, ClanMemberAction::PROMOTE_TO_OFFICER})
        player.Tell(ClanEvent::MEMBER_ROLE_CHANGE_REQUEST, ClanRoleChangeData{.membership = own, .action = action});
    // The entry for messages stands for the question whether he wants to leave. It is still there
    // after the first confirmation, which has closed a message of its own.
    const std::vector<const char*> dialogs{"POPUP_CLAN_DONATION", "POPUP_CLAN_DONATION_PLEA", "POPUP_CHANGE_CLAN_STATUS", "POPUP_CLAN_INVITE", "POPUP_CLAN_PROMOTE", "POPUP_MESSAGE", "POPUP_CHAT"};
    practice::Player& served = *client.Practice()->FindPlayer(player.User().Name());
    const auto& chat = *client.Context().GetInstance<ChatModel>();
    // One line of clan chat creates a conversation, which has to vanish with the membership as
    // well.
    served.Send(ServerCommandTypes::CLAN_CHAT, TypedArray{Int(cid), "Bye", "Anna"});
    client.Step(0.5);
    EXPECT_EQ(chat.RecentChatPartners().size(), 1u);
    // Confirmed beforehand, so that the chat opens at once and no question about the terms comes
    // in between.
    client.Context().GetInstance<Settings>()->SetTermsConfirmed(true);
    player.Tell(ChatEvent::CHAT, own);
    client.Step(0.5);
    // The dismissal names another clan, so all seven dialogs have to stay. The one for his own
    // clan then has to close them all: a dialog must compare the clan before it goes.
    served.Send(ServerCommandTypes::CLAN_KICK_MEMBER, TypedArray{Int(cid + 1)}); // he was a guest there
    player.Confirm("You are no longer a member");
    for (const char* dialog : dialogs) EXPECT_TRUE(client.GetWorld().Find(dialog)) << dialog;
    served.Send(ServerCommandTypes::CLAN_KICK_MEMBER, TypedArray{Int(cid)});
    player.Confirm("You no longer belong");
    for (const char* dialog : dialogs) EXPECT_FALSE(client.GetWorld().Find(dialog)) << dialog;
    // The event still carries the old membership. The chat has to check whether he belongs to the
    // clan at the moment of opening.
    player.Tell(ChatEvent::CHAT, own); // held up by a question until now
    client.Step(0.5);
    EXPECT_FALSE(client.GetWorld().Find("POPUP_CHAT"));
    EXPECT_TRUE(chat.Conversations().empty());
}

TEST_F(ClansJourney, OthersChangeTheClanWhileItsFormsAreOpen) {
    const int cid = player.Lead(0);
    const auto own = player.User().MyClan();
    player.Tell(ClanEvent::PROFILE, own);
    player.Run(0.5);
    player.Click("POPUP_CLAN_PROFILE/InputField_Biography");
    // A draft is begun and survives twice: first the form is destroyed with the text in it, then
    // the inbox covers it. Each time the form is opened again with the same text.
    player.Type("We play");
    player.WaitFor("POPUP_CLAN_PROFILE").Destroy(); // a table has begun
    player.Tell(ClanEvent::PROFILE, own);
    player.Run(0.5);
    player.Tell(ClanEvent::INBOX); // which covers it, and leads to another one
    player.Run(1);
    player.Tell(ClanEvent::PROFILE, own);
    player.Run(0.5);
    practice::ClanBook& book = client.Practice()->Features().clans.Book();
    // A copy, which changes the book only through Save. Another officer alters both focus and
    // biography while the form is open.
    practice::ClanBook::Clan clan = *book.Find(cid);
    clan.data.focus = ClanFocus::COMPETITION;
    clan.data.biography = "Nobody plays";
    book.Save(clan);
    client.Context().GetInstance<IServer>()->Send(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)});
    player.Run(1);
    player.Click("POPUP_CLAN_PROFILE/Button_Save");
    player.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    EXPECT_FALSE(player.FindShown("POPUP_CLAN_PROFILE")) << "it would flash up before the answer";
    player.Run(1);
    EXPECT_FALSE(client.GetWorld().Find("POPUP_CLAN_PROFILE"));
    // He wrote only the biography, so only that may be overwritten. Sending the whole form would
    // put the old focus over the other officer's choice.
    EXPECT_EQ(book.Find(cid)->data.focus, ClanFocus::COMPETITION);
    EXPECT_EQ(book.Find(cid)->data.biography, "We play");

    // Another client lets them write more than this one.
    clan.data.biography = std::string(900, 'a');
    book.Save(clan);
    client.Context().GetInstance<IServer>()->Send(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)});
    player.Run(1);
    player.Tell(ClanEvent::PROFILE, own);
    // Changes the focus and leaves the text alone. The form cannot hold all 900 letters, and a
    // save that sent them along would cut the biography short.
    player.Click("POPUP_CLAN_PROFILE/Button_Focus_Right");
    player.Click("POPUP_CLAN_PROFILE/Button_Save");
    player.WaitUntilGone("POPUP_CLAN_PROFILE");
    EXPECT_EQ(book.Find(cid)->data.biography, clan.data.biography);

    for (const ClanEvent form : {ClanEvent::PROFILE, ClanEvent::STATUS, ClanEvent::BANKING}) player.Tell(form, own);
    const auto rank = [&](ClanRole role) {
        book.SetRole(cid, player.User().Uid(), role);
        // The book is changed first and the member is told second, so that whatever his client
        // asks for on hearing of it already fits the new rank.
        client.Practice()->FindPlayer(player.User().Name())->Send(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED, TypedArray{Int(cid), Short(role)});
        player.Run(1);
    };
    // Officers may still edit the profile and status, so those forms stay. The step down to member
    // closes both, while the bank, which members may look into, remains open.
    rank(ClanRole::OFFICER);
    for (const char* form : {"POPUP_CLAN_PROFILE", "POPUP_CHANGE_CLAN_STATUS"}) EXPECT_TRUE(client.GetWorld().Find(form)) << form;
    rank(ClanRole::MEMBER);
    for (const char* form : {"POPUP_CLAN_PROFILE", "POPUP_CHANGE_CLAN_STATUS"}) EXPECT_FALSE(client.GetWorld().Find(form)) << form;
    EXPECT_TRUE(client.GetWorld().Find("POPUP_CLAN_BANKING"));
    player.Confirm("Your rank in the clan");

    // His client does not know yet that he has been dismissed, and looks for applications.
    player.User().MyClan()->clanRole = ClanRole::OFFICER;
    book.Remove(cid, player.User().Uid());
    // The service refuses the list because he is no longer in the clan. He did not ask for
    // anything himself, so no error may be shown.
    player.Tell(ClanEvent::APPLICATIONS, own);
    player.Run(1);
    EXPECT_FALSE(client.GetWorld().Find("POPUP_MESSAGE_BACKEND_ERROR"));
}

TEST_F(ClansJourney, ATapBesideAFormThrowsNoChoiceAway) {
    player.Lead(0);
    for (const auto& [event, form] : {std::pair(ClanEvent::PROFILE, "POPUP_CLAN_PROFILE"), {ClanEvent::SETTINGS, "POPUP_CLAN_SETTINGS"}})
        for (const bool hasChosen : {true, false}) {
            player.Tell(event, player.User().MyClan());
            player.Run(0.8);
            // A change of value is what counts as a choice: the focus in one form, a dropdown in
            // the other. In the second round nothing is touched.
            if (hasChosen && event == ClanEvent::PROFILE) player.Click("Button_Focus_Right");
            else if (hasChosen) player.WaitFor("Dropdown_Invite_Guests").Require<KavrinDropDown>().SetValue(0);
            // The point is in the middle of the 390 wide screen and near its top edge, outside the
            // form. The tap closes a form that is untouched and leaves one with a choice open,
            // which then goes by its own button.
            player.ClickAt({195, 60});
            player.Run(0.5);
            EXPECT_EQ(player.FindShown(form) != nullptr, hasChosen) << form;
            if (hasChosen) player.Click(std::string(form) + "/Button_Close");
        }
}

// He only wanted to read what it says, and follows a message.
TEST_F(ClansJourney, AFormInWhichNothingWasWrittenGivesWay) {
    player.Lead(0);
    player.User().MyClan()->clanData.status = "Cake tonight";
    for (const bool hasWritten : {false, true}) {
        player.Tell(ClanEvent::STATUS, player.User().MyClan());
        player.Run(1);
        // Selecting the field is not writing. The first round stops here, and the form must give
        // way; in the second, a single character is enough to keep it.
        player.Click("Input_Status");
        if (hasWritten) player.Type("!");
        player.Tell(ClanEvent::INBOX);
        player.Run(1);
        EXPECT_EQ(client.GetWorld().Find("POPUP_CHANGE_CLAN_STATUS") != nullptr, hasWritten);
    }
}

// A text that was begun for a clan is nothing to the next one.
TEST_F(ClansJourney, WhoeverWasDismissedBeginsAnew) {
    const int cid = player.Lead(1);
    const auto own = player.User().MyClan();
    player.Tell(ClanEvent::STATUS, own);
    player.Click("Input_Status");
    player.Type("Cake tonight");
    player.User().RemoveClan(cid);
    player.WaitUntilGone("POPUP_CHANGE_CLAN_STATUS");
    // The very same membership comes back, so neither a new object nor another number helps the
    // form to tell the difference. The draft has to be dropped when the clan goes, and the field
    // is empty because the clan has no status.
    player.User().AddClan(own);
    player.Tell(ClanEvent::STATUS, own);
    player.Run(0.5);
    EXPECT_EQ(player.WaitFor("Input_Status").Require<InputField>().GetText(), "");
}

TEST_F(ClansJourney, WhatWasSavedAsATableBeganIsNoDraft) {
    player.Lead(1);
    const ClanMembershipPtr own = player.User().MyClan();
    const auto put = [&](const char* room) {
        client.Practice()->PutIntoRoom(*client.Practice()->FindPlayer(player.User().Name()), room);
        player.Run(11); // longer than the answer takes
    };
    player.Tell(ClanEvent::STATUS, own);
    player.Click("Input_Status");
    player.Type("Cake tonight");
    client.Context().GetInstance<Settings>()->SetTermsConfirmed(true);
    // Delays the answer to the save, so that the player is taken to the table while it is pending
    // and the form disappears before it knows that the text was accepted.
    practice::Operate(*client.Practice(), "/set?delayAnswer=clan/clan_change_status");
    player.Click("POPUP_CHANGE_CLAN_STATUS/Button_Confirm");
    put("pino_1");
    put("lobby");
    // Set to something else, so that the two cases can be told apart: a draft kept by mistake
    // would show "Cake tonight", while a form read from the clan shows the new text.
    own->clanData.status = "No cake left"; // by another officer
    player.Tell(ClanEvent::STATUS, own);
    player.Run(0.5);
    EXPECT_EQ(player.WaitFor("Input_Status").Require<InputField>().GetText(), "No cake left");
}

TEST_F(ClansJourney, WhatItsMembersReadStaysUntilThereIsNews) {
    const int cid = player.Lead(1);
    const ClanMembershipPtr own = player.User().MyClan();
    practice::ClanBook& book = client.Practice()->Features().clans.Book();

    // Somebody else gives another member another rank.
    for (const ClanRole rank : {ClanRole::MEMBER, ClanRole::OFFICER}) {
        book.SetRole(cid, client.Practice()->House().people.Computers().front()->uid, rank);
        client.Context().GetInstance<IServer>()->Send(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)});
        // Half a second is far less than the regular refresh of the list takes, so the new rank
        // must have come with the news of the change.
        player.Run(0.5);
        ASSERT_EQ(own->members.size(), 2u);
        EXPECT_EQ(own->members.back()->role, rank);
    }

    // The bank's next page does not come.
    for (int i = 0; i < 100; ++i) EXPECT_TRUE(book.Book("gift " + std::to_string(i), cid, player.User().Uid(), 1, practice::ClanBooking::DONATION));
    // The bank now has 101 bookings of one chip each, the first one from Lead. The newest come
    // first and a page takes 100, so page one starts at a balance of 101 and page two holds just
    // the oldest, with a balance of 1.
    player.Tell(ClanEvent::BANKING, own);
    player.Run(1);
    // Loses the answer to the next page after the first one has arrived. The list then gives up
    // after its longest wait and offers to try again, with the first page still readable.
    practice::Operate(*client.Practice(), "/set?loseAnswer=stats/get_clan_transactions_page");
    player.Click("POPUP_CLAN_BANKING/Button_Right");
    player.WaitFor("NO_NEXT_PAGE/Button_Again", longestListWait + 5);
    EXPECT_EQ(player.TextOf("POPUP_CLAN_BANKING/Text_Balance"), "101 ");
    player.Click("NO_NEXT_PAGE/Button_Again");
    player.Run(1);
    EXPECT_EQ(player.TextOf("POPUP_CLAN_BANKING/Text_Balance"), "1 ");
    EXPECT_FALSE(player.WaitFor("POPUP_CLAN_BANKING/Button_Right").Require<Button>().IsInteractable()) << "there is no other page";
}

TEST_F(ClansOnDesktops, WhatIsOpenFollowsTheClanAfterALostConnection) {
    const int cid = player.Lead(1);
    practice::ClanBook& book = client.Practice()->Features().clans.Book();
    player.Tell(CompetitionEvent::CLANS);
    player.Run(1);
    // The league's page lies behind and the members' dialog in front. A new connection has to
    // bring both back up to date without closing either.
    player.Tell(ClanPageEvent::LEAGUE);
    player.Tell(ClanEvent::MEMBERS, player.User().MyClan());
    player.WaitFor("POPUP_CLAN_MEMBERS_DESKTOP/CLAN_FRIEND_ITEM");
    const auto reconnect = [&] {
        player.Tell(ServerEvent::RECONNECT);
        player.Run(5);
    };
    reconnect();
    player.WaitFor("PAGE_CLAN_LEAGUE_SCREEN"); // behind it
    book.SetRole(cid, client.Practice()->House().people.Computers().front()->uid, ClanRole::MEMBER);
    client.Context().GetInstance<IServer>()->Send(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)});
    player.Run(1);
    // The leader and the new member make two, out of the ten places the clan was founded with.
    EXPECT_EQ(player.TextOf("POPUP_CLAN_MEMBERS_DESKTOP/Text_Members"), "2 / 10");
    player.WaitFor("POPUP_CLAN_MEMBERS_DESKTOP/CLAN_FRIEND_ITEM#2");
    // No message tells him this time. The client has to compare its clans with what the service
    // says at the new login, and close the dialog of the one that is gone.
    book.Remove(cid, player.User().Uid()); // he hears of it at the login only
    reconnect();
    EXPECT_FALSE(client.GetWorld().Find("POPUP_CLAN_MEMBERS_DESKTOP"));
}

TEST_F(ClansJourney, WhoLooksForClansGoesOnAfterALostConnection) {
    player.Lead(1);
    player.Tell(CompetitionEvent::CLANS);
    player.Click("POPUP_CLAN_MAIN/Button_Search");
    player.Run(1);
    player.Tell(ServerEvent::RECONNECT);
    player.Run(5);
    // The results found before the break still have to react to a tap, without a new search.
    player.Click("CLAN_SEARCH/Button_Clan");
    player.WaitFor("POPUP_CLAN_INFO");
}

// Two clients at one service, in different languages, so that each message shows whom it was meant
// for. After each stage of the story both clients' views of the clan are compared as text, which
// makes a failure readable at a glance.
struct TwoClans : testing::Test {
    // Whatever a member may know is the same for both.
    void ExpectSameClan(const char* when) {
        step(11); // lists of members are refreshed
        const auto describe = [](PlayerAtClient& player) {
            const auto clan = player.User().MyClan();
            // Having no clan is a description too, so the comparison also works at the end, when
            // both have left.
            if (!clan) return std::string("no clan");
            const ClanData& data = clan->clanData;
            std::string text = fmt::format("{} [{}] {} {}/{} members, {} chips, \"{}\", focus {}:", clan->clanInfo->name, clan->clanInfo->tag,
                                           clan->clanInfo->avatarUrl, data.members, data.memberSlots, data.chips, data.status, int(data.focus));
            // The members are written in the order of the list, so both clients have to agree on
            // the order as well as on names and roles.
            for (const ClanMemberPtr& member : clan->members) text += fmt::format(" {}={}", member->playerInfo->name, int(member->role));
            return text;
        };
        EXPECT_EQ(describe(anna), describe(ben)) << when;
    }

    Client annasClient{ClientSetup{.language = "en"}, PracticeOptions{.computerPlayers = 0, .chips = 5000}};
    // Built from the service inside the first client and therefore declared after it. On the way
    // out this client is destroyed first, while that service still exists.
    Client bensClient{ClientSetup{.language = "de", .seed = 2}, [this](World&) { return std::make_unique<SameServers>(*annasClient.Practice()); }};
    std::function<void(double)> step = [this](double seconds) {
        // Time goes on in slices of at most 0.05 seconds, one client after the other, so that
        // messages can travel to and fro within a longer wait. A step of 0.12 becomes 0.05, 0.05
        // and 0.02; the tiny limit keeps rounding errors from adding another slice.
        for (; seconds > 1e-9; seconds -= 0.05) annasClient.Step(std::min(seconds, 0.05)), bensClient.Step(std::min(seconds, 0.05));
    };
    // Both get the same step function, so waiting for one of them moves the other too. They come
    // last because they need the clients and that function.
    PlayerAtClient anna{annasClient, step, {390, 844}}, ben{bensClient, step, {390, 844}};
};

TEST_F(TwoClans, LiveInOneClan) {
    anna.Enter(), ben.Enter();
    for (PlayerAtClient* player : {&anna, &ben}) player->Tell(CompetitionEvent::CLANS);

    // Anna founds it.
    anna.Click("POPUP_CLAN_MAIN/Button_Create_Clan");
    // Types into the form as it stands and does not clear it, so a second call adds to what is
    // already there.
    const auto enter = [&](const char* name, const char* tag) {
        anna.Click("InputField_Clan_Name");
        anna.Type(name);
        anna.Click("InputField_Clan_Tag");
        anna.Type(tag);
        anna.Click("POPUP_CLAN_CREATION/Button_Create_Clan");
    };
    enter("Asse", "ACE");
    anna.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm"); // once
    anna.Confirm("A clan’s name has at least 5");
    // "Asse" has only four letters and was refused. Typing on makes it "Asse und Buben", and the
    // empty text leaves the tag as it is.
    enter(" und Buben", "");
    anna.Confirm("Starting a clan costs 1,000");
    anna.WaitUntilGone("POPUP_CLAN_CREATION");
    EXPECT_EQ(anna.TextOf("POPUP_CLAN_MAIN/Text_Clan_Name"), "Asse und Buben");
    // 5000 - 1000 for founding the clan. The later 900 for the bank then leave 3100.
    EXPECT_EQ(anna.User().Chips(), 4000);

    // Ben applies; inviting him costs something that the clan does not have yet.
    ben.Click("POPUP_CLAN_MAIN/Button_Search_Clan");
    ben.Click("CLAN_SEARCH/Button_Search");
    ben.Click("CLAN_SEARCH/Button_Clan");
    ben.Click("POPUP_CLAN_INFO/Button_Apply");
    ben.Confirm("Deine Bewerbung");
    anna.Confirm("Somebody would like to join");
    anna.Click("CLAN_INBOX/Button_Add");
    anna.Confirm("Invite ");
    anna.Confirm("The clan bank does not hold enough");
    anna.Click("POPUP_CLAN_DONATION/Input");
    anna.Type("900");
    anna.Run(0.7); // nobody gives faster than he reads
    anna.Press(Key::RETURN);
    anna.Confirm("Thank you");
    // The first attempt failed for want of chips, and the application has to be there still, so
    // that she can try again.
    anna.Click("POPUP_CLAN_MAIN/Button_Invitations");
    anna.Click("CLAN_INBOX/Button_Add");
    anna.Confirm("Invite ");
    anna.Confirm("The invitation");
    EXPECT_EQ(anna.User().Chips(), 3100);
    ben.Confirm(); // shows the invitation
    ben.Click("CLAN_INBOX/Button_Add");
    ben.Confirm("Willkommen");
    ExpectSameClan("after he has joined");

    // She makes him an officer, and he writes what is new.
    EXPECT_FALSE(ben.FindShown("Button_Status_Small"));
    anna.Click("POPUP_CLAN_MAIN/Button_House");
    anna.Click("POPUP_CLAN_MAIN/Button_Members");
    // Looks him up anew on each call, because the list is replaced when news of the members
    // arrives. He comes last, after the leader.
    const auto benMember = [&] { return anna.User().MyClan()->members.back(); };
    anna.Tell(ClanEvent::MEMBER_ROLE_CHANGE_REQUEST,
              ClanRoleChangeData{anna.User().MyClan(), ClanRole::OFFICER, ClanMemberAction::PROMOTE_TO_OFFICER});
    anna.Click("POPUP_CLAN_PROMOTE/Button_Add");
    anna.Confirm("Make ");
    anna.Confirm("That worked");
    anna.WaitUntilGone("POPUP_CLAN_PROMOTE/Button_Add"); // he cannot become it twice
    anna.Click("POPUP_CLAN_PROMOTE/Button_Close");
    ben.Confirm("Du wurdest im Clan");
    ben.Click("POPUP_CLAN_MAIN/Button_Status_Small");
    ben.Click("Input_Status");
    ben.Type("Heute Kuchen");
    ben.Click("POPUP_CHANGE_CLAN_STATUS/Button_Confirm");
    ben.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    ExpectSameClan("after the promotion");
    EXPECT_EQ(anna.User().MyClan()->clanData.status, "Heute Kuchen");

    // They paint it.
    auto picture = std::make_shared<Pixels>(128, 128);
    // The event that the profile form would raise, with a blank picture of 128 by 128. Ben's
    // client has to learn the new address of the picture by itself.
    anna.Tell(ClanEvent::SAVE_PROFILE, ClanProfilData{anna.User().MyClan()->clanInfo, ClanFocus::COMPETITION, "We play", picture});
    ExpectSameClan("after it got another picture");
    const std::string address = ben.User().MyClan()->clanInfo->avatarUrl;
    const auto stored = annasClient.Practice()->OnHttp({.url = address});
    ASSERT_TRUE(stored);
    // Fetched from the address that Ben was told and compared byte by byte, which shows that the
    // picture went through the service unchanged.
    EXPECT_EQ(stored->body, EncodePng(*picture)) << address;

    // One more place, which the bank pays.
    anna.Click("POPUP_CLAN_MEMBERS/Button_Add");
    anna.Confirm("Another place");
    anna.Confirm("Done! ");
    anna.Click("POPUP_CLAN_MEMBERS/Button_Close");
    ExpectSameClan("after a place was bought");
    // The clan was founded with twelve places, and this is the thirteenth.
    EXPECT_EQ(ben.User().MyClan()->clanData.memberSlots, 13);
    ben.Click("POPUP_CLAN_MAIN/Button_Banking");
    ben.Run(1);
    // Of the 900 donated, the invitation and the extra place have taken 170.
    EXPECT_EQ(ben.TextOf("POPUP_CLAN_BANKING/Transaction_Value"), "730 ");
    ben.Click("POPUP_CLAN_BANKING/Button_Close");

    // A leader with others cannot leave. He has to go, and the clan ends with her.
    anna.Click("POPUP_CLAN_MAIN/Button_Leave");
    anna.Confirm("You lead this clan");
    // Dismissed by an event instead of through the list, but the question to confirm it still
    // comes.
    anna.Tell(ClanEvent::MEMBER_ROLE_CHANGE, ClanMemberRoleData{benMember(), ClanMemberAction::KICK_MEMBER, anna.User().MyClan()});
    anna.Confirm("Dismiss ");
    anna.Confirm("The player no longer");
    ben.Confirm("Du gehörst nicht mehr");
    ben.WaitFor("POPUP_CLAN_MAIN/Button_Search_Clan");

    // She finds him among all players, and he comes back as a guest.
    anna.Tell(ClanEvent::MEMBER_ROLE_CHANGE_REQUEST,
              ClanRoleChangeData{anna.User().MyClan(), ClanRole::GUEST, ClanMemberAction::INVITE_GUEST});
    anna.Click("POPUP_CLAN_INVITE/Input_Search");
    anna.Type(ben.User().Info()->name);
    anna.Click("POPUP_CLAN_INVITE/Button_Search");
    anna.Click("POPUP_CLAN_INVITE/Button_Add");
    anna.Confirm("Invite ");
    anna.Confirm("The invitation");
    // He has been invited a moment ago and the row is still there. A second tap must end in a
    // message and not in another fee, as the bank's balance shows later.
    anna.Click("POPUP_CLAN_INVITE/Button_Add");
    anna.Confirm("This player has been invited");
    anna.Click("POPUP_CLAN_INVITE/Button_Close");
    ben.Confirm();
    ben.Click("CLAN_INBOX/Button_Add");
    ben.Confirm("Willkommen");
    ASSERT_TRUE(ben.User().FirstClan());
    EXPECT_EQ(ben.User().FirstClan()->clanRole, ClanRole::GUEST);
    // A clan in which he is a guest is not his own: FirstClan returns it, MyClan does not.
    EXPECT_FALSE(ben.User().MyClan());
    // 730 - 20 for the one invitation that went through.
    EXPECT_EQ(ben.User().FirstClan()->clanData.chips, 710);
    ben.Click("POPUP_CLAN_MAIN/Button_Leave");
    ben.Confirm("Aus dem Clan");
    ben.Confirm("Du bist aus");
    anna.Click("POPUP_CLAN_MAIN/Button_Leave");
    // The warning differs from the one before, since nobody is left to take over the lead.
    anna.Confirm("You are the last member");
    anna.Confirm("You have left");
    ExpectSameClan("at the end");
}

} // namespace
} // namespace pino
