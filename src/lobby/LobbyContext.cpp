/*
 * Sets up the lobby scene: LobbyRoot builds the canvases and the popup layer, then starts a
 * LobbyContext, whose mapBindings has each feature add its own bindings.
 */
#include "lobby/LobbyContext.h"

#include "core/popups/PopupLayers.h"
#include "events/LobbyEvent.h"
#include "lobby/tables/GamelistEvent.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

void LobbyContext::mapBindings() {
    RegisterCrossContextEvents<GamelistEntryViewEvent>();
    RegisterCrossContextEvents<LobbyEvent>();
    using Lobby = LobbyContext;
    // A new feature needs its Map method in this list; declaring it in the class is not enough.
    MapFeatures(*this, &Lobby::MapEntry, &Lobby::MapScreens, &Lobby::MapGamelist, &Lobby::MapQuickPlay,
                &Lobby::MapTableCreation, &Lobby::MapPrivateGames, &Lobby::MapFrame);
}

void LobbyRoot::OnInstantiate() {
    for (const char* name : {"Canvas_Main", "Canvas_Frame"}) {
        SceneObject& canvas = Object().AddChild(name);
        canvas.AddComponent<Canvas>();
        canvas.AddComponent<CanvasScaler>();
    }
    AddPopupLayer(Object(), {PopupContainer::LOBBY_PAGE, PopupContainer::LOBBY, PopupContainer::LOBBY_STRETCH});
    // Comes last, so that whatever the context starts finds the canvases and the popup layer in
    // place.
    StartContext<LobbyContext>(*this);
}

} // namespace pino
