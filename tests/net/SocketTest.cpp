// The only tests with real sockets, all on loopback. They wait for events; the deadline only ends a failing test.
#include <boost/asio.hpp>
#include <filesystem>
#include <future>
#include <gmock/gmock.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <zlib.h>

#include "base/MainQueue.h"
#include "net/EchoService.h"
#include "net/HttpClient.h"
#include "net/SocketServer.h"
#include "net/WebSocketTransport.h"

namespace pino {
namespace {

using testing::ElementsAre;
// Every listener in these tests takes port 0, so the system picks a free one and the tests connect
// to what it reports.
constexpr const char* loopback = "127.0.0.1";

// Steps until the condition holds.
template <class Step, class Condition>
bool WaitFor(Step step, Condition condition) {
    // Far more than it takes: on a busy machine megabytes need their time.
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    // The condition is checked before the first step and again after each one, and it wins over
    // the deadline. It runs once per turn and may have effects of its own: some tests take events
    // off a connection in it.
    while (!condition()) {
        if (std::chrono::steady_clock::now() > deadline) return false;
        step();
    }
    return true;
}

// --- Game server

struct GameSocketTest : testing::Test {
    // Members are built from the top down and destroyed from the bottom up: the client goes before
    // its transport, and the server before the service it reports to.
    EchoService service;
    std::unique_ptr<SocketServer> server = std::make_unique<SocketServer>();
    int port = server->ListenGame(loopback, 0, service);
    WebSocketTransport transport;
    GameClient client{transport};
    Heard heard{client};

    void Step() {
        // Server and client share this thread, so each gets its turn in every step. A test may
        // destroy the server; from then on only the client runs.
        if (server) server->Run(0.002);
        client.ProcessEvents();
    }
    // The next `count` things that the client hears.
    std::vector<std::string> Hear(std::size_t count) {
        // Waits for at least `count` lines but hands over the whole log, so a line too many fails
        // the caller's comparison. After a timeout it returns what there is.
        EXPECT_TRUE(WaitFor([&] { Step(); }, [&] { return heard.log.size() >= count; }));
        // Leaves an empty log behind, so the next call counts from zero.
        return std::exchange(heard.log, {});
    }
    bool WaitForService(bool isConnected) {
        // Looks at the service's side, which may learn of a beginning or an end at another moment
        // than the client.
        return WaitFor([&] { Step(); }, [&] { return (service.session != nullptr) == isConnected; });
    }
};

TEST_F(GameSocketTest, CarriesMessagesInOrder) {
    // By name here, while the server listens on the numeric address, so looking up the host is
    // tested too.
    client.Connect("localhost", port);
    EXPECT_THAT(Hear(1), ElementsAre("CONNECTION 1"));
    client.Send(LoginRequest{"session", "", "pino", {{"pv", Short(6)}}});
    EXPECT_THAT(Hear(2), ElementsAre("LOGIN session 6", "ROOM_JOIN Lobby"));

    client.Send(ExtensionRequest{"23", {{"", TypedArray{Short(2), Short(11)}}}});
    // Longer than the 65,535 bytes that a 16-bit WebSocket length can state, and small messages go
    // before and after it.
    const std::string longText(200'000, 'a');
    for (int i = 0; i < 3; ++i) client.Send(PublicMessageRequest{longText});
    client.Send(ExtensionRequest{"46", {}});
    const std::string echo = "PUBLIC_MESSAGE session: " + longText;
    // The number after "c" counts extension requests: the first is c0, and the second is c1
    // although three public messages lie between them.
    EXPECT_THAT(Hear(5), ElementsAre("23 c0 2 11", echo, echo, echo, "46 c1"));

    client.Disconnect();
    EXPECT_TRUE(WaitForService(false));
    // An end that the client asked for itself is not reported to it as a lost connection.
    EXPECT_TRUE(heard.log.empty());
}

TEST_F(GameSocketTest, AFarNetworkIsLateButKeepsTheOrder) {
    // The client talks to the second port, which hands on to the first one. The delay of 0.02 is
    // ten times the 0.002 of a server step, so several messages are under way together.
    const int farPort = server->HandOn(loopback, 0, port, 0.02);
    client.Connect(loopback, farPort);
    // Takes the line about the connection out of the log, so that the ten echoes stand alone
    // below.
    Hear(1);
    std::vector<std::string> expected;
    // The step after each message spreads the sending over time instead of handing over one batch.
    for (int i = 0; i < 10; ++i, Step()) {
        client.Send(ExtensionRequest{"46", {}});
        expected.push_back(fmt::format("46 c{}", i));
    }
    EXPECT_EQ(Hear(10), expected);
    client.Disconnect();
    EXPECT_TRUE(WaitForService(false));
}

TEST_F(GameSocketTest, HearsEveryKindOfEnd) {
    const auto connect = [&] {
        client.Connect(loopback, port);
        EXPECT_THAT(Hear(1), ElementsAre("CONNECTION 1"));
        // The callers use service.session next, so it is not enough that the client has heard of
        // the connection.
        EXPECT_TRUE(WaitForService(true));
    };
    connect();
    service.session->Close("kick");
    // The reason given to Close arrives with the client. The other two ends give none, hence the
    // bare space at the end of their lines.
    EXPECT_THAT(Hear(1), ElementsAre("CONNECTION_LOST kick"));
    EXPECT_TRUE(WaitForService(false));

    connect();
    client.KillConnection();
    EXPECT_THAT(Hear(1), ElementsAre("CONNECTION_LOST "));
    // The old session has to be gone before the next connect(), whose wait would otherwise be
    // satisfied by it.
    EXPECT_TRUE(WaitForService(false));

    connect();
    // Destroys the server with the connection open. The port stays closed afterwards, so the new
    // attempt below is answered with 0.
    server = nullptr;
    EXPECT_THAT(Hear(1), ElementsAre("CONNECTION_LOST "));
    client.Connect(loopback, port);
    EXPECT_THAT(Hear(1), ElementsAre("CONNECTION 0"));
}

TEST_F(GameSocketTest, WrongMessagesEndOnlyTheirConnection) {
    client.Connect(loopback, port);
    Hear(1);
    // One text that is no message at all, and one of 1,048,576 letters.
    for (const std::string& wrong : {std::string("nonsense"), std::string(1 << 20, 'a')}) {
        // A connection straight from the transport, because GameClient sends well-formed requests
        // and not any text.
        const auto connection = transport.Connect(loopback, port);
        connection->Send(wrong);
        std::vector<int> events;
        EXPECT_TRUE(WaitFor([&] { Step(); },
                            [&] {
                                // Takes all that has arrived. The list outlives the single check,
                                // so events may come over several steps, but CLOSED has to be the
                                // last.
                                while (const auto event = connection->NextEvent())
                                    events.push_back(event->kind);
                                return !events.empty() && events.back() == ConnectionEvent::CLOSED;
                            }));
    }
    // The first client was connected all the while. Its counter starts at c0, untouched by the
    // others.
    client.Send(ExtensionRequest{"46", {}});
    EXPECT_THAT(Hear(1), ElementsAre("46 c0"));
}

// Whoever is cut off takes no room from those who are told the same a moment later.
TEST_F(GameSocketTest, TheBytesOfACutClientCountNoMore) {
    // The list holds the sessions that are open now: added on connecting, erased on disconnecting.
    // Its size tells the test when a client has arrived.
    struct Crowd : IGameService {
        std::vector<GameSession*> sessions;
        void OnConnected(GameSession& session) override { sessions.push_back(&session); }
        void OnDisconnected(GameSession& session) override { std::erase(sessions, &session); }
        void OnRequest(GameSession&, const GameRequest&) override {}
    } crowd;
    const int crowdPort = server->ListenGame(loopback, 0, crowd);
    std::vector<std::unique_ptr<IGameConnection>> connections;
    // Sixteen that will be cut off and one that stays. They come one by one, so the sizes of both
    // lists can be compared after each.
    while (connections.size() < 17) {
        connections.push_back(transport.Connect(loopback, crowdPort));
        ASSERT_TRUE(WaitFor([&] { Step(); }, [&] { return crowd.sessions.size() == connections.size(); }));
    }
    constexpr int count = 15;
    const std::string megabyte(1 << 20, 'a');
    // No step runs in between, so 17 times 15 megabytes, 255 in all, are handed to the server
    // before it can send anything.
    for (int i = 0; i < count; ++i)
        for (GameSession* session : crowd.sessions) session->Send(SocketEvent::PUBLIC_MESSAGE, {.message = megabyte});
    // Destroys all connections but the last, which still has its 15 messages to come.
    connections.erase(connections.begin(), connections.end() - 1); // what waits for them need not travel
    int heard = 0;
    EXPECT_TRUE(WaitFor([&] { Step(); },
                        [&] {
                            while (const auto event = connections.back()->NextEvent()) heard += event->kind == ConnectionEvent::MESSAGE;
                            // Compares for equality, so a message too many seen in the same check
                            // fails the test as well.
                            return heard == count;
                        }));
    // The crowd is a local of this test and dies before the fixture's server, which would then
    // report to a destroyed service. So the server goes first.
    server = nullptr;
}

// --- Encryption

// Makes a certificate for "localhost" that only those trust who are told to.
struct Certificate {
    // The process number keeps test programs that run at the same time out of each other's files.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("pino-" + std::to_string(getpid()));
    const SocketServer::Encryption files{folder / "certificate.pem", folder / "key.pem"};

    Certificate() {
        std::filesystem::create_directories(folder);
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* certificate = X509_new();
        // Versions count from zero, so 2 means X.509 version 3, the first that knows extensions
        // such as the name below.
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        // Valid from an hour ago to an hour from now, which is plenty for one test.
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        // The host name stands in this extension alone; the certificate gets no subject.
        X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(certificate, names, -1);
        // Comes last because the signature covers everything set before. The certificate is signed
        // with its own key, so whoever is to trust it must be given this very file.
        X509_sign(certificate, key, EVP_sha256());
        std::FILE* file = std::fopen(files.certificateChain.c_str(), "w");
        PEM_write_X509(file, certificate);
        std::fclose(file);
        file = std::fopen(files.privateKey.c_str(), "w");
        // Without a cipher the key is written in plain form, and the server needs no password to
        // read it.
        PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
        std::fclose(file);
        // Adding the extension made a copy and the certificate holds its own reference to the key,
        // so all three are released here.
        X509_EXTENSION_free(names);
        X509_free(certificate);
        EVP_PKEY_free(key);
    }
    ~Certificate() { std::filesystem::remove_all(folder); }
};

TEST(GameSocketEncryption, OnlyTheHostThatWasAskedForIsTrusted) {
    // Declared before the server, so the files are still there as long as the server is.
    const Certificate certificate;
    EchoService service;
    SocketServer server(certificate.files);
    const int port = server.ListenGame(loopback, 0, service);
    // Each call has a client of its own, so nothing learnt from one attempt helps the next. The
    // first line heard is copied out before the client goes.
    const auto connect = [&](const std::string& trusted, const char* host) {
        WebSocketTransport transport({.trustedCertificates = trusted, .alwaysEncrypt = true});
        GameClient client(transport);
        Heard heard(client);
        client.Connect(host, port);
        EXPECT_TRUE(WaitFor(
            [&] {
                server.Run(0.002);
                client.ProcessEvents();
            },
            [&] { return !heard.log.empty(); }));
        return heard.log.front();
    };
    EXPECT_EQ(connect(certificate.files.certificateChain, "localhost"), "CONNECTION 1");
    // The issuer is trusted here, but the certificate names localhost and not the numeric address,
    // so the connection must still fail.
    EXPECT_EQ(connect(certificate.files.certificateChain, loopback), "CONNECTION 0") << "another name";
    EXPECT_EQ(connect("", "localhost"), "CONNECTION 0") << "unknown issuer";
}

// --- HTTP

// Sends the same bytes to whoever connects, then closes.
class RawServer {
public:
    explicit RawServer(std::string anAnswer) : answer(std::move(anAnswer)) { Accept(); }
    std::string Url() const {
        return "http://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port()) + "/";
    }
    // Handles what is ready and returns at once, so this server can take turns with the others on
    // one thread.
    void Run() { context.poll(); }

private:
    using Tcp = boost::asio::ip::tcp;
    void Accept() {
        // Accepts once and not again: one RawServer answers one connection, and a test needs a new
        // one for each answer.
        acceptor.async_accept([this](boost::system::error_code, Tcp::socket accepted) {
            socket.emplace(std::move(accepted));
            // Reads the request first: closing with unread data would reset the connection.
            socket->async_read_some(boost::asio::buffer(request),
                                    [this](boost::system::error_code error, std::size_t) {
                                        // The error is taken and ignored, since a client may hang
                                        // up early. Closing afterwards marks the end of answers
                                        // that state no length; an empty answer is just a closed
                                        // connection.
                                        boost::asio::write(*socket, boost::asio::buffer(answer), error);
                                        socket.reset();
                                    });
        });
    }
    const std::string answer;
    std::array<char, 4096> request;
    boost::asio::io_context context;
    // The acceptor and the socket use the context, so they stand below it and are destroyed before
    // it.
    Tcp::acceptor acceptor{context, {boost::asio::ip::address_v4::loopback(), 0}};
    std::optional<Tcp::socket> socket;
};

// Answers the first request of each connection. The next one it takes, and hangs up.
class WearyServer {
public:
    WearyServer() { Accept(); }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port()) + "/"; }
    void Run() { context.poll(); }
    int requests = 0;

private:
    using Tcp = boost::asio::ip::tcp;
    void Accept() {
        acceptor.async_accept([this](boost::system::error_code, Tcp::socket accepted) {
            // The pending read holds the socket through this pointer. When a handler returns
            // without reading again, the last copy goes and the connection closes.
            Read(std::make_shared<Tcp::socket>(std::move(accepted)), true);
            Accept();
        });
    }
    void Read(const std::shared_ptr<Tcp::socket>& socket, bool isFirst) {
        socket->async_read_some(boost::asio::buffer(request), [=, this](boost::system::error_code error, std::size_t) {
            if (error) return;
            // Counts the requests that get no answer, too; a test can see from it whether
            // something was sent again.
            ++requests;
            if (!isFirst) return;
            // The length of 40 leaves out the zero that ends the literal: 38 bytes of header and
            // the two of "OK".
            boost::asio::write(*socket, boost::asio::buffer("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nOK", 40), error);
            // Keeps the connection open after the answer, which invites the client to use it
            // again.
            Read(socket, false);
        });
    }
    // All connections share this buffer, as nobody looks at what was read.
    std::array<char, 4096> request;
    boost::asio::io_context context;
    Tcp::acceptor acceptor{context, {boost::asio::ip::address_v4::loopback(), 0}};
};

struct HttpSocketTest : testing::Test {
    SocketServer server;
    std::vector<HttpRequest> requests;
    // The handler uses `requests`, so that list has to stand above. The second function gives the
    // largest body by path: 1000 bytes for /small, 4,194,304 for the rest.
    const std::string address =
        "http://127.0.0.1:" +
        std::to_string(server.ListenHttp(
            loopback, 0, [this](const auto& r) { return Handle(r); },
            [](const auto& r) { return r.Path() == "/small" ? 1000 : 4 << 20; }));
    MainQueue queue;
    HttpClient client{queue};

    std::optional<HttpResponse> Handle(const HttpRequest& request) {
        // Recorded before anything is decided, so calls that get no answer or a later one are
        // counted as well.
        requests.push_back(request);
        if (request.Path() == "/silent") return {};
        // Answers when the count of all recorded requests reaches a multiple of three: calls one
        // and two are put off, call three is answered. A test has to clear the list first to rely
        // on this.
        if (request.Path() == "/later" && requests.size() % 3) return HttpResponse{HttpResponse::ASK_AGAIN};
        return HttpResponse{.status = request.Path() == "/missing" ? 404 : 200,
                            .body = "answer to " + request.Path()};
    }
    template <class Other = RawServer>
    HttpResponse Wait(const std::shared_ptr<HttpTransfer>& transfer, Other* other = nullptr) {
        // The fixture's server, the other one if there is one, and the client's queue all run on
        // this thread; leaving one out would stall the transfer.
        const auto step = [&] {
            server.Run(0.002);
            if (other) other->Run();
            queue.Run();
        };
        EXPECT_TRUE(WaitFor(step, [&] { return transfer->IsDone(); }));
        return transfer->Response();
    }
};

TEST_F(HttpSocketTest, TheWayToThisMachineLeadsThroughNoProxy) {
    // A request that went to this proxy would fail, so success shows that it was passed over.
    setenv("http_proxy", "http://127.0.0.1:9", 1); // nobody is there
    EXPECT_TRUE(Wait(client.Send({address + "/near"})).IsOk());
    // The environment belongs to the whole process and would reach the tests after this one.
    unsetenv("http_proxy");
}

TEST_F(HttpSocketTest, GetFormAndUpload) {
    const HttpResponse missing = Wait(client.Send({address + "/missing?session=a%20b"}));
    EXPECT_EQ(missing.status, 404);
    EXPECT_EQ(missing.body, "answer to /missing");
    // A status of 404 is an answer and no failed transfer: the body arrives and the error stays
    // empty.
    EXPECT_EQ(missing.error, "");
    EXPECT_EQ(requests.back().Query("session"), "a b");

    // With the request for /missing still in the list, the second call would already be the third
    // and get the answer.
    requests.clear();
    EXPECT_EQ(Wait(client.Send({address + "/later", {{"a", "b"}}})).body, "answer to /later");
    EXPECT_EQ(requests.size(), 3u);
    EXPECT_EQ(requests.back().Form("a"), "b");

    // These characters separate or escape things in a form. The 409,600 plus signs would turn into
    // spaces if sent bare; as %2B they take 1,228,800 bytes, still below the limit of 4,194,304.
    const std::string json = "{\"text\":\"ü & =%\"}" + std::string(400 << 10, '+');
    EXPECT_TRUE(Wait(client.Send({address + "/form", {{"json", json}, {"b", "2"}}})).IsOk());
    EXPECT_EQ(requests.back().Form("json"), json);
    EXPECT_EQ(requests.back().Form("b"), "2");

    // The length is given because the zero in the middle would end the text. It takes in the
    // literal's final zero as well: 15 bytes and that one. Dashes and line ends resemble what
    // separates the parts of an upload.
    const std::string picture("\x89PNG\r\n\r\n--\0--\r\n", 16);
    EXPECT_TRUE(
        Wait(client.Send(
                 {address + "/up", {{"a", "1"}}, HttpFile{"Filedata", "image.png", "image/png", picture}}))
            .IsOk());
    // Refers into the list, so no further request may arrive while it is in use.
    const HttpRequest& upload = requests.back();
    EXPECT_EQ(upload.Form("a"), "1");
    ASSERT_TRUE(upload.file);
    EXPECT_EQ(upload.file->field, "Filedata");
    EXPECT_EQ(upload.file->name, "image.png");
    EXPECT_EQ(upload.file->contentType, "image/png");
    EXPECT_EQ(upload.file->data, picture);
}

TEST_F(HttpSocketTest, WebPagesDoNotReachWhatIsPrivate) {
    const int port = server.ListenPrivately(0, [](const auto&) { return HttpResponse{200}; });
    const std::string here = "127.0.0.1:" + std::to_string(port);
    // Host, origin and the expected status. The host has to be this machine with its port, and an
    // origin, if sent, has to be the same place. The last case is a page under a foreign name that
    // leads here.
    const std::tuple<std::string, std::string, int> cases[]{{here, "", 200},
                                                            {"localhost:" + std::to_string(port), "", 200},
                                                            {here, "http://" + here, 200},
                                                            {here, "https://cards.example", 403},
                                                            {here, "null", 403},
                                                            {"cards.example", "", 403}};
    for (const auto& [host, origin, status] : cases) {
        // Written by hand, because the test chooses the Host and Origin lines itself.
        boost::asio::ip::tcp::iostream stream("127.0.0.1", std::to_string(port));
        stream << "POST /gift HTTP/1.1\r\nHost: " << host << "\r\nContent-Length: 0\r\n";
        if (!origin.empty()) stream << "Origin: " << origin << "\r\n";
        stream << "\r\n" << std::flush;
        // Reading from the stream blocks this thread, which is also the one that runs the server.
        // So the answer has to be there before the first read.
        EXPECT_TRUE(WaitFor([&] { server.Run(0.002); }, [&] { return stream.socket().available() > 0; }));
        std::string version;
        int answered = 0;
        stream >> version >> answered;
        EXPECT_EQ(answered, status) << host << " " << origin;
    }
}

TEST_F(HttpSocketTest, ASilentServerHoldsUpNobodyAndEndsByAbort) {
    int answers = 0;
    const auto silent = client.Send({address + "/silent"}, [&](const HttpResponse&) { ++answers; });
    // Sent after the silent one and finished before it, so one open request does not block the
    // next.
    EXPECT_TRUE(Wait(client.Send({address + "/fast"})).IsOk());
    EXPECT_EQ(answers, 0);
    silent->Abort();
    EXPECT_EQ(Wait(silent).error, "Request aborted");
    // The callback hears of the abort too, and just once.
    EXPECT_EQ(answers, 1);
}

TEST_F(HttpSocketTest, WrongAnswersAreErrors) {
    // What the server sends and the error expected of it. The third answer has 2000 bytes where
    // 1000 are allowed; the last leads to the fixture's server and succeeds.
    const std::pair<std::string, std::string> cases[] = {
        {"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n",
         "Neither http nor https"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\ncut", "Transferred a partial file"},
        {"HTTP/1.1 200 OK\r\n\r\n" + std::string(2000, 'a'), "Answer too large"},
        {"", "Server returned nothing (no headers, no data)"},
        {"HTTP/1.1 302 Found\r\nLocation: " + address + "/there\r\nContent-Length: 0\r\n\r\n", ""}};
    for (const auto& [answer, error] : cases) {
        RawServer other(answer);
        const HttpResponse response = Wait(client.Send({.url = other.Url(), .maxAnswerSize = 1000}), &other);
        EXPECT_EQ(response.error, error);
        // A failed transfer hands over no body, not even the "cut" that did arrive.
        EXPECT_EQ(response.body, error.empty() ? "answer to /there" : "");
    }
    EXPECT_EQ(Wait(client.Send({"file:///etc/passwd"})).error, "Neither http nor https");
    EXPECT_EQ(Wait(client.Send({"http://127.0.0.1:1/"})).error, "Cannot connect to destination host");
}

TEST_F(HttpSocketTest, WhatMustNotHappenTwiceIsSentOnce) {
    WearyServer other;
    // Leaves an open connection behind that the client could use for the next request.
    EXPECT_TRUE(Wait(client.Send({other.Url()}), &other).IsOk());
    const HttpRequest payment{.url = other.Url(), .form = {{"pay", "1"}}, .needsFreshConnection = true};
    EXPECT_TRUE(Wait(client.Send(payment), &other).IsOk());
    // One for each Send. On the old connection the payment would be taken as number two without an
    // answer, and sending it again would make three.
    EXPECT_EQ(other.requests, 2);
}

// Where others reach this machine; none without a network. Nothing is sent.
std::string OwnAddress() {
    using Udp = boost::asio::ip::udp;
    boost::asio::io_context context;
    Udp::socket socket(context, Udp::v4());
    boost::system::error_code error;
    // Connecting a UDP socket sends no packet; it makes the system choose a route and with it the
    // local address read below.
    socket.connect({boost::asio::ip::make_address("192.0.2.1"), 9}, error);
    return error ? "" : socket.local_endpoint().address().to_string();
}

TEST_F(HttpSocketTest, WithoutEncryptionNothingLeavesThisMachine) {
    const std::string own = OwnAddress();
    if (own.empty()) GTEST_SKIP() << "no network";
    const std::string elsewhere =
        "http://" + own + ":" + std::to_string(server.ListenHttp(own, 0, [this](const auto& r) { return Handle(r); }));
    // This server itself is on loopback, where plain http is allowed, so it is the second hop that
    // has to be refused.
    RawServer redirection("HTTP/1.1 302 Found\r\nLocation: " + elsewhere + "/there\r\nContent-Length: 0\r\n\r\n");
    for (const std::string& url : {elsewhere + "/there?session=secret", redirection.Url()})
        EXPECT_EQ(Wait(client.Send({.url = url}), &redirection).error, "Not encrypted") << url;
    // The handler was not called, so the refusal came before any request reached it. This has to
    // stand before the public request, which does arrive.
    EXPECT_TRUE(requests.empty());
    EXPECT_TRUE(Wait(client.Send({.url = elsewhere + "/picture", .isPublic = true})).IsOk());

    // Https may go anywhere, http to this machine alone. An @ in the path does not change the
    // host.
    for (const char* url : {"https://a.example/", "http://localhost:80/", "http://127.0.0.1/a@b", "http://[::1]:8080/"})
        EXPECT_TRUE(IsSafeAddress(url)) << url;
    // Before the first slash an @ ends a user name, so the second address leads to a.example. The
    // third merely begins like a loopback address.
    for (const char* url : {"http://a.example/", "http://localhost@a.example", "http://127.a.example/", "ftp://localhost/"})
        EXPECT_FALSE(IsSafeAddress(url)) << url;
}

// As browsers ask.
TEST_F(HttpSocketTest, TextIsPackedForThoseWhoUnpackIt) {
    boost::asio::io_context context;
    boost::asio::ip::tcp::socket socket(context);
    socket.connect({boost::asio::ip::address_v4::loopback(), std::uint16_t(std::stoi(address.substr(address.rfind(':') + 1)))});
    const std::string path = "/" + std::string(5000, 'a');
    // With HTTP/1.0 the server closes after its answer, which ends the reading below.
    boost::asio::write(socket, boost::asio::buffer("GET " + path + " HTTP/1.0\r\nAccept-Encoding: br, gzip\r\n\r\n"));
    std::string answer;
    boost::system::error_code end;
    // Reading until the end blocks, while this thread has to run the server. The answer belongs to
    // the other thread until the future is ready.
    const auto reading = std::async(std::launch::async, [&] { boost::asio::read(socket, boost::asio::dynamic_buffer(answer), end); });
    EXPECT_TRUE(WaitFor([&] { server.Run(0.002); }, [&] { return reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }));

    EXPECT_THAT(answer, testing::HasSubstr("Content-Encoding: gzip\r\n"));
    // 10,000 bytes are enough for the expected 5,011, so one call can unpack everything. The
    // packed data begins after the blank line.
    std::string text(10000, '\0'), packed = answer.substr(answer.find("\r\n\r\n") + 4);
    z_stream stream{.next_in = reinterpret_cast<Bytef*>(packed.data()), .avail_in = uInt(packed.size()),
                    .next_out = reinterpret_cast<Bytef*>(text.data()), .avail_out = uInt(text.size())};
    // The added 16 makes zlib expect a gzip header instead of its own.
    inflateInit2(&stream, MAX_WBITS + 16);
    EXPECT_EQ(inflate(&stream, Z_FINISH), Z_STREAM_END);
    EXPECT_EQ(text.substr(0, stream.total_out), "answer to " + path);
    inflateEnd(&stream);
    EXPECT_EQ(Wait(client.Send({address + path})).body, "answer to " + path);
}

TEST_F(HttpSocketTest, ALargeBodyIsReadOnlyWhereItIsWanted) {
    // 409,600 bytes are below the general limit and far above the 1000 of /small.
    const std::vector<std::pair<std::string, std::string>> form{{"a", std::string(400 << 10, 'a')}};
    EXPECT_TRUE(Wait(client.Send({address + "/form", form})).IsOk());
    EXPECT_FALSE(Wait(client.Send({address + "/small", form})).IsOk());
    // The request to /small was refused without the handler being asked.
    EXPECT_EQ(requests.size(), 1u);
}

} // namespace
} // namespace pino
