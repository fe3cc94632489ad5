/*
 * Measures waiting times with one stopwatch for each Wait, started and stopped by events of the
 * login, the server and the scenes. OnInjected creates the watches and ties them to their events;
 * the tracking commands read the results later. The lobby is the last step: its arrival logs the
 * times and asks for the report.
 */
#include "marketing/measuring/TrackingModel.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "events/ServerEvent.h"
#include "protocol/GameMessages.h"
#include "wiring/ContextModel.h"

namespace pino {

void TrackingModel::OnInjected() {
    // Wait serves as index, so LOBBY_LOAD must stay its last value: 4 + 1 makes five watches. They
    // must exist before a listener can touch them.
    watches.assign(LOBBY_LOAD + 1, Stopwatch(*clock));
    Measure(REQUEST_BACKEND, LoginEvent::STANDALONE_REQUEST_COMPLETE, LoginEvent::WELCOME_DATA_RECEIVED);
    // A failed login brings no welcome data, so the error has to end this wait, too.
    dispatcher->AddListener(LoginEvent::LOGIN_ERROR, this, [this] { watches[REQUEST_BACKEND].Stop(); });
    Measure(REQUEST_SERVER, LoginEvent::CONNECT_TO_SERVER_COMPLETE, LoginEvent::SERVER_DATA_RECEIVED);
    Measure(ROOM_JOIN, ServerEvent::ENTER_LOBBY, SocketEvent::ROOM_JOIN);
    dispatcher->AddListener(AppEvent::LOAD_SCENE, this, &TrackingModel::OnSceneLoading);
    dispatcher->AddListener(AppEvent::ENTERED_LOBBY, this, &TrackingModel::OnLobby);
    contexts->onChange.AddListener(this, &TrackingModel::OnContexts);
}

void TrackingModel::Measure(Wait wait, EnumValue from, EnumValue to) {
    dispatcher->AddListener(from, this, [this, wait] { watches[wait].Restart(); });
    dispatcher->AddListener(to, this, [this, wait] { watches[wait].Stop(); });
}

std::string TrackingModel::ToText() const {
    return fmt::format("analyticsInitTime {} bundleManifestTime 0 gameLoadTime {} lobbyLoadTime {} roomJoinTime {}", analyticsInitTime,
                       Milliseconds(GAME_LOAD), Milliseconds(LOBBY_LOAD), Milliseconds(ROOM_JOIN));
}

void TrackingModel::OnSceneLoading(const Scenes& scene) {
    if (scene == Scenes::GAME_SCENE) watches[GAME_LOAD].Restart();
    if (scene == Scenes::LOBBY_SCENE) watches[LOBBY_LOAD].Restart();
}

// Runs at each change of contexts, whichever it is, so it asks whether the game is among those
// loaded.
void TrackingModel::OnContexts() {
    if (contexts->IsLoaded(ContextType::GAME)) watches[GAME_LOAD].Stop();
}

void TrackingModel::OnLobby() {
    // Only a lobby whose loading was being timed is reported; entering it again without a new load
    // ends here and sends no second report.
    if (!watches[LOBBY_LOAD].IsRunning()) return;
    watches[LOBBY_LOAD].Stop();
    log::Info("{}", ToText());
    dispatcher->Dispatch(AppEvent::TRACK_LOADING_TIME);
}

} // namespace pino
