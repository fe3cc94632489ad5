/*
 * Sets up the card table: the root first instantiates the table's scene template under its own
 * object and then starts the context, which collects its bindings from the feature functions of
 * the game, the table and its phases.
 */
#include "app/GameContext.h"

#include "game/GameBindings.h"
#include "game/commands/CommandBindings.h"
#include "game/table/RecentPlayersModel.h"
#include "profile/levels/LevelBarView.h"
#include "runtime/World.h"
#include "runtime/templates/Templates.h"
#include "table/TableBindings.h"
#include "table/phases/PhaseBindings.h"

namespace pino {

void GameContext::mapBindings() {
    Bind<RecentPlayersModel>().ToSingleton().CrossContext();
    MapFeatures(*this, MapTableModels, MapTableCommands, MapLevelBar, MapTableViews, MapPhasePopups);
}

void GameRoot::OnInstantiate() {
    // The table's own places; its views look for them by name.
    GetWorld().System<Templates>().Instantiate("Game_Templates/Game_Scene", &Object(), "GameRoot");
    StartContext<GameContext>(*this);
}

} // namespace pino
