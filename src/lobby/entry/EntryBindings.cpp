#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/screens/ScreenModel.h"
#include "lobby/LobbyContext.h"
#include "wiring/Command.h"

namespace pino {

namespace {

// Makes the screens and what surrounds them. Whoever waits for the lobby waits for the flag that the screens set.
class CreateLobbyScreensCommand : public Command {
    void Execute() override {
        screens->SetScreen(screens->lastLobbyScreen);
        Add("Canvas_Frame", config->ForFlow(TemplateId::LOBBY_MOBILE_FRAME, TemplateId::LOBBY_DESKTOP_FRAME));
        Add("Canvas_Main", config->ForFlow(TemplateId::MOBILE_SCREEN_CONTAINER, TemplateId::DESKTOP_SCREEN_CONTAINER));
    }
    // Without one of them the wait for the lobby ends with an error popup.
    void Add(const char* canvas, TemplateId id) {
        if (!Library::Instantiate(id, *Context().Root()->FindDeepChild(canvas)))
            throw std::runtime_error("the lobby is incomplete");
    }
    Inject<AppConfig> config{this};
    Inject<ScreenModel> screens{this};
};

} // namespace

void LobbyContext::MapEntry() { commandBinder.Bind(ContextEvent::START).To<CreateLobbyScreensCommand>(); }

} // namespace pino
