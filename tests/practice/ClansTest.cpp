// Clans at the practice service: who may do what, and what the others hear of it.
#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "core/text/Times.h"
#include "practice/Features.h"
#include "practice/PracticeClient.h"

namespace pino::practice {
namespace {

using Json = nlohmann::json;
using enum ServerCommandTypes;

// A player with a mail address, in the lobby.
struct ClanPlayer : PracticeClient {
    // `chips` is the sum the player shall have. A new account has 2000, so only what exceeds that
    // is given and a smaller number changes nothing.
    explicit ClanPlayer(PracticeWorld& aWorld, int chips = 2000) : PracticeClient(aWorld), session(aWorld.NewSession()) {
        LogIn(session);
        uid = login.Get<Utf>("dbid");
        Me().isVerified = true;
        if (chips > 2000) Give(uid, chips - 2000);
    }
    Account& Me() { return *world.service.House().people.Find(uid)->account; }
    // The owner is a player's uid or "clan" with the clan's number, so the same call fills a
    // clan's bank.
    void Give(const std::string& owner, int chips) {
        EXPECT_TRUE(world.service.House().ledger.Book(Ledger::NewKey("gift"), {{owner, goods::CHIPS, chips}}));
    }
    // The error code, or 0.
    int Ask(const std::string& action, Json request = Json::object()) {
        // Each request is made in this player's name. The whole answer is kept for tests that need
        // more than the error.
        request["session"] = session;
        answer = world.Ask("clan/" + action, std::move(request));
        return std::stoi(answer["error"].get<std::string>());
    }
    int Found(const std::string& name, const std::string& tag) {
        // Names and tags travel as Base64, here and in the other requests that carry text.
        EXPECT_EQ(Ask("clan_create", {{"clanname", EncodeBase64(name)}, {"tag", EncodeBase64(tag)}}), 0) << name;
        return answer["cid"];
    }
    std::string session, uid;
    Json answer;
};

struct ClansTest : testing::Test {
    void Join(ClanPlayer& player, ClanRole role) {
        // Writes to the book directly, without application, invitation or any message, so a test
        // can begin with the roles it needs.
        world.service.Features().clans.Book().SetRole(cid, player.uid, role);
    }
    ClanBook& Book() { return world.service.Features().clans.Book(); }

    // Nobody but the test's own players acts here. The leader needs the world, and the clan's
    // number comes from what the leader founds, so the order of these three counts.
    PracticeWorld world{{.computerPlayers = 0}};
    ClanPlayer leader{world, 3000};
    int cid = leader.Found("Die Füchse", "FOX");
};

// Every action of the gateway, tried by everybody.
TEST_F(ClansTest, GrantsWhatTheRoleAllows) {
    ClanPlayer officer(world), member(world), guest(world), stranger(world), target(world);
    Join(officer, ClanRole::OFFICER), Join(member, ClanRole::MEMBER), Join(guest, ClanRole::GUEST);
    // Fills the bank, so that what costs the clan something fails for want of a right and not of
    // chips.
    leader.Give("clan" + std::to_string(cid), 100000);
    // A guest gets the same error as somebody without a clan; a member who lacks the right gets
    // the other one.
    constexpr int none = 0, forbidden = 10053, clanless = 10050;
    const auto settings = [](int setting, int members) {
        return Json{{"role_settings", setting}, {"role_inv_members", members}, {"role_inv_guests", 1}, {"role_inv_officers", 0}};
    };
    const auto role = [](int number) { return Json{{"role", number}}; };
    const struct {
        const char* action;
        Json request;              // the uid of somebody in this role is added:
        ClanRole target;           // NONE: of nobody in the clan
        // Stands in this order in each row below: officer, member, leader. Guests and strangers
        // have no column, as their result is the same for all actions.
        int byOfficer, byMember, byLeader;
    } cases[] = {
        {"clan_change_status", {{"status", ""}}, ClanRole::NONE, none, forbidden, none},
        {"clan_edit_profile", {{"focus", 2}, {"biography", ""}}, ClanRole::NONE, none, forbidden, none},
        {"clan_rename", {{"clanname", EncodeBase64("Füchse")}, {"tag", EncodeBase64("FÖX")}}, ClanRole::NONE, none, forbidden, none},
        {"clan_settings_update", settings(0, 1), ClanRole::NONE, forbidden, forbidden, none},
        {"clan_buy_member_slot", {}, ClanRole::NONE, none, forbidden, none},
        {"clan_donation_request_create", {{"amount", 5}, {"message", ""}}, ClanRole::NONE, none, forbidden, none},
        {"clan_player_application_list", {}, ClanRole::NONE, none, forbidden, none},
        {"clan_invite_player", role(2), ClanRole::NONE, none, forbidden, none},
        {"clan_invite_player", role(100), ClanRole::NONE, none, forbidden, none},
        {"clan_player_assign_role", role(1), ClanRole::MEMBER, forbidden, forbidden, none},
        {"clan_player_assign_role", role(2), ClanRole::OFFICER, forbidden, forbidden, none},
        {"clan_player_assign_role", role(0), ClanRole::MEMBER, forbidden, forbidden, forbidden},
        {"clan_player_assign_role", role(0), ClanRole::OFFICER, forbidden, forbidden, none},
        {"clan_kick_player", {}, ClanRole::MEMBER, none, forbidden, none},
        {"clan_kick_player", {}, ClanRole::GUEST, none, forbidden, none},
        {"clan_kick_player", {}, ClanRole::OFFICER, forbidden, forbidden, none},
    };
    for (const auto& test : cases) {
        // The leader comes last, because his try may succeed in handing over the clan, and the
        // others must be tried before that.
        const std::pair<ClanPlayer*, int> tries[]{{&officer, test.byOfficer}, {&member, test.byMember}, {&guest, clanless},
                                                  {&stranger, clanless},      {&leader, test.byLeader}};
        for (const auto& [player, expected] : tries) {
            // A try that succeeds changes the target: he is invited, promoted or gone. So his
            // invitation and role are dropped before each try and the role of the row is given
            // anew.
            Book().DropInvitation(cid, target.uid);
            Book().Remove(cid, target.uid);
            if (test.target != ClanRole::NONE) Join(target, test.target);
            // A copy, so that the added uid does not stay in the table. An empty entry there is
            // null and becomes an object here.
            Json request = test.request.is_null() ? Json::object() : test.request;
            request["uid"] = target.uid;
            EXPECT_EQ(player->Ask(test.action, request), expected) << test.action << " as " << player->uid << ' ' << test.request;
        }
        Join(leader, ClanRole::LEADER); // the last one may have given it away
    }
}

TEST_F(ClansTest, InvitesThoseWhoAreJustLoggingIn) {
    const std::string session = world.NewSession();
    // Asking for the welcome is enough to learn the uid; the player has no game connection yet.
    const std::string uid = world.Ask("welcome", {{"session", session}})["player"]["uid"];
    leader.Give("clan" + std::to_string(cid), 100);
    EXPECT_EQ(leader.Ask("clan_invite_player", {{"uid", uid}, {"role", 2}}), 0);
    // Two steps that recur in these tests: the gateway does the thing, then the player's client
    // announces it to the others over the game connection.
    leader.Send(CLAN_INVITE_PLAYER, {uid, Short(2)});
    // Lets the announcement be handled while the invited one is still absent. He has to learn of
    // it on entering the lobby.
    world.Run(0.1);
    PracticeClient invited(world);
    invited.LogIn(session);
    invited.Send(JOIN_MAIN_LOBBY);
    EXPECT_EQ(invited.Next(CLAN_INVITE_PLAYER).Get<TypedArray>(1).Get<Int>(0), cid);
}

// What two players do, one after the other, with what each of them hears.
TEST_F(ClansTest, TellsOthersWhatHasHappened) {
    leader.Send(CLAN_CREATE_CLAN, {Int(cid)});
    EXPECT_EQ(leader.Next(CLAN_CREATE_CLAN).Get<TypedObject>(0).Get<Utf>("member_slots"), "12");
    ClanPlayer other(world);
    EXPECT_EQ(other.Ask("clan_player_application_send", {{"cid", cid}}), 0);
    // The first application is still open, so a second one to the same clan is refused.
    EXPECT_EQ(other.Ask("clan_player_application_send", {{"cid", cid}}), 10064);
    other.Send(CLAN_PLAYER_APPLICATION, {Int(cid)});
    EXPECT_EQ(leader.Next(CLAN_PLAYER_APPLICATION).Get<Short>(1), 1);

    EXPECT_EQ(leader.Ask("clan_invite_player", {{"uid", other.uid}, {"role", 2}}), 10054) << "the bank is empty";
    EXPECT_EQ(leader.Ask("clan_donate", {{"cid", cid}, {"amount", 100}, {"requestId", ""}}), 0);
    // He began with 3000; founding the clan took 1000 and the gift 100.
    EXPECT_EQ(leader.Me().chips, 1900);
    leader.Send(CLAN_INVITE_PLAYER, {other.uid, Short(2)}); // which has not happened
    // The same request as above, which failed for lack of chips and succeeds now that the bank has
    // some.
    EXPECT_EQ(leader.Ask("clan_invite_player", {{"uid", other.uid}, {"role", 2}}), 0);
    leader.Send(CLAN_INVITE_PLAYER, {other.uid, Short(2)});
    EXPECT_EQ(other.Next(CLAN_INVITE_PLAYER).Get<Short>(2), 2);

    EXPECT_EQ(other.Ask("clan_invitation_response", {{"cid", cid}, {"response", 1}}), 0);
    other.Send(CLAN_INVITATION_RESPONSE, {Int(cid), true});
    other.Send(CLAN_DATA_CHANGED, {Int(cid)});
    // Older messages about the clan may come first, so each player reads on until one counts both
    // members.
    for (ClanPlayer* player : {&leader, &other})
        while (player->Next(CLAN_DATA_CHANGED).Get<TypedObject>(0).Get<Int>("members") != 2) {}
    EXPECT_EQ(other.Me().clan.tag, "FOX");
    other.Send(CLAN_MEMBERS, {Int(0), Int(cid)});
    EXPECT_EQ(other.Next(CLAN_MEMBERS).Size(), 7u);

    EXPECT_EQ(leader.Ask("clan_leave_clan", {{"cid", cid}}), 10053) << "he would leave the other alone";
    EXPECT_EQ(leader.Ask("clan_kick_player", {{"uid", other.uid}}), 0);
    leader.Send(CLAN_KICK_MEMBER, {other.uid});
    EXPECT_EQ(other.Next(CLAN_KICK_MEMBER).Get<Int>(0), cid);
    EXPECT_EQ(other.Me().clan.id, 0);
    // Allowed now that he is the only one, and the clan ends with him.
    EXPECT_EQ(leader.Ask("clan_leave_clan", {{"cid", cid}}), 0);
    EXPECT_FALSE(Book().Find(cid)) << "nobody is left";
}

TEST_F(ClansTest, WhoIsAwayReadsLaterThatItDoesNotWantHim) {
    ClanPlayer member(world), guest(world), applicant(world);
    Join(member, ClanRole::MEMBER), Join(guest, ClanRole::GUEST);
    // Being a guest in one clan does not keep him from founding another. That sets him apart from
    // the member when both are thrown out.
    guest.Found("Die Dachse", "DAX");
    EXPECT_EQ(applicant.Ask("clan_player_application_send", {{"cid", cid}}), 0);
    for (ClanPlayer* player : {&member, &guest, &applicant}) player->game.Disconnect();
    // Gives the service time to notice the three disconnections, since the letters are for those
    // who are away.
    world.Run(1);
    for (const ClanPlayer* player : {&member, &guest}) {
        EXPECT_EQ(leader.Ask("clan_kick_player", {{"uid", player->uid}}), 0);
        leader.Send(CLAN_KICK_MEMBER, {player->uid});
    }
    EXPECT_EQ(leader.Ask("clan_player_application_remove", {{"uid", applicant.uid}}), 0);
    leader.Send(CLAN_PLAYER_APPLICATION_RESPONSE, {Int(cid), applicant.uid, false});
    world.Run(0.1);
    // Read through the gateway, so the players stay away from the game while their letters are
    // looked at.
    const auto letters = [this](const ClanPlayer& player) { return world.Ask("welcome", {{"session", player.session}})["postbox"]; };
    EXPECT_EQ(letters(member).at(0)["message"], "CLAN_KICKED");
    EXPECT_TRUE(letters(guest).empty()) << "he has another clan";
    EXPECT_EQ(letters(applicant).at(0)["message"], "CLAN_APPLICATION_DENIED");
}

TEST_F(ClansTest, TellsWhichMembersAreAway) {
    ClanPlayer member(world);
    Join(member, ClanRole::MEMBER);
    // Present first, then away. The comparison with isAway checks both directions: -1 has to
    // appear for the absent and must not for the present.
    for (const bool isAway : {false, true}) {
        if (isAway) member.game.Disconnect();
        world.Run(1);
        leader.Send(CLAN_MEMBERS, {Int(0), Int(cid)});
        EXPECT_EQ(leader.Next(CLAN_MEMBERS).Get<TypedArray>(4).Get<Short>(7) == -1, isAway);
    }
}

TEST_F(ClansTest, AsksForDonations) {
    ClanPlayer giver(world), refuser(world);
    Join(giver, ClanRole::MEMBER), Join(refuser, ClanRole::MEMBER);
    const Json plea{{"amount", 30}, {"message", EncodeBase64("Für die Liga")}, {"recurring", "1"}, {"compulsory", "1"}};
    EXPECT_EQ(leader.Ask("clan_donation_request_create", plea), 0);
    // One request that recurs is the limit; further ones that do not recur are accepted below.
    EXPECT_EQ(leader.Ask("clan_donation_request_create", plea), 10059) << "there is a monthly one already";
    // Reads what a player is shown at login, where requests that he has answered no longer appear.
    const auto asked = [&](ClanPlayer& player) {
        return world.Ask("welcome", {{"session", player.session}})["clan_donation_requests"];
    };
    ASSERT_EQ(asked(giver).size(), 1u);
    const std::string id = asked(giver)[0]["id"];
    // Less than the 30 asked for is refused, more is welcome: 29 fails and 40 succeeds.
    EXPECT_EQ(giver.Ask("clan_donate", {{"cid", cid}, {"amount", 29}, {"requestId", id}}), 10001);
    EXPECT_EQ(giver.Ask("clan_donate", {{"cid", cid}, {"amount", 40}, {"requestId", id}}), 0);
    EXPECT_EQ(giver.Ask("clan_donate", {{"cid", cid}, {"amount", 40}, {"requestId", id}}), 10001) << "once is enough";
    EXPECT_EQ(asked(giver).size(), 0u);
    // The request is compulsory, so declining it costs him his membership.
    EXPECT_EQ(refuser.Ask("clan_donation_request_remove", {{"requestId", id}, {"cid", 0}, {"amount", 0}}), 0);
    EXPECT_FALSE(Book().RoleOf(cid, refuser.uid)) << "who refuses leaves";
    // 32 days are longer than any month, so the monthly request has to be due again.
    world.clock.SetNow(world.clock.Now() + std::chrono::hours(24 * 32));
    EXPECT_EQ(asked(giver).size(), 1u) << "a month later";

    const Json page = world.Ask("stats/get_clan_transactions_page", {{"session", giver.session}, {"cid", cid}, {"page", 0}});
    // One entry for three attempts: the two refused ones left no trace in the clan's account.
    ASSERT_EQ(page["content"].size(), 1u);
    EXPECT_EQ(page["content"][0]["delta"], 40);
    EXPECT_EQ(page["content"][0]["type"], 1);

    const Json small{{"amount", 5}, {"message", ""}, {"recurring", "0"}, {"compulsory", "0"}};
    // With the monthly one there are 26 open requests, of which the login shows 20.
    for (int i = 0; i < 25; ++i) EXPECT_EQ(leader.Ask("clan_donation_request_create", small), 0);
    EXPECT_EQ(asked(giver).size(), 20u) << "his login stays short";
    world.clock.SetNow(world.clock.Now() + std::chrono::hours(24 * 8));
    // After eight days without an answer nothing is asked any more, neither the small requests nor
    // the monthly one.
    EXPECT_EQ(asked(giver).size(), 0u) << "he does not want to";
}

// A table of the clan: its league's ticket opens it, and nobody else sits down.
TEST_F(ClansTest, PlaysAmongItself) {
    ClanPlayer member(world), stranger(world);
    Join(member, ClanRole::MEMBER);
    const TypedArray table{Short(3), Short(0), Short(0), "", Int(0), Short(3), Short(3)};
    const auto refusal = [](ClanPlayer& player) { return ServerErrorType(player.Next(ERROR).Get<Short>(0)); };
    for (ClanPlayer* player : {&leader, &member, &stranger}) player->Send(JOIN_MAIN_LOBBY);
    // The clan has no ticket yet, so this very table is refused; the same message succeeds below
    // once the leader has bought one.
    member.Send(GAME_LIST_ADD, table);
    EXPECT_EQ(refusal(member), ServerErrorType::CLAN_INTERNAL_LEAGUE_NO_TICKET);
    // The price comes from the clan's bank, which is empty until now.
    leader.Give("clan" + std::to_string(cid), 1000);
    EXPECT_EQ(leader.Ask("clan_buy_league_ticket"), 0);
    member.Send(GAME_LIST_ADD, table);
    const int id = member.WaitForTable();
    stranger.Send(JOIN_GAME, {Int(id)});
    EXPECT_EQ(refusal(stranger), ServerErrorType::CLAN_INTERNAL_LEAGUE_DIFFERENT_CLAN);
    leader.Send(JOIN_GAME, {Int(id)});
    EXPECT_EQ(leader.WaitForTable(), id);

    // What the clan has reached stays when the quarter is over.
    House& house = world.service.House();
    // Three rounds, won by the member against somebody without a clan, so one clan alone can
    // appear in the results.
    house.desk.GamePlayed({3, {{house.people.AccountOf(member.uid), 5, true}, {house.people.AccountOf(stranger.uid), -5, false}}});
    const auto history = [&] { return world.Ask("league/get_clan_league_history", {{"session", leader.session}, {"cid", cid}})["content"]; };
    // The quarter is still running, and the history lists finished ones.
    EXPECT_TRUE(history().empty());
    // No quarter has more than 92 days, so the next one has begun whichever day the world started
    // on.
    world.clock.SetNow(PracticeWorld::someDay + std::chrono::days(92));
    world.Run(0.1);
    ASSERT_EQ(history().size(), 1u);
    EXPECT_EQ(history()[0]["rank"], "1");
    EXPECT_EQ(history()[0]["roundsPlayed"], "3");
    const auto countWinners = [&] {
        return world.Ask("league/get_hall_of_fame", {{"session", leader.session}, {"mode", 3}, {"cid", 0}})["content"].size();
    };
    EXPECT_EQ(countWinners(), 1u);
    Book().Dissolve(cid);
    // The result itself is not touched here, but a dissolved clan is left out of the list.
    EXPECT_EQ(countWinners(), 0u) << "it has no name any more";
}

TEST_F(ClansTest, OutlivesItsLeadersAccount) {
    ClanPlayer member(world), officer(world), guest(world);
    Join(member, ClanRole::MEMBER), Join(officer, ClanRole::OFFICER), Join(guest, ClanRole::GUEST);
    EXPECT_EQ(leader.Ask("clan_change_status", {{"status", EncodeBase64("Bis morgen")}}), 0);
    const auto forget = [this](const ClanPlayer& player) { world.service.House().desk.Forget(player.uid); };
    forget(leader);
    // The officer comes before the member, although the member joined first.
    EXPECT_EQ(Book().RoleOf(cid, officer.uid), ClanRole::LEADER);
    // Role 0 is the leader's; the officer is told of his promotion without having asked.
    EXPECT_EQ(officer.Next(CLAN_MEMBER_STATUS_CHANGED).Get<Short>(1), 0);
    // The status was the old leader's text and goes with him.
    EXPECT_EQ(Book().Find(cid)->data.status, "");
    // First the new leader, then the last member who could follow him. With only a guest left the
    // clan is dissolved, and he hears of it as if he were thrown out.
    forget(officer), forget(member);
    EXPECT_FALSE(Book().Find(cid)) << "a guest leads nothing";
    EXPECT_EQ(guest.Next(CLAN_KICK_MEMBER).Get<Int>(0), cid);
}

// The client forgets the others, too.
TEST_F(ClansTest, OneAnswerToAMembershipAnswersAll) {
    ClanPlayer other(world, 3000), player(world);
    const int second = other.Found("Die Dachse", "DAX");
    // 0 declines and 1 accepts. Either way the second clan's invitation has to go, though the
    // answer names the first clan alone.
    for (const int response : {0, 1}) {
        // The answer of the first round has removed both invitations, so they are made again.
        for (const int clan : {cid, second}) Book().Invite(clan, player.uid, ClanRole::MEMBER);
        EXPECT_EQ(player.Ask("clan_invitation_response", {{"cid", cid}, {"response", response}}), 0);
        EXPECT_TRUE(Book().InvitationsOf(player.uid).empty()) << response;
    }
}

// Computer players let people in, follow invitations, and have something going on.
TEST(ClanLifeTest, ComputerPlayersTakePart) {
    PracticeWorld world;
    ClanPlayer player(world);
    player.Ask("get_clan_page", {{"query", EncodeBase64("TRUMPF")}});
    ASSERT_EQ(player.answer["content"].size(), 1u);
    const int cid = player.answer["content"][0]["cid"];
    EXPECT_EQ(player.Ask("clan_player_application_send", {{"cid", cid}}), 0);
    // No test player invites him: the invitation is the computer players' answer to his
    // application.
    EXPECT_EQ(player.Next(CLAN_INVITE_PLAYER).Get<TypedArray>(1).Get<Int>(0), cid);
    EXPECT_EQ(player.Ask("clan_invitation_response", {{"cid", cid}, {"response", 1}}), 0);
    player.Send(CLAN_INVITATION_RESPONSE, {Int(cid), true});
    player.Send(CLAN_DATA_CHANGED, {Int(cid)});
    EXPECT_EQ(player.Me().clan.tag, "TEE");
    // The clan had its computer members before he came, so the count exceeds nine with him.
    EXPECT_GT(player.Next(CLAN_DATA_CHANGED).Get<TypedObject>(0).Get<Int>("members"), 9);
}

TEST(ClanLifeTest, NobodyWaitsForAnAnswerWhoIsNotThereAgain) {
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::filesystem::create_directories(folder);
    // Both runs use this file, so the second finds the accounts and applications of the first.
    const PracticeOptions options{.accounts = folder / "practice.db", .computerPlayers = 40};
    for (const std::size_t known : {0, 1}) { // the second run knows the first 40 only
        // Lives for one turn of the loop, so the first world is closed before the second opens the
        // same file.
        PracticeWorld world(options);
        ClanBook& book = world.service.Features().clans.Book();
        const int cid = book.All().front();
        // `known` is also the number expected: none in the new world, and one in the second, where
        // npc40 is still known and npc61 is not.
        EXPECT_EQ(book.ApplicationsTo(cid).size(), known);
        // The second run only looks; applying again would serve no check.
        if (known > 0) break;
        book.Apply(cid, "npc40");
        book.Apply(cid, "npc61");
    }
    // The last world is gone by now and no longer uses the file.
    std::filesystem::remove_all(folder);
}

TEST(ClansOfTheHouse, HavePlayedEachQuarterOnce) {
    Clock clock;
    // The second last day of a quarter, so that the running one is nearly but not quite over.
    clock.SetNow(std::chrono::sys_days(std::chrono::December / 30 / 2026));
    PracticeService service(clock, {});
    std::string quarters;
    for (const auto& result : service.Features().clans.Book().Results(1, 10))
        quarters += WriteQuarter(LocalDate(Clock::WallTime(std::chrono::seconds(result.date))), 1) + " ";
    // The newest first, without a gap or a repetition. The fourth quarter of 2026 is absent
    // because it has not ended yet.
    EXPECT_EQ(quarters, "3/2026 2/2026 1/2026 4/2025 ");
}

} // namespace
} // namespace pino::practice
