// Looks at the popups as a player would: every text complete, everything on the screen. With PINO_PICTURES set to a
// folder they are written there.
#include <cstdlib>
#include <filesystem>

#include "core/popups/PopupFixture.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"

namespace pino {
namespace {

struct View {
    const char* name;
    Vec2 size;
    bool isMobile;
};
constexpr View views[] = {{"portrait", {390, 844}, true}, {"landscape", {844, 390}, true}, {"desktop", {1280, 720}, false}};

struct PopupPictures : PopupTest {
    void Look(const std::string& name, const std::function<void()>& open) {
        const char* folder = std::getenv("PINO_PICTURES");
        pino::World& world = World();
        SceneObject& canvas = world.CreateRoot("Canvas_Felt");
        canvas.AddComponent<Canvas>().SetLayer(Layer::BACKGROUND);
        canvas.AddComponent<CanvasScaler>();
        SceneObject& felt = canvas.AddChild("Felt");
        felt.SetRectangle(RectSettings::Stretched());
        auto& shape = felt.AddComponent<Shape>();
        shape.SetColor(world.System<Theme>().GetColor("felt"));
        shape.SetBottomColor(world.System<Theme>().GetColor("felt-deep"));
        for (const View& view : views)
            for (const char* language : {"de", "en"}) {
                world.System<Screen>().SetMobile(view.isMobile);
                world.System<Screen>().SetSize(view.size);
                world.System<Localisation>().SetLanguage(language);
                open();
                driver.Run(0.5);
                const std::string label = name + "_" + view.name + "_" + language;
                if (folder)
                    WritePng(world.System<Drawing>().Capture(), std::filesystem::path(folder) / (label + ".png"));
                for (IPopup* popup : std::vector(Model().OpenPopups())) popup->Go().Destroy();
                driver.Run(0);
            }
    }
};

TEST_F(PopupPictures, Message) {
    Look("message", [&] {
        auto& popup = OpenMessage();
        popup.SetMode(MessagePopupMode::YES_NO);
        popup.SetMessageTerm("lang/generic/cancel");
    });
}

} // namespace
} // namespace pino
