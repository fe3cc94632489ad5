#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Clock.h"
#include "people/PlayerInfo.h"

namespace pino {

// The rankings of players and clans, as the backend numbers them.
enum class LeagueMode {
    NONE = -1,
    LEAGUE = 0, // players, by the score of the quarter
    STARS = 2,
    CHIPS = 3,
    CLAN_LEAGUE = 4, // clans against clans
    FRIENDS = 5,     // the user and his friends
    HOF_LEAGUE = 10, // the best of past quarters
    HOF_CHIPS = 12,  // the best of past months
    CLAN_LEAGUE_MEMBERS = 100,
    CLAN_INTERNAL = 101,
    CLAN_LEAGUE_HOF = 103,
    CLAN_INTERNAL_HOF = 104
};

// About clans, or about the members of one.
bool IsClanLeague(LeagueMode mode);
// Whose rows can be shared, and in which the own place can be looked for.
bool IsShareable(LeagueMode mode);
// The headline of a ranking of players.
std::string TitleTermOf(LeagueMode mode);

// One row of a ranking.
struct LeagueItem {
    std::shared_ptr<PlayerInfo> player; // none where clans are ranked
    std::shared_ptr<ClanInfo> clan;     // or none
    int rounds = 0;                     // in the period
    Clock::WallTime date;               // the day after the period in a hall of fame; else the earliest
    int rank = 0;
    double score = 0; // chips are exact
    LeagueMode mode = LeagueMode::NONE;
    bool isMe = false; // the user, or his clan

    bool HasDate() const { return date != Clock::WallTime::min(); }
    static LeagueItem Read(const Json& row, LeagueMode mode);
};

// A place to tell others about.
struct LeagueSharingData {
    LeagueItem leagueItem;
    int allRankCount = 0; // among friends: how many there are, with the user
    LeagueMode leagueMode = LeagueMode::NONE;
};

} // namespace pino
