#pragma once
#include <initializer_list>

#include "core/views/PopupContainer.h"
#include "runtime/draw/Layer.h"

namespace pino {

class SceneObject;

// Gives a scene its places for popups, in front of its screens:
//     AddPopupLayer(Object(), {PopupContainer::LOBBY_PAGE, PopupContainer::LOBBY});
void AddPopupLayer(SceneObject& sceneRoot, std::initializer_list<PopupContainer> containers, Layer layer = Layer::POPUP,
                   int order = 0);

void AddScreenLayers(SceneObject& sceneRoot); // for screens, and for the frame around them
void AddLobbyLayers(SceneObject& sceneRoot);  // ... with the lobby's popups

} // namespace pino
