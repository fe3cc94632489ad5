#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/screens/ScreenModel.h"
#include "lobby/LobbyContext.h"
#include "wiring/Command.h"

namespace pino {

namespace {

// Makes the screens and what surrounds them. Whoever waits for the lobby waits for the flag that this sets last.
class CreateLobbyScreensCommand : public Command {
    void Execute() override {
        SceneObject& canvas = *Context().Root()->FindDeepChild("Canvas_Main");
        const bool isMobile = config->IsMobileFlow();
        screens->SetScreen(screens->lastLobbyScreen);
        for (const TemplateId id :
             {isMobile ? TemplateId::MOBILE_SCREEN_CONTAINER : TemplateId::DESKTOP_SCREEN_CONTAINER,
              isMobile ? TemplateId::LOBBY_MOBILE_FRAME : TemplateId::LOBBY_DESKTOP_FRAME})
            if (!Library::Instantiate(id, canvas)) return Fail(); // the wait for the lobby ends with an error popup
        screens->isLobbyReady = true;
    }
    Inject<AppConfig> config{this};
    Inject<ScreenModel> screens{this};
};

} // namespace

void LobbyContext::MapEntry() { commandBinder.Bind(ContextEvent::START).To<CreateLobbyScreensCommand>(); }

} // namespace pino
