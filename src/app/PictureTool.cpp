/*
 * Puts one template on the screen without the rest of the game, and saves what is drawn as a
 * picture. ShowTemplate registers the component types of views, console and scenes first, since
 * templates name their components, then builds a canvas with a felt background and hangs the
 * template into it. WriteScreen captures whatever the same world's Drawing holds when it is
 * called.
 */
#include "app/PictureTool.h"

#include "app/ViewTypes.h"
#include "base/Log.h"
#include "core/assets/Library.h"
#include "devtools/console/ConsoleBindings.h"
#include "devtools/scenes/Scene.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/templates/Templates.h"
#include "runtime/templates/Theme.h"

namespace pino {

SceneObject* ShowTemplate(World& world, const std::string& templateId) {
    auto& types = world.System<Templates>().Types();
    RegisterViewTypes(types);
    RegisterConsoleTypes(types);
    devtools::RegisterSceneTypes(types);
    // "test/trick" asks for the scene "trick". When no scene comes of it, the whole string, with
    // its prefix, is tried as a template below.
    if (templateId.starts_with("test/"))
        if (SceneObject* scene = devtools::OpenScene(world, templateId.substr(5))) return scene;
    SceneObject& canvas = world.CreateRoot("Canvas_Main");
    canvas.AddComponent<Canvas>();
    canvas.AddComponent<CanvasScaler>();
    SceneObject& felt = canvas.AddChild("Background");
    felt.SetRectangle(RectSettings::Stretched());
    auto& shape = felt.AddComponent<Shape>();
    shape.SetColor(world.System<Theme>().GetColor("felt"));
    shape.SetBottomColor(world.System<Theme>().GetColor("felt-deep"));
    // An id, or the path of a template that has none.
    if (const TemplateId id = FindTemplateId(templateId); id != TemplateId::NONE)
        return Library::Instantiate(id, canvas);
    return world.System<Templates>().Instantiate(templateId, &canvas, templateId);
}

bool WriteScreen(World& world, const std::filesystem::path& file) {
    const bool isWritten = WritePng(world.System<Drawing>().Capture(), file);
    if (!isWritten) log::Error("cannot write {}", file.string());
    return isWritten;
}

} // namespace pino
