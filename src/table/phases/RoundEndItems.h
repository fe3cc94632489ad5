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

// What makes up the team's score, in the order in which it is shown.
std::vector<RoundEndItem> ListRoundEndItems(const RoundEndPlayerData& team, bool hasDabb);

} // namespace pino
