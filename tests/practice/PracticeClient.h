#pragma once
#include <nlohmann/json.hpp>

#include "base/AssetFiles.h"
#include "base/Crypto.h"
#include "net/GameClient.h"
#include "net/InProcessTransport.h"
#include "practice/PracticeService.h"
#include "practice/lobby/Table.h"

namespace pino {

class PracticeClient;

// A practice service with its clients, all in this process and on one hand-moved clock.
struct PracticeWorld {
    Clock clock;
    PracticeService service;
    InProcessTransport transport{service};
    std::vector<PracticeClient*> clients;

    explicit PracticeWorld(PracticeOptions options = {}) : service((clock.SetNow(someDay), clock), options) {}

    void Run(double seconds);
    nlohmann::json Ask(const std::string& action, nlohmann::json request) {
        request["action"] = action;
        const auto answer = service.OnHttp({"http://practice/gateway_js.php", {{"json", request.dump()}}});
        return nlohmann::json::parse(answer.value().body);
    }
    // Of a new account.
    std::string NewSession() {
        const std::string password = SecureRandom::Letters(20);
        const auto uid = Ask("standalone/register_anonymous", {{"pw", password}})["uid"];
        return Ask("session/create_anonymous", {{"uid", uid}, {"pw", password}})["sessionId"];
    }

    static constexpr Clock::WallTime someDay{std::chrono::hours(24 * 365 * 50)};
};

// Speaks to the game server as the real client does and writes down the answers.
class PracticeClient {
public:
    explicit PracticeClient(PracticeWorld& aWorld) : world(aWorld), game(world.transport) {
        world.clients.push_back(this);
        game.onEvent.AddListener(this, &PracticeClient::HearEvent);
        game.onResponse.AddListener(this, &PracticeClient::HearResponse);
    }
    ~PracticeClient() { std::erase(world.clients, this); }

    void Connect() {
        game.Connect("practice", 9933);
        world.Run(0.1);
    }
    void LogIn(const std::string& session, const std::string& zone = "pino") {
        Connect();
        game.Send(LoginRequest{session, "", zone, {{"client", "desktop"}}});
        world.Run(0.1);
    }
    // Logs a new account in and takes it to the lobby.
    void Enter() {
        LogIn(world.NewSession());
        Send(ServerCommandTypes::JOIN_MAIN_LOBBY);
        world.Run(0.1);
    }
    void Send(ServerCommandTypes command) { game.Send(ExtensionRequest{std::to_string(int(command)), {}}); }
    void Send(ServerCommandTypes command, TypedArray arguments) {
        TypedObject parameters;
        parameters.Set(params::ARGUMENTS, std::move(arguments));
        game.Send(ExtensionRequest{std::to_string(int(command)), std::move(parameters)});
    }
    // The arguments of the first answer of this kind; what came before it is forgotten. Waits for a minute.
    TypedArray Next(ServerCommandTypes command) {
        for (int tries = 0; tries < 600; ++tries) {
            while (!heard.empty()) {
                const auto [kind, arguments] = std::move(heard.front());
                heard.pop_front();
                if (kind == command) return arguments;
            }
            world.Run(0.1);
        }
        ADD_FAILURE() << "no message " << int(command);
        return {};
    }

    // Where he sits: only those who follow the list are told.
    int WaitForTable() {
        const practice::Player& me = *world.service.FindPlayer(game.MySelf()->name);
        for (int tries = 0; tries < 600 && !me.table; ++tries) world.Run(0.1);
        if (!me.table) ADD_FAILURE() << "no table";
        return me.table ? me.table->id : 0;
    }

    PracticeWorld& world;
    GameClient game;
    TypedObject login;
    std::string loginError;
    std::string left; // who left the room last
    std::string notice; // from an administrator
    std::deque<std::pair<ServerCommandTypes, TypedArray>> heard;

private:
    void HearEvent(SocketEvent event, const SocketEventData& data) {
        if (event == SocketEvent::LOGIN) login = data.data;
        if (event == SocketEvent::LOGIN_ERROR) loginError = data.errorMessage;
        if (event == SocketEvent::USER_EXIT_ROOM) left = data.user.name;
        if (event == SocketEvent::ADMIN_MESSAGE) notice = data.message;
    }
    void HearResponse(const ExtensionResponse& response) {
        heard.emplace_back(ServerCommandTypes(std::stoi(response.command)),
                           response.parameters.GetOr<TypedArray>(params::ARGUMENTS, {}));
    }
};

inline void PracticeWorld::Run(double seconds) {
    for (double left = seconds; left > 1e-9; left -= 0.05) {
        clock.Step(0.05);
        service.Step();
        transport.Step();
        for (PracticeClient* client : std::vector(clients)) client->game.ProcessEvents();
    }
}

} // namespace pino
