/*
 * Connects a whole client to a practice table in the same process and plays the connection between
 * them. Requests of the client go straight to the server, while the server's messages are shown to
 * the observer and, if they concern the user, wait in a queue. Each Step moves the clock and the
 * server, hands over at most one queued message and runs a frame. The constructor delivers the two
 * setup messages itself, past the queue, so a table is set up as soon as the object exists.
 */
#include "game/flow/TableClient.h"

#include "app/ViewTypes.h"
#include "connection/backend/IBackend.h"
#include "connection/preferences/CookieService.h"
#include "connection/preferences/ICookieBridge.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/user/KavrinUser.h"
#include "core/CoreServices.h"
#include "core/config/ClientSetup.h"
#include "core/popups/PopupModel.h"
#include "game/table/FeatureFlags.h"
#include "game/table/ITournamentNews.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "profile/levels/Leveling.h"
#include "runtime/templates/Templates.h"
#include "table/TableBindings.h"

namespace pino {

struct NoTournaments : ITournamentNews {
    std::optional<double> TimeToMyTournament() const override { return {}; }
    bool IsMatch() const override { return false; }
    void GiveUpMatch() override {}
};

// What operators are told fails the test, unless it listens itself.
struct NoBackend : IBackend {
    // Calls neither the answer nor the failure, so whoever waits for one goes on waiting.
    void Send(const BackendRequest&, std::optional<BackendAnswer>, std::optional<BackendFailure>, BackendErrors) override {}
    void SendChangeName(const std::string&, BackendAnswer, BackendFailure) override {}
    void SendChangeAvatar(const std::string&, std::string, BackendAnswer, BackendFailure) override {}
    void SendChangeClanAvatar(std::string, BackendAnswer, BackendFailure) override {}
    void SendAvatarAndSettings(const std::string&, const std::string&, const std::string&, BackendAnswer, BackendFailure) override {}
    void Log(const std::string& message, BackendLogType) override { log::Error("{}", message); }
    void Log(const std::string& name, const Json&, BackendLogType) override { log::Error("{}", name); }
    const std::string& Gateway() const override { return gateway; }
    std::string gateway;
};

struct TableClient::Context : BaseContext {
    explicit Context(TableClient& aClient) : BaseContext(ContextType::GAME), client(aClient) {}
    void mapBindings() override {
        ConnectPopupBinders(*this);
        MapTableModels(*this);
        MapTableCommands(*this);
        Bind<PopupModel>().ToSingleton();
        Bind<RecentPlayersModel>().ToSingleton();
        // Bound as it is and owned by the client, like the room and the client itself below: the
        // context must not outlive them.
        Bind<ITableSurroundings>().ToValue(client.surroundings);
        // IServer is a private base, so the cast works here because a nested class may see it.
        Bind<IServer>().ToValue(static_cast<IServer&>(client));
        Bind<IBackend>().To<NoBackend>().ToSingleton();
        Bind<IAnalyticsService>().To<NoAnalytics>().ToSingleton();
        Bind<IPreferenceStore>().To<MemoryStore<IPreferenceStore>>().ToSingleton();
        Bind<ISecretStore>().To<MemoryStore<ISecretStore>>().ToSingleton();
        Bind<ICookieBridge>().To<NoCookieBridge>().ToSingleton();
        Bind<ClientSetup>();
        Bind<CookieService>().ToSingleton();
        Bind<ITournamentNews>().To<NoTournaments>().ToSingleton();
        Bind<KavrinUser>().ToSingleton();
        Bind<Leveling>().ToSingleton();
        Bind<RoomModel>().ToValue(client.room);
        if (client.hasViews) MapTableViews(*this);
    }
    TableClient& client;
};

// Index of the first seat without a computer: {true, false, true} gives 1. With computers
// everywhere it is the length of the list, which is no seat, so the options must leave one free.
static int UserSeat(const practice::TableOptions& options) {
    return static_cast<int>(std::find(options.isComputer.begin(), options.isComputer.end(), false) -
                            options.isComputer.begin());
}

TableClient::TableClient(const practice::TableOptions& options, std::uint64_t seed, bool withViews)
    : observer(options), ownSeat(UserSeat(options)), hasViews(withViews), server(*this, options, seed, clock) {
    // Anything logged as an error fails the running test. The listener is global, so a test that
    // expects an error has to set its own after building the client.
    log::SetListener([](LogLevel level, std::string_view text) { EXPECT_LT(level, LogLevel::ERROR) << text; });
    RegisterViewTypes(world.System<Templates>().Types());
    SceneObject& scene = world.CreateRoot("GameRoot");
    context = &StartContext<Context>(scene.AddComponent<Root>(), *this);
    if (withViews) world.System<Templates>().Instantiate("Game_Templates/Game_Scene", &scene, "Game_Scene");
    // Get goes through context and works from here on, not before StartContext has returned.
    model = &Get<GameModel>();
    Get<PinoFeatureFlags>().skipTrading = true; // the practice service's welcome says so
    std::string ruleNumbers;
    // Writes the rules as the text form of the setup message, for example "[6,8]" for rules 6 and
    // 8 and "[]" for none.
    for (int rule = 0; rule < PINO_RULE_COUNT; ++rule)
        if (options.rules.Has(static_cast<PinoRule>(rule)))
            ruleNumbers += (ruleNumbers.empty() ? "" : ",") + std::to_string(rule);
    TypedArray setup{Short(options.players)};
    for (int i = 0; i < options.players; ++i)
        setup.Add(i == ownSeat ? TableTest::Player("me", "Mia") : TableTest::Player("bot" + std::to_string(i), ""));
    setup.Add(Short(options.rounds)).Add("[" + ruleNumbers + "]").Add(Int(options.stake));
    // The times and rounds go ahead of the players, in the order PreSetup and Setup are used
    // elsewhere.
    Receive(ServerCommandTypes::GAME_PRE_SETUP,
            TypedArray()
                .Add(TypedArray{Byte(0), false, Short(3), Int(60000), "tbl_1", "cb_1"})
                .Add(TypedArray{Short(options.rounds), Int(practice::GameTable::LONG_TURN), Int(practice::GameTable::SHORT_TURN)}));
    Receive(ServerCommandTypes::GAME_SETUP, setup);
}

// Otherwise log messages of a later test would still be judged by this listener.
TableClient::~TableClient() {
    log::SetListener({});
}

void TableClient::Step(double seconds) {
    clock.Step(seconds);
    server.Step();
    // A retained connection keeps its messages in the queue until it is released. With the usual
    // step of 0.05 seconds, the wait of 0.1 holds back the next message for at least one step.
    if (!messages.empty() && !retained && clock.RealTime() >= nextMessageAt) {
        // Taken out of the queue before it is handled, because handling may add messages or clear
        // the queue through BufferReset.
        auto [command, message] = std::move(messages.front());
        messages.pop_front();
        nextMessageAt = clock.RealTime() + 0.1; // no more than the real connection takes
        Receive(command, std::move(message));
    }
    world.RunFrame();
}

void TableClient::OnGameOver(const practice::TableResult& result) {
    observer.OnGameOver(result);
    TypedArray message{false};
    // One pair of name and points per seat, in seat order; names other than the user's stay empty.
    for (int i = 0; i < Form().players; ++i) message.Add(i == ownSeat ? "Mia" : "").Add(Int(result.points[i]));
    message.Add(TypedArray{Int(10), Int(5), Short(100), Int(15), Short(3), Int(95), Int(100), TypedArray()});
    messages.emplace_back(ServerCommandTypes::GAME_RESULT, std::move(message));
}

void TableClient::Send(int receiver, ServerCommandTypes command, TypedArray message) {
    // The observer gets the messages for other seats too, which is how it knows cards the client
    // must not see. A negative receiver stands for the whole table.
    observer.Send(receiver, command, message);
    if (receiver < 0 || receiver == ownSeat) messages.emplace_back(command, std::move(message));
}

void TableClient::Send(ServerCommandTypes command, TypedArray arguments) {
    ++sent[command];
    // Answers the server gives during this call are merely queued, so the client never hears them
    // before its own request has returned.
    server.OnRequest(ownSeat, command, arguments.Add(Short(0)));
}

} // namespace pino
