/*
 * Checks the rules and models of clans on their own, with neither a client nor a service running.
 * Names, prices, rights and pictures are tested by handing small inputs to free functions and
 * comparing what comes back. The model tests instead feed in a clan as the service writes it, or
 * lists of members, and then watch fields and events. WrittenClan supplies the complete clan that
 * the reading test starts from and spoils in two places. The tests share no state, so their order
 * does not matter.
 */
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Encoding.h"
#include "clans/ClanRules.h"
#include "clans/profile/ClanProfile.h"

namespace pino {
namespace {

using enum ClanMemberAction;
using enum ClanRole;

TEST(ClanRules, NamesAndTags) {
    // Length counts letters, not bytes: "Öööö" has eight bytes in UTF-8 but fails with its four
    // letters, while "Straße" passes with six.
    for (const auto& [name, isGood] : std::initializer_list<std::pair<const char*, bool>>{
             {"Bär 12", true}, {"Öööö", false}, {"Vier Asse", true}, {"Straße", true}, {"Asse!", false}, {"<b>Asse", false}})
        EXPECT_EQ(IsClanName(name), isGood) << name;
    for (const auto& [tag, isGood] : std::initializer_list<std::pair<const char*, bool>>{
             {"ÄÖÜ", true}, {"ab", false}, {"Aß1", false}, {"A B", false}, {"ABCDE", true}, {"ÄÖÜÄÖÜ", false}})
        EXPECT_EQ(IsClanTag(tag), isGood) << tag;
}

TEST(ClanRules, PlacesCostMoreAndMore) {
    ClanConfig config{.memberSlotsCostBase = 500, .memberSlotsCostSteps = {{13, 1000}, {20, 2000}}};
    // Each place from a step onwards adds that step's amount. Place 19 costs 500 + 7 * 1000 = 7500
    // for places 13 to 19, and place 21 adds 2 * 2000 for 20 and 21, which makes 11500.
    for (const auto& [slot, price] : {std::pair(12, 500), {13, 1500}, {19, 7500}, {21, 11500}}) EXPECT_EQ(SlotBuyCosts(config, slot), price);
    EXPECT_EQ(SlotSellCosts(config, 40), 500) << "without steps";
}

// Who is offered what beside each role, and what becomes of it for one person. The service's answers to the same questions
// are in ClansTest.
TEST(ClanRules, RightsOfEachRole) {
    ClanData clan;
    // Three different thresholds, so that a right tied to the wrong setting shows up as a wrong
    // letter in the table.
    clan.roleInviteMembers = MEMBER, clan.roleInviteGuests = OFFICER, clan.rolePromoteOfficers = LEADER;
    const struct {
        ClanMemberAction action;
        ClanRole target;
        const char* allowed; // of leader, officer, member and guest
    } cases[] = {{INVITE_MEMBER, MEMBER, "LOM"},      {INVITE_GUEST, GUEST, "LO"},      {KICK_MEMBER, MEMBER, "LO"},
                 {KICK_MEMBER, OFFICER, "L"},         {KICK_GUEST, GUEST, "LO"},        {PROMOTE_TO_OFFICER, MEMBER, "L"},
                 {PROMOTE_TO_CHAIRMAN, OFFICER, "L"}, {DEGRADE_TO_MEMBER, OFFICER, "L"}, {LEAVE_LEADERSHIP, LEADER, ""}};
    for (const auto& [action, target, allowed] : cases) {
        for (const auto& [own, letter] : {std::pair(LEADER, 'L'), {OFFICER, 'O'}, {MEMBER, 'M'}, {GUEST, 'G'}}) {
            const bool isAllowed = std::string_view(allowed).find(letter) != std::string_view::npos;
            EXPECT_EQ(HasPermission(clan, own, action, target), isAllowed) << letter << int(action);
            auto membership = std::make_shared<ClanMembership>();
            membership->clanData = clan, membership->clanRole = own;
            const auto member = ClanMember::Make(std::make_shared<PlayerInfo>(), target);
            // The same table is checked twice, since ToFinalAction has to agree with
            // HasPermission: it passes a permitted action through and replaces a forbidden one.
            EXPECT_EQ(ToFinalAction({member, action, membership}), isAllowed ? action : NO_ACTION_ALLOWED) << letter << int(action);
        }
    }
    // Who has a clan can only be a guest.
    auto membership = std::make_shared<ClanMembership>();
    membership->clanData = clan, membership->clanRole = MEMBER;
    auto player = std::make_shared<PlayerInfo>();
    player->clan = std::make_shared<ClanInfo>();
    ClanMemberRoleData data{ClanMember::Make(player, GUEST), INVITE_MEMBER, membership};
    EXPECT_EQ(ToFinalAction(data), NO_ACTION_ALLOWED);
    // The data shares this membership, so the new role counts at once. INVITE_MEMBER turns into
    // INVITE_GUEST, which needs an officer here; that is why the member above got nothing.
    membership->clanRole = OFFICER;
    EXPECT_EQ(ToFinalAction(data), INVITE_GUEST);
}

// --- What the service tells

TypedObject WrittenClan() {
    // Numbers come partly as text and partly as Int, and the name in Base64, so reading has to
    // cope with both forms.
    TypedObject clan{{"cid", "7"},          {"display_name", EncodeBase64("Füchse")}, {"tag", "FOX"},          {"image_url", ""},
                     {"focus", "4"},        {"biography", ""},                       {"role_settings", "0"},  {"role_inv_members", "2"},
                     {"role_inv_guests", "1"}, {"role_inv_officers", "0"},           {"members", Int(3)},     {"member_slots", "12"},
                     {"chips", "250"},      {"status", ""},                          {"status_date", nullptr}, {"status_user", nullptr},
                     {"num_applications", Int(-5)}, {"league_ticket", Int(3600)},    {"league_subscription", "0"}};
    clan.Set("recurring_donation", TypedObject{{"last_occurrence", "2024-01-31 12:00:00Z"}, {"amount", "30"}, {"message", "Liga"}, {"compulsory", "1"}, {"id", "1"}});
    return clan;
}

TEST(ClanModel, ReadsAllOrNothing) {
    Clock clock;
    const auto clan = ClanMembership::Read(WrittenClan(), OFFICER, clock);
    EXPECT_EQ(clan->clanData.numApplications, 0);
    // A month after 31 January is the last day of February, the 29th in the leap year 2024.
    EXPECT_EQ(WriteDate(*clan->clanData.recurringDonation->nextOccurrence), "2024-02-29 12:00:00Z");
    clock.Step(10);
    EXPECT_EQ(clan->clanData.LeagueRemainingTime(clock), 3590);
    // The chips are readable and the places are not. The old 250 must survive, so nothing may be
    // stored before everything is read.
    EXPECT_THROW(clan->Update(TypedObject(WrittenClan().Set("chips", "500").Set("member_slots", "many")), clock), ProtocolError);
    EXPECT_EQ(clan->clanData.chips, 250);
    EXPECT_EQ(ClanInfo::ReadOfPlayer({{"clan_name", "null"}, {"cid", 1}}, false), nullptr);
    EXPECT_EQ(ClanInfo::ReadOfPlayer({{"clan_name", std::string(40, 'x')}, {"cid", 1}}, false)->name.size(), 30u);
}

TEST(ClanModel, TellsOtherPeopleFromOtherNews) {
    const auto member = [](const char* uid, ClanRole role, bool isOnline, double lastOnline) {
        auto made = ClanMember::Make(std::make_shared<PlayerInfo>(PlayerInfo{.uid = uid}), role);
        made->status->SetOnline(isOnline);
        made->lastOnline = lastOnline;
        return made;
    };
    ClanMembership clan;
    int updates = 0, changes = 0;
    clan.onMembersUpdate.AddListener(&clan, [&] { ++updates; });
    clan.onMembersChanged.AddListener(&clan, [&] { ++changes; });
    clan.UpdateMembers({member("1", LEADER, true, 0), member("2", MEMBER, false, 90)});
    // The first list brings new people and counts as a change. The next one differs only in who is
    // online, which is an update.
    EXPECT_EQ(std::pair(updates, changes), std::pair(0, 1));
    clan.UpdateMembers({member("1", LEADER, false, 5), member("2", MEMBER, true, 0)});
    EXPECT_EQ(std::pair(updates, changes), std::pair(1, 1));
    // The list keeps the order it was given; IsBefore puts the member who is online ahead of the
    // leader who is not.
    EXPECT_TRUE(clan.members[1]->IsBefore(*clan.members[0]));
    EXPECT_TRUE(member("3", MEMBER, true, 0)->IsBefore(*member("4", MEMBER, true, 60)));
    clan.UpdateMembers({member("1", LEADER, false, 5), member("2", OFFICER, true, 0)});
    clan.UpdateMembers({});
    EXPECT_EQ(std::pair(updates, changes), std::pair(1, 3));
}

TEST(ClanPicture, IsCutAndFramed) {
    Pixels picked(300, 200), mask(2, 2), overlay(2, 2);
    for (std::size_t i = 0; i < picked.data.size(); ++i) picked.data[i] = i % 4 == 3 ? 255 : 100;
    // Only the upper row is let through by the mask. The result takes the mask's size, two by two,
    // whatever was picked.
    mask.At(0, 0)[3] = mask.At(1, 0)[3] = 255;
    overlay.At(1, 0)[0] = 200, overlay.At(1, 0)[3] = 255;
    overlay.At(1, 1)[3] = 128;
    const Pixels picture = PaintClanPicture(picked, mask, overlay);
    ASSERT_EQ(picture.width, 2);
    EXPECT_EQ(picture.At(0, 0)[0], 100);
    EXPECT_EQ(picture.At(1, 0)[0], 200) << "the frame covers it";
    EXPECT_EQ(picture.At(0, 1)[3], 0) << "beyond the mask";
    // The frame is laid on after the cut, so its half-transparent pixel remains where the mask has
    // removed the picture.
    EXPECT_EQ(picture.At(1, 1)[3], 128);
}

} // namespace
} // namespace pino
