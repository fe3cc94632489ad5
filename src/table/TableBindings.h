#pragma once

namespace pino {

class BaseContext;

// The table's cards, seats and interface, for every context in which a table is played: who makes them, and their
// mediators.
void MapTableViews(BaseContext& context);

} // namespace pino
