#pragma once
#include "game/rules/Melds.h"

namespace pino::practice {

// What a player sees in a hand at first glance.

// These many cards that the hand can do without best, for a game with this trump.
std::vector<CardFace> LeastUseful(std::vector<CardFace> hand, int count, rules::MeldRules rules);
// These many cards that help the partner most, who declared it.
std::vector<CardFace> BestForPartner(std::vector<CardFace> hand, int count, rules::MeldRules rules);
// The suit that makes most of the hand.
CardSuit BestTrump(std::span<const CardFace> hand, bool isAmerican);
int BestMeldPoints(std::span<const CardFace> hand, rules::MeldRules rules);

} // namespace pino::practice
