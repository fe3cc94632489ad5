/*
 * Does what follows a successful login: reports it, fetches the player's league values and brings
 * him to his first screen. FadeFromLoginCommand dispatches ENTER_LOBBY, which runs
 * EnterLobbyCommand; that one sends the request, and the waiting routine goes on when
 * rooms->currentRoom has changed. The profile request keeps its results in the user and in the
 * shared LeagueSession, from which the next request can show the last values before its own answer
 * is there.
 */
#include "login/LobbyEntry.h"

#include "base/Encoding.h"
#include "base/Log.h"
#include "base/Machine.h"
#include "connection/backend/TrackingRequests.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "connection/user/Device.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/config/AppConfig.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "runtime/World.h"

namespace pino {

void LoginSuccessTrackingCommand::Execute() {
    // The value of loginType is the index, so the order must follow the LoginType enum, and a
    // further type needs its name here as well.
    const char* const names[] = {"MAIL", "FACEBOOK", "ANONYMOUS", "APPLE"};
    analytics->Track(AnalyticsEventType::LOGIN_FINISH,
                     {{TrackingGenericParameter::METHOD, names[int(loginData->loginType)]}});
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_LOGIN_SUCCESS);
}

void InitProductsCommand::Execute() {
    dispatcher->Dispatch(ShopEvent::RELOAD_PRODUCTS);
}

void TrackDeviceInfoCommand::Execute() {
    const Screen& screen = world->System<Screen>();
    const Machine& machine = ThisMachine();
    // Nobody waits for the answer.
    backend->Send(TrackDeviceInfoParameters{.uid = user->Uid(),
                                            .deviceToken = DeviceToken(*cookies),
                                            .deviceModel = machine.model,
                                            .osVersion = machine.system,
                                            .processorCount = machine.processors,
                                            .screenHeight = screen.Size().y,
                                            .screenWidth = screen.Size().x,
                                            .isMobile = config->IsMobileFlow(),
                                            .physicalMemorySize = machine.memory >> 20,
                                            .cpuType = machine.processor,
                                            .graphicsDeviceName = screen.graphics.card,
                                            .graphicsMemorySize = screen.graphics.memory,
                                            .graphicsShaderLevel = screen.graphics.shading,
                                            .browserName = machine.browser,
                                            .browserVersion = machine.browserVersion},
                  {}, {}, BackendErrors::QUIET);
}

void LoginCustomerMessagingCommand::Execute() {
    messaging->ChangeUser(user->Uid());
}

void AddAdvertiserDataCommand::Execute() {
    // Nobody's login ends by it.
    Guarded("the advertising ids", [&] {
        if (analytics->IsActive() && attribution->IsEnabled() && !cookies->AdIdUserExists(user->Uid()))
            attribution->RequestIds({this, [this, session = loginData->session](const AdvertisingIds& ids) {
                                         if (loginData->session == session) Report(ids); // nobody else has logged in
                                     }});
    });
}

void AddAdvertiserDataCommand::Report(const AdvertisingIds& ids) {
    if (!analytics->IsActive()) return; // he has changed his mind meanwhile
    backend->Send(AddAdvertiserDataParameters{.client = std::string(ClientCode(config->client)),
                                              .attributionId = ids.attributionId,
                                              .amazonAdId = ids.amazonAdId,
                                              .googleAdId = ids.googleAdId,
                                              .iosAdId = ids.iosAdId},
                  {}, {}, BackendErrors::QUIET);
    // Execute looks for this mark. It is set after the early return above, so that a player who
    // has withdrawn his permission stays unmarked and a later login can ask for the ids again.
    cookies->AddAdIdUser(user->Uid());
}

void FirstLoginSuccessCommand::Execute() {
    // Written only while the flag is still set, so that later logins leave the cookie alone.
    if (cookies->GetBool(CookieType::FIRST_LOGIN)) cookies->SetBool(CookieType::FIRST_LOGIN, false);
}

// --- Profile

void RequestPlayerProfileCommand::Execute() {
    Retain(Until::CONNECTION);
    // Whoever asks shows at once what is known, and then what has changed.
    if (session->name == user->Name()) dispatcher->Dispatch(CompetitionEvent::ELO_SCORE_UPDATED, session->latest);
    // Both outcomes release the command: OnProfile does it as its first step, the other callback
    // is Release itself.
    questions->Ask(ServerCommandTypes::GET_PLAYER_PROFILE, {user->Name()}, {this, &RequestPlayerProfileCommand::OnProfile},
                   {this, &RequestPlayerProfileCommand::Release});
}

void RequestPlayerProfileCommand::OnProfile(const TypedArray& profile) {
    Release();
    // What cannot be read is reported, and does not hold back the rest.
    const auto guarded = [&](const std::string& complaint, auto use) {
        // Tells whether the step ran to its end. An exception ends this one step only, and the
        // caller decides whether the rest still makes sense without it.
        try {
            use();
            return true;
        } catch (const std::exception&) {
            backend->Log("RequestPlayerProfileCommand:message " + complaint, BackendLogType::CRITICAL);
            return false;
        }
    };
    // A skill or trust that cannot be read keeps its 0 and is passed on like that. With an
    // unreadable trust, for example, SetNewData gets the new skill, a trust of 0 and the new elo.
    float skill = 0, trust = 0;
    int score = 0, elo = 0;
    std::string name;
    guarded("SCORE catch", [&] { skill = profile.Get<float>(2); });
    guarded("TRUST catch," + std::to_string(profile.Size()), [&] { trust = profile.Get<float>(3); });
    // The name is read last, so an unreadable score or elo also leaves isNamed false, and the
    // whole answer is dropped below.
    const bool isNamed = guarded("ELO/NAME catch ", [&] {
        score = profile.Get<Int>(4), elo = profile.Get<Int>(5);
        name = DecodeBase64Text(profile.Get<Utf>(0));
    });
    if (!isNamed || name != user->Name()) return; // somebody else's
    guarded("SETNEWDATA in kavrinuser FAILED ", [&] {
        const float leagueScore = float(score);
        // The start values are taken once for each new name, the skill from the user before
        // SetNewData gets the new one. If the first answer brings a score of 100 and a later one
        // 130, startScore stays 100, and the event shows 100 as the old score and 130 as the new
        // one.
        if (session->name != name) *session = {name, leagueScore, float(user->skill)};
        // The old elo is the one the user holds at this moment, whereas the old score and skill
        // date from the start of the session. This has to be filled before SetNewData is called.
        session->latest = {.oldElo = float(user->elo),
                           .newElo = float(elo),
                           .oldScore = session->startScore,
                           .newScore = leagueScore,
                           .oldExp = session->startSkill,
                           .newExp = skill};
        user->SetNewData(skill, trust, elo);
        dispatcher->Dispatch(CompetitionEvent::ELO_SCORE_UPDATED, session->latest);
        user->leagueScore = leagueScore;
    });
}

// --- Into the lobby

void EnterLobbyCommand::Execute() {
    // A second request during a join is dropped without any event.
    if (rooms->isJoining) return;
    if (!server->IsConnected()) return dispatcher->Dispatch(ServerEvent::RECONNECT); // which ends here
    // The request goes out all the same; this only logs who asked for a lobby that he is in
    // already. An origin that is missing or consists of blanks is logged as ServerEvent.RECONNECT.
    if (server->RoomName().find("lobby") != std::string::npos) {
        const auto* asked = FindData<EnterLobbyEventData>();
        const bool isNamed = asked && asked->origin.find_first_not_of(" \t\r\n") != std::string::npos;
        backend->Log("JOIN_MAIN_LOBBY double coming from: " + (isNamed ? asked->origin : "ServerEvent.RECONNECT"),
                     BackendLogType::WARNING);
    }
    server->Send(ServerCommandTypes::JOIN_MAIN_LOBBY);
    // A late answer finds the sign that he is on his way. It lights up slowly, for the answer turns the screen black again.
    if (IsAwayFromLobby(rooms->currentRoom)) transition->FadeInOut(2);
    AwaitRoom(rooms->currentRoom != RoomType::SLOTS); // whose player sees the lobby already
}

void FadeFromLoginCommand::Execute() {
    Retain(Until::CONNECTION);
    // Cleared for the time of the wait; the routine sets it again when it knows the first room.
    welcome->isForLater = false;
    StartRoutine(WaitForFirstScreen());
}

Routine FadeFromLoginCommand::WaitForFirstScreen() {
    // Without this request nothing here would change currentRoom. If a room is set already, the
    // wait below ends at once.
    dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{"FadeFromLoginCommand"});
    co_await Until([this] { return rooms->currentRoom != RoomType::NONE; });
    // The lobby says itself when it is ready. Any other room gets three frames instead, to have
    // something drawn before SCREEN_READY.
    if (rooms->currentRoom == RoomType::LOBBY)
        co_await Until([this] { return screens->isLobbyReady; });
    else
        for (int frame = 0; frame < 3; ++frame) co_await EndOfFrame();
    // True when the first room is not the lobby. It must be set before SCREEN_READY goes out, so
    // that whoever listens to that finds the right value.
    welcome->isForLater = rooms->currentRoom != RoomType::LOBBY;
    dispatcher->Dispatch(ScreenEvent::SCREEN_READY);
    Release();
}

void StayLoggedOutCommand::Execute() {
    // Stored before the logout, so that a login check that follows it finds MANUAL already.
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    dispatcher->Dispatch(ProfileEvent::LOGOUT);
}

} // namespace pino
