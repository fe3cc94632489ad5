#pragma once

namespace pino {

// The lobby's competition screen and its pages.
enum class CompetitionEvent {
    MAIN,
    LEAGUE,
    CLANS,
    TOURNAMENTS,
    ELO_SCORE_UPDATED, // LeagueEloScoreData
    ELO_SCORE_REQUESTED
};

// How the user's league values changed: with the last table, and since the session's start.
struct LeagueEloScoreData {
    float oldElo = 0, newElo = 0;
    float oldScore = 0, newScore = 0;
    float oldExp = 0, newExp = 0;
};

} // namespace pino
