#pragma once
#include <deque>

#include "base/Random.h"
#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "game/GameBindings.h"
#include "game/TableFixture.h"
#include "game/commands/ShowEvent.h"
#include "practice/table/TableObserver.h"

namespace pino {

// The client's side of a table, with or without its views: all commands and models, and in the place of the game server a
// real table of the practice service. The user has the seat that is not a computer's.
class TableClient : public practice::ITableHost, private IServer {
public:
    explicit TableClient(const practice::TableOptions& options, std::uint64_t seed = 1, bool withViews = false);
    ~TableClient();

    void Step(double seconds = 0.05);
    template <class Condition>
    bool RunUntil(Condition isReached, double longest = 600) {
        for (double left = longest; left > 0 && !isReached(); left -= 0.05) Step();
        return isReached();
    }
    template <class T>
    T& Get() {
        return *context-> GetInstance<T>();
    }
    EventDispatcher& Dispatcher() { return context->dispatcher; }
    BaseContext& GetContext() { return *context; } // to bind more of it
    World& GetWorld() { return world; }
    // What the client has sent.
    int Sent(ServerCommandTypes command) { return sent[command]; }
    void Listen(ShowEvent event, std::function<void()> then) { context->dispatcher.AddListener(event, this, then); }
    // A message of the server, whoever it comes from.
    void Receive(ServerCommandTypes command, TypedArray message) { context->dispatcher.Dispatch(command, std::move(message)); }

    // By the rules: how many cards there are, and so on.
    rules::TableForm Form() const { return observer.form; }

    practice::TableObserver observer; // knows all cards
    GameModel* model = nullptr;
    RoomModel room{RoomType::GAME};
    Clock clock;

private:
    struct Root : BaseRoot {};
    struct Context;

    void Send(int seat, ServerCommandTypes command, TypedArray message) override;
    void Send(int, ServerCommandTypes, TypedObject) override {}
    void OnTimeExpired(int seat) override { observer.OnTimeExpired(seat); }
    void OnGameOver(const practice::TableResult& result) override;
    void OnClosed() override { observer.OnClosed(); }

    void Send(ServerCommandTypes command) override { Send(command, TypedArray()); }
    void Send(ServerCommandTypes command, TypedArray arguments) override;
    void Send(ServerCommandTypes, Record) override {}
    void Send(const GameRequest&) override {}
    bool IsConnected() const override { return true; }
    void SetServerConfigs(std::vector<ServerConfig>) override {}
    void Connect() override {}
    void Disconnect() override {}
    void KillConnection() override {}
    void Retain(bool isRetained) override { retained = isRetained; }
    bool IsRetained() const override { return retained; }
    void BufferReset() override { messages.clear(); }
    void ResetMessageCounter() override {}
    std::string MyName() const override { return "Mia"; }
    std::string RoomName() const override { return "table"; }
    int UserCount() const override { return 1; }
    int TableCount() const override { return 1; }

    const int ownSeat;
    const bool hasViews;
    practice::GameTable server;
    World world{clock};
    FakeSurroundings surroundings;
    BaseContext* context;
    std::deque<std::pair<ServerCommandTypes, TypedArray>> messages;
    std::map<ServerCommandTypes, int> sent;
    double nextMessageAt = 0;
    bool retained = false;
};

} // namespace pino
