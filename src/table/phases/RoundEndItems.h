#pragma once
#include <string>
#include <vector>

#include "game/round/RoundEndData.h"

namespace pino {

// One line of a team's result, or several side by side.
struct RoundEndItem {
    enum class Type {
        LABEL, // begins a group
        MELD,
        CARD, // all won cards of a value
        VALUE,
        GRID, // holds `cells`
    };

    Type type;
    std::string term = {}; // LABEL and VALUE
    int value = 0;         // points, or the bid
    MeldingType meld = MeldingType::NONE;
    CardValue cardValue = CardValue::BLANK;
    int count = 0; // of the cards
    std::vector<RoundEndItem> cells = {};
};

// What makes up the team's score, in the order in which it is shown. Where all or no tricks win, cards have no value.
std::vector<RoundEndItem> ListRoundEndItems(const RoundEndPlayerData& team, bool hasDabb);

// How the declarer's team has fared: {0} is his name, {1} the bid, {2} what it wins or costs.
const char* VerdictTerm(const RoundEndPlayerData& team);

} // namespace pino
