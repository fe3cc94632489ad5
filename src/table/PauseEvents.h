#pragma once
#include "events/TableEvents.h"
#include "protocol/ServerCommandTypes.h"
#include "wiring/TypeKey.h"

namespace pino {

// After any of these the table may have come to a halt, or go on again: GameModel::paused tells.
inline constexpr EnumValue pauseEvents[] = {ServerCommandTypes::PAUSE, ServerCommandTypes::CONTINUE,
                                            ServerCommandTypes::COMMON_S_PAUSE, ServerCommandTypes::COMMON_S_CONTINUE,
                                            GameEvent::PRE_SETUP};

} // namespace pino
