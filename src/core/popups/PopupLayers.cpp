#include "core/popups/PopupLayers.h"

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

void AddPopupLayer(SceneObject& sceneRoot, std::initializer_list<PopupContainer> containers, Layer layer) {
    SceneObject& canvas = sceneRoot.AddChild("Canvas_Popups");
    canvas.AddComponent<Canvas>().SetLayer(layer);
    canvas.AddComponent<CanvasScaler>();
    for (const PopupContainer container : containers)
        canvas.AddChild(std::string(NameOf(container))).SetRectangle(RectSettings::Stretched());
}

} // namespace pino
