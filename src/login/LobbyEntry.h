#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "connection/server/ConnectionCommands.h"
#include "events/CompetitionEvent.h"
#include "protocol/GameMessages.h"

namespace pino {

class AppConfig;
class CookieService;
class IAnalyticsService;
class IAttributionService;
class ICustomerMessaging;
class KavrinUser;
class Questions;
class ScreenModel;
class TransitionService;
class World;
struct AdvertisingIds;
struct RoomModel;
struct WelcomeData;

// --- What a login brings along

class LoginSuccessTrackingCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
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

class LoginCustomerMessagingCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ICustomerMessaging> messaging{this};
    Inject<KavrinUser> user{this};
};

// Once for each user of this device, if he lets himself be measured.
class AddAdvertiserDataCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void Report(const AdvertisingIds& ids);

    Inject<IAnalyticsService> analytics{this};
    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<IAttributionService> attribution{this};
    Inject<KavrinUser> user{this};
};

// From now on this device is no newcomer's.
class FirstLoginSuccessCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
};

// League values when the user began to play today, to show what he has gained.
struct LeagueSession {
    std::string name; // whose
    float startScore = 0, startSkill = 0;
    LeagueEloScoreData latest = {};
};

// Fetches what the game server knows of the user's play: skill, trust, league.
class RequestPlayerProfileCommand : public Command {
public:
    void Execute() override;

private:
    void OnProfile(const TypedArray& profile);

    Inject<IBackend> backend{this};
    Inject<Questions> questions{this};
    Inject<KavrinUser> user{this};
    Inject<LeagueSession> session{this};
};

// Asks the game server for the main lobby, or for the table that still waits for the player.
class EnterLobbyCommand : public RoomRequestCommand {
public:
    void Execute() override;

private:
    Inject<IBackend> backend{this};
    Inject<TransitionService> transition{this};
};

// Part of the login: goes to the lobby, or back to the table where the player still sits, and tells when the first
// screen is there.
class FadeFromLoginCommand : public Command {
public:
    void Execute() override;

private:
    Routine WaitForFirstScreen();

    Inject<ScreenModel> screens{this};
    Inject<RoomModel> rooms{this};
    Inject<WelcomeData> welcome{this};
};

// For PopupAction::LOGOUT: the next start asks who plays.
class StayLoggedOutCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
};

} // namespace pino
