#pragma once
#include <string>
#include <string_view>

#include "practice/table/TableRound.h"

namespace pino::practice {

// As the service keeps it. Reading throws when it is no record.
std::string WriteRecord(const RoundRecord& record);
RoundRecord ReadRoundRecord(std::string_view text);

// Plays it again, up to where it was.
TableRound PlayAgain(const RoundRecord& record);

// A card in one number: records and statistics.
constexpr int NumberOf(CardFace card) { return int(card.suit) * 16 + int(card.value); }
constexpr CardFace CardOf(int number) { return {CardSuit(number / 16), CardValue(number % 16)}; }
std::vector<int> NumbersOf(std::span<const CardFace> cards);

} // namespace pino::practice
