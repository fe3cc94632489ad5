#pragma once
#include "practice/table/TableRound.h"
#include "protocol/GameMessages.h"

namespace pino::practice {

// How a round stands, for a client that comes back: follows the set-up of the table in SYNCHRONIZE. Only the viewer's
// own cards are told. No round: the table is between two of them.
void WriteRunningRound(TypedArray& message, const TableRound* round, std::span<const int> points, int viewer,
                       int usedMilliseconds);

} // namespace pino::practice
