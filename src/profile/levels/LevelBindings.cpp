/*
 * Ties the level model to the session: the welcome data fills in the selection, the server's login
 * data sets level and experience and overrides table and card back, and a logout clears them. Each
 * command unpacks its event's data and hands it to Leveling.
 */
#include "app/AppContext.h"
#include "connection/user/WelcomeData.h"
#include "events/LevelEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "profile/levels/Leveling.h"
#include "wiring/Command.h"

namespace pino {

class ReadSelectedItemsCommand : public Command {
    Inject<Leveling> leveling{this};

public:
    void Execute() override { leveling->Read(Data<WelcomeAnswer>().At("userSettings")); }
};

class ReadLevelCommand : public Command {
    Inject<Leveling> leveling{this};

public:
    void Execute() override { leveling->ReadLogin(Data<TypedObject>()); }
};

class ResetLevelCommand : public Command {
    Inject<Leveling> leveling{this};

public:
    void Execute() override { leveling->Reset(); }
};

void AppContext::MapLevels() {
    RegisterCrossContextEvents<LevelEvent>();
    // One instance serves all contexts, so what a table has queued is there when the lobby asks.
    Bind<Leveling>().ToSingleton().CrossContext();
    commandBinder.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadSelectedItemsCommand>();
    commandBinder.Bind(LoginEvent::SERVER_DATA_RECEIVED).To<ReadLevelCommand>();
    commandBinder.Bind(ProfileEvent::LOGOUT).To<ResetLevelCommand>();
}

} // namespace pino
