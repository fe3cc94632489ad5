/*
 * Ties the developer console into a context: component classes get names, views get mediators and
 * events get commands. A command that a console view sends leaves its mediator as
 * AppEvent::CONSOLE_COMMAND and is run by ExecuteConsoleCommand, while each CheatEvent leads to a
 * command of its own. A new kind of cell needs both a name in RegisterConsoleTypes and a mediator
 * in MapConsole, or nobody listens to its signal.
 */
#include "devtools/console/ConsoleBindings.h"

#include "devtools/console/Cheats.h"
#include "devtools/console/ConsoleMediators.h"
#include "devtools/console/DebugConfigCommand.h"
#include "devtools/console/ExecuteConsoleCommand.h"
#include "devtools/outside/HandheldStandIn.h"
#include "events/AppEvent.h"
#include "runtime/templates/Templates.h"
#include "wiring/BaseContext.h"

namespace pino {

// The types are entered before anything else here, and AdminConsoleView then sits on the context's
// root, where its OnFrame watches the keys.
void MapConsole(BaseContext& context) {
    auto& commands = context.commandBinder;
    RegisterConsoleTypes(context.GetWorld().System<Templates>().Types());
    context.Root()->AddComponent<AdminConsoleView>();
    // One object answers under both types, so what the HOLD command changes through
    // HandheldStandIn is what users of IHandheld see.
    context.Bind<IHandheld, HandheldStandIn>().To<HandheldStandIn>().ToSingleton().CrossContext();
    auto& mediators = context.mediationBinder;
    mediators.Bind<AdminConsolePopupView>().To<AdminConsolePopupMediator>();
    mediators.Bind<AdminConsolePopupContainerView>().To<AdminConsolePopupContainerMediator>();
    mediators.Bind<AdminButton>().To<AdminConsoleButtonMediator>();
    mediators.Bind<AdminInput>().To<AdminConsoleInputMediator>();
    mediators.Bind<AdminRadioGroup>().To<AdminConsoleRadioGroupMediator>();
    mediators.Bind<AdminDropdown>().To<AdminConsoleDropdownMediator>();
    // Fills the server presets at the start; the SERVER command looks its names up there.
    commands.Bind(ContextEvent::START).To<DebugConfigCommand>();
    commands.Bind(AppEvent::CONSOLE_COMMAND).To<ExecuteConsoleCommand>();
    commands.Bind(CheatEvent::DATABASE).To<CheatDatabaseCommand>();
    commands.Bind(CheatEvent::START_POPUP).To<CheatStartPopupCommand>();
    commands.Bind(CheatEvent::ERROR_POPUP).To<CheatErrorsCommand>();
    commands.Bind(CheatEvent::CONTENT_CARD).To<CheatsContentCardCommand>();
}

// Each class is entered under its own name as a string. AdminConsoleView is not among them because
// MapConsole adds it in code.
void RegisterConsoleTypes(ComponentTypes& types) {
    types.Register<AdminButton>("AdminButton");
    types.Register<AdminConsolePopupContainerView>("AdminConsolePopupContainerView");
    types.Register<AdminConsolePopupView>("AdminConsolePopupView");
    types.Register<AdminDropdown>("AdminDropdown");
    types.Register<AdminInput>("AdminInput");
    types.Register<AdminRadioGroup>("AdminRadioGroup");
    types.Register<Foldout>("Foldout");
    types.Register<AvatarAtlasPopupView>("AvatarAtlasPopupView");
    types.Register<FrameRate>("FrameRate");
    types.Register<CheatDatabasePopupView>("CheatDatabasePopupView");
    types.Register<CheatInfoPopupView>("CheatInfoPopupView");
    types.Register<CheatPopupsPopupView>("CheatPopupsPopupView");
}

} // namespace pino
