#pragma once
#include <string>

#include "runtime/text/Localisation.h"

namespace pino {

// The service names a tournament by its kind, and what belongs to it: "x1x4;3".
struct TournamentTitle {
    std::string term; // a title of its own is the text itself
    std::vector<std::string> parameters;

    static TournamentTitle Read(const std::string& text);
    TextValues Values() const;
    // In capitals, as the headlines have it.
    std::string Write(const Localisation& texts) const;
};

// Each special rule once: "3;12", or the numbers as they come.
std::vector<int> ToRuleSet(const std::string& text);
std::vector<int> ToRuleSet(std::vector<int> rules);

// "3x8,4P": matches, rounds in each, players at a table.
std::string WriteTournamentSize(int matches, int rounds, int players);

// What all places together win. The house rounds its share up.
int TournamentJackpot(int fee, float tribute, int bonus, int players);

} // namespace pino
