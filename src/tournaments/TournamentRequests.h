/*
 * Describes the requests to the backend about tournaments and leagues, one struct for each. The
 * static `action` holds the path and kind and is the same for every request of a type, while the
 * members hold what differs. `Fields` passes each member with its name to whatever visitor it is
 * given, so a new member is left out until it is added there, too.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct TournamentEnrollParameters {
    static constexpr BackendAction action{.name = "tournament/tournament_participation_enroll", .kind = BackendAction::CHANGE};
    int id = 0;
    void Fields(auto&& field) const { field("id", id); }
};

struct TournamentCancelParameters {
    static constexpr BackendAction action{.name = "tournament/tournament_participation_cancel", .kind = BackendAction::CHANGE};
    int id = 0;
    void Fields(auto&& field) const { field("id", id); }
};

struct TournamentResultParameters {
    // The only request of kind OPENING here; the others change something or fetch a list.
    static constexpr BackendAction action{.name = "tournament/tournament_get_results", .kind = BackendAction::OPENING};
    int id = 0;
    void Fields(auto&& field) const { field("id", id); }
};

struct TournamentsFinishedRequestParameters {
    static constexpr BackendAction action{.name = "tournament/tournament_get_my_finished", .kind = BackendAction::LIST};
    int page = 0;
    void Fields(auto&& field) const { field("page", page); }
};

struct LeaguePageParameters {
    static constexpr BackendAction action{.name = "league/get_page", .kind = BackendAction::LIST};
    // Pages hold 20 entries unless the caller says otherwise. The two requests below start at 0
    // instead, so there the caller's number is what counts.
    int mode = 0, page = 0, itemsPerPage = 20;
    void Fields(auto&& field) const {
        // The comma operator runs the calls from left to right, so the visitor gets the fields in
        // the written order.
        field("mode", mode), field("page", page), field("itemsPerPage", itemsPerPage);
    }
};

struct LeagueMyPageParameters {
    static constexpr BackendAction action{.name = "league/get_my_page", .kind = BackendAction::LIST};
    int mode = 0, itemsPerPage = 0, cid = 0;
    void Fields(auto&& field) const {
        field("mode", mode), field("itemsPerPage", itemsPerPage), field("cid", cid);
    }
};

struct LeagueHallOfFameParameters {
    static constexpr BackendAction action{.name = "league/get_hall_of_fame", .kind = BackendAction::LIST};
    int mode = 0, itemsPerPage = 0, page = 0, cid = 0;
    void Fields(auto&& field) const {
        field("mode", mode), field("itemsPerPage", itemsPerPage), field("page", page), field("cid", cid);
    }
};

struct LeagueClanMembersParameters {
    static constexpr BackendAction action{.name = "league/get_clan_members", .kind = BackendAction::LIST};
    int mode = 0, cid = 0;
    void Fields(auto&& field) const { field("mode", mode), field("cid", cid); }
};

struct ClanLeagueSubscriptionParameters {
    static constexpr BackendAction action{.name = "clan/clan_buy_league_ticket", .kind = BackendAction::CHANGE};
    // The names given to the visitor are spelled like the members, underscore included. Renaming a
    // member must not change the text in `Fields`.
    int subscription = 1, is_internal = 0;
    void Fields(auto&& field) const {
        field("subscription", subscription), field("is_internal", is_internal);
    }
};

struct ClanLeagueUnsubscriptionParameters {
    static constexpr BackendAction action{.name = "clan/clan_league_end_subscription", .kind = BackendAction::CHANGE};
    int is_internal = 0;
    void Fields(auto&& field) const { field("is_internal", is_internal); }
};

} // namespace pino
