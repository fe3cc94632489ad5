#pragma once
#include <gtest/gtest.h>

#include "base/Log.h"
#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/SceneLoader.h"
#include "events/AppEvent.h"
#include "support/ClientDriver.h"

namespace pino {

// The whole client, of which only the popups are used. Whatever it complains about fails the test.
struct PopupTest : testing::Test {
    PopupTest() {
        log::SetListener([](LogLevel level, std::string_view text) {
            if (level >= LogLevel::WARNING) ADD_FAILURE() << text;
        });
        // The login's own popups would be in the way.
        driver.RunUntil([&] { return driver.Shared<SceneLoader>().IsLoaded(Scenes::LOGIN_SCENE) && Model().Top(); }, 2);
        driver.Dispatch(AppEvent::UNLOAD_SCENE, Scenes::LOGIN_SCENE);
        World().Find("TIP_OF_THE_DAY")->Destroy(); // it would still fade in
        driver.Run(0.1);
    }
    ~PopupTest() override { log::SetListener(nullptr); }

    MessagePopupView& OpenMessage() { return Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, World()); }
    pino::World& World() { return driver.client.GetWorld(); }
    PopupModel& Model() { return driver.Shared<PopupModel>(); }

    ClientDriver driver{{.language = "en"}};
};

} // namespace pino
