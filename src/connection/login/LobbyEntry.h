#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "protocol/GameMessages.h"

namespace pino {

class AppConfig;
class CookieService;
class IAnalyticsService;
class IServer;
class KavrinUser;
class World;
struct RoomModel;

// --- What a login brings along

class LoginSuccessTrackingCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<CookieService> cookies{this};
    Inject<LoginData> loginData{this};
};

// The list of products is the player's own.
class InitProductsCommand : public Command {
public:
    void Execute() override;
};

class TrackDeviceInfoCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

// League values when the user began to play today, to show what he has gained.
struct LeagueSession {
    std::string name; // whose
    float startScore = 0, startSkill = 0;
};

// Fetches what the game server knows of the user's play: skill, trust, league.
class RequestPlayerProfileCommand : public Command {
public:
    static constexpr double timeout = 15;
    void Execute() override;

private:
    Routine Wait();
    void OnProfile(const TypedArray& profile);

    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<LeagueSession> session{this};
    Inject<World> world{this};
    bool isAnswered = false;
};

// Asks the game server for the main lobby, or for the table that still waits for the player.
class EnterLobbyCommand : public Command {
public:
    static constexpr double timeout = 15;
    void Execute() override;

private:
    Routine Wait();

    Inject<IServer> server{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

} // namespace pino
