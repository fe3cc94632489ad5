/*
 * Measures how long a thousand clients wait for their pings while one thread serves them all. The
 * Server makes its sessions first and then starts its thread, which alone runs the sockets, the
 * clock and the service from then on. The benchmark's own thread plays all the clients over real
 * local sockets: it connects them, logs them in and waits for a first answer, then pings for ten
 * seconds. The waits are collected in milliseconds, sorted and reported as counters.
 */
#include <algorithm>
#include <benchmark/benchmark.h>
#include <pthread.h>
#include <sys/resource.h>
#include <thread>

#include "base/Crypto.h"
#include "net/SocketServer.h"
#include "net/WebSocketTransport.h"
#include "practice/PracticeService.h"

namespace pino {
namespace {

using Time = std::chrono::steady_clock;

// Pins the calling thread only, so Run must call it on the server's thread; the clients stay free
// to use other cores.
void StayOnOneCore() {
    cpu_set_t cores;
    CPU_ZERO(&cores);
    CPU_SET(0, &cores);
    pthread_setaffinity_np(pthread_self(), sizeof cores, &cores);
}

// The whole service with its computer players, on one core, as practice-server runs it.
class Server {
public:
    // The clock gets the time of day before the service is built on it, which is why service is an
    // optional. Sessions are made before the thread starts, since Ask calls the service directly
    // and without a lock.
    explicit Server(std::size_t clients) {
        clock.SetNow(std::chrono::system_clock::now());
        service.emplace(clock);
        port = sockets.ListenGame("127.0.0.1", 0, *service);
        for (std::size_t i = 0; i < clients; ++i) sessions.push_back(NewSession());
        thread = std::thread([this] { Run(); });
    }
    // The thread uses the members, so it is joined before any of them is destroyed.
    ~Server() {
        isAsked = true;
        thread.join();
    }

    int port = 0;
    std::vector<std::string> sessions;

private:
    std::string NewSession() {
        const std::string password = SecureRandom::Letters(20);
        const auto uid = Ask(R"({"action":"standalone/register_anonymous","pw":")" + password + "\"}", "uid");
        return Ask(R"({"action":"session/create_anonymous","uid":")" + uid + R"(","pw":")" + password + "\"}",
                   "sessionId");
    }
    std::string Ask(const std::string& json, const std::string& field) {
        const std::string answer =
            service->OnHttp({"http://practice/gateway_js.php", {{"json", json}}})->body;
        // The search text is the field with two quotes before the value's start, a colon and the
        // value's opening quote, hence the 4: for uid the value begins 7 characters after the
        // match. Only text values can be read in this way.
        const auto begin = answer.find("\"" + field + "\":\"") + field.size() + 4;
        return answer.substr(begin, answer.find('"', begin) - begin);
    }
    void Run() {
        StayOnOneCore();
        auto last = Time::now();
        while (!isAsked) {
            sockets.Run(0.01);
            const auto now = Time::now();
            // The service's clock follows real time, however long a turn of the loop took.
            clock.Step(std::chrono::duration<double>(now - last).count());
            last = now;
            service->Step();
        }
    }

    Clock clock;
    std::optional<PracticeService> service;
    SocketServer sockets;
    std::thread thread;
    std::atomic<bool> isAsked = false;
};

// Clients that see the table list and ping as the real ones do; the counters tell how long they wait.
void PingingClients(benchmark::State& state) {
    // Both ends of each connection are in this process, so 1000 clients need about 2000
    // descriptors. The soft limit is raised to the hard one.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    struct Client {
        std::unique_ptr<IGameConnection> connection;
        Time::time_point nextPing;
        std::optional<Time::time_point> sent;
    };
    const std::string ping = Encode(GameRequest(ExtensionRequest{"46", {}}));
    const std::string list = Encode(GameRequest(ExtensionRequest{"1", {}}));
    const std::size_t count = std::size_t(state.range());
    constexpr std::chrono::milliseconds interval{2500}; // as the real clients do

    Server server(count);
    WebSocketTransport transport;
    std::vector<Client> clients(count);
    // Takes at most one event. An empty result means that nothing has come or that the event was
    // of another kind, which is then used up.
    const auto hear = [](Client& client) -> std::optional<ExtensionResponse> {
        const auto event = client.connection->NextEvent();
        if (!event || event->kind != ConnectionEvent::MESSAGE) return {};
        auto notice = DecodeNotice(event->message);
        auto* response = std::get_if<ExtensionResponse>(&notice);
        return response ? std::optional(std::move(*response)) : std::nullopt;
    };
    // The clients log in one after another, each waiting for an answer, so the rush of logins is
    // over before timing starts.
    for (std::size_t i = 0; i < count; ++i) {
        clients[i].connection = transport.Connect("127.0.0.1", server.port);
        while (!clients[i].connection->NextEvent()) std::this_thread::yield();
        clients[i].connection->Send(Encode(GameRequest(LoginRequest{server.sessions[i], "", "pino", {}})));
        clients[i].connection->Send(list);
        while (!hear(clients[i])) std::this_thread::yield();
    }
    std::vector<double> waits;
    for (auto _ : state) {
        const auto start = Time::now(), end = start + std::chrono::seconds(10);
        // The first pings are spread over the interval: of 1000 clients, number 500 starts after
        // 1250 ms. In ten seconds each can ping four times, which makes up to 4000 answers.
        for (std::size_t i = 0; i < count; ++i) clients[i].nextPing = start + interval * i / count;
        while (Time::now() < end) {
            for (Client& client : clients) {
                const auto now = Time::now();
                // A client has one ping under way at a time. The next is due by the plan and not
                // by the last answer, so a delay does not shift the later ones.
                if (now >= client.nextPing && !client.sent) {
                    client.connection->Send(ping);
                    client.sent = now;
                    client.nextPing += interval;
                }
                while (const auto response = hear(client)) {
                    if (response->command != "46" || !client.sent) continue;
                    // The wait ends when this loop reads the answer, so the clients' own round
                    // over all connections is part of it.
                    waits.push_back(
                        std::chrono::duration<double, std::milli>(Time::now() - *client.sent).count());
                    client.sent.reset();
                }
            }
        }
    }
    std::ranges::sort(waits);
    state.counters["answers"] = double(waits.size());
    state.counters["median_ms"] = waits[waits.size() / 2];
    // The index is a whole number: of 4000 sorted waits it is 3960.
    state.counters["p99_ms"] = waits[waits.size() * 99 / 100];
    state.counters["worst_ms"] = waits.back();
}

BENCHMARK(PingingClients)->Arg(1000)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
} // namespace pino
