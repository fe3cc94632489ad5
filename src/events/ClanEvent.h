#pragma once

namespace pino {

// What happens in clans. The payload stands beside each.
enum class ClanEvent {
    DONATION,              // ClanMembershipPtr
    DONATION_SEND,         // donation request
    DONATION_PLEA,         // ClanMembershipPtr
    DONATION_REQUEST_SEND, // ClanDonationData
    DONATION_DENIED,       // donation request
    DONATION_DENY_CONFIRMED,
    COMPULSORY_SELECTED,
    COMPULSORY_CONFIRMED,
    MEMBER_SLOT_BUY,  // ClanMembershipPtr
    MEMBER_SLOT_SELL, // ClanMembershipPtr
    CREATE,
    CREATION_REQUEST, // pair (name, tag)
    CLANS_CHANGED,
    MEMBER_ROLE_CHANGE_REQUEST, // ClanRoleChangeData
    MEMBER_ROLE_CHANGE,         // ClanMemberRoleData
    REQUEST_PLAYERS,            // ClanSearchData
    REQUESTED_PLAYERS_RECEIVED, // std::vector<RequestedPlayer>
    REQUEST_CLANS,              // search request
    REQUESTED_CLANS_RECEIVED,   // list of ClanMembership
    MEMBERS_RECEIVED,           // list of ClanMember
    STATUS,                     // ClanMembershipPtr
    STATUS_CHANGE_REQUEST,      // status text
    BANKING,                    // ClanMembershipPtr
    APPLICATIONS,               // ClanMembershipPtr
    CHAT,
    SETTINGS,            // ClanMembershipPtr
    MEMBERS,             // ClanMembershipPtr
    PROFILE,             // ClanMembershipPtr
    SAVE_PROFILE,        // profile data
    SETTINGS_CHANGED,    // settings data
    LEAGUE_SUBSCRIPTION, // none or ClanMembership
    LEAGUE_UNSUBSCRIPTION,
    DONATION_END,
    RENAME_REQUEST,
    RENAME,       // pair (name, tag)
    DATA_CHANGED, // ClanMembershipPtr
    SEARCH,
    INFO,                       // ClanMembership or ClanInfo
    REQUEST_DETAILS,            // ClanMembershipPtr
    REQUESTED_DETAILS_RECEIVED, // ClanMembership (details only)
    HISTORY,                    // ClanMembershipPtr
    APPLY,                      // ClanMembershipPtr
    APPLICATIONS_RECEIVED,      // applications
    APPLICATION_RESPONSE,       // application
    APPLICATION_REMOVE,         // application
    APPLICATION_SENT,
    TRANSACTIONS_REQUESTED, // pair (page, cid)
    TRANSACTIONS_RECEIVED,  // transaction page
    TRANSACTIONS_NO_DATA,
    TRANSACTIONS_NEXT_PAGE,
    HISTORY_REQUESTED, // ClanInfo
    HISTORY_RECEIVED,  // list of ClanHistoryItem
    CHAT_MESSAGE_SEND,
    CHAT_MESSAGE_UPDATE,
    INVITATION_ANSWER, // invitation
    INVITATION_UPDATED,
    INVITATION_NEW,
    LEAVE,  // ClanMembershipPtr
    SCREEN, // ClanSection
    CREATED,
    SHARE_LEAGUE,         // own league item
    MEMBERSHIP_SELECTION, // ClanMembershipPtr
    NOT_ENOUGH_CHIPS,     // ClanMembershipPtr
    INBOX,
};

} // namespace pino
