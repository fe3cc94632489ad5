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

} // namespace pino
