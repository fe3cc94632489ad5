#pragma once
#include "people/ClanMembership.h"

namespace pino {

// What clans allow, and what they cost. The service decides; the client offers only what it will grant.

// Letters, digits and blanks, at least five.
bool IsClanName(std::string_view name);
// Three to five letters or digits.
bool IsClanTag(std::string_view tag);

// May somebody in this role begin the action on members in the role `target`?
bool HasPermission(const ClanData& clan, ClanRole own, ClanMemberAction action, ClanRole target);
inline bool MayInviteMembers(const ClanMembership& membership) {
    return membership.clanRole <= membership.clanData.roleInviteMembers;
}
inline bool IsOfficerOrLeader(ClanRole role) { return role <= ClanRole::OFFICER; }
// He has to pass on the lead before he can leave.
inline bool LeadsOthers(const ClanMembership& membership) {
    return membership.clanRole == ClanRole::LEADER && membership.clanData.members >= 2;
}

// What becomes of the action for this person: whoever has a clan can only be a guest. NO_ACTION_ALLOWED when it is not
// allowed.
ClanMemberAction ToFinalAction(const ClanMemberRoleData& data);
// The role that the action gives.
ClanRole ToClanRole(ClanMemberAction action);

// What the next place costs, or what the last one brings back: `slot` is its number.
int SlotBuyCosts(const ClanConfig& config, int slot);
int SlotSellCosts(const ClanConfig& config, int slot);
inline constexpr int leastClanSlots = 12;
inline int RenameCosts(const ClanConfig& config, int slots) { return config.renameCostBase + slots * config.renameCostPerSlot; }

} // namespace pino
