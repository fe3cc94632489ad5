/*
 * Describes the clan area's backend requests as plain structs. Each pairs a constant, holding the
 * action's path and whether it is a CHANGE or a LIST, with a Fields template that hands the
 * parameters to a visitor as name and value. The comma operator runs the calls from left to right,
 * so the visitor gets them in written order; it has to accept both int and std::string. A new
 * parameter reaches the visitor only when it is added to Fields as well as to the members.
 * Defaults are passed on like set values, so a forgotten member goes out as 0 or as an empty
 * string.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

// Takes the texts as they come: IsClanName and IsClanTag are not applied here.
struct ClanCreationParameters {
    static constexpr BackendAction action{.name = "clan/clan_create", .kind = BackendAction::CHANGE};
    std::string clanname = {}, tag = {};
    void Fields(auto&& field) const { field("clanname", clanname), field("tag", tag); }
};

// Name and tag go together, so changing only one of them means filling in the other as it stands.
struct ClanRenameParameters {
    static constexpr BackendAction action{.name = "clan/clan_rename", .kind = BackendAction::CHANGE};
    std::string clanname = {}, tag = {};
    void Fields(auto&& field) const { field("clanname", clanname), field("tag", tag); }
};

// The focus is a plain number here; 0 is the value for which ToTerm(ClanFocus) gives
// "lang/clan/focus/fun".
struct ClanEditProfilParameters {
    static constexpr BackendAction action{.name = "clan/clan_edit_profile", .kind = BackendAction::CHANGE};
    int focus = 0;
    std::string biography = {};
    void Fields(auto&& field) const { field("focus", focus), field("biography", biography); }
};

struct ClanChangeStatusParameters {
    static constexpr BackendAction action{.name = "clan/clan_change_status", .kind = BackendAction::CHANGE};
    std::string status = {};
    void Fields(auto&& field) const { field("status", status); }
};

// All four rights go out in one request. To change one, fill in the other three with their present
// values, or they are passed as 0.
struct ClanChangeSettingsParameters {
    static constexpr BackendAction action{.name = "clan/clan_settings_update", .kind = BackendAction::CHANGE};
    int role_settings = 0, role_inv_members = 0, role_inv_guests = 0, role_inv_officers = 0;
    void Fields(auto&& field) const {
        field("role_settings", role_settings), field("role_inv_members", role_inv_members),
            field("role_inv_guests", role_inv_guests), field("role_inv_officers", role_inv_officers);
    }
};

struct ClanChangeRoleParameters {
    static constexpr BackendAction action{.name = "clan/clan_player_assign_role", .kind = BackendAction::CHANGE};
    std::string uid = {};
    int role = 0;
    void Fields(auto&& field) const { field("uid", uid), field("role", role); }
};

// The role tells an invited member from an invited guest; ToClanRole gives it for either kind of
// invitation.
struct ClanInviteParameters {
    static constexpr BackendAction action{.name = "clan/clan_invite_player", .kind = BackendAction::CHANGE,
                                          .doneBefore = BackendErrorType::ERROR_CLAN_USER_ALREADY_INVITED};
    std::string uid = {};
    int role = 0;
    void Fields(auto&& field) const { field("uid", uid), field("role", role); }
};

// When the person is no longer a member, the aim of this request is already reached; doneBefore
// names the error for that case.
struct ClanKickParameters {
    static constexpr BackendAction action{.name = "clan/clan_kick_player", .kind = BackendAction::CHANGE,
                                          .doneBefore = BackendErrorType::ERROR_CLAN_USER_NOT_A_MEMBER};
    std::string uid = {};
    void Fields(auto&& field) const { field("uid", uid); }
};

// The answer is an int here but a bool in ClanInvitationAnswer, which converts to 0 or 1.
struct ClanInvitationResponseParameters {
    static constexpr BackendAction action{.name = "clan/clan_invitation_response", .kind = BackendAction::CHANGE};
    int cid = 0, response = 0;
    void Fields(auto&& field) const { field("cid", cid), field("response", response); }
};

struct ClanLeaveParameters {
    static constexpr BackendAction action{.name = "clan/clan_leave_clan", .kind = BackendAction::CHANGE};
    int cid = 0;
    void Fields(auto&& field) const { field("cid", cid); }
};

// An application is sent by clan id, while ClanRemoveApplicationParameters names the person by
// uid.
struct ClanSendApplicationParameters {
    static constexpr BackendAction action{.name = "clan/clan_player_application_send", .kind = BackendAction::CHANGE,
                                          .doneBefore = BackendErrorType::ERROR_CLAN_APPLICATION_ALREADY_EXISTS};
    int cid = 0;
    void Fields(auto&& field) const { field("cid", cid); }
};

struct ClanRemoveApplicationParameters {
    static constexpr BackendAction action{.name = "clan/clan_player_application_remove", .kind = BackendAction::CHANGE};
    std::string uid = {};
    void Fields(auto&& field) const { field("uid", uid); }
};

struct ClanShowApplicationsParameters {
    static constexpr BackendAction action{.name = "clan/clan_player_application_list", .kind = BackendAction::LIST};
    int page = 0, itemsPerPage = 100, mode = 0;
    void Fields(auto&& field) const {
        field("page", page), field("itemsPerPage", itemsPerPage), field("mode", mode);
    }
};

struct ClanListSearchParameters {
    static constexpr BackendAction action{.name = "clan/get_clan_page", .kind = BackendAction::LIST};
    int page = 0, itemsPerPage = 100, mode = 0;
    std::string query = {};
    void Fields(auto&& field) const {
        field("page", page), field("itemsPerPage", itemsPerPage), field("mode", mode), field("query", query);
    }
};

// There is nothing to pass on: ClanBuyMemberSlotCommand hands the clan's id to Pay beside this
// struct, not in it.
struct ClanBuyMemberSlotParameters {
    static constexpr BackendAction action{.name = "clan/clan_buy_member_slot", .kind = BackendAction::CHANGE};
    void Fields(auto&&) const {}
};

struct ClanSellMemberSlotParameters {
    static constexpr BackendAction action{.name = "clan/clan_sell_member_slot", .kind = BackendAction::CHANGE};
    void Fields(auto&&) const {}
};

struct ClanDonationParameters {
    static constexpr BackendAction action{.name = "clan/clan_donate", .kind = BackendAction::CHANGE};
    int cid = 0, amount = 0;
    std::string requestId = {};
    void Fields(auto&& field) const {
        field("cid", cid), field("amount", amount), field("requestId", requestId);
    }
};

// Has the same fields as ClanDonationParameters; only the action differs, so mixing up the two
// types still compiles.
struct ClanDonationRemoveParameters {
    static constexpr BackendAction action{.name = "clan/clan_donation_request_remove", .kind = BackendAction::CHANGE};
    int cid = 0, amount = 0;
    std::string requestId = {};
    void Fields(auto&& field) const {
        field("cid", cid), field("amount", amount), field("requestId", requestId);
    }
};

// compulsory and recurring are texts, not flags. Assigning a bool to a std::string compiles, but
// stores a single character.
struct ClanDonationRequestParameters {
    static constexpr BackendAction action{.name = "clan/clan_donation_request_create", .kind = BackendAction::CHANGE};
    std::string message = {};
    int amount = 0;
    std::string compulsory = {}, recurring = {};
    void Fields(auto&& field) const {
        field("message", message), field("amount", amount), field("compulsory", compulsory),
            field("recurring", recurring);
    }
};

struct ClanDonationEndParameters {
    static constexpr BackendAction action{.name = "clan/clan_donation_end_recurring", .kind = BackendAction::CHANGE};
    int cid = 0;
    void Fields(auto&& field) const { field("cid", cid); }
};

// Unlike the other lists here it has no page, so itemsPerPage alone bounds what is asked for.
struct ClanHistoryParameters {
    static constexpr BackendAction action{.name = "league/get_clan_league_history", .kind = BackendAction::LIST};
    int itemsPerPage = 100, cid = 0;
    void Fields(auto&& field) const { field("itemsPerPage", itemsPerPage), field("cid", cid); }
};

// ClanTransactionsRequestCommand sets page and cid by name and leaves itemsPerPage at 100.
// Designated initialisers must follow the order of the members, so reordering these can break that
// call.
struct ClanTransactionsRequestParameters {
    static constexpr BackendAction action{.name = "stats/get_clan_transactions_page", .kind = BackendAction::LIST};
    int page = 0, itemsPerPage = 100, cid = 0;
    void Fields(auto&& field) const {
        field("page", page), field("itemsPerPage", itemsPerPage), field("cid", cid);
    }
};

} // namespace pino
