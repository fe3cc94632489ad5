#pragma once
#include <optional>

namespace pino {

// What lobby and table tell of the user's tournaments.
class ITournamentNews {
public:
    virtual ~ITournamentNews() = default;
    // In seconds; none when he has not enrolled in the next one, or when it is far away.
    virtual std::optional<double> TimeToMyTournament() const = 0;
    struct Match {
        int started, total;
    };
    // None at an ordinary table.
    virtual std::optional<Match> CurrentMatch() const = 0;
};

} // namespace pino
