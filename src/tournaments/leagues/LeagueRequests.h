#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "people/League.h"

namespace pino {

class KavrinUser;
class World;

struct LeagueRequestData {
    LeagueMode mode = LeagueMode::NONE;
    int page = 0; // from 0
    int cid = 0;  // the clan whose members are ranked, else 0
    bool operator==(const LeagueRequestData&) const = default;
};

// One page of a ranking.
struct LeagueData {
    LeagueRequestData request;
    bool isMyPage = false; // the page on which the user stands was asked for
    int currentPage = 0, totalPages = 0;
    std::vector<LeagueItem> items;
};

enum class LeagueEvent {
    LEAGUE_MODE_CHANGED,  // LeagueRequestData: a page is wanted
    LEAGUE_DATA_RECEIVED, // std::shared_ptr<const LeagueData>
    LEAGUE_DATA_ERROR,    // LeagueRequestData: brought no page, or not for a long time
    REQUESTED_MY_PAGE, // LeagueRequestData
    NOT_RANKED,        // LeagueMode
    CLAN_NOT_RANKED
};

class LeagueRequestCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    BackendRequest MakeRequest();
    std::string FriendsAndMe() const;
    Routine WaitForAnswer();
    void TellFailure();

    Inject<KavrinUser> user{this};
    LeagueRequestData request;
    bool isMyPage = false, isSettled = false;
};

// The user, or his clan, does not appear in the ranking.
class LeagueNotRankedCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

} // namespace pino
