/*
 * Checks clan names and tags, decides who may do what to whom, and works out the price of a member
 * place. Comparisons of roles rely on the order of ClanRole, where a smaller value is a higher
 * rank: `own <= x` means at least that rank, `own < target` means above the other person.
 * HasPermission looks at rank alone; ToFinalAction builds on it and adds what the person's present
 * role and clan demand.
 */
#include "clans/ClanRules.h"

#include "base/Encoding.h"

namespace pino {

namespace {

// Works on code points, so callers decode first. The ß is missing here on purpose of the rule for
// tags; IsClanName adds it.
bool IsLetterOrDigit(char32_t c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
           std::u32string_view(U"äöüÄÖÜ").find(c) != std::u32string_view::npos;
}

// Adds up the base and the price of every place up to `slot`. With base 100 and steps of 10 from
// place 1 and 20 from place 13, place 14 costs 100 + 12 * 10 + 2 * 20 = 260. The steps must be
// sorted by firstSlot.
int SlotCosts(const ClanConfig& config, const std::vector<ClanConfig::Step>& steps, int slot) {
    std::int64_t sum = config.memberSlotsCostBase;
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const int upper = i + 1 < steps.size() ? std::min(slot, steps[i + 1].firstSlot - 1) : slot;
        sum += std::int64_t(steps[i].price) * std::max(0, upper - steps[i].firstSlot + 1);
    }
    // Summed in 64 bits and capped, so a large configuration cannot overflow the int.
    return int(std::min<std::int64_t>(sum, std::numeric_limits<int>::max()));
}

} // namespace

bool IsClanName(std::string_view name) {
    const std::u32string letters = ToCodePoints(name);
    return letters.size() >= 5 && std::ranges::all_of(letters, [](char32_t c) { return IsLetterOrDigit(c) || c == ' ' || c == U'ß'; });
}

// Counts letters, not bytes: "ÄÖÜ" has three and passes.
bool IsClanTag(std::string_view tag) {
    const std::u32string letters = ToCodePoints(tag);
    return letters.size() >= 3 && letters.size() <= 5 && std::ranges::all_of(letters, IsLetterOrDigit);
}

// The target matters only for kicking and degrading: an officer may kick a member, but not another
// officer.
bool HasPermission(const ClanData& clan, ClanRole own, ClanMemberAction action, ClanRole target) {
    switch (action) {
    case ClanMemberAction::INVITE_MEMBER: return own <= clan.roleInviteMembers;
    case ClanMemberAction::INVITE_GUEST: return own <= clan.roleInviteGuests;
    case ClanMemberAction::PROMOTE_TO_OFFICER: return own <= clan.rolePromoteOfficers;
    case ClanMemberAction::PROMOTE_TO_CHAIRMAN: return own == ClanRole::LEADER;
    case ClanMemberAction::KICK_MEMBER:
    case ClanMemberAction::KICK_GUEST:
    case ClanMemberAction::DEGRADE_TO_MEMBER: return IsOfficerOrLeader(own) && own < target;
    default: return false;
    }
}

ClanMemberAction ToFinalAction(const ClanMemberRoleData& data) {
    using enum ClanMemberAction;
    const ClanData& clan = data.membership->clanData;
    const ClanRole own = data.membership->clanRole, target = data.clanMember->role;
    const auto allow = [](bool isAllowed, ClanMemberAction action) { return isAllowed ? action : NO_ACTION_ALLOWED; };
    const bool isPermitted = HasPermission(clan, own, data.clanMemberAction, target);
    switch (data.clanMemberAction) {
    case INVITE_MEMBER:
        // isPermitted was worked out for INVITE_MEMBER, so inviting somebody who has a clan takes
        // both rights.
        if (data.clanMember->playerInfo->clan) return allow(isPermitted && own <= clan.roleInviteGuests, INVITE_GUEST);
        return allow(isPermitted, INVITE_MEMBER);
    // Promotion goes one step at a time: only a member becomes officer, only an officer chairman.
    case PROMOTE_TO_OFFICER: return allow(isPermitted && target == ClanRole::MEMBER, PROMOTE_TO_OFFICER);
    case PROMOTE_TO_CHAIRMAN:
    case DEGRADE_TO_MEMBER: return allow(isPermitted && target == ClanRole::OFFICER, data.clanMemberAction);
    default: return allow(isPermitted, data.clanMemberAction);
    }
}

ClanRole ToClanRole(ClanMemberAction action) {
    switch (action) {
    case ClanMemberAction::INVITE_GUEST:
    case ClanMemberAction::KICK_GUEST: return ClanRole::GUEST;
    case ClanMemberAction::PROMOTE_TO_OFFICER: return ClanRole::OFFICER;
    case ClanMemberAction::INVITE_MEMBER:
    case ClanMemberAction::KICK_MEMBER:
    case ClanMemberAction::DEGRADE_TO_MEMBER: return ClanRole::MEMBER;
    // Also reached by NO_ACTION_ALLOWED, so rule that out before using the result.
    default: return ClanRole::LEADER;
    }
}

int SlotBuyCosts(const ClanConfig& config, int slot) { return SlotCosts(config, config.memberSlotsCostSteps, slot); }
int SlotSellCosts(const ClanConfig& config, int slot) { return SlotCosts(config, config.memberSlotsReturnSteps, slot); }

} // namespace pino
