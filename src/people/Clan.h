#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Clock.h"
#include "base/Json.h"
#include "protocol/Value.h"

namespace pino {

struct SynchronizeUserClanData;

// The smaller the number, the more a member may do.
enum class ClanRole { NONE = -1, LEADER, OFFICER, MEMBER, GUEST = 100 };
// What a clan is there for.
enum class ClanFocus { FUN, FRIENDSHIP, CLUB_HOUSE, GAME_CULTURE, COMPETITION, LOCAL_GROUP };
inline constexpr int CLAN_FOCUS_COUNT = 6;
ClanFocus ToFocus(int number); // one that is not known yet hides no clan

// What everybody may know of a clan.
struct ClanInfo {
    int cid = 0;
    std::string name = {};
    std::string tag = {};
    std::string avatarUrl = {};

    // No elements: none.
    static std::shared_ptr<ClanInfo> Read(const TypedArray& array);
    static std::shared_ptr<ClanInfo> Of(const SynchronizeUserClanData& data);
    static ClanInfo Read(const TypedObject& object);
    // None when there is no name. `isNameEncoded`: in Base64.
    static std::shared_ptr<ClanInfo> Read(const Json& clan);
    static std::shared_ptr<ClanInfo> ReadOfPlayer(const Json& player, bool isNameEncoded);
};
using ClanInfoPtr = std::shared_ptr<ClanInfo>;

// A gift to the clan's bank, or what a clan asks of its members.
struct ClanDonationData {
    int amount = 0;
    std::string message = {};
    bool recurring = false; // each month
    bool compulsory = false;
    std::string requestId = {}; // of the request that it answers
    std::optional<Clock::WallTime> lastOccurrence = {}, nextOccurrence = {};

    static ClanDonationData Read(const TypedObject& object);
    static ClanDonationData Read(const Json& json);
};

// How a clan stands, for its members and guests.
struct ClanData {
    ClanFocus focus = ClanFocus::FUN;
    // The weakest role that may do it.
    ClanRole roleSetting = ClanRole::LEADER, roleInviteMembers = ClanRole::LEADER, roleInviteGuests = ClanRole::LEADER,
             rolePromoteOfficers = ClanRole::LEADER;
    int members = 0, memberSlots = 0;
    int chips = 0; // in the bank
    std::string biography = {};
    std::string status = {}, statusPlayerName = {}; // who wrote it
    std::optional<Clock::WallTime> statusDate = {};
    std::optional<Clock::WallTime> foundationDate = {};
    int numApplications = 0;
    bool isLeagueSubscriptionActive = false;
    std::optional<ClanDonationData> recurringDonation = {};
    double leagueEnd = 0; // in real time

    double LeagueRemainingTime(const Clock& clock) const { return leagueEnd - clock.RealTime(); } // below 0: over
    // Throws when anything in it is wrong.
    static ClanData Read(const TypedObject& object, const Clock& clock);
};

struct ClanMember;
using ClanMemberPtr = std::shared_ptr<ClanMember>;
struct ClanMembership;
using ClanMembershipPtr = std::shared_ptr<ClanMembership>;

// What clans cost, from the welcome answer.
struct ClanConfig {
    int creationCost = 0;
    int renameCostBase = 0, renameCostPerSlot = 0;
    int memberSlotsDefault = 0, memberSlotsCostBase = 0;
    int leagueCostPerSlot = 0, leagueInternalCostPerSlot = 0;
    int inviteMemberCost = 0;
    // From which place on each place costs, or brings, how much.
    struct Step {
        int firstSlot, price;
    };
    std::vector<Step> memberSlotsCostSteps = {}, memberSlotsReturnSteps = {};

    static ClanConfig Read(const Json& json);
};

} // namespace pino
