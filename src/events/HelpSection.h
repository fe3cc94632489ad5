#pragma once

namespace pino {

// What the player wants to know: goes with GameEvent::HELP.
enum class HelpSection { NONE, OVERVIEW, BIDDING, ABOUT, SPECIAL_RULE, QUICK_PLAY };

} // namespace pino
