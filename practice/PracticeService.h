#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "base/Clock.h"
#include "net/GameSession.h"
#include "net/Http.h"
#include "practice/Options.h"
#include "practice/Player.h"

namespace pino {

namespace practice {
class Lobby;
struct House;
struct Features;
} // namespace practice

// A whole game service for practice: accounts, a lobby and computer players to play with. It knows no sockets
// and no time but the clock's, so it runs inside the client or a test as well as on a network:
//
//     PracticeService service(clock, {.accounts = folder / "practice.db"});
//     InProcessTransport game(service);
//     InProcessHttpClient web([&](const HttpRequest& request) { return service.OnHttp(request); });
//     // each frame, after the clock has moved:
//     service.Step(), game.Step(), web.Step();
//
// It only keeps the connections; what clients ask for is answered by the features: see practice/Features.h.
// Requests are checked as a real server would; what is not offered is answered by an error.
class PracticeService : public IGameService {
    std::unique_ptr<practice::House> house;
    std::unique_ptr<practice::Features> features;

public:
    explicit PracticeService(const Clock& clock, PracticeOptions options = {});
    ~PracticeService() override;

    std::optional<HttpResponse> OnHttp(const HttpRequest& request);
    std::size_t LargestBody(const HttpRequest& request) const; // for the server that reads it
    void OnConnected(GameSession& session) override;
    void OnRequest(GameSession& session, const GameRequest& request) override;
    void OnDisconnected(GameSession& session) override;
    void Step();
    double Rest() const; // how many seconds may pass until the next step, if nobody asks for anything meanwhile

    // --- For operators and tests, who include practice/Features.h for more than this

    PracticeSwitches& switches;
    practice::House& House() const { return *house; }
    practice::Features& Features() { return *features; }
    practice::Lobby& Lobby();
    // None while nobody of that name is logged in to the game server.
    practice::Player* FindPlayer(std::string_view name);
    // Puts a client into a room, whatever for: clients decide by its name what they show.
    void PutIntoRoom(practice::Player& player, const std::string& name);

private:
    void LogIn(GameSession& session, const LoginRequest& request);
    void Hear(practice::Player& player, const GameRequest& request);
    void Forget(std::unique_ptr<practice::Player> player);

    // By connection; none before the login.
    std::unordered_map<GameSession*, std::unique_ptr<practice::Player>> people;
    double nextCatchUp = 0;
};

} // namespace pino
