/*
 * Fills a row of a list with a player's info, level and online mark.
 */
#include "ui/lists/PlayerItem.h"

#include "runtime/SceneObject.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void PlayerItemView::SetData(DataItemPtr newItem) {
    item = std::move(newItem);
    // Throws std::bad_cast if the row is given another kind of item.
    const RequestedPlayer& player = dynamic_cast<const PlayerItem&>(*item).player;
    ShowPlayer(Object(), player.playerInfo);
    SetLabelText(Object(), "Text_Level", std::to_string(player.playerInfo->level));
    RequireChild(Object(), "Online").SetActive(player.IsOnline());
}

} // namespace pino
