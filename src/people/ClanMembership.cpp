/*
 * Keeps the user's view of a clan up to date while others hold on to its objects. Fresh news is
 * read into new objects first and then copied into the old ones, so that shared pointers and
 * listeners stay valid. A member list goes through `UpdateMembers`, which tells by its choice of
 * signal whether people or roles changed. Removed members are remembered in `dismissed` until the
 * next `Update` of the clan, which clears it.
 */
#include "people/ClanMembership.h"

#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Encoding.h"

namespace pino {

// --- Members

ClanMemberPtr ClanMember::Make(std::shared_ptr<PlayerInfo> player, ClanRole role) {
    auto member = std::make_shared<ClanMember>();
    member->playerInfo = std::move(player);
    member->role = role;
    return member;
}

ClanMemberPtr ClanMember::Read(const TypedArray& player, const TypedArray& status, const TypedArray& details,
                               const Clock& clock) {
    auto member = Make(PlayerInfo::Read(player), ClanRole(details.Get<Short>(0)));
    member->status = PlayerStatus::Read(status);
    // This must follow `PlayerStatus::Read`, which took the online state from the game id: here -1
    // in the player's own record decides instead.
    member->status->SetOnline(player.Get<Short>(7) != -1);
    const Clock::WallTime active{std::chrono::seconds(details.Get<Int>(1))};
    // A moment that lies ahead of this clock counts as 0 seconds ago; 90 seconds before now gives
    // 90.
    member->lastOnline = std::max(0.0, std::chrono::duration<double>(clock.Now() - active).count());
    return member;
}

void ClanMember::Update(const ClanMember& other) {
    // Assigning the base part alone leaves `isInvited` and the listeners of `onUpdate` untouched.
    static_cast<RequestedPlayer&>(*this) = other;
    role = other.role, lastOnline = other.lastOnline;
    onUpdate.Dispatch();
}

bool ClanMember::IsBefore(const ClanMember& other) const {
    return IsOnline() != other.IsOnline() ? IsOnline() : lastOnline < other.lastOnline;
}

// --- The user's clans

void ClanMembership::UpdateMembers(std::vector<ClanMemberPtr> newMembers) {
    // The dismissed go first, since the comparison of sizes below would otherwise take them for
    // newcomers.
    std::erase_if(newMembers, [this](const ClanMemberPtr& member) { return dismissed.contains(member->Uid()); });
    // A different size shows that somebody came or left. When one replaces another the size stays
    // the same, but the search below misses the new uid.
    bool areOthers = newMembers.size() != members.size();
    for (ClanMemberPtr& member : newMembers) {
        const auto known = std::ranges::find(members, member->playerInfo->uid,
                                             [](const ClanMemberPtr& each) { return each->playerInfo->uid; });
        // Roles have to be compared before `Update` overwrites the old one.
        areOthers |= known == members.end() || (*known)->role != member->role;
        if (known == members.end()) continue;
        (*known)->Update(*member);
        member = *known; // whoever shows him goes on
    }
    // With the same people in the same roles the old list stays, and so does its order.
    if (areOthers) members = std::move(newMembers);
    (areOthers ? onMembersChanged : onMembersUpdate).Dispatch();
}

void ClanMembership::RemoveMember(const std::string& uid) {
    dismissed.insert(uid);
    // The signal goes out only if he was in the list, but his uid is kept in either case.
    if (std::erase_if(members, [&](const ClanMemberPtr& member) { return member->Uid() == uid; })) onMembersChanged.Dispatch();
}

void ClanMembership::Update(const TypedObject& clan, const Clock& clock) { Update(*Read(clan, clanRole, clock)); }

// Writes into the existing `ClanInfo` rather than swapping the pointer, so all who share it see
// the new name. `members` and `applicationsKnownAt` stay as they are.
void ClanMembership::Update(const ClanMembership& newer) {
    const auto foundationDate = clanData.foundationDate; // told elsewhere
    *clanInfo = *newer.clanInfo;
    clanData = newer.clanData;
    clanData.foundationDate = foundationDate;
    clanRole = newer.clanRole;
    dismissed.clear();
}

// Without a clan the empty default stays, which keeps `clanInfo` from being null.
ClanMembershipPtr ClanMembership::Of(ClanInfoPtr clan) {
    auto membership = std::make_shared<ClanMembership>();
    if (clan) membership->clanInfo = std::move(clan);
    return membership;
}

ClanMembershipPtr ClanMembership::Read(const TypedObject& clan, ClanRole role, const Clock& clock) {
    auto membership = Of(std::make_shared<ClanInfo>(ClanInfo::Read(clan)));
    membership->clanData = ClanData::Read(clan, clock);
    membership->clanRole = role;
    return membership;
}

ClanMembershipPtr ClanMembership::ReadInvitation(const Json& invitation) {
    ClanInfoPtr clan = ClanInfo::Read(invitation);
    if (!clan) return nullptr;
    auto membership = Of(std::move(clan));
    membership->clanRole = ClanRole(ReadInt(invitation, "role"));
    membership->clanData.focus = ToFocus(ReadInt(invitation, "focus"));
    membership->clanData.biography = ReadText(invitation, "biography");
    membership->clanData.foundationDate = ReadDate(ReadText(invitation, "created"));
    return membership;
}

bool ClanMemberRoleData::ToAdd() const {
    using enum ClanMemberAction;
    return clanMemberAction == INVITE_MEMBER || clanMemberAction == INVITE_GUEST || clanMemberAction == PROMOTE_TO_OFFICER ||
           clanMemberAction == PROMOTE_TO_CHAIRMAN;
}

} // namespace pino
