#pragma once
#include <set>

#include "base/Signal.h"
#include "people/Clan.h"
#include "people/RequestedPlayer.h"

namespace pino {

// Somebody of a clan that the user belongs to.
struct ClanMember : RequestedPlayer {
    Signal<> onUpdate;
    ClanRole role = ClanRole::MEMBER;
    double lastOnline = 0; // seconds ago, when the service told
    bool isInvited = false; // since a list or card shows him, which still offers it

    static ClanMemberPtr Make(std::shared_ptr<PlayerInfo> player, ClanRole role);
    static ClanMemberPtr Read(const TypedArray& player, const TypedArray& status, const TypedArray& details, const Clock& clock);
    void Update(const ClanMember& other);
    // Who is there comes first, then who was there last.
    bool IsBefore(const ClanMember& other) const;
};

// The user in a clan, or invited to one; or a clan that he looks at.
struct ClanMembership {
    Signal<> onMembersUpdate;  // the same people in the same roles
    Signal<> onMembersChanged; // others
    ClanInfoPtr clanInfo = std::make_shared<ClanInfo>(); // never none
    ClanData clanData;
    ClanRole clanRole = ClanRole::LEADER;
    std::vector<ClanMemberPtr> members; // none until the service has told them
    std::set<std::string> dismissed; // since the clan's last news: lists that are on their way still name them
    double applicationsKnownAt = 0; // in real time: who asked earlier hears of people that have their answer

    std::string ChatId() const { return "clan" + std::to_string(clanInfo->cid); }
    void UpdateMembers(std::vector<ClanMemberPtr> newMembers);
    void RemoveMember(const std::string& uid);
    // What the service says of it now. Changes nothing when anything in it is wrong.
    void Update(const TypedObject& clan, const Clock& clock);
    void Update(const ClanMembership& newer);

    static ClanMembershipPtr Of(ClanInfoPtr clan);
    static ClanMembershipPtr Read(const TypedObject& clan, ClanRole role, const Clock& clock);
    static ClanMembershipPtr ReadInvitation(const Json& invitation); // none without a clan
};

// For ClanEvent::NOT_ENOUGH_CHIPS: the clan's bank cannot pay this.
struct ClanShortage {
    ClanMembershipPtr clan;
    int price = 0;
};

// --- What members do with one another

enum class ClanMemberAction {
    INVITE_MEMBER,
    KICK_MEMBER,
    INVITE_GUEST,
    KICK_GUEST,
    PROMOTE_TO_OFFICER,
    PROMOTE_TO_CHAIRMAN, // who does it becomes an officer
    DEGRADE_TO_MEMBER,
    LEAVE_LEADERSHIP,
    NO_ACTION_ALLOWED,
    INVITE_APPLICATIONS
};

// Somebody who wants to join the user's clan.
struct ClanApplication {
    std::shared_ptr<PlayerInfo> playerInfo;
    ClanMembershipPtr membership;
    bool invited = false; // what was decided
};
using ClanApplicationPtr = std::shared_ptr<ClanApplication>;
inline bool AreSame(const ClanApplicationPtr& a, const ClanApplicationPtr& b) { // perhaps with newer facts
    return a->playerInfo->uid == b->playerInfo->uid && bool(a->playerInfo->clan) == bool(b->playerInfo->clan);
}

// For ClanEvent::MEMBER_ROLE_CHANGE: what shall be done with whom.
struct ClanMemberRoleData {
    ClanMemberPtr clanMember;
    ClanMemberAction clanMemberAction = ClanMemberAction::INVITE_MEMBER;
    ClanMembershipPtr membership;
    ClanApplicationPtr clanApplication = {}; // which it answers, or none

    // He gains by it.
    bool ToAdd() const;
    bool operator==(const ClanMemberRoleData&) const = default;
};

} // namespace pino
