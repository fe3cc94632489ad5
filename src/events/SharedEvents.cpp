/*
 * Keeps the list of enumerations whose members may be sent between contexts or named by text, and
 * looks such a member up by its name. SharedEvents() gives out the list and FindSharedEvent()
 * walks it, so one entry in the array serves both. An enumeration that is declared in this folder
 * but not entered, such as PinoStack or AppScreen, is neither shared nor found.
 */
#include "events/SharedEvents.h"

#include "events/AdEvent.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/DeeplinkEvent.h"
#include "events/FacebookEvent.h"
#include "events/InventoryEvent.h"
#include "events/LegalEvent.h"
#include "events/LevelEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/LoginEvent.h"
#include "events/PageEvents.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "events/RewardEvent.h"
#include "events/ScreenEvent.h"
#include "events/ServerEvent.h"
#include "events/SettingsEvent.h"
#include "events/ShopEvent.h"
#include "events/SlotmachineEvent.h"
#include "events/StatisticEvent.h"
#include "events/TableEvents.h"
#include "events/TournamentEvent.h"
#include "events/UserEvent.h"

namespace pino {

std::span<const TypeKey> SharedEvents() {
    // Static, because the span that is returned only points at the array: a local one would be
    // gone by the time the caller reads it.
    static constexpr TypeKey all[] = {
        TypeKey::Of<AdEvent>(),
        TypeKey::Of<AppEvent>(),
        TypeKey::Of<ChatEvent>(),
        TypeKey::Of<ClanEvent>(),
        TypeKey::Of<ClanPageEvent>(),
        TypeKey::Of<CompetitionEvent>(),
        TypeKey::Of<DeeplinkEvent>(),
        TypeKey::Of<InventoryEvent>(),
        TypeKey::Of<FacebookEvent>(),
        TypeKey::Of<LegalEvent>(),
        TypeKey::Of<LevelEvent>(),
        TypeKey::Of<LobbyButtonEvent>(),
        TypeKey::Of<LobbyEvent>(),
        TypeKey::Of<LoginEvent>(),
        TypeKey::Of<PlayerEvent>(),
        TypeKey::Of<ProfileEvent>(),
        TypeKey::Of<RewardEvent>(),
        TypeKey::Of<ScreenEvent>(),
        TypeKey::Of<ServerEvent>(),
        TypeKey::Of<SettingsEvent>(),
        TypeKey::Of<ShopEvent>(),
        TypeKey::Of<SlotmachineEvent>(),
        TypeKey::Of<StatisticEvent>(),
        TypeKey::Of<GameEvent>(),
        TypeKey::Of<PinoEvent>(),
        TypeKey::Of<HintEvent>(),
        TypeKey::Of<TournamentEvent>(),
        TypeKey::Of<TournamentPageEvent>(),
        TypeKey::Of<UserEvent>(),
    };
    return all;
}

// Asks one enumeration after the other, in the order of the list, and stops at the first that
// knows the name. A name that none of them knows gives an empty result, so the caller has to check
// before using it.
std::optional<EnumValue> FindSharedEvent(std::string_view name) {
    for (const TypeKey enumeration : SharedEvents())
        if (const auto found = EnumValue::Find(enumeration, name)) return found;
    return std::nullopt;
}

} // namespace pino
