#include "app/screens/BackCommands.h"

#include "base/Log.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/config/ClientSetup.h"
#include "core/popups/IPopup.h"
#include "core/popups/IProgress.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "core/popups/TimeShown.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/TransitionService.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/TableEvents.h"
#include "events/TournamentEvent.h"
#include "integrations/social/IFacebookService.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"

namespace pino {

void ToLoginCommand::LeaveEverything() {
    screens->SetScreen(AppScreen::LOGIN);
    screens->lastLobbyScreen = AppScreen::MENU;
    for (const Scenes scene : {Scenes::LOBBY_SCENE, Scenes::TOURNAMENT_SCENE, Scenes::TUTORIAL_SCENE})
        dispatcher->Dispatch(AppEvent::UNLOAD_SCENE, scene);
    server->Disconnect();
    rooms->Reset(); // at the login nothing may be taken for a table, or for the way back to one
}

void LogoutCommand::Execute() {
    RetainFor(LogOut(TriggeringEvent().Key() == AppEvent::SWITCH_GAME));
}

Routine LogoutCommand::LogOut(bool toLogInAgain) {
    co_await EndOfFrame(); // what this frame still does, it does for the old user
    ClosePopups();
    LeaveEverything();
    held->LoggedOut();
    if (facebook) Guarded("the social network", [this] { facebook->LogOut(); });
    *loginData = {.refused = loginData->refused, .triedMail = loginData->triedMail,
                  .hasFacebookAccount = loginData->hasFacebookAccount,
                  .chosenLanguage = loginData->chosenLanguage,
                  .hasAnsweredClaim = loginData->hasAnsweredClaim,
                  .loginType = loginData->loginType}; // the form asks for most of it
    cookies->SetString(CookieType::APPLE_TOKEN, "");
    dispatcher->Dispatch(GameEvent::CLOSE);
    dispatcher->Dispatch(AppEvent::RESTARTED, toLogInAgain);
}

// Those in the lobby go with it, and messages know when they end. The next user must not find the others, but a letter to
// the support, which no tap beside it closes, may still be sent.
void LogoutCommand::ClosePopups() {
    for (const PopupContainer place : {PopupContainer::APP, PopupContainer::APP_PAGE}) {
        const SceneObject* container = FindPopupContainer(*world, place);
        popups->Close([&](const IPopup& popup) {
            return popup.Go().Parent() == container && !popup.Go().Get<MessagePopupView>();
        });
    }
}

// The new login shows its own sign a second later.
class RestartCover : public AnswerProgress {
    ProgressType Type() const override { return ProgressType::UNSEEN; }
};

void RestartAppAutoLoginCommand::Execute() {
    if (!loginData->session.empty()) RetainFor(Restart());
}

Routine RestartAppAutoLoginCommand::Restart() {
    const std::string session = loginData->session;
    const auto isBusy = [this] { return IsAwayFromLobby(rooms->currentRoom); };
    do {
        co_await Seconds(0, [=] { return !isBusy(); });
        screens->isLobbyReady = false; // nothing new begins there
        const auto covered = std::make_shared<RestartCover>(); // a press would be lost
        dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, covered);
        co_await EndOfFrame();
        CloseNewPages();
        co_await Seconds(1);
        covered->isDone = true;
    } while (isBusy()); // his table may begin in that second
    if (loginData->session != session) co_return; // he has logged out meanwhile, or another restart was first
    const LoginEventData login{.username = loginData->mail, .password = loginData->password};
    loginData->session.clear();
    LeaveEverything();
    dispatcher->Dispatch(AppEvent::RESTARTED_AUTO_LOGIN, login);
}

// A page that opened with the same press would vanish under his eyes: a link leads there after the login.
void RestartAppAutoLoginCommand::CloseNewPages() {
    for (IPopup* popup : std::vector(popups->OpenPopups()))
        if (IsPage(popup->Go()) && !TimeShown::WasSeen(popup->Go())) popup->Go().Destroy();
}

bool RestartInPauseCommand::IsFree() const { return !IsAwayFromLobby(rooms->currentRoom) && !rooms->hasSeat; }

Routine RestartInPauseCommand::Restart() {
    const std::string session = loginData->session;
    co_await AwaitPause();
    if (loginData->session == session) dispatcher->Dispatch(AppEvent::RESTART); // else a new login has done it
}

void RestartIfFreeCommand::Execute() {
    if (IsFree()) dispatcher->Dispatch(AppEvent::RESTART);
    else RestartInPauseCommand::Execute();
}

// --- One step back

void BackButtonCommand::Execute() {
    if (world->Find("POPUP_LOADING") || !transition->IsClear()) return;
    if (popups->OpenPopups().size() <= 1 && screens->Screen() == AppScreen::LOGIN) AskToQuit();
    IPopup* popup = popups->Top();
    const bool isNew = popup && popup->Go().IsRunning() && !TimeShown::WasSeen(popup->Go());
    if (isNew) return; // he means what it has just covered, or what lay over it
    constexpr int questionPriority = 2; // whether the player wants to leave: it would wait unseen behind more urgent ones
    if (popup && popup->isClosable) {
        auto& input = world->System<Input>();
        if (input.Selected() && input.Selected()->Get<InputField>()) input.Select(nullptr); // a typed number counts, as at the cross
        popup->Close();
    } else if (!popup || popup->priority <= questionPriority) {
        LeaveScreen();
    }
}

void BackButtonCommand::LeaveScreen() {
    const AppScreen screen = screens->Screen();
    if (screen == AppScreen::GAME) {
        dispatcher->Dispatch(GameEvent::LEAVE);
    } else if (screen == AppScreen::TOURNAMENT) {
        dispatcher->Dispatch(TournamentEvent::LEAVE_LOBBY);
    } else if (screen == AppScreen::TUTORIAL) {
        dispatcher->Dispatch(AppEvent::LEFT_TUTORIAL);
    } else if (!popups->Top() && screen == AppScreen::MENU) {
        if (TriggeringEvent().Key() == AppEvent::BACK_BUTTON) AskToQuit();
    } else if (!popups->Top() && IsLobbyScreen(screen)) {
        dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    }
}

void BackButtonCommand::AskToQuit() {
    if (setup->isPage) return;
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetIcon(IconType::NEGATIVE);
    popup.SetHeadlineTerm("lang/generic/attention");
    popup.SetMessageTerm("lang/game/quit_table/quit_game");
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.priority = PopupPriority::NOTICE; // a login form that comes meanwhile would cover it until he is in the lobby
    popup.onConfirm.AddOnce(this, &BackButtonCommand::Quit);
}

void BackButtonCommand::Quit() {
    setup->quit();
}

void QuitCommand::Execute() {
    if (setup->quit) setup->quit();
}

// --- No connection

void ConnectionErrorPopupCommand::Execute() {
    // The backend has just said why nobody can log in: that is all he needs to read, and leads to the form.
    SceneObject* reason = TriggeringEvent().Key() == LoginEvent::LOGIN_ERROR ? world->Find("POPUP_MESSAGE_BACKEND_ERROR") : nullptr;
    if (reason) {
        auto& told = reason->Require<MessagePopupView>();
        told.SetAction(PopupAction::NONE);
        return told.onConfirm.AddListener(this, &ConnectionErrorPopupCommand::OnConfirm);
    }
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.Object().SetName("POPUP_MESSAGE_CONNECTION_ERROR");
    popup.SetIcon(IconType::NEGATIVE);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetHeadlineTerm("lang/generic/attention");
    popup.SetMessageTerm("lang/login/login_popup/error");
    popup.isError = true;
    popup.priority = PopupPriority::CONNECTION;
    popup.endsAt = {AppEvent::ENTERED_LOBBY, AppEvent::ENTERED_GAME, AppEvent::ENTERED_TOURNAMENT,
                    ServerCommandTypes::GAME_PRE_SETUP}; // the answer was only late
    popup.onConfirm.AddListener(this, &ConnectionErrorPopupCommand::OnConfirm);
}

void ConnectionErrorPopupCommand::OnConfirm() {
    for (IPopup* popup : std::vector(popups->OpenPopups())) popup->Go().Destroy();
    dispatcher->Dispatch(ProfileEvent::LOGOUT);
}

} // namespace pino
