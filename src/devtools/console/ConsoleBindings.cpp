#include "devtools/console/ConsoleBindings.h"

#include "devtools/console/Cheats.h"
#include "devtools/console/ConsoleViews.h"
#include "devtools/console/ExecuteConsoleCommand.h"
#include "events/AppEvent.h"
#include "runtime/templates/Templates.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapConsole(BaseContext& context) {
    auto& commands = context.commandBinder;
    RegisterConsoleTypes(context.GetWorld().System<Templates>().Types());
    context.Root()->AddComponent<ConsoleKeys>();
    commands.Bind(AppEvent::CONSOLE_COMMAND).To<ExecuteConsoleCommand>();
    commands.Bind(CheatEvent::DATABASE).To<CheatDatabaseCommand>();
    commands.Bind(CheatEvent::START_POPUP).To<CheatStartPopupCommand>();
    commands.Bind(CheatEvent::ERROR_POPUP).To<CheatErrorsCommand>();
    commands.Bind(CheatEvent::CONTENT_CARD).To<CheatsContentCardCommand>();
}

void RegisterConsoleTypes(ComponentTypes& types) {
    types.Register<ConsoleCell>("ConsoleCell").Attribute("command", &ConsoleCell::command);
    types.Register<AvatarAtlasView>("AvatarAtlasView");
    types.Register<FrameRate>("FrameRate");
    types.Register<CheatDatabasePopupView>("CheatDatabasePopupView");
    types.Register<CheatInfoPopupView>("CheatInfoPopupView");
    types.Register<CheatPopupsPopupView>("CheatPopupsPopupView");
}

} // namespace pino
