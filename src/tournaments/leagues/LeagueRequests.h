#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "people/League.h"

namespace pino {

class KavrinUser;
class World;

struct LeagueRequestData {
    LeagueMode mode = LeagueMode::NONE;
    int page = 0; // from 0
    static constexpr int myPage = -1; // the one on which the user stands
    int cid = 0;  // the clan whose members are ranked, else 0
    bool operator==(const LeagueRequestData&) const = default;
};

// One page of a ranking.
struct LeagueData {
    LeagueRequestData request;
    int currentPage = 0, totalPages = 0;
    std::vector<LeagueItem> items;
};

enum class LeagueEvent {
    LEAGUE_MODE_CHANGED,  // LeagueRequestData: a page is wanted
    LEAGUE_DATA_RECEIVED, // std::shared_ptr<const LeagueData>
    LEAGUE_DATA_ERROR,    // LeagueRequestData: brought no page, or not for a long time
    NOT_RANKED,           // LeagueMode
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
    bool isSettled = false;
};

// The user, or his clan, does not appear in the ranking.
class LeagueNotRankedCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

} // namespace pino
