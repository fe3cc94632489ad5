#pragma once
#include "people/ClanMembership.h"

namespace pino {

// What the parts of the clan area tell one another by ClanEvent.

// A button beside a role in the list of members.
struct ClanRoleChangeData {
    ClanMembershipPtr membership;
    ClanRole roleToManipulate = ClanRole::MEMBER;
    ClanMemberAction action = ClanMemberAction::NO_ACTION_ALLOWED;
};

// A search for clans, or for people whom an action of this clan is for.
struct ClanSearchData {
    ClanMembershipPtr membership = {};
    std::string search = {};
    ClanMemberAction clanMemberAction = ClanMemberAction::INVITE_MEMBER;
};

struct FoundClans {
    std::string search;
    std::vector<ClanMembershipPtr> clans;
};

struct ClanNames {
    std::string name, tag; // as typed
};

// A league that is over.
struct ClanHistoryItem {
    int rank = 0, score = 0, rounds = 0;
    std::optional<Clock::WallTime> date = {};
};

struct ClanHistory {
    int cid = 0;
    std::vector<ClanHistoryItem> quarters;
};

struct ClanInvitationAnswer {
    ClanMembershipPtr clanMembership;
    bool answer = false;
};

// A gift to a clan, or what a clan asks for.
struct ClanDonationRequest {
    ClanInfoPtr clanInfo;
    std::shared_ptr<PlayerInfo> playerInfo; // who gives, or asks
    ClanDonationData donationData = {};
};

// --- The bank

enum class ClanTransactionReason {
    DONATION,
    DONATION_REQUEST,
    CLAN_INVITATION,
    NEW_MEMBER_SLOT,
    LEAGUE_FEE,
    INTERNAL_LIST_FEE,
    MEMBER_SLOT_SELLING,
    CLAN_RENAMING
};

struct ClanTransactionItem {
    std::optional<Clock::WallTime> date;
    std::shared_ptr<PlayerInfo> player; // who did it
    int change = 0, balance = 0;
    ClanTransactionReason reason = ClanTransactionReason::DONATION;
    bool selected = false; // in the graph
};
using ClanTransactionPtr = std::shared_ptr<ClanTransactionItem>;
inline bool AreSame(const ClanTransactionPtr& a, const ClanTransactionPtr& b) { // told once more
    return a->date == b->date && a->balance == b->balance && a->change == b->change && a->player->uid == b->player->uid;
}

struct ClanPage {
    int page = 0, cid = 0;
};
struct ClanTransactionsData {
    int cid = 0;
    int currentPage = 0, totalPages = 0;
    std::vector<ClanTransactionPtr> items = {}; // none: there is no such page
};

} // namespace pino
