#pragma once
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "base/Clock.h"
#include "net/GameSession.h"
#include "net/Http.h"
#include "practice/Accounts.h"
#include "practice/Backend.h"
#include "practice/Lobby.h"
#include "practice/Options.h"
#include "practice/Player.h"
#include "practice/Sessions.h"

namespace pino {

// A whole game service for practice: accounts, a lobby and computer players to play with. It knows no sockets
// and no time but the clock's, so it runs inside the client or a test as well as on a network:
//
//     PracticeService service(clock, {.accounts = folder / "practice.db"});
//     InProcessTransport game(service);
//     InProcessHttpClient web([&](const HttpRequest& request) { return service.OnHttp(request); });
//     // each frame, after the clock has moved:
//     service.Step(), game.Step(), web.Step();
//
// Requests are checked as a real server would; what is not offered is answered by an error.
class PracticeService : public IGameService {
public:
    explicit PracticeService(const Clock& clock, PracticeOptions options = {});
    ~PracticeService() override;

    std::optional<HttpResponse> OnHttp(const HttpRequest& request) { return backend.Answer(request); }
    void OnConnected(GameSession& session) override;
    void OnRequest(GameSession& session, const GameRequest& request) override;
    void OnDisconnected(GameSession& session) override;
    void Step();

    // --- For operators and tests

    PracticeSwitches switches;
    const Backend& Web() const { return backend; }
    pino::Lobby& Lobby() { return lobby; }
    // None while nobody of that name is logged in to the game server.
    Player* FindPlayer(std::string_view name);
    // Puts a client into a room, whatever for: clients decide by its name what they show.
    void PutIntoRoom(Player& player, const std::string& name);

private:
    void LogIn(GameSession& session, const LoginRequest& request);
    void Handle(Player& player, ServerCommandTypes command, const TypedObject& parameters);
    void OpenTable(Player& player, const TypedArray& arguments);
    void SendUser(Player& player);
    void SendProfile(Player& player, const TypedArray& arguments);

    const Clock& clock;
    const PracticeOptions options;
    Accounts accounts;
    Sessions sessions;
    Backend backend;
    pino::Lobby lobby;
    // By connection; none before the login.
    std::unordered_map<GameSession*, std::unique_ptr<Player>> people;
    int lastRoomId = 1000000;
};

} // namespace pino
