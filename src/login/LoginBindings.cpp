/*
 * Ties the login's events to commands and its popup views to mediators, so that one step leads to
 * the next by an event and not by a call. MapLogin holds the ways into a login and the connection
 * to the game server; MapAccount holds what concerns the account: claiming, logging out and the
 * profile. RegisterLoginTypes makes the views known by name. Where a binding ends with InSequence,
 * its commands run in the order written, and that order matters.
 */
#include "login/LoginBindings.h"

#include "connection/server/ConnectionCommands.h"
#include "core/assets/AssetIds.h"
#include "core/popups/PopupAction.h"
#include "events/AppEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "login/AnonymousLogin.h"
#include "login/Claiming.h"
#include "login/ConnectingPopup.h"
#include "login/Greeting.h"
#include "login/LobbyEntry.h"
#include "login/LoginErrors.h"
#include "login/LoginPopups.h"
#include "login/LoginStart.h"
#include "login/MailLogin.h"
#include "login/RegisterPopups.h"
#include "login/Registration.h"
#include "login/ServerLogin.h"
#include "login/SocialLogin.h"
#include "login/TipOfTheDay.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapLogin(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    // Only the views of the login itself; MapAccount binds the mediators of the other popups.
    mediators.Bind<AskForExistingProfilePopupView>().To<AskForExistingProfilePopupMediator>();
    mediators.Bind<ConnectingPopupView>().To<ConnectingPopupMediator>();
    mediators.Bind<LoginPopupView>().To<LoginPopupMediator>();

    // Where a login begins
    commands.Bind(ServerEvent::VERSION_CHECKED).To<LoginCheckCommand>();
    // A restart goes through the same check as the first start, whereas RESTARTED_AUTO_LOGIN goes
    // straight to AutoLoginCommand.
    commands.Bind(AppEvent::RESTARTED).To<LoginCheckCommand>();
    commands.Bind(AppEvent::RESTARTED_AUTO_LOGIN).To<AutoLoginCommand>();
    commands.Bind(LoginEvent::LOGIN_POPUP).To<LoginPopupCommand>();
    commands.Bind(LoginEvent::ANONYMOUS_CHECK).To<CheckAnonymousCommand>();
    // The connecting popup comes first, so that it covers the wait for the backend and already
    // listens when an error arrives.
    commands.Bind(LoginEvent::ANONYMOUS_REGISTER)
        .To<CreateConnectingPopupCommand>()
        .To<RegisterAnonymousCommand>()
        .InSequence();

    // A new account, a new password
    context.popupBinder.Bind(LoginEvent::REGISTER_POPUP_CALLED).To(TemplateId::POPUP_REGISTER);
    // Two events, one popup: an invalid address looks the same to the player wherever it was
    // noticed.
    commands.Bind(AppEvent::EMAIL_INVALID).To<EmailInvalidPopupCommand>();
    commands.Bind(LoginEvent::REGISTER_EMAIL_INVALID).To<EmailInvalidPopupCommand>();
    commands.Bind(LoginEvent::REGISTER_PASSWORD_DIFFERENT).To<RegisterPasswordDifferentPopupCommand>();
    commands.Bind(LoginEvent::REGISTER_BUTTON_CLICKED).To<RegisterMailRequestCommand>();
    commands.Bind(LoginEvent::REGISTER_SUCCESS).To<RegisterSuccessPopupCommand>();
    commands.Bind(LoginEvent::FORGOT_PASSWORD_POPUP_CALLED).To<ForgotPasswordPopupCommand>();
    commands.Bind(LoginEvent::REQUEST_PASSWORD_CLICKED).To<ForgotPasswordCommand>();
    commands.Bind(LoginEvent::REQUEST_PASSWORD_SUCCESS).To<ForgotPasswordSuccessPopupCommand>();

    // Each way ends with STANDALONE_REQUEST_COMPLETE
    commands.Bind(LoginEvent::MAIL_LOGIN)
        .To<LoginTrackingCommand>()
        .To<CreateConnectingPopupCommand>()
        .To<SaltRequestCommand>()
        .To<StoreLoginDataCommand>()
        .To<MailLoginCommand>()
        .InSequence();
    // Like the mail login, but with no salt request between the popup and the storing of the login
    // data.
    commands.Bind(LoginEvent::ANONYMOUS_LOGIN)
        .To<LoginTrackingCommand>()
        .To<CreateConnectingPopupCommand>()
        .To<StoreLoginDataCommand>()
        .To<AnonymousLoginCommand>()
        .InSequence();

    // Here the Facebook step comes before tracking and storing, unlike in the mail and anonymous
    // logins, so those two follow only when it has let the sequence go on.
    commands.Bind(LoginEvent::FACEBOOK_LOGIN)
        .To<CreateConnectingPopupCommand>()
        .To<FacebookLoginCommand>()
        .To<LoginTrackingCommand>()
        .To<StoreLoginDataCommand>()
        .InSequence();

    // The only one of the four login sequences without StoreLoginDataCommand. Whoever changes what
    // is stored at a login has to think of this way separately.
    commands.Bind(LoginEvent::FACEBOOK_CANVAS_LOGIN)
        .To<LoginTrackingCommand>()
        .To<CreateConnectingPopupCommand>()
        .To<FacebookCanvasLoginCommand>()
        .InSequence();

    // The old connection ends before the new one is made, and the login request needs the new one.
    // EnterLobbyCommand stands last because it expects a connected server: without one it
    // dispatches RECONNECT, which starts this sequence again.
    commands.Bind(ServerEvent::RECONNECT)
        .To<DisconnectCommand>()
        .To<CreateConnectingPopupCommand>()
        .To<WelcomeAgainCommand>()
        .To<ConnectToServerCommand>()
        .To<ServerLoginRequestCommand>()
        .To<EnterLobbyCommand>()
        .InSequence();
    // The short way, for a connection that still stands. If it does not, the command itself turns
    // to RECONNECT above.
    commands.Bind(ServerEvent::ENTER_LOBBY).To<EnterLobbyCommand>();

    commands.Bind(LoginEvent::RELOAD_WELCOME_DATA).To<WelcomeDataRequestCommand>();
}

void MapAccount(BaseContext& context) {
    auto& commands = context.commandBinder;
    // A single shared object, because the start values must outlast the command that fetched them.
    // With a new one for each request, the old score would equal the new one every time and no
    // gain would show.
    context.BindCrossContextSingleton<LeagueSession>();
    commands.Bind(PopupAction::LOGOUT).To<StayLoggedOutCommand>();

    // An account for those who play without one.
    commands.Bind(ScreenEvent::SCREEN_READY).To<WelcomeByNameCommand>();
    // The way of a claim: the suggestion opens the save popup, its OK dispatches CLAIM_REQUESTED,
    // and the selection popup offers mail or Facebook. CLAIMED at the end starts the login with
    // the new account.
    context.popupBinder.Bind(ProfileEvent::CLAIM_SUGGESTED).To(TemplateId::POPUP_SAVE_ACCOUNT);
    context.popupBinder.Bind(ProfileEvent::CLAIM_REQUESTED).To(TemplateId::POPUP_CLAIM_SELECTION);
    commands.Bind(ProfileEvent::CLAIM_MAIL_SELECTED).To<ClaimAnonymousMailCommand>();
    // The command reads a LoginType from the event's data, so CLAIMED has to be dispatched with
    // one.
    commands.Bind(LoginEvent::CLAIMED).To<UseNewAccountCommand>();
    context.popupBinder.Bind(LoginEvent::ASK_FOR_FB_LOGIN_CALLED).To(TemplateId::POPUP_ASK_FOR_FACEBOOK_LOGIN);
    commands.Bind(AppEvent::RESTARTED_AUTO_LOGIN_FB).To<AutoLoginCommandFacebook>();
    commands.Bind(ProfileEvent::CLAIM_FB_SELECTED).To<ClaimAnonymousFacebookCommand>();

    // What he buys may change it, too.
    for (const EnumValue request : {EnumValue(ProfileEvent::UPDATE_REQUEST), EnumValue(CompetitionEvent::ELO_SCORE_REQUESTED),
                                    EnumValue(ShopEvent::OWN_PURCHASE_COMPLETE)})
        commands.Bind(request).To<RequestPlayerProfileCommand>();

    // They hang in the application's own place for popups.
    auto& mediators = context.mediationBinder;
    mediators.Bind<AskForFacebookLoginPopupView>().To<AskForFacebookLoginPopupMediator>();
    mediators.Bind<BannedPopupView>().To<BannedPopupMediator>();
    mediators.Bind<ForgotPasswordPopupView>().To<ForgotPasswordPopupMediator>();
    mediators.Bind<RegisterPopupView>().To<RegisterPopupMediator>();
    mediators.Bind<SaveProfilePopupView>().To<SaveProfilePopupMediator>();
}

// The names are plain strings that the compiler does not compare with the classes, so a slip in
// one of them shows only at run time. A new view of the login needs a line here besides its
// mediator binding.
void RegisterLoginTypes(ComponentTypes& types) {
    types.Register<AskForExistingProfilePopupView>("AskForExistingProfilePopupView");
    types.Register<AskForFacebookLoginPopupView>("AskForFacebookLoginPopupView");
    types.Register<BannedPopupView>("BannedPopupView");
    types.Register<ConnectingPopupView>("ConnectingPopupView");
    types.Register<ForgotPasswordPopupView>("ForgotPasswordPopupView");
    types.Register<LoginPopupView>("LoginPopupView");
    types.Register<RegisterPopupView>("RegisterPopupView");
    types.Register<SaveProfilePopupView>("SaveProfilePopupView");
    // The one view in this list for which neither function above binds a mediator.
    types.Register<TipOfTheDayView>("TipOfTheDayView");
}

} // namespace pino
