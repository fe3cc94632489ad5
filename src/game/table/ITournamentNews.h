#pragma once
#include <optional>

namespace pino {

// What lobby and table tell of the user's tournaments.
class ITournamentNews {
public:
    virtual ~ITournamentNews() = default;
    // In seconds; none while he has enrolled in nothing that begins soon.
    virtual std::optional<double> TimeToMyTournament() const = 0;
    virtual bool IsMatch() const = 0; // not at an ordinary table
    // He leaves it on purpose, and is out of the tournament.
    virtual void GiveUpMatch() = 0;
};

} // namespace pino
