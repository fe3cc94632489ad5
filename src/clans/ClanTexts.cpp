/*
 * Chooses the terms, and the values that go into them, for roles, focuses, bookings and actions on
 * members. For such an action AskForRole gives the question or the refusal beforehand, and
 * TellOfRole the message of success afterwards. TellOfInbox goes further and sets up a whole popup
 * on top of TellOfClan.
 */
#include "clans/ClanTexts.h"

#include "base/Encoding.h"
#include "clans/ClanRules.h"
#include "core/popups/LoadingPopup.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"

namespace pino {

// Indexed by the enum's value, so the entries must stay in the order of ClanFocus, and a new focus
// needs its term here.
std::string ToTerm(ClanFocus focus) {
    static constexpr const char* terms[]{"lang/clan/focus/fun",          "lang/clan/focus/friendship",
                                         "lang/clan/focus/club_house",   "lang/clan/focus/game_culture",
                                         "lang/clan/focus/competition", "lang/clan/focus/local_group"};
    return terms[std::size_t(focus)];
}

std::string ToTerm(ClanRole role, bool isPlural) {
    switch (role) {
    case ClanRole::LEADER: return isPlural ? "lang/clan/roles/leaders" : "lang/clan/roles/leader";
    case ClanRole::OFFICER: return isPlural ? "lang/clan/roles/officers" : "lang/clan/roles/officer";
    case ClanRole::MEMBER: return isPlural ? "lang/clan/roles/members" : "lang/clan/roles/member";
    case ClanRole::GUEST: return isPlural ? "lang/clan/roles/guests" : "lang/clan/roles/guest";
    default: throw std::invalid_argument("role");
    }
}

// Follows the order of ClanTransactionReason: LEAGUE_FEE is 4 and finds the fifth entry.
// ClanTransactionsRequestCommand clamps what it reads to this range; a reason added after
// CLAN_RENAMING needs a term here and a new upper bound there.
std::string ToTerm(ClanTransactionReason reason) {
    static constexpr const char* terms[]{
        "lang/clan/banking/reasons/donation",           "lang/clan/banking/reasons/donation_request",
        "lang/clan/banking/reasons/clan_invitation",    "lang/clan/banking/reasons/new_member_slot",
        "lang/clan/banking/reasons/league_fee",         "lang/clan/banking/reasons/internal_league_fee",
        "lang/clan/banking/reasons/member_slot_selling", "lang/clan/banking/reasons/clan_renaming"};
    return terms[std::size_t(reason)];
}

// By what was asked for, also when something else becomes of it or nothing.
ClanText AskForRole(const ClanMemberRoleData& data, const ClanConfig& config) {
    using enum ClanMemberAction;
    // A refusal uses the term of an error code instead of a question.
    const ClanText forbidden{"lang/errors/codes/ERROR_CLAN_NO_PERMISSION"};
    const ClanData& clan = data.membership->clanData;
    const ClanRole own = data.membership->clanRole, target = data.clanMember->role;
    const std::string name = ShortName(data.clanMember->playerInfo->name);
    // Both kinds of invitation name the same price, inviteMemberCost.
    const auto invitation = [&](const char* term, ClanRole role) {
        return ClanText{term, {name, Term{ToTerm(role)}, config.inviteMemberCost}};
    };
    // The ranks are compared here again, without HasPermission, because each refusal may need its
    // own words. A change to the rules there has to be repeated here.
    switch (data.clanMemberAction) {
    case INVITE_MEMBER:
        if (data.clanMember->playerInfo->clan)
            return own <= clan.roleInviteGuests ? invitation("lang/clan/invite_player/player_has_main_clan", ClanRole::GUEST)
                                                : ClanText{"lang/clan/message/invite_already_has_main_clan_no_guests", {name}};
        return own <= clan.roleInviteMembers ? invitation("lang/clan/invite_player/confirm", ClanRole::MEMBER) : forbidden;
    case INVITE_GUEST:
        return own <= clan.roleInviteGuests ? invitation("lang/clan/invite_player/confirm", ClanRole::GUEST) : forbidden;
    case KICK_MEMBER:
    case KICK_GUEST:
        // Without the right to kick, the action is read as the wish to leave: somebody acting on
        // himself has `own == target`, so he is asked about leaving the clan, by its name.
        if (IsOfficerOrLeader(own) && own < target) return {"lang/clan/kick_player/confirm", {name}};
        return {"lang/clan/leave_clan/confirm", {ShortName(data.membership->clanInfo->name)}};
    case PROMOTE_TO_OFFICER: return own <= clan.rolePromoteOfficers ? ClanText{"lang/clan/promote/officer", {name}} : forbidden;
    case PROMOTE_TO_CHAIRMAN: return own == ClanRole::LEADER ? ClanText{"lang/clan/promote/chairman", {name}} : forbidden;
    case DEGRADE_TO_MEMBER:
        return own < target ? ClanText{"lang/clan/degrade_player/confirm", {name, Term{ToTerm(ClanRole::MEMBER)}}} : forbidden;
    // Even the leader gets no question here, only the message that he cannot leave.
    case LEAVE_LEADERSHIP: return own == ClanRole::LEADER ? ClanText{"lang/clan/message/leader_cannot_leave"} : forbidden;
    default: return forbidden;
    }
}

// Only the invitations use the name. Both promotions share the default.
ClanText TellOfRole(ClanMemberAction action, const std::string& name) {
    switch (action) {
    case ClanMemberAction::INVITE_MEMBER:
    case ClanMemberAction::INVITE_GUEST: return {"lang/clan/invite_player/success", {name}};
    case ClanMemberAction::KICK_MEMBER:
    case ClanMemberAction::KICK_GUEST: return {"lang/clan/kick_player/success"};
    case ClanMemberAction::DEGRADE_TO_MEMBER: return {"lang/clan/degrade_player/success"};
    default: return {"lang/clan/promote/success"};
    }
}

// The popup is returned so that the caller can go on with it; no listener for the button is added
// here.
MessagePopupView& TellOfInbox(World& world, const ClanText& text) {
    auto& popup = TellOfClan(world, IconType::POSITIVE, text);
    popup.priority = NewsPriority(world);
    popup.SetMode(MessagePopupMode::OKAY_X);
    popup.SetButtonTerm("lang/generic/show");
    popup.endsAt = {ClanEvent::INBOX, AppEvent::ENTERED_LOBBY}; // there he is reminded anew
    return popup;
}

} // namespace pino
