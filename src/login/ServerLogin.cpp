/*
 * Takes a player with a session into the game: it asks the backend for the welcome data, opens the
 * connection to one of the servers named there and logs in on it. The welcome fills the server
 * list, WelcomeData and the language; the server's answer then completes the user, his clans and
 * the rates. The steps follow each other by dispatched events and share RoomModel, whose
 * isReconnecting and reconnectsUntil decide whether a failure is tried again or ends the login.
 * ServerLoginRequestCommand clears that model first, except for the table and what belongs to a
 * reconnect.
 */
#include "login/ServerLogin.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Json.h"
#include "base/Log.h"
#include "base/Machine.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/Device.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/config/ClientSetup.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "events/ServerEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "login/ConnectingPopup.h"
#include "login/LoginErrors.h"
#include "login/LoginRequests.h"
#include "protocol/ServerErrors.h"
#include "runtime/text/Localisation.h"

namespace pino {

// --- Welcome data

void WelcomeDataRequestCommand::Execute() {
    Retain(Until::CONNECTION); // a logout ends it
    Ask();
}

// Shared with WelcomeAgainCommand, which chooses for each try whether errors are shown and how
// long the backend may be silent.
void WelcomeDataRequestCommand::Ask(BackendErrors errors, std::optional<double> longestSilence) {
    BackendRequest request = WelcomeParameters{.deviceModel = ThisMachine().model,
                                               .deviceInfo = DeviceInfo(*config),
                                               .deviceToken = DeviceToken(*cookies),
                                               .gv = Version::OfThisProgram().ToString()};
    request.longestSilence = longestSilence;
    Send(request, errors);
}

void WelcomeDataRequestCommand::OnComplete(const Json& json) {
    std::vector<ServerConfig> servers;
    for (const Json& entry : Member(json, "servers")) {
        const ServerConfig one{ReadText(entry, "ip"), ReadInt(entry, "port"), AppConfig::zone};
        // One bad entry does not spoil the list: an empty host or a port of 0 or 65536 is left
        // out, while 65535 is still taken.
        if (!one.host.empty() && one.port > 0 && one.port < 65536) servers.push_back(one);
    }
    // Rejected before anything is stored, so the servers and welcome data from earlier stay in
    // force.
    if (servers.empty()) return RejectAnswer();
    server->SetServerConfigs(std::move(servers));

    const WelcomeAnswer answer(json);
    // This has to be a copy: Read() changes the object itself, and KeepUnread() needs its earlier
    // state.
    const WelcomeData before = *welcome;
    welcome->Read(answer);
    welcome->KeepUnread(before);
    if (welcome->myPlayer) cookies->ChangePlayer(welcome->myPlayer->uid);
    loginData->verified = ReadInt(json, "verified") == 1;
    const std::string language = localisation->FindLanguage(ReadText(answer.At("player"), "lang"));
    // A language chosen by this very player comes first. The one from the backend is used only if
    // it is known here and the setup does not prescribe another.
    const auto& chosen = loginData->chosenLanguage;
    if (welcome->myPlayer && chosen.IsOf(welcome->myPlayer->uid)) dispatcher->Dispatch(AppEvent::LANGUAGE_SELECTED, chosen.code);
    else if (!language.empty() && setup->language.empty()) localisation->SetLanguage(language);
    // Dispatched after the servers, the welcome data and the language are set, so that whoever
    // listens finds them ready.
    dispatcher->Dispatch(LoginEvent::WELCOME_DATA_RECEIVED, answer);
    dispatcher->Dispatch(LoginEvent::IP_REQUEST_COMPLETE);
    Release();
}

void WelcomeDataRequestCommand::OnError(int) {
    // Keeps the next start from sending the same stored login by itself.
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    dispatcher->Dispatch(LoginEvent::LOGIN_ERROR);
    Fail();
}

void WelcomeAgainCommand::Execute() {
    Retain(Until::CONNECTION);
    Ask(BackendErrors::QUIET, silence);
}

// What is new is told in the lobby.
void WelcomeAgainCommand::OnComplete(const Json& answer) {
    WelcomeDataRequestCommand::OnComplete(answer);
    welcome->isForLater = true;
}

void WelcomeAgainCommand::OnError(int errorCode) {
    if (isLastTry) return WelcomeDataRequestCommand::OnError(errorCode);
    // Only silence, which is -1, is worth more quiet tries, and only while time is left. If the
    // pause were 2 and reconnectsUntil 100, a failure at 97 would lead to another quiet try, one
    // at 98 to the last. The last try shows its error, and its failure ends in the base class.
    isLastTry = errorCode != -1 || clock->FrameTime() + pause >= rooms->reconnectsUntil; // the player hears why
    StartRoutine(TryAgain());
}

Routine WelcomeAgainCommand::TryAgain() {
    co_await RealSeconds(pause);
    Ask(isLastTry ? BackendErrors::SHOWN : BackendErrors::QUIET, silence);
}

// --- Connection

void ConnectToServerCommand::Execute() {
    rooms->isJoining = false;
    // Listening starts before Connect(), so that even an immediate result is heard.
    dispatcher->AddListener(SocketEvent::CONNECTION, this, &ConnectToServerCommand::OnConnection);
    server->Connect();
    // From here on a logout ends this.
    Retain(Until::CONNECTION);
    StartRoutine(Wait());
}

void ConnectToServerCommand::OnConnection(const SocketEventData& data) {
    // Three states: empty means no answer yet, false a failed attempt, true an open connection.
    isConnected = data.success;
}

Routine ConnectToServerCommand::Wait() {
    const auto isAnswered = [this] { return isConnected.has_value(); };
    const auto isOpen = [this] { return isConnected.value_or(false); };
    // Ends with the first answer or when the time is up. Outside a reconnect the loop below is
    // skipped, so there is just this one attempt.
    co_await Until(isAnswered, timeout);
    // Where a connection has just been lost, the next one may be, too.
    while (!isOpen() && rooms->isReconnecting && clock->FrameTime() < rooms->reconnectsUntil) {
        // A late success of the running attempt is still accepted here before a new one replaces
        // it.
        co_await Until(isOpen, 1.5);
        if (isOpen()) break; // it was only slow
        // Without this a failure from the last attempt would still count as an answer, and the
        // wait after Connect() would end at once.
        isConnected.reset();
        server->Connect();
        co_await Until(isAnswered, timeout);
    }
    // Removed on success and failure alike, and before Disconnect() below, so that its effects do
    // not come back to OnConnection().
    dispatcher->RemoveListener(SocketEvent::CONNECTION, this, &ConnectToServerCommand::OnConnection);
    if (isOpen()) {
        dispatcher->Dispatch(LoginEvent::CONNECT_TO_SERVER_COMPLETE);
        Release();
        co_return;
    }
    Fail();
    server->Disconnect(); // what opens later is no longer wanted
    dispatcher->Dispatch(ServerEvent::TIME_OUT);
}

// --- Login to the game server

void ServerLoginRequestCommand::Execute() {
    *rooms = {.table = rooms->table,
              .isReconnecting = rooms->isReconnecting,
              .reconnectsUntil = rooms->reconnectsUntil,
              .isMissed = rooms->isMissed,
              .hasLeftTable = rooms->hasLeftTable};
    Retain(Until::CONNECTION);
    // Both answers are listened for before the request goes out. The listeners stay through
    // repeated requests until StopListening().
    dispatcher->AddListener(SocketEvent::LOGIN, this, &ServerLoginRequestCommand::OnLogin);
    dispatcher->AddListener(SocketEvent::LOGIN_ERROR, this, &ServerLoginRequestCommand::OnError);
    Ask();
    StartRoutine(Wait());
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_LOGIN_SFS);
}

void ServerLoginRequestCommand::Ask() {
    const std::string client(ClientCode(config->client));
    // The values in the inner array have no names, so their order is part of what the server
    // expects.
    server->Send(LoginRequest{loginData->session,
                              "",
                              AppConfig::zone,
                              {{"client", client},
                               {"", TypedArray{client, AppConfig::gameVersion, Version::OfThisProgram().ToString(),
                                               config->autoSubscribe, AppConfig::protocolVersion}}}});
}

void ServerLoginRequestCommand::StopListening() {
    dispatcher->RemoveListener(SocketEvent::LOGIN, this, &ServerLoginRequestCommand::OnLogin);
    dispatcher->RemoveListener(SocketEvent::LOGIN_ERROR, this, &ServerLoginRequestCommand::OnError);
}

// Watches over the answer while OnLogin() and OnError() set the flags. A refusal because the old
// connection is still there leads to a pause and a new request; silence leads to TIME_OUT.
Routine ServerLoginRequestCommand::Wait() {
    const auto isOver = [this] { return isAnswered || isStillThere; };
    co_await Until(isOver, timeout);
    // Reads the flag and clears it in one step. If it stayed set, the next wait would be over
    // before the server could answer.
    while (std::exchange(isStillThere, false)) {
        co_await RealSeconds(WelcomeAgainCommand::pause);
        // Decided before the request is sent: once reconnectsUntil is reached, OnError() treats
        // the same refusal as final and shows it.
        isLastTry = world->GetClock().FrameTime() >= rooms->reconnectsUntil;
        Ask();
        co_await Until(isOver, timeout);
    }
    // The handler that set this has already stopped listening and ended the command.
    if (isAnswered) co_return;
    StopListening();
    Fail();
    dispatcher->Dispatch(ServerEvent::TIME_OUT);
}

void ServerLoginRequestCommand::OnLogin(const SocketEventData& data) {
    StopListening();
    // Set before the answer is read, so that Wait() does not report a time-out even if reading
    // fails.
    isAnswered = true;
    // The user must be filled in before the events below go out. If that fails, the login counts
    // as failed, although the server accepted it.
    if (!Guarded("the login's answer", [&] { ReadUser(data); })) {
        dispatcher->Dispatch(LoginEvent::LOGIN_ERROR);
        return Fail();
    }
    loginData->triedMail.clear();
    loginData->hasFacebookAccount = false;
    dispatcher->Dispatch(LoginEvent::SERVER_DATA_RECEIVED, data.data);
    dispatcher->Dispatch(LoginEvent::LOGIN_SUCCESS);
    cookies->AddLoggedInUser(user->Uid());
    Release();
}

void ServerLoginRequestCommand::ReadUser(const SocketEventData& data) {
    const auto rates = data.data.Get<TypedArray>("params");
    // Read first but written to the config only at the end, so an answer that breaks off in
    // between leaves the old rates.
    const float tribute = rates.Get<float>(0, 0, 1), downbid = rates.Get<float>(1);
    std::vector<ClanMembershipPtr> clans;
    const auto clanList = data.data.GetOr<TypedArray>("clans", {});
    // The list holds pairs, a clan and then the role in it. Five entries give two clans and the
    // odd last one is ignored. Written as i + 1 because Size() - 1 would wrap around for an empty
    // list.
    for (std::size_t i = 0; i + 1 < clanList.Size(); i += 2) {
        // A guard of its own for each clan: one that cannot be read is left out and the others are
        // kept.
        Guarded("a clan of the user", [&] {
            clans.push_back(
                ClanMembership::Read(clanList.Get<TypedObject>(i), ClanRole(clanList.Get<Short>(i + 1)),
                                     world->GetClock()));
        });
    }
    const std::string client(ClientCode(config->client));
    // A missing name is logged but does not stop the login; the user keeps the name he has.
    const bool isNamed = !data.user.name.empty();
    if (!isNamed) backend->Log("Login Failure, Server Login Error, server.MySelf is null ", BackendLogType::CRITICAL);
    const std::string name = isNamed ? data.user.name : user->Name();
    user->Init(name, welcome->CreateMyPlayer(name, client), data.data, std::move(clans));
    user->Info()->client = client; // the welcome does not tell
    int& level = welcome->dailyReward.loginRewardLevel;
    // Without the key the level stays as the welcome gave it. A negative value becomes 0, one
    // above `days` becomes `days`.
    level = std::clamp<int>(data.data.GetOr<Short>("loginRewardLevel", Short(level)), 0, WelcomeData::DailyReward::days);
    config->chipsTribute = tribute;
    config->chipsDownbid = downbid;
}

void ServerLoginRequestCommand::OnError(const SocketEventData& data) {
    // After a cut the game server may take a while to notice that his old connection is lost.
    const bool isThere = data.errorCode == Short(ServerInternalErrorType::USER_ALREADY_LOGGED_IN_ZONE);
    // Only sets the flag for Wait(), which asks again. The listeners and the connecting popup
    // stay, since the command is not over.
    if (isThere && rooms->isReconnecting && !isLastTry) return void(isStillThere = true);
    // The connecting popup goes first, so that it does not stand together with the message that
    // follows.
    CloseConnecting(*world);
    StopListening();
    isAnswered = true;
    const LoginRefusal refusal = LoginRefusal::Read(data.errorMessage);
    const int errorCode = data.errorMessage == "-1" ? 0 : data.errorCode; // the login's own refusal, not the network's
    // A ban is shown with the time that is left; other refusals get a message whose button logs
    // out.
    if (refusal.kind == LoginRefusal::BANNED)
        ShowBan(*world, welcome->myPlayer, refusal.Term(errorCode), refusal.secondsLeft);
    else
        ShowLoginError(*world, *cookies, refusal.Term(errorCode)).SetAction(PopupAction::LOGOUT); // to the login
    backend->Log("Login Failure, Server Login Error, message: " + data.errorMessage,
                 BackendLogType::CRITICAL);
    Fail();
    server->Disconnect(); // nobody at the login hears of its end
}

} // namespace pino
