/*
 * Ties the events of navigation to the commands that carry them out, so whoever dispatches one
 * need not know who answers it. The screen and transition models are made here as singletons,
 * which those commands inject.
 */
#include "app/AppContext.h"
#include "app/screens/BackCommands.h"
#include "app/screens/ScreenCommands.h"
#include "core/backgrounds/BackgroundView.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"

namespace pino {

void AppContext::MapNavigation() {
    Bind<ScreenModel>().ToSingleton().CrossContext();
    Bind<TransitionService>().ToSingleton().CrossContext();

    mediationBinder.Bind<BackgroundView>().To<BackgroundMediator>();

    commandBinder.Bind(ScreenEvent::SCREEN_REQUEST).To<ChangeScreenCommand>();
    commandBinder.Bind(AppEvent::BACK_BUTTON).To<BackButtonCommand>();
    commandBinder.Bind(AppEvent::LOGO_BUTTON).To<BackButtonCommand>();
    commandBinder.Bind(AppEvent::RESTART).To<RestartAppAutoLoginCommand>();
    // LogoutCommand serves this event and the logout below, so a change to it touches both.
    commandBinder.Bind(AppEvent::SWITCH_GAME).To<LogoutCommand>();
    commandBinder.Bind(ProfileEvent::LOGOUT).To<LogoutCommand>();
    commandBinder.Bind(ServerEvent::CONNECTION_ERROR).To<ConnectionErrorPopupCommand>();
}

} // namespace pino
