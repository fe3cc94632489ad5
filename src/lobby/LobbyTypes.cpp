#include "lobby/LobbyTypes.h"

#include "lobby/frame/FrameViews.h"
#include "lobby/tables/GamelistView.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

void RegisterLobbyTypes(ComponentTypes& types) {
    types.Register<GamelistView>("GamelistView");
    types.Register<GamelistEntryView>("GamelistEntryView");
    types.Register<UserBarView>("UserBarView");
    types.Register<WaitingTableView>("WaitingTableView");
}

} // namespace pino
