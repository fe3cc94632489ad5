/*
 * Sorts the rankings into kinds and reads their rows. The mode is not in the row: the caller hands
 * it to `LeagueItem::Read`, which stores it.
 */
#include "people/League.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "base/Dates.h"

namespace pino {

using enum LeagueMode;

bool IsClanLeague(LeagueMode mode) {
    return mode == CLAN_LEAGUE || mode == CLAN_LEAGUE_MEMBERS || mode == CLAN_INTERNAL || mode == CLAN_LEAGUE_HOF ||
           mode == CLAN_INTERNAL_HOF;
}

bool IsShareable(LeagueMode mode) {
    // Of the clan rankings only CLAN_LEAGUE passes; the halls of fame are all out.
    return mode != HOF_LEAGUE && mode != HOF_CHIPS && (mode == CLAN_LEAGUE || !IsClanLeague(mode));
}

std::string TitleTermOf(LeagueMode mode) {
    switch (mode) {
        case LEAGUE:
            return "lang/lobby/league/league";
        case STARS:
            return "lang/lobby/league/stars";
        case CHIPS:
            return "lang/lobby/league/chips";
        case FRIENDS:
            return "lang/lobby/league/friends";
        case HOF_LEAGUE:
            return "lang/lobby/league/league_hof";
        case HOF_CHIPS:
            return "lang/lobby/league/chips_hof";
        default:
            // NONE and the clan rankings end here, so callers ask `IsClanLeague` or know their
            // mode first.
            throw std::invalid_argument("no ranking of players");
    }
}

// Names in rows are Base64. A row without a uid has no player, one without a clan name no clan,
// and a missing date becomes the minimum that `HasDate` looks for. `isMe` stays false for the
// caller to set.
LeagueItem LeagueItem::Read(const Json& row, LeagueMode mode) {
    return {.player = PlayerInfo::Read(row, true),
            .clan = ClanInfo::Read(row),
            .rounds = ReadInt(row, "rounds"),
            .date = ReadDate(ReadText(row, "date")).value_or(Clock::WallTime::min()),
            .rank = ReadInt(row, "rank"),
            .score = ReadNumber(row, "score"),
            .mode = mode};
}

} // namespace pino
