#pragma once
#include "people/RequestedPlayer.h"
#include "ui/lists/DataItem.h"

namespace pino {

// A player in a list: TemplateId::FRIENDS_BROWSER_FRIEND shows one.
struct PlayerItem : IDataItem {
    explicit PlayerItem(RequestedPlayer aPlayer) : player(std::move(aPlayer)) {}
    RequestedPlayer player;
};

} // namespace pino
