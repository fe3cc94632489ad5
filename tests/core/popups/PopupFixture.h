#pragma once
#include "core/popups/MessagePopupView.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupBindings.h"
#include "core/popups/PopupModel.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Localisation.h"
#include "support/Driver.h"
#include "ui/Types.h"
#include "wiring/WiringFixture.h"

namespace pino {

// An application with nothing but its popups.
struct PopupTest : WiringTest {
    PopupTest() {
        RegisterUiTypes(world.System<Templates>().Types());
        RegisterPopupTypes(world.System<Templates>().Types());
        auto& root = world.CreateRoot("App");
        context = &StartContext<TestContext>(root.AddComponent<TestRoot>(), [this](TestContext& c) {
            MapPopups(c);
            if (map) map(c);
        });
        SceneObject& canvas = root.AddChild("Canvas_Main");
        canvas.AddComponent<Canvas>().SetLayer(Layer::APP_POPUP);
        canvas.AddComponent<CanvasScaler>();
        for (const char* name : {"AppPopupContainer", "AppStretchContainer", "LobbyPopupContainer"})
            canvas.AddChild(name).SetRectangle(RectSettings::Stretched());
    }
    ~PopupTest() override { EXPECT_EQ(errors, Log()); }

    template <class View>
    View& Open(const std::string& path, const std::string& name) {
        return world.System<Templates>().Instantiate(path, nullptr, name)->Require<View>();
    }
    MessagePopupView& OpenMessage() {
        return Open<MessagePopupView>("Application_Popups/Popup_Message", "POPUP_MESSAGE");
    }
    PopupModel& Model() { return *context->GetInstance<PopupModel>(); }

    TestContext* context = nullptr;
    std::function<void(TestContext&)> map;
    Driver driver{world, clock};
};

} // namespace pino
