/*
 * Builds the canvases that a scene hangs its screens and popups on. A popup canvas gets a
 * stretched child for each container, named by NameOf. The lobby takes the two screen canvases
 * first, then one for pages, then one for dialogs.
 */
#include "core/popups/PopupLayers.h"

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

void AddPopupLayer(SceneObject& sceneRoot, std::initializer_list<PopupContainer> containers, Layer layer, int order) {
    SceneObject& canvas = sceneRoot.AddChild("Canvas_Popups");
    auto& place = canvas.AddComponent<Canvas>();
    place.SetLayer(layer);
    place.SetOrder(order);
    canvas.AddComponent<CanvasScaler>();
    for (const PopupContainer container : containers)
        canvas.AddChild(std::string(NameOf(container))).SetRectangle(RectSettings::Stretched());
}

void AddScreenLayers(SceneObject& sceneRoot) {
    for (const char* name : {"Canvas_Main", "Canvas_Frame"}) {
        SceneObject& canvas = sceneRoot.AddChild(name);
        canvas.AddComponent<Canvas>();
        canvas.AddComponent<CanvasScaler>();
    }
}

void AddLobbyLayers(SceneObject& sceneRoot) {
    AddScreenLayers(sceneRoot);
    // Pages share the layer of the screens, while the next canvas takes the defaults, Layer::POPUP
    // and order 0.
    AddPopupLayer(sceneRoot, {PopupContainer::LOBBY_PAGE}, Layer::SCREEN); // dialogs dim them, too
    AddPopupLayer(sceneRoot, {PopupContainer::LOBBY, PopupContainer::LOBBY_STRETCH});
}

} // namespace pino
