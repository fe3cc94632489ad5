/*
 * Settles a round: IsWon holds the declarers' haul against the contract, and RoundScore turns the
 * outcome into points, below zero for a lost contract.
 */
#include "game/rules/Scores.h"

namespace pino::rules {

bool IsWon(const Contract& contract, const TeamHaul& declarers, const TableForm& form) {
    if (contract.game == PinoGameType::DURCH) return declarers.tricks == PlanDeal(form).HandSize();
    if (contract.game == PinoGameType::BETTEL) return declarers.tricks == 0;
    return !IsGiveUp(contract.game) && declarers.Points() >= contract.bid;
}

int RoundScore(const Contract& contract, const TeamHaul& team, bool isDeclarers, const TableForm& form) {
    const bool isSpecial = IsSpecialGame(contract.game);
    if (!isDeclarers) {
        if (isSpecial) return 0;
        // Nobody plays a given-up round, so its melds need no trick.
        return IsGiveUp(contract.game) ? team.meldPoints + GIVE_UP_BONUS : team.Points();
    }
    if (IsWon(contract, team, form)) return isSpecial ? SPECIAL_GAME_POINTS : team.Points();
    const bool isHalved = IsGiveUp(contract.game) || form.rules.Has(PinoRule::HALF_PENALTY);
    // A lost bid of 300 costs 600, or 300 when halved; a lost special game costs 2000 or 1000.
    return -(isSpecial ? SPECIAL_GAME_POINTS : contract.bid) * (isHalved ? 1 : 2);
}

} // namespace pino::rules
