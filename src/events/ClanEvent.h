#pragma once

namespace pino {

// What happens in clans. The payload stands beside each.
enum class ClanEvent {
    DONATION,              // ClanMembershipPtr
    DONATION_SEND,         // ClanDonationRequest
    DONATION_PLEA,         // ClanMembershipPtr
    DONATION_REQUEST_SEND, // ClanDonationData
    DONATION_DENIED,       // ClanDonationRequest
    DONATION_DENY_CONFIRMED,
    COMPULSORY_SELECTED,
    COMPULSORY_CONFIRMED,
    MEMBER_SLOT_BUY,  // ClanMembershipPtr
    MEMBER_SLOT_SELL, // ClanMembershipPtr
    CREATE,
    CREATION_REQUEST, // ClanNames
    CLANS_CHANGED, // int: the one that he has joined or left; 0 when all are told anew
    MEMBER_ROLE_CHANGE_REQUEST, // ClanRoleChangeData
    MEMBER_ROLE_CHANGE,         // ClanMemberRoleData
    REQUEST_PLAYERS,            // ClanSearchData
    REQUESTED_PLAYERS_RECEIVED, // std::vector<RequestedPlayer>
    REQUEST_CLANS,              // ClanSearchData
    REQUESTED_CLANS_RECEIVED,   // FoundClans
    MEMBERS_RECEIVED,           // std::vector<ClanMemberPtr>
    STATUS,                     // ClanMembershipPtr
    STATUS_CHANGE_REQUEST,      // std::string
    BANKING,                    // ClanMembershipPtr
    APPLICATIONS,               // ClanMembershipPtr
    CHAT,
    SETTINGS,            // ClanMembershipPtr
    MEMBERS,             // ClanMembershipPtr
    PROFILE,             // ClanMembershipPtr
    SAVE_PROFILE,        // ClanProfilData
    SETTINGS_CHANGED,    // ClanSettingsData
    LEAGUE_SUBSCRIPTION, // none or ClanMembershipPtr
    LEAGUE_UNSUBSCRIPTION,
    DONATION_END,
    RENAME_REQUEST,
    RENAME,       // ClanNames
    DATA_CHANGED, // ClanMembershipPtr
    SEARCH,
    INFO,                       // ClanMembershipPtr or ClanInfoPtr
    REQUEST_DETAILS,            // ClanMembershipPtr
    REQUESTED_DETAILS_RECEIVED, // ClanMembershipPtr (details only)
    HISTORY,                    // ClanMembershipPtr
    APPLY,                      // ClanMembershipPtr
    APPLICATIONS_RECEIVED,      // std::vector<ClanApplicationPtr>
    APPLICATION_RESPONSE,       // ClanApplicationPtr
    APPLICATION_REMOVE,         // ClanApplicationPtr
    APPLICATION_SENT,
    TRANSACTIONS_REQUESTED, // ClanPage
    TRANSACTIONS_RECEIVED,  // ClanTransactionsData
    TRANSACTIONS_NO_DATA,
    TRANSACTIONS_NEXT_PAGE,
    HISTORY_REQUESTED, // ClanInfoPtr
    HISTORY_RECEIVED,  // ClanHistory
    CHAT_MESSAGE_SEND,
    CHAT_MESSAGE_UPDATE,
    INVITATION_ANSWER, // ClanInvitationAnswer
    INVITATION_UPDATED,
    INVITATION_NEW,
    LEAVE,  // ClanMembershipPtr
    SCREEN, // ClanSection
    CREATED,
    SHARE_LEAGUE,         // own league item
    MEMBERSHIP_SELECTION, // ClanMembershipPtr
    NOT_ENOUGH_CHIPS,     // ClanShortage
    INBOX,
    DONATION_SETTLED, // std::string: the request that has been paid or refused
    FORM_ACCEPTED,    // EnumValue: the event that has sent it
    PLAYER_INVITED,   // std::string: his uid
};

} // namespace pino
