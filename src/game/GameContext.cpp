/*
 * Assembles the table's context from the binding functions of its parts, and builds the scene
 * objects it lives in.
 */
#include "game/GameContext.h"

#include "core/popups/PopupLayers.h"
#include "game/GameBindings.h"
#include "game/commands/CommandBindings.h"
#include "game/table/RecentPlayersModel.h"
#include "profile/levels/LevelBarView.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/CanvasScaler.h"
#include "table/TableBindings.h"
#include "table/phases/PhaseBindings.h"

namespace pino {

void GameContext::mapBindings() {
    MapTableModels(*this);
    // MapTableModels() leaves this model to its caller, so it is bound here.
    Bind<RecentPlayersModel>().ToSingleton().CrossContext();
    MapTableCommands(*this);
    MapLevelBar(*this);
    MapTableViews(*this);
    MapPhasePopups(*this);
}

void GameRoot::OnInstantiate() {
    SceneObject& canvas = Object().AddChild("Canvas_Game");
    canvas.AddComponent<Canvas>();
    canvas.AddComponent<CanvasScaler>();
    canvas.AddChild("Game_Ui_Container").SetRectangle(RectSettings::Stretched());
    AddPopupLayer(Object(), {PopupContainer::GAME});
    // Comes last, so that the canvas, its container and the popup layer are already there when the
    // context starts.
    StartContext<GameContext>(*this);
}

} // namespace pino
