#pragma once
#include <optional>

#include "connection/backend/BackendRequestCommand.h"
#include "protocol/GameMessages.h"

namespace pino {

class AppConfig;
class CookieService;
class IAnalyticsService;
class IServer;
class KavrinUser;
class Localisation;
class World;
struct ClientSetup;
struct RoomModel;
struct WelcomeData;

// From a session to a place in the game. The three run one after another, after each login and each reconnect.

// Fetches what every feature needs to know of the player, and where the game server is.
class WelcomeDataRequestCommand : public BackendRequestCommand {
public:
    void Execute() override;

protected:
    void Ask(BackendErrors errors = BackendErrors::SHOWN, std::optional<double> longestSilence = {});
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Inject<WelcomeData> welcome{this};

private:
    Inject<AppConfig> config{this};
    Inject<ClientSetup> setup{this};
    Inject<CookieService> cookies{this};
    Inject<IServer> server{this};
    Inject<Localisation> localisation{this};
};

// After a lost connection: the network may need a while, such as between two stations, and the seat at the table waits.
class WelcomeAgainCommand : public WelcomeDataRequestCommand {
public:
    static constexpr double pause = 1.5, silence = 8; // seconds
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Routine TryAgain();
    Inject<Clock> clock{this};
    Inject<RoomModel> rooms{this};
    bool isLastTry = false;
};

class ConnectToServerCommand : public Command {
public:
    static constexpr double timeout = 15;
    void Execute() override;

private:
    Routine Wait();
    void OnConnection(const SocketEventData& data);

    Inject<Clock> clock{this};
    Inject<IServer> server{this};
    Inject<RoomModel> rooms{this};
    std::optional<bool> isConnected;
};

// Logs in to the game server, which then knows the player by his session.
class ServerLoginRequestCommand : public Command {
public:
    static constexpr double timeout = 15;
    void Execute() override;

private:
    void Ask();
    Routine Wait();
    void OnLogin(const SocketEventData& data);
    void OnError(const SocketEventData& data);
    void ReadUser(const SocketEventData& data);
    void StopListening();

    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<IBackend> backend{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<LoginData> loginData{this};
    Inject<RoomModel> rooms{this};
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};
    bool isAnswered = false, isStillThere = false, isLastTry = false;
};

// Why the game server refused a login, as it writes it: "kind", or "kind,secondsLeft,reason".
struct LoginRefusal {
    enum Kind { NONE = -1, BANNED, WRONG_ZONE, WRONG_BACKEND, USER_DATA_ERROR };
    int kind = NONE;
    int secondsLeft = -1, reason = -1;

    static LoginRefusal Read(std::string_view message);
    // What the player reads.
    std::string Term(int errorCode) const;
};

} // namespace pino
