/*
 * Wraps a player as a list item that can be told from others.
 */
#pragma once
#include "people/RequestedPlayer.h"
#include "ui/lists/DataItem.h"

namespace pino {

// A player in a list: TemplateId::FRIENDS_BROWSER_FRIEND shows one.
struct PlayerItem : IDataItem {
    explicit PlayerItem(RequestedPlayer aPlayer) : player(std::move(aPlayer)) {}
    bool IsSame(const IDataItem& other) const override {
        const auto* item = dynamic_cast<const PlayerItem*>(&other);
        // The name counts too, so a player who was renamed is not the same item.
        return item && item->player.Uid() == player.Uid() && item->player.playerInfo->name == player.playerInfo->name;
    }
    RequestedPlayer player;
};

} // namespace pino
