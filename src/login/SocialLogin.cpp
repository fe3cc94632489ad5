#include "login/SocialLogin.h"

#include "base/Encoding.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/LoginData.h"
#include "core/assets/AssetIds.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "events/FacebookEvent.h"
#include "events/LoginEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "login/ConnectingPopup.h"
#include "login/LoginRequests.h"
#include "runtime/text/Localisation.h"

namespace pino {

void FacebookLoginCommand::Execute() {
    if (!facebook) return Cancel(); // remembered from another program
    Retain(Until::CONNECTION);
    const auto& data = Data<LoginEventData>();
    if (!data.claimAnon) cookies->SetBool(CookieType::AUTO_LOGIN, data.autoLogin);
    StartRoutine(WaitForNetwork());
}

Routine FacebookLoginCommand::WaitForNetwork() {
    if (!facebook->IsInitialized()) facebook->Initialize();
    co_await Until([this] { return facebook->IsInitialized(); }, patience);
    if (!facebook->IsInitialized()) {
        dispatcher->Dispatch(FacebookEvent::LOGIN_FAILED);
        ShowError(*world, "lang/login/login_popup/facebook_sdk_failed");
        Cancel();
    } else if (facebook->IsLoggedIn()) {
        AskService();
    } else {
        if (SceneObject* connecting = world->Find("POPUP_CONNECTING")) connecting->Require<ConnectingPopupView>().isPlayerAsked = true;
        facebook->LogIn({this, &FacebookLoginCommand::OnResult});
    }
}

void FacebookLoginCommand::OnResult(IFacebookService::LoginResult result) {
    if (result == IFacebookService::LoginResult::LOGGED_IN) return AskService();
    if (result == IFacebookService::LoginResult::CANCELLED) {
        dispatcher->Dispatch(FacebookEvent::LOGIN_CANCELLED, Data<LoginEventData>().claimAnon);
        return Cancel();
    }
    dispatcher->Dispatch(FacebookEvent::LOGIN_FAILED);
    if (server->IsConnected()) return Cancel(); // he goes on as he was
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    backend->Log("Login Failure, Facebook Login Failed ", BackendLogType::CRITICAL);
    CloseConnecting(*world);
    ShowError(*world, "lang/message/misc/server_login_error").SetAction(PopupAction::LOGOUT); // to the login
    Fail();
}

// --- The service

void FacebookLoginCommand::AskService() {
    const std::string token = facebook->AccessToken(), origin = config->Origin("-fb"), client(ClientCode(config->client));
    if (Data<LoginEventData>().claimAnon) {
        CloseConnecting(*world); // he stays in the lobby, which the request covers
        Send(FacebookLoginClaimParameters{.access_token = token, .origin = origin, .client = client, .lang = localisation->Language()});
    } else {
        Send(FacebookLoginParameters{.access_token = token, .origin = origin, .client = client, .lang = localisation->Language()});
    }
    dispatcher->Dispatch(FacebookEvent::LOGIN_SUCCESS);
}

void FacebookLoginCommand::OnComplete(const Json& answer) {
    // Claimed when the first answer was lost, or another account of his: so the anonymous one stays within reach.
    if (answer.contains("doneBefore")) return TellClaimed();
    const std::string session = ReadText(answer, "sessionId");
    if (session.empty()) return RejectAnswer();
    const bool isClaim = Data<LoginEventData>().claimAnon;
    loginData->session = session;
    loginData->firstGameLogin = ReadInt(answer, "firstGameLogin") == 1;
    loginData->firstAccountLogin = ReadInt(answer, "firstAccountLogin") == 1;
    loginData->mail = DecodeBase64Text(ReadText(answer, "email"));
    loginData->loginType = LoginType::FACEBOOK;
    analytics->Track(AnalyticsEventType::SIGN_UP_FINISH, {{TrackingGenericParameter::METHOD, "FACEBOOK"}});
    // An anonymous account of its own stays within reach of the login.
    if (isClaim) cookies->SetString(CookieType::ANONYMOUS_USERNAME, "");
    cookies->SetInt(CookieType::ANONYMOUS_LOGIN_COUNT, 0);
    if (isClaim) return TellClaimed();
    dispatcher->Dispatch(LoginEvent::STANDALONE_REQUEST_COMPLETE);
    Release();
}

void FacebookLoginCommand::TellClaimed() {
    auto& popup = ShowNotice(*world, "lang/message/misc/verification_email_sent");
    popup.isClosable = false; // the login follows
    popup.onConfirm.AddOnce(this, &FacebookLoginCommand::LogInAgain);
    Fail(); // the login that follows is complete in itself
}

void FacebookLoginCommand::LogInAgain() { dispatcher->Dispatch(LoginEvent::CLAIMED, LoginType::FACEBOOK); }

// --- Without success the player is back where he came from

void FacebookLoginCommand::OnError(int errorCode) {
    backend->Log("Login Failure, Facebook Login Error " + std::to_string(errorCode), BackendLogType::CRITICAL);
    if (errorCode == int(BackendErrorType::ERROR_CLAIM_ID_ALREADY_REGISTERED)) loginData->hasFacebookAccount = true;
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL)); // next time he chooses, also after a claim
    ShowError(*world, "lang/login/login_popup/error").priority = PopupPriority::URGENT - 1; // behind the reason that the backend gives, and what that asks
    Cancel();
    if (errorCode != -1) facebook->LogOut(); // its token was refused: the next attempt gets another one, or another account
}

void FacebookLoginCommand::Cancel() {
    CloseConnecting(*world);
    if (!server->IsConnected()) {
        cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
        dispatcher->Dispatch(LoginEvent::LOGIN_POPUP, false);
    }
    Fail();
}

Routine AutoLoginCommandFacebook::Restart() {
    co_await Seconds(1);
    dispatcher->Dispatch(AppEvent::UNLOAD_SCENE, Scenes::LOBBY_SCENE);
    loginData->session.clear();
    server->Disconnect();
    dispatcher->Dispatch(LoginEvent::FACEBOOK_LOGIN, LoginEventData{});
}

void FacebookCanvasLoginCommand::Execute() {
    const LaunchParameters& launch = setup->launch;
    loginData->session = launch.sessionId;
    loginData->firstGameLogin = launch.isFirstGameLogin;
    loginData->mail = launch.email;
    loginData->mailStatus = launch.emailStatus;
    loginData->loginType = LoginType::FACEBOOK;
    dispatcher->Dispatch(LoginEvent::STANDALONE_REQUEST_COMPLETE);
}

void ClaimAnonymousFacebookCommand::Execute() {
    dispatcher->Dispatch(LoginEvent::FACEBOOK_LOGIN, LoginEventData{.claimAnon = true});
}

} // namespace pino
