/*
 * Ties each login event to the commands that answer it and each login popup view to its mediator.
 * LoginRoot adds the popup layer and starts LoginContext, whose mapBindings holds the whole flow.
 * The mail and guest chains end in a login command of their own, and STANDALONE_REQUEST_COMPLETE
 * then starts the shared chain from welcome data to the fade. A lost connection has a shorter
 * chain of its own. Within a chain the written order counts, as later commands build on what
 * earlier ones have fetched or stored.
 */
#include "login/LoginContext.h"

#include "app/screens/BackCommands.h"
#include "app/screens/ScreenCommands.h"
#include "connection/server/ConnectionCommands.h"
#include "core/popups/OpenPopupCommand.h"
#include "core/popups/PopupLayers.h"
#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "login/AnonymousLogin.h"
#include "login/ConnectingPopup.h"
#include "login/Consent.h"
#include "login/LobbyEntry.h"
#include "login/LoginErrors.h"
#include "login/LoginPopups.h"
#include "login/LoginStart.h"
#include "login/MailLogin.h"
#include "login/Registration.h"
#include "login/ServerLogin.h"
#include "profile/decks/DeckCommands.h"

namespace pino {

// The layer comes before the context: popups such as LoginPopupView take PopupContainer::LOGIN as
// their parent, so it has to be there before a command can open one.
void LoginRoot::OnInstantiate() {
    AddPopupLayer(Object(), {PopupContainer::LOGIN});
    StartContext<LoginContext>(*this);
}

void LoginContext::mapBindings() {
    RegisterCrossContextEvents<LoginEvent>();

    mediationBinder.Bind<AskForExistingProfilePopupView>().To<AskForExistingProfilePopupMediator>();
    mediationBinder.Bind<CmpMotivationPopupView>().To<CmpMotivationPopupMediator>();
    mediationBinder.Bind<ConnectingPopupView>().To<ConnectingPopupMediator>();
    mediationBinder.Bind<LoginPopupView>().To<LoginPopupMediator>();

    // Where a login begins
    commandBinder.Bind(ServerEvent::VERSION_CHECKED).To<LoginCheckCommand>();
    // A restart goes through the same check as the first start; only RESTARTED_AUTO_LOGIN goes
    // straight to AutoLoginCommand.
    commandBinder.Bind(AppEvent::RESTARTED).To<LoginCheckCommand>();
    commandBinder.Bind(AppEvent::RESTARTED_AUTO_LOGIN).To<AutoLoginCommand>();
    commandBinder.Bind(LoginEvent::LOGIN_POPUP).To<LoginPopupCommand>();
    commandBinder.Bind(LoginEvent::ANONYMOUS_CHECK).To<CheckAnonymousCommand>();
    commandBinder.Bind(LoginEvent::ANONYMOUS_REGISTER)
        .To<CreateConnectingPopupCommand>()
        .To<RegisterAnonymousCommand>()
        .InSequence();

    // A new account, a new password
    commandBinder.Bind(LoginEvent::REGISTER_POPUP_CALLED).To<OpenPopupCommand<TemplateId::POPUP_REGISTER>>();
    commandBinder.Bind(AppEvent::EMAIL_INVALID).To<EmailInvalidPopupCommand>();
    commandBinder.Bind(LoginEvent::REGISTER_EMAIL_INVALID).To<EmailInvalidPopupCommand>();
    commandBinder.Bind(LoginEvent::REGISTER_PASSWORD_DIFFERENT).To<RegisterPasswordDifferentPopupCommand>();
    commandBinder.Bind(LoginEvent::REGISTER_BUTTON_CLICKED).To<RegisterMailRequestCommand>();
    commandBinder.Bind(LoginEvent::REGISTER_SUCCESS).To<RegisterSuccessPopupCommand>();
    commandBinder.Bind(LoginEvent::FORGOT_PASSWORD_POPUP_CALLED).To<ForgotPasswordPopupCommand>();
    commandBinder.Bind(LoginEvent::REQUEST_PASSWORD_CLICKED).To<ForgotPasswordCommand>();
    commandBinder.Bind(LoginEvent::REQUEST_PASSWORD_SUCCESS).To<ForgotPasswordSuccessPopupCommand>();

    // Each way ends with STANDALONE_REQUEST_COMPLETE
    commandBinder.Bind(LoginEvent::MAIL_LOGIN)
        .To<LoginTrackingCommand>()
        .To<CreateConnectingPopupCommand>()
        .To<SaltRequestCommand>()
        .To<StoreLoginDataCommand>()
        .To<MailLoginCommand>()
        .InSequence();
    // Like the mail chain but without SaltRequestCommand, which only the mail login has. In both,
    // StoreLoginDataCommand stands before the command that logs in.
    commandBinder.Bind(LoginEvent::ANONYMOUS_LOGIN)
        .To<LoginTrackingCommand>()
        .To<CreateConnectingPopupCommand>()
        .To<StoreLoginDataCommand>()
        .To<AnonymousLoginCommand>()
        .InSequence();

    // From a session to the lobby, or to the table that waits
    commandBinder.Bind(LoginEvent::STANDALONE_REQUEST_COMPLETE)
        .To<WelcomeDataRequestCommand>()
        .To<ConnectToServerCommand>()
        .To<ServerLoginRequestCommand>()
        .To<AddAdvertiserDataCommand>()
        .To<CheckConsentFlowCommand>()
        .To<FadeFromLoginCommand>()
        .InSequence();
    // Stops the old pinger first, then takes the same three steps to the server as a fresh login.
    // Advertiser data, consent and the fade are left out; EnterLobbyCommand ends the chain
    // directly.
    commandBinder.Bind(ServerEvent::RECONNECT)
        .To<StopPingerCommand>()
        .To<CreateConnectingPopupCommand>()
        .To<WelcomeDataRequestCommand>()
        .To<ConnectToServerCommand>()
        .To<ServerLoginRequestCommand>()
        .To<EnterLobbyCommand>()
        .InSequence();
    commandBinder.Bind(ServerEvent::ENTER_LOBBY).To<EnterLobbyCommand>();

    // LoginPopupMediator listens to this event too and removes the login popup, so these commands
    // must not count on that popup.
    commandBinder.Bind(LoginEvent::LOGIN_SUCCESS)
        .To<LoginSuccessTrackingCommand>()
        .To<InitProductsCommand>()
        .To<LoginCustomerMessagingCommand>()
        .To<LoadDeckCommand>()
        .To<TrackDeviceInfoCommand>()
        .To<RequestPlayerProfileCommand>()
        .InSequence();
    // Fetches the welcome data alone; the connection and the server login stay as they are.
    commandBinder.Bind(LoginEvent::RELOAD_WELCOME_DATA).To<WelcomeDataRequestCommand>();
    commandBinder.Bind(LoginEvent::LOGIN_ERROR).To<ConnectionErrorPopupCommand>();
}

} // namespace pino
