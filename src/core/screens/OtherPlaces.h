#pragma once
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/DeeplinkEvent.h"
#include "events/ShopEvent.h"
#include "wiring/TypeKey.h"

namespace pino {

// What leads the player to another place of the lobby: dialogs would lie in front of it.
inline constexpr EnumValue otherPlaces[]{ShopEvent::JUMP_TO_CATEGORY, ClanEvent::INBOX, CompetitionEvent::TOURNAMENTS,
                                         DeeplinkEvent::GOTO};

} // namespace pino
