/*
 * Turns a list of rounds into averages in one pass: it sums scores, solo games and expectations,
 * counts game types and cards in maps, and then divides by the number of rounds. An empty list
 * leaves early with zeros, before anything is divided.
 */
#include "statistics/PinoStatistic.h"

namespace pino {

PinoStatistic PinoStatistic::Analyze(const std::vector<StatisticItem>& items) {
    PinoStatistic all;
    if (items.empty()) return all;
    std::map<PinoGameType, float> gameCount;
    std::map<CardValue, float> valueCount;
    std::map<CardSuit, float> suitCount;
    for (const StatisticItem& item : items) {
        all.score += float(item.score);
        if (item.isSoloPlayer) {
            ++all.soloGames;
            // A score of exactly 0 does not count as won.
            if (item.score > 0) ++all.soloGamesWon;
        }
        ++gameCount[PinoGameType(item.gameType)];
        for (const CardFace card : item.cards) ++valueCount[card.value], ++suitCount[card.suit];
        // Low cards are expected only with the bigger deck. One round of each kind averages to
        // 0.0833 for them and 0.1833 for each other value.
        if (rules::RuleSet::FromNumbers(item.rules).Has(PinoRule::BIGGER_DECK)) {
            all.wimpExpectation += 0.1666f;
            all.cardExpectation += 0.1666f;
        } else {
            all.cardExpectation += 0.2f;
        }
    }
    // Must come before soloGames becomes a share itself. Of ten rounds, four solo and three of
    // them won, this gives 0.75, and the loop below then makes 0.4 of the four.
    if (all.soloGames > 0) all.soloGamesWon /= all.soloGames;

    const auto count = float(items.size());
    for (float* sum : {&all.score, &all.soloGames, &all.wimpExpectation, &all.cardExpectation}) *sum /= count;
    // A value that did not occur is created as 0 by the map, so it needs no check.
    const auto values = [&](auto... value) { return (valueCount[value] + ...) / count; };
    using enum CardValue;
    all.aces = values(ACE);
    all.tens = values(TEN);
    all.kings = values(KING);
    all.queens = values(QUEEN);
    all.jacks = values(JACK);
    all.wimps = values(NINE, EIGHT, SEVEN);
    all.clubs = suitCount[CardSuit::CLUBS] / count;
    all.spades = suitCount[CardSuit::SPADES] / count;
    all.hearts = suitCount[CardSuit::HEARTS] / count;
    all.diamonds = suitCount[CardSuit::DIAMONDS] / count;
    const auto games = [&](auto... game) { return (gameCount[game] + ...) / count; };
    using enum PinoGameType;
    all.suits = games(DIAMONDS, HEARTS, SPADES, CLUBS);
    all.passed = games(ABGEHEN_DIAMONDS, ABGEHEN_HEARTS, ABGEHEN_SPADES, ABGEHEN_CLUBS);
    all.durch = games(DURCH);
    all.bettel = games(BETTEL);
    all.left = games(LEFT_GAME);
    return all;
}

} // namespace pino
