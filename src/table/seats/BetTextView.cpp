/*
 * Shows the table's input as the stake, read again on registering, on setup and when a game for
 * chips starts.
 */
#include "table/seats/BetTextView.h"

#include "core/scenes/RoomModel.h"
#include "game/table/GameModel.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/text/LocalizedText.h"

namespace pino {

void BetTextView::Init(int bet, bool isAtTable) {
    // Hidden outside a game room even if the model still holds an input.
    Object().SetActive(isAtTable && bet != 0);
    Object().GetInChildren<LocalizedText>()->SetValue(bet);
}

void BetTextMediator::UpdateListeners(bool toAdd) {
    // The events come from two enums, so both are wrapped to share one type in the list.
    for (const EnumValue event : {EnumValue(GameEvent::SETUP), EnumValue(ServerCommandTypes::START_CHIPS_GAME)})
        dispatcher->UpdateListener(toAdd, event, this, &BetTextMediator::Refresh);
}

void BetTextMediator::Refresh() { view->Init(gameModel->input, IsGameRoom(roomModel->currentRoom)); }

} // namespace pino
