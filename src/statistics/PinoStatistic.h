#pragma once
#include <map>

#include "game/rules/Table.h"
#include "statistics/StatisticData.h"

namespace pino {

// What somebody's rounds tell of his play. All averages and shares are for one round; without rounds they are 0.
struct PinoStatistic {
    float jacks = 0, aces = 0, tens = 0, kings = 0, queens = 0;
    float wimps = 0; // nines, eights and sevens
    float clubs = 0, spades = 0, hearts = 0, diamonds = 0;
    float score = 0;
    float soloGames = 0;    // as declarer
    float soloGamesWon = 0; // of those
    float suits = 0, durch = 0, bettel = 0, passed = 0, left = 0;
    // What chance gives: the share of the low cards, and of each other value.
    float wimpExpectation = 0, cardExpectation = 0;

    static PinoStatistic Analyze(const std::vector<StatisticItem>& items);
};

} // namespace pino
