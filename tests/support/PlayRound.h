/*
 * Plays one round on the rules alone, without client or clock; the deal, the second argument of
 * the round and the computer player all come from the seed.
 */
#pragma once
#include <random>

#include "practice/table/ComputerPlayer.h"
#include "practice/table/TableRound.h"

namespace pino {

// To its end, by players who know the game. Somebody always bids.
inline practice::TableRound PlayRound(const rules::TableForm& form, unsigned seed) {
    std::mt19937_64 random(seed);
    practice::TableRound round(form, int(seed) % form.players, rules::ShuffleAndDeal(form, random));
    practice::ComputerPlayer player(seed, 2);
    while (round.Open().step != practice::RoundStep::OVER) {
        // All seats confirm, whoever's turn it is. Without the opening bid below, a round might
        // pass with nobody bidding.
        if (round.Open().step == practice::RoundStep::CONFIRM)
            for (int seat = 0; seat < form.players; ++seat) round.ConfirmMelds(seat);
        else if (round.Open().step == practice::RoundStep::BID && round.Open().bidding.Value() == 0)
            round.Bid(round.Open().turn, rules::OPENING_BID);
        else
            TakeTurn(player, round.SeenBy(round.Open().turn), round);
    }
    return round;
}

} // namespace pino
