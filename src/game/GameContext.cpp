#include "game/GameContext.h"

#include "game/GameBindings.h"
#include "game/commands/CommandBindings.h"
#include "game/table/RecentPlayersModel.h"
#include "profile/levels/LevelBarView.h"

namespace pino {

void GameContext::mapBindings() {
    MapTableModels(*this);
    Bind<RecentPlayersModel>().ToSingleton().CrossContext();
    MapTableCommands(*this);
    MapLevelBar(*this);
}

} // namespace pino
