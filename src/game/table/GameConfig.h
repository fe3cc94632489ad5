#pragma once
#include <string>
#include <vector>

#include "game/cards/CardDeck.h"
#include "game/cards/CardOrder.h"

namespace pino {

enum class CountryRules { GERMAN, AMERICAN };

// What this card game is. Addresses and keys of the service are settings, not here.
struct GameConfig {
    // Tables tell their number of players themselves.
    bool dynamicNumberOfPlayers = true;
    int requiredNumberOfPlayers = 3;
    std::vector<int> possibleNumberOfPlayers = {3, 4};
    bool hasOverbidPenalty = true;
    bool requiresTrainingMatch = false;

    bool helpAvailable = true;
    bool tutorialAvailable = true;
    bool statisticEnabled = true;
    bool tournamentsActive = true;

    // In the order in which they are listed.
    std::vector<PinoRule> ruleOrder = {PinoRule::BIGGER_DECK,  PinoRule::DURCH,
                                       PinoRule::UNTENDURCH,   PinoRule::CALLING,
                                       PinoRule::NO_DABB,      PinoRule::MUST_BEAT_TRUMP_ONLY,
                                       PinoRule::AMERICAN,     PinoRule::TRADING,
                                       PinoRule::HALF_PENALTY, PinoRule::PLAY_FOR_LOVE};

    // The decks: OfferedDecks, FreeDecks, DefaultDeck; the order of suits: SuitsInOrder.
};

std::string RuleName(PinoRule rule); // "bigger_deck"
// Terms.
std::string RuleLabel(PinoRule rule);
std::string RuleDescription(PinoRule rule);
std::string RuleHelpDescription(PinoRule rule);

CountryRules CountryRulesOf(const std::vector<int>& rules);
// With an odd number of players the payout needs an explanation.
inline bool ShowTablePayoutInfo(int players) {
    return players % 2 != 0;
}

} // namespace pino
