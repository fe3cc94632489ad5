/*
 * Reports to the backend and to the statistics how the game fares: start of the services,
 * connection, rounds played and waiting times. InitAnalyticsCommand measures its own wait and
 * leaves it in TrackingModel, from where TrackLoadingTimeCommand sends it along with the times of
 * the stopwatches there. CloudMessaging must be listening before its Start asks for a token, which
 * then goes to the backend.
 */
#include "marketing/measuring/TrackingCommands.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "connection/backend/TrackingRequests.h"
#include "connection/user/Device.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/screens/ScreenModel.h"
#include "events/ServerEvent.h"
#include "game/table/GameModel.h"
#include "marketing/measuring/AnalyticsService.h"
#include "marketing/measuring/TrackingModel.h"
#include "marketing/measuring/TrackingService.h"

namespace pino {

void InitAnalyticsCommand::Execute() {
    tracking->Start();
    analytics->Init();
    // Wait uses members of this command after its pause, so the command has to outlive Execute.
    RetainFor(Wait());
}

Routine InitAnalyticsCommand::Wait() {
    const double start = world->GetClock().RealTime();
    // Ends when the service has answered, well or badly, or after three seconds. Then the start
    // goes on, and a late answer can still settle the status.
    co_await Until([this] { return analytics->Status() != AnalyticsStatus::INITIALIZING; }, longestWait);
    // Whole milliseconds, rounded down: 0.4567 seconds become 456. After a timeout the time waited
    // is stored, about 3000.
    times->analyticsInitTime = std::floor((world->GetClock().RealTime() - start) * 1000);
}

// --- After a login

void CloudMessaging::OnInjected() {
    analytics->onMessagingTokenReceived.AddListener(this, &CloudMessaging::Register);
}

void CloudMessaging::Start() { analytics->InitCloudMessaging(); }

void CloudMessaging::Register(const std::string& token) {
    backend->Send(RegisterNotificationTokenParameters{.token = token,
                                                      .client = std::string(ClientCode(config->client)),
                                                      .apiVersion = 1},
                  {}, {}, BackendErrors::QUIET);
}

void SendAbTestValuesCommand::Execute() {
    analytics->ReportFetchError(*backend);
    // The array is sent as one string inside the data. Without remote values it is still sent, as
    // an empty array, and the switches are written as the words True and False.
    Json values = Json::array();
    for (const auto& [name, isOn] : analytics->RemoteValues())
        values.push_back({{"name", name}, {"value", isOn ? "True" : "False"}, {"endDate", ""}});
    backend->Send(StoreAbTestParameters{.data = {values.dump()}}, {}, {}, BackendErrors::QUIET);
}

// --- While one plays

void TrackConnectionQualityCommand::Execute() {
    using enum ConnectionQuality;
    // Three changes have a name: good to bad is a problem, good or bad to disconnected a loss, bad
    // to good a recovery. Others, such as disconnected to good, give nullptr and are not logged.
    const auto& [before, now] = Data<ConnectionQualityChangedEventData>();
    const char* name = before == GOOD && now == BAD                               ? "Connection_Problem"
                       : (before == GOOD || before == BAD) && now == DISCONNECTED ? "Connection_Loss"
                       : before == BAD && now == GOOD                             ? "Connection_Recovered"
                                                                                  : nullptr;
    if (!name) return;
    const AppScreen screen = screens->Screen();
    // The screen is asked first, so gameEnd counts only at a table; what an earlier game left
    // there does not colour a report from the lobby.
    const char* phase = screen != AppScreen::GAME              ? IsLobbyScreen(screen) ? "Lobby" : "Other"
                        : game->gameEnd                      ? "Game_End"
                                                               : "In_Game";
    backend->Log(name, {{"scene", screen == AppScreen::NONE ? "NONE" : EnumValue(screen).Member()}, {"game_phase", phase}},
                 BackendLogType::INFO);
}

void TrackingRoundsCommand::Execute() {
    // The record comes again with each login and after each purchase.
    const int rounds = Data<int>();
    // The new record is stored before the checks, so the early return below still leaves a fresh
    // basis. For another user than last time it is only that: who logs in with 10 rounds triggers
    // nothing.
    const auto [player, before] = std::exchange(model->roundsPlayed, {user->Uid(), rounds});
    // Going from 4 to 5 passes here and meets a milestone; a second 5, as after a purchase, ends
    // here.
    if (player != user->Uid() || before == rounds) return;
    constexpr std::pair<int, AnalyticsEventType> milestones[] = {{5, AnalyticsEventType::ROUNDS_PLAYED_5},
                                                                 {10, AnalyticsEventType::ROUNDS_PLAYED_10},
                                                                 {15, AnalyticsEventType::ROUNDS_PLAYED_15},
                                                                 {20, AnalyticsEventType::ROUNDS_PLAYED_20}};
    for (const auto& [count, event] : milestones) {
        // The count must match exactly: a record that jumps from 4 to 6 skips the milestone at 5.
        if (rounds != count) continue;
        tracking->TrackRoundsPlayed(rounds);
        analytics->Track(event, {{TrackingGenericParameter::NUM_ROUNDS, std::to_string(rounds)}});
    }
}

// --- How long players wait

void TrackLoadingTimeCommand::Execute() {
    // Meant for the moment when the lobby is there: TrackingModel stops its lobby watch before it
    // dispatches TRACK_LOADING_TIME, so the time read is final.
    backend->Send(TrackLoadingTimeParameters{.uid = user->Uid(),
                                             .deviceToken = DeviceToken(*cookies),
                                             .analyticsInitTime = times->analyticsInitTime,
                                             .gameLoadTime = times->Milliseconds(TrackingModel::GAME_LOAD),
                                             .lobbyLoadTime = times->Milliseconds(TrackingModel::LOBBY_LOAD),
                                             .roomJoinTime = times->Milliseconds(TrackingModel::ROOM_JOIN),
                                             .clientVersion = Version::OfThisProgram().ToString()},
                  {}, {}, BackendErrors::QUIET);
}

// Takes the two login waits, backend and game server, which the loading report above leaves out.
void TrackRequestTimeCommand::Execute() {
    backend->Send(TrackRequestTimeParameters{.uid = user->Uid(),
                                             .deviceToken = DeviceToken(*cookies),
                                             .requestBackendTime = times->Milliseconds(TrackingModel::REQUEST_BACKEND),
                                             .requestGameServerTime = times->Milliseconds(TrackingModel::REQUEST_SERVER),
                                             .clientVersion = Version::OfThisProgram().ToString()},
                  {}, {}, BackendErrors::QUIET);
}

} // namespace pino
