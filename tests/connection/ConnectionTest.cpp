// Game server and backend as the features see them, over services that the test plays.
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <thread>

#include "clans/ClanRequests.h"
#include "connection/backend/HttpBackend.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/Pinger.h"
#include "connection/server/Questions.h"
#include "connection/server/Server.h"
#include "connection/user/LoginData.h"
#include "core/CoreServices.h"
#include "core/config/ClientSetup.h"
#include "core/popups/IProgress.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "game/table/GameConfig.h"
#include "net/InProcessTransport.h"
#include "runtime/World.h"
#include "shop/ShopRequests.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

// The far end of the in-process transport. It keeps the session while a client is connected, so
// that a test can push messages to the client through it, and logs the requests in the order they
// arrive. The session is null before Connect and after a disconnection.
struct PlayedServer : IGameService {
    void OnConnected(GameSession& aSession) override { session = &aSession; }
    void OnDisconnected(GameSession&) override { session = nullptr; }
    void OnRequest(GameSession&, const GameRequest& request) override {
        // std::get throws if the request holds another alternative, so only extension requests can
        // be logged here.
        requests.push_back(std::get<ExtensionRequest>(request));
    }
    GameSession* session = nullptr;
    std::vector<ExtensionRequest> requests;
};

// Wires the real server, backend, pinger and questions to a transport and web client that the test
// owns. Both are held by reference and must outlive the context.
struct ConnectionContext : BaseContext {
    ConnectionContext(IGameTransport& aGame, IHttpClient& aWeb)
        : BaseContext(ContextType::APP), game(aGame), web(aWeb) {}
    void mapBindings() override {
        BindCoreServices(*this);
        Bind<ClientSetup>().ToValue(setup);
        Bind<IGameTransport>().ToValue(game);
        Bind<IHttpClient>().ToValue(web);
        Bind<GameConfig>().ToSingleton();
        Bind<LoginData>().ToSingleton();
        Bind<RoomModel>().ToSingleton();
        Bind<SceneLoader>().ToSingleton();
        Bind<ScreenModel>().ToSingleton();
        Bind<IServer>().To<Server>().ToSingleton();
        Bind<IBackend>().To<HttpBackend>().ToSingleton();
        Bind<Pinger>().ToSingleton();
        Bind<Questions>().ToSingleton();
    }
    ClientSetup setup;
    IGameTransport& game;
    IHttpClient& web;
};
struct ConnectionRoot : BaseRoot {};

struct ConnectionTest : testing::Test {
    // Plays time in steps of 0.05 seconds, so Run(0.1) makes two frames and Run(0) none. The 1e-6
    // prevents an extra step when rounding leaves the sum just below the goal.
    void Run(double seconds) {
        for (double passed = 0; passed < seconds - 1e-6; passed += 0.05) {
            // The clock moves first and the frame comes last, so whatever the transport and the
            // web client deliver in a step is there for the frame of the same step.
            clock.Step(0.05);
            transport.Step();
            web.Step();
            world.RunFrame();
        }
    }
    void Connect() {
        server->SetServerConfigs({{"localhost", 1}});
        server->Connect();
        Run(0.3);
        ASSERT_TRUE(server->IsConnected());
    }

    // The three Hear methods differ in what they take, so the word they record shows in which form
    // a message reached its listener.
    void HearArray(const TypedArray&) { heard.push_back("array"); }
    void HearObject(const TypedObject&) { heard.push_back("object"); }
    void HearNothing() { heard.push_back("nothing"); }

    std::vector<std::string> heard;
    // Members are built in this order and destroyed in reverse: the world needs the clock, the
    // transport needs the played server, and the context needs the world, the transport and the
    // web client. Keep the order when adding one.
    Clock clock;
    World world{clock};
    PlayedServer played;
    InProcessTransport transport{played};
    // What the web client replies to each request until a test changes it; nullopt means that no
    // response comes. It is read when a request is handled, so set it before sending.
    std::optional<HttpResponse> answer;
    std::vector<std::string> asked;
    InProcessHttpClient web{[this](const HttpRequest& request) {
        asked.push_back(request.Form("json"));
        return answer;
    }};
    ConnectionContext& context = StartContext<ConnectionContext>(
        world.CreateRoot("root").AddComponent<ConnectionRoot>(), transport, web);
    std::shared_ptr<IServer> server = context.GetInstance<IServer>();
};

TEST_F(ConnectionTest, RequestsAreCounted) {
    Connect();
    // The count starts at 0 for the first card, whatever was sent while connecting.
    server->ResetMessageCounter();
    server->Send(ServerCommandTypes::PLAY_CARD, TypedArray{Short(2), Short(11)});
    server->Send(ServerCommandTypes::PING);
    server->Send(ServerCommandTypes::PINO_PASS);
    Run(0.1);
    ASSERT_EQ(played.requests.size(), 3);
    const auto arguments = [&](int i) { return played.requests[i].parameters.GetOr<TypedArray>("", {}); };
    EXPECT_EQ(played.requests[0].command, "23");
    // The counter is appended as a last Short: the cards 2 and 11 become 2, 11, 0.
    EXPECT_EQ(arguments(0), TypedArray({Short(2), Short(11), Short(0)}));
    EXPECT_EQ(played.requests[1].command, "46");
    // A ping carries no counter and uses none up, which is why the pass after it has 1 and not 2.
    EXPECT_EQ(played.requests[1].parameters, TypedObject());
    EXPECT_EQ(played.requests[2].command, "351");
    EXPECT_EQ(arguments(2), TypedArray({Short(1)}));
}

TEST_F(ConnectionTest, MessagesComeInTheirOrderOneAtATime) {
    ServerMessageBuffer buffer;
    // Number 0 is still missing, so nothing may be taken yet. The second 2 and the -1 are dropped:
    // after 0, 1 and 2 have been taken, the buffer is empty.
    for (const Int number : {1, 2, 2, -1}) buffer.Add({{}, number, {}});
    EXPECT_FALSE(buffer.Take());
    buffer.Add({{}, 0, {}});
    // Retaining holds back even the message whose turn it is, without losing it.
    buffer.isRetained = true;
    EXPECT_FALSE(buffer.Take());
    buffer.isRetained = false;
    for (const Int number : {0, 1, 2}) EXPECT_EQ(buffer.Take().value().counter, number);
    EXPECT_FALSE(buffer.Take());

    Connect();
    context.dispatcher.AddListener(ServerCommandTypes::PLAY_CARD, this, &ConnectionTest::HearArray);
    context.dispatcher.AddListener(ServerCommandTypes::RELOAD_MY_USER, this, &ConnectionTest::HearObject);
    context.dispatcher.AddListener(ServerCommandTypes::PING, this, &ConnectionTest::HearNothing);
    played.session->Send(ServerCommandTypes::PLAY_CARD, TypedArray{1});
    // The payload is sent as an array, yet the listener gets an object: the form depends on the
    // command and not on what was sent.
    played.session->Send(ServerCommandTypes::RELOAD_MY_USER, TypedArray{1});
    played.session->Send(ServerCommandTypes::PING);
    // All three were sent at once, but each tenth of a second brings just one more.
    for (std::size_t count = 1; count <= 3; ++count) {
        Run(0.1);
        EXPECT_EQ(heard.size(), count);
    }
    EXPECT_EQ(heard, std::vector<std::string>({"array", "object", "nothing"}));
}

// Letters have waited for him: neither what he asks for nor the table that begins waits behind them.
TEST_F(ConnectionTest, WhoHasMissedMuchCatchesUpInTheLobby) {
    Connect();
    context.dispatcher.AddListener(ServerCommandTypes::PRIVATE_MESSAGE, this, &ConnectionTest::HearArray);
    context.GetInstance<ScreenModel>()->isLobbyReady = true;
    RoomType& room = context.GetInstance<RoomModel>()->currentRoom;
    context.dispatcher.AddListener(SocketEvent::ROOM_JOIN, this, [&] { room = RoomType::GAME; });
    const auto write = [&] {
        for (int i = 0; i < 100; ++i) played.session->Send(ServerCommandTypes::PRIVATE_MESSAGE, TypedArray{i});
    };
    // Returns the total heard since the last clear, not just the letters of this second.
    const auto hearAt = [&](RoomType place) {
        room = place;
        Run(1);
        return heard.size();
    };
    write();
    // At a table the letters keep to the slow pace, about ten a second; in the lobby the rest of
    // the hundred follow within one second.
    EXPECT_LT(hearAt(RoomType::GAME), 12u);
    EXPECT_GT(hearAt(RoomType::LOBBY), 90u);
    heard.clear();
    write();
    // The listener above switches the room to GAME as soon as the join is dispatched. Were the
    // letters then still held to the pace of a table, fewer than 12 would be heard, so more than
    // 90 shows that the switch doesn't slow them down.
    played.session->Send(SocketEvent::ROOM_JOIN, {.room = {7, "pino_1", {}}});
    EXPECT_GT(hearAt(RoomType::SLOTS), 90u);
}

TEST_F(ConnectionTest, AResponseWithAWrongNumberEndsTheConnectionOnly) {
    // The using-declaration makes SendBytes accessible, while the pointer taken through Raw still
    // has the type of a GameSession member. It can therefore be applied to a session that is no
    // Raw.
    struct Raw : GameSession {
        using GameSession::SendBytes;
    };
    Connect();
    (played.session->*&Raw::SendBytes)(Encode(GameNotice(ExtensionResponse{"46", TypedObject().Set(params::COUNTER, "first")})));
    Run(0.3);
    EXPECT_FALSE(server->IsConnected());

    // The same server object must be able to connect again and hear new messages, each once.
    Connect();
    context.dispatcher.AddListener(ServerCommandTypes::PING, this, &ConnectionTest::HearNothing);
    played.session->Send(ServerCommandTypes::PING);
    Run(0.3);
    EXPECT_EQ(heard.size(), 1u);
}

TEST_F(ConnectionTest, AnswersOfTheBackend) {
    constexpr int success = 0;
    // Pairs a response with the code the caller must hear. The error may be a number or text, and
    // without one a body such as "done" succeeds. A code in the body counts even with status 403,
    // but an error of 0 does not rescue a status 500. Error 1 together with consume becomes 10504.
    // Broken, empty or far too deeply nested bodies give -1, as does silence. The words "No
    // request arguments" are a failure only as the whole body, not inside a field.
    const std::pair<std::optional<HttpResponse>, int> cases[] = {
        {{{200, R"({"error":"0"})"}}, success},
        {{{200, R"({"error":""})"}}, success},
        {{{200, "{}"}}, success},
        {{{200, "done"}}, success},
        {{{200, R"({"error":10019})"}}, 10019},
        {{{200, R"({"error":"1","consume":1})"}}, 10504},
        {{{200, R"({"error":)"}}, -1},
        {{{200, R"({"error":0,"player":)" + std::string(100'000, '[') + std::string(100'000, ']') + "}"}}, -1},
        {{{200, ""}}, -1},
        {{{200, "<html>Bad gateway</html>"}}, -1},
        {{{500, R"({"error":"0"})"}}, -1},
        {{{403, R"({"error":"10019"})"}}, 10019},
        {{{404, R"({"error":"Not Found"})"}}, -1},
        {{{200, "No request arguments"}}, -1},
        {{{200, R"({"biography":"No request arguments"})"}}, success},
        {std::nullopt, -1},
    };
    const auto backend = context.GetInstance<IBackend>();
    for (const auto& [response, expected] : cases) {
        SCOPED_TRACE(response ? response->body.substr(0, 100) : "silent");
        // Both callbacks write here, so comparing with a single element proves that exactly one of
        // them ran, and only once.
        std::vector<int> told;
        answer = response;
        backend->Send(ProductRequestParameters(),
                      BackendAnswer{this, [&](const Json&) { told.push_back(success); }},
                      BackendFailure{this, [&](int code) { told.push_back(code); }});
        // A silent request must fail between 29.5 and 30.5 seconds: not yet at the first check,
        // but by the second.
        Run(response ? 0.1 : 29.5);
        if (!response) {
            EXPECT_TRUE(told.empty());
            Run(1);
        }
        EXPECT_EQ(told, std::vector(1, expected));
    }
    // One request for each case, so not even a failed or silent one is repeated by itself.
    EXPECT_EQ(asked.size(), std::size(cases));
    const Json request = Json::parse(asked.front());
    // Compared as parsed JSON, so the order of the keys doesn't matter, but the types do: chips is
    // text and location a number.
    EXPECT_EQ(request,
              Json::parse(R"({"action":"payment/get_products","session":"","client":"","clientVersion":"",
                                       "chips":"1","location":-1})"));
}

// The player asks again after a lost answer: that it has been done before is no failure then, but once only.
TEST_F(ConnectionTest, AChangeThatALostRequestHasMadeIsASuccess) {
    const auto backend = context.GetInstance<IBackend>();
    std::vector<int> told;
    const BackendAnswer onDone{this, [&](const Json&) { told.push_back(0); }};
    const BackendFailure onError{this, [&](int code) { told.push_back(code); }};
    const std::pair<int, std::function<void()>> changes[] = {
        {10066, [&] { backend->Send(ClanInviteParameters{.uid = "7"}, onDone, onError); }},
        {10028, [&] { backend->SendChangeName("Wolfgang", onDone, onError); }},
        {10029, [&] { backend->SendAvatarAndSettings("a picture", "round", "gold", onDone, onError); }}};
    for (const auto& [doneBefore, change] : changes) {
        told.clear();
        const HttpResponse refusal{200, R"({"error":)" + std::to_string(doneBefore) + "}"};
        // The first attempt gets no answer, the next two the same refusal. For the clan invitation
        // this must give -1, then 0, then 10066: the lost request excuses one refusal, and that
        // success uses the excuse up.
        for (const std::optional<HttpResponse>& response : {std::optional<HttpResponse>{}, {refusal}, {refusal}}) {
            answer = response;
            change();
            // A change may wait longer for its answer than the product query above, so silence is
            // given 120.5 seconds to turn into the failure.
            Run(response ? 0.1 : 120.5);
        }
        EXPECT_EQ(told, (std::vector{-1, 0, doneBefore}));
    }
}

// Whoever asks for the same once more meanwhile hears the one answer, too.
TEST_F(ConnectionTest, AChangeIsAskedForOnceAndCoveredUntilItsAnswer) {
    std::shared_ptr<IProgress> cover;
    context.dispatcher.AddListener(AppEvent::LOAD_GENERIC, this, [&](const Event& event) { cover = event.Data<std::shared_ptr<IProgress>>(); });
    const auto backend = context.GetInstance<IBackend>();
    int answers = 0;
    const BackendAnswer count{this, [&](const Json&) { ++answers; }};
    answer = HttpResponse{200, "{}"};
    backend->Send(ProductRequestParameters(), count);
    EXPECT_FALSE(cover) << "nothing is changed by it";
    // The second A joins the first, which is still under way. With the products that makes three
    // requests, but four answers, since each caller is told.
    for (const char* code : {"A", "B", "A"}) backend->Send(RedeemVoucherParameters{.code = code}, count);
    ASSERT_TRUE(cover);
    EXPECT_LT(cover->Progress(), 1);
    Run(0.1);
    EXPECT_EQ(cover->Progress(), 1);
    EXPECT_EQ(asked.size(), 3u);
    EXPECT_EQ(answers, 4);

    answer = std::nullopt;
    // The first A has been answered, so this one is a new request and covers the screen again.
    backend->Send(RedeemVoucherParameters{.code = "A"}, count);
    EXPECT_LT(cover->Progress(), 1);
    context.dispatcher.Dispatch(AppEvent::RESTARTED, false);
    Run(0.1);
    EXPECT_EQ(cover->Progress(), 1) << "at the login nobody waits for it";
}

TEST_F(ConnectionTest, QualityOfTheConnection) {
    Connect();
    const auto pinger = context.GetInstance<Pinger>();
    std::vector<ServerEvent> told;
    // Each listener copies its event, because the loop variable is gone by the time it is called.
    for (const ServerEvent event : {ServerEvent::GOOD_PING, ServerEvent::BAD_PING, ServerEvent::TIME_OUT})
        context.dispatcher.AddListener(event, this, [&told, event] { told.push_back(event); });
    // Answers each ping after the delay. Taking the log empties it, so no ping is answered twice.
    // The delay isn't counted in the seconds, so a slow round lasts longer than its first argument
    // says.
    const auto answerPings = [&](double seconds, double delay) {
        for (double passed = 0; passed < seconds; passed += 0.05) {
            Run(0.05);
            if (std::exchange(played.requests, {}).empty()) continue;
            Run(delay);
            played.session->Send(ServerCommandTypes::PING);
        }
    };
    pinger->Start();
    answerPings(7, 0);
    // Several pings are answered in this time, but the quality is told only when it changes.
    EXPECT_EQ(told, std::vector({ServerEvent::GOOD_PING}));
    answerPings(8, 1.5);
    EXPECT_EQ(told.back(), ServerEvent::BAD_PING);
    told.clear();
    pinger->Start(); // a new login, which takes the warning from the screen
    answerPings(8, 1.5);
    // BAD_PING was also the last state before the restart; it is told again because Start forgets
    // what was told.
    EXPECT_EQ(told, std::vector({ServerEvent::BAD_PING}));
    Run(25);
    EXPECT_EQ(told.back(), ServerEvent::TIME_OUT);
    played.session->Send(ServerCommandTypes::PING); // the answer comes after all
    answerPings(7, 0);
    EXPECT_EQ(told.back(), ServerEvent::GOOD_PING);

    // The next one never answers at all.
    told.clear();
    pinger->Start();
    Run(20);
    EXPECT_EQ(told, std::vector({ServerEvent::TIME_OUT}));
}

TEST_F(ConnectionTest, AnswersThatNobodyAskedForMakeNoFurtherPings) {
    Connect();
    context.GetInstance<Pinger>()->Start();
    std::size_t pings = 0;
    for (double passed = 0; passed < 50; passed += 0.05) {
        Run(0.05);
        if (const auto sent = std::exchange(played.requests, {}); !sent.empty()) {
            pings += sent.size();
            // Two answers to each ping: if each of them scheduled a ping of its own, the number
            // would keep growing instead of staying near 50 / 2.5 = 20.
            for (int i = 0; i < 2; ++i) played.session->Send(ServerCommandTypes::PING);
        }
    }
    EXPECT_LE(pings, 20u); // every 2.5 seconds
    EXPECT_GE(pings, 15u);
}

TEST_F(ConnectionTest, ALateAnswerIsNotTakenForTheNextOne) {
    Connect();
    const auto questions = context.GetInstance<Questions>();
    const auto ask = [&](const std::string& who) {
        // The name is captured by value, since the callbacks run long after the string passed to
        // ask is gone.
        questions->Ask(ServerCommandTypes::REQUEST_USER, {who}, {this, [=, this](const TypedArray& answer) { heard.push_back(who + answer.Get<Utf>(0)); }},
                       {this, [=, this] { heard.push_back("no " + who); }});
    };
    ask("Ada");
    // Long enough for the question about Ada to be given up, so her failure is heard before Ben is
    // asked for.
    Run(11);
    ask("Ben");
    for (const char* name : {"Ada", "Ben"}) played.session->Send(ServerCommandTypes::REQUEST_USER, TypedArray{name});
    Run(0.5);
    // The first answer belongs to the question given up and is dropped. Taken for the next one, it
    // would be heard as "BenAda".
    EXPECT_EQ(heard, std::vector<std::string>({"no Ada", "BenBen"}));
}

TEST(Preferences, TwoWindowsKeepEachOthersChanges) {
    // The process id keeps test runs at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("pino-windows-" + std::to_string(getpid()));
    {
        // Both stores are open before either writes, so neither has read the other's change.
        // Writing back only its own view would erase the deck or the sound.
        const auto one = OpenPreferenceStore(folder), other = OpenPreferenceStore(folder);
        one->Set("deck", "French");
        other->Set("sound", "off");
    }
    EXPECT_EQ(OpenPreferenceStore(folder)->Get("deck"), "French");
    const auto write = [&](const std::string& name) {
        // Each thread opens its own store, as a separate window would, and the names keep their
        // keys apart.
        const auto window = OpenPreferenceStore(folder);
        for (int i = 0; i < 30; ++i) window->Set(name + std::to_string(i), "here");
    };
    std::thread third(write, "third"); // both at once
    write("fourth");
    // Both writers must be done before the 60 keys are looked up, each in a freshly opened store.
    third.join();
    for (int i = 0; i < 30; ++i)
        for (const char* name : {"third", "fourth"}) EXPECT_TRUE(OpenPreferenceStore(folder)->Get(name + std::to_string(i))) << name << i;
    OpenPreferenceStore(folder)->Clear();
    EXPECT_FALSE(OpenPreferenceStore(folder)->Get("sound"));
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace pino
