#pragma once
#include <optional>

namespace pino {

// What lobby and table tell of the user's tournaments.
class ITournamentNews {
public:
    virtual ~ITournamentNews() = default;
    // In seconds; none while he has enrolled in nothing that begins soon.
    virtual std::optional<double> TimeToMyTournament() const = 0;
    struct Match {
        int number = 0, total = 0; // 0: not known
    };
    // None at an ordinary table.
    virtual std::optional<Match> CurrentMatch() const = 0;
    // He leaves it on purpose, and is out of the tournament.
    virtual void GiveUpMatch() = 0;
};

} // namespace pino
